import type { ComponentChildren, SVGAttributes } from 'preact';

/**
 * What each icon of the set becomes. It says nothing to screen readers: a button that shows nothing else has a label.
 */
export const icon = (draw: () => ComponentChildren) => (props: SVGAttributes<SVGSVGElement>) => (
  <svg viewBox="0 0 24 24" width="1.2em" height="1.2em" aria-hidden="true" {...props}>
    {draw()}
  </svg>
);
