/** The form without files that the server should have: these are named, with the key of the call that brought them. */
export function formWithout(files: { field: string; name: string; key: string }[], form: FormData): FormData {
  const rest = new FormData();
  for (const [field, value] of form) if (!files.some((file) => file.field === field)) rest.append(field, value);
  if (files.length) rest.append('arrived', JSON.stringify(files));
  return rest;
}
