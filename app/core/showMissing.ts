/** Puts the cursor into the first field of the page in view that still has to be filled in, or into another one. */
export function showMissing(field = ':invalid') {
  const missing = document.querySelector<HTMLElement>(`main:not([inert]) :is(input, button)${field}`);
  missing?.focus({ preventScroll: true });
  missing?.scrollIntoView({ block: 'center' });
}
