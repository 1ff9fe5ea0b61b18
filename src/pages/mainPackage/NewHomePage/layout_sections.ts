import type { Component } from "vue";

/** Sections that are drawn from their own record: each is given `section`, its record, and `host`. */
export const layoutSections: Record<string, Component> = {};
