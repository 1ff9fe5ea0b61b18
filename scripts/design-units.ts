/** The part of a style declaration that this plugin touches. */
interface StyleDeclaration {
  value: string;
}

/**
 * Sizes are written in design units, 750 to the screen's width. `--u` holds the width of one unit,
 * so that the same styles fit a phone and the centred phone of a wide window.
 */
export function designUnits() {
  return {
    postcssPlugin: "design-units",
    Declaration(declaration: StyleDeclaration) {
      if (declaration.value.includes("rpx")) {
        declaration.value = declaration.value.replace(
          /(-?(?:\d+\.)?\d+)rpx\b/g,
          "calc($1 * var(--u))",
        );
      }
    },
  };
}
