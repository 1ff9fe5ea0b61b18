import { endpoint } from "./endpoint";

export interface FeedbackForm {
  content: string;
  phone: string;
  type: string;
  /** Where `type` stands in the list of types. */
  typeIndex: number;
  /** Joined by ",". */
  imgs: string;
}

export const adviceTypes = endpoint<unknown, string[]>("/advice/types");
export const adviceAdd = endpoint<FeedbackForm, unknown>("/advice/add");
