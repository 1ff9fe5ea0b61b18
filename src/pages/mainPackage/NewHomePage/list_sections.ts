import type { Component } from "vue";

/** Sections that list what the school offers: each is given `goodsList`, its record. */
export const listSections: Record<
  string,
  { widget: Component; product_type?: string }
> = {};
