/*
 * Narrows the size properties of Preact's inline styles to text, null or undefined, so that the
 * type checker refuses a bare number there. Nothing of it runs; the import makes this a module, so
 * that `declare module` adds to Preact's types.
 */
import 'preact';

type Size = string | null | undefined;

/** A number alone is no size: `style` names its unit. */
declare module 'preact' {
  interface CSSProperties {
    blockSize?: Size;
    borderRadius?: Size;
    borderWidth?: Size;
    bottom?: Size;
    columnGap?: Size;
    flexBasis?: Size;
    fontSize?: Size;
    gap?: Size;
    height?: Size;
    inlineSize?: Size;
    inset?: Size;
    left?: Size;
    letterSpacing?: Size;
    margin?: Size;
    marginBottom?: Size;
    marginLeft?: Size;
    marginRight?: Size;
    marginTop?: Size;
    maxHeight?: Size;
    maxWidth?: Size;
    minHeight?: Size;
    minWidth?: Size;
    padding?: Size;
    paddingBottom?: Size;
    paddingLeft?: Size;
    paddingRight?: Size;
    paddingTop?: Size;
    right?: Size;
    rowGap?: Size;
    top?: Size;
    width?: Size;
  }
}
