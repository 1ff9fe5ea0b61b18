/** A main button of a product's bar. Without an action it is a label that nobody can tap. */
export interface BarButton<Action extends string> {
  text: string;
  action?: Action;
  /** In the merchant's second colour, beside the one that matters most. */
  isSecond?: boolean;
}
