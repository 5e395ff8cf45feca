import type { ComponentChildren, SVGAttributes } from 'preact';

/**
 * What each icon of the set becomes. It says nothing to screen readers unless it has a label, as one that stands for a
 * word has; a button that shows nothing else has the label itself.
 */
export const icon = (draw: () => ComponentChildren) => (props: SVGAttributes<SVGSVGElement>) => (
  // biome-ignore lint/a11y/noSvgWithoutTitle: it is hidden then
  <svg viewBox="0 0 24 24" width="1.2em" height="1.2em" role="img" aria-hidden={!props['aria-label']} {...props}>
    {draw()}
  </svg>
);
