/** Servers also send `{}` or `[]` for a record that isn't there. */
export const hasRecord = (record: object | null | undefined): boolean =>
  !!record && Object.keys(record).length > 0;
