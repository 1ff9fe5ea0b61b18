/** What every strip of the M-Tabs family takes and tells; they differ in their looks. */
export interface TabsProps {
  modelValue?: number;
  list?: readonly object[];
  /** The field of an entry that holds its label. */
  name?: string;
}

export interface TabsEvents {
  "update:modelValue": [index: number];
  changeEvent: [index: number];
}
