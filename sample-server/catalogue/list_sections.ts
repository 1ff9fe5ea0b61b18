/** A designed page with every list of products, in every layout. */
export const listSections = (): [key: string, setStyle: object][] => [];
