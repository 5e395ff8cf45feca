/** What would be typed while a form is being saved would not be saved with it: its fields keep still as long. */
export function holdFields(form: Element | null | undefined): () => void {
  const fields = form?.querySelectorAll<HTMLInputElement>(':is(input, textarea):read-write');
  const held = [...(fields ?? [])];
  for (const field of held) field.readOnly = true;
  return () => {
    for (const field of held) field.readOnly = false;
  };
}
