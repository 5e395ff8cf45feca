import { textOf } from '../core/language';
import { showFloatingSnack } from '../core/snack';

const endIsMissing = {
  am: '⚠️ የጽሑፉ መጨረሻ አልገባም። ከፍተኛው {n} ፊደል ነው።',
  en: '⚠️ The end of the text did not fit. At most {n} letters.',
  om: '⚠️ Dhumni barreeffamichaa hin seenne. Hanga qubee {n} qofa.',
  ti: '⚠️ መወዳእታ እቲ ጽሑፍ ኣይኣተወን። ዝለዓለ {n} ፊደል እዩ።',
};

/** Of what is pasted, a field takes as much as has room, without a word. Keyboards with a clipboard type it at once. */
export function tellOfLongPastes(): void {
  document.addEventListener('beforeinput', ({ target, inputType, data }: InputEvent) => {
    if (!(target instanceof HTMLInputElement || target instanceof HTMLTextAreaElement) || target.maxLength < 0) return;
    const { maxLength, value, selectionStart, selectionEnd } = target;
    const room = maxLength - value.length + ((selectionEnd ?? 0) - (selectionStart ?? 0));
    // Copied messages often end in a line break or a blank, which nobody misses.
    const { length } = data?.replaceAll('\r\n', '\n').trimEnd() ?? '';
    if (length > Math.max(room, 1) && /^insert(FromPaste|Text)$/.test(inputType))
      showFloatingSnack(textOf(endIsMissing, { n: maxLength }));
  });
}
