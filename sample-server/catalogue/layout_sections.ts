/** A designed page with every section of pictures, texts and links, in every layout. */
export const layoutSections = (): [key: string, setStyle: object][] => [];
