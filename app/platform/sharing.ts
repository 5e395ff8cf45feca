/** False when the browser does not let the page write to the clipboard. */
export async function copyText(text: string): Promise<boolean> {
  try {
    await navigator.clipboard.writeText(text);
    return true;
  } catch {
    // Without HTTPS there is no clipboard; a selected text can still be copied.
    const field = document.createElement('textarea');
    field.value = text;
    field.style.position = 'fixed';
    (document.querySelector('dialog[open]') ?? document.body).append(field);
    field.select();
    const copied = document.execCommand('copy');
    field.remove();
    return copied;
  }
}

/** The phone's share sheet; where there is none, the text is copied instead. True when one of the two happened. */
export async function shareText(text: string, title?: string): Promise<'shared' | 'copied' | 'no'> {
  if (navigator.share) {
    try {
      await navigator.share({ text, ...(title && { title }) });
      return 'shared';
    } catch (error) {
      if ((error as Error).name === 'AbortError') return 'no';
    }
  }
  return (await copyText(text)) ? 'copied' : 'no';
}

/**
 * Hands a file to another app, with a text where given; where the phone cannot share files, it is saved among the
 * downloads. Nothing when the member did not want it after all.
 */
export async function shareFile(file: File, title = file.name, text?: string): Promise<'shared' | 'saved' | undefined> {
  if (navigator.canShare?.({ files: [file] })) {
    try {
      await navigator.share({ files: [file], title, ...(text && { text }) });
      return 'shared';
    } catch (error) {
      if ((error as Error).name === 'AbortError') return undefined;
    }
  }
  saveFile(file);
  return 'saved';
}

/** Hands a picture and what is said with it to another app; false where the phone does not take the two together. */
export async function sharePicture(file: File, text: string): Promise<boolean> {
  if (!navigator.canShare?.({ files: [file] })) return false;
  try {
    await navigator.share({ files: [file], text });
    return true;
  } catch (error) {
    return (error as Error).name === 'AbortError';
  }
}

export function saveFile(file: File): void {
  const link = document.createElement('a');
  link.href = URL.createObjectURL(file);
  link.download = file.name;
  link.click();
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000);
}
