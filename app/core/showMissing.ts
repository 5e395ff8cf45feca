/** Puts the cursor into the first field of the page in view that still has to be filled in, or into another one. */
export function showMissing(field = ':invalid') {
  const missing = document.querySelector<HTMLElement>(
    `main:not([inert]) :is(input, textarea, select, button, fieldset[aria-invalid])${field}`,
  );
  missing?.focus({ preventScroll: true });
  missing?.scrollIntoView({ block: 'center' });
}

/** What the form or the server did not accept comes into view. */
export async function saveOrShow(save: () => unknown): Promise<void> {
  await save();
  requestAnimationFrame(() => showMissing('[aria-invalid=true]'));
}
