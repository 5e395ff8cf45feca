import { useEffect, useState } from 'preact/hooks';
import type { ContentProps } from './ContentProps';
import { viewerText as text } from './FileViewerScreen.texts';
import css from './PlainText.module.css';

const mostLetters = 200_000;

/** Only its beginning is read: no letter takes more than four bytes. */
async function textOf(content: Blob): Promise<string> {
  const bytes = new Uint8Array(await content.slice(0, 4 * mostLetters + 4).arrayBuffer());
  const mark = `${bytes[0]} ${bytes[1]}`;
  const isPart = { stream: content.size > bytes.length }; // its last letter may be cut in two
  let letters = new TextDecoder({ '255 254': 'utf-16le', '254 255': 'utf-16be' }[mark]).decode(bytes, isPart);
  // Older programs write the letters of Europe in another way.
  if (letters.includes('\ufffd') && !/[^\0-\xff\ufffd]/.test(letters))
    letters = new TextDecoder('windows-1252').decode(bytes);
  return letters.length > mostLetters ? `${letters.slice(0, mostLetters)}\n\n${text('long')}` : letters;
}

export default function PlainText({ content, extension, fail }: ContentProps) {
  const [letters, setLetters] = useState<string>();
  useEffect(() => {
    textOf(content).then(setLetters, fail);
  }, [content]);
  const isTable = ['csv', 'json', 'log'].includes(extension);
  return <div class={`${css.text} ${isTable ? css.even : ''}`}>{letters === '' ? text('empty') : letters}</div>;
}
