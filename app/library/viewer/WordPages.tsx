/*
 * Draws a Word document with docx-preview inside a shadow root, so that its styles and the app's
 * stay apart. The file is checked for its unpacked size, rendered into two loose elements,
 * adjusted there, and put on the page in one go; a failure at any step goes to `fail`. Until then
 * a spinner stands above the empty host.
 */
import { renderAsync } from 'docx-preview';
import { useEffect, useRef, useState } from 'preact/hooks';
import { openLink } from '../../platform/links';
import { Spinner } from '../../ui/Spinner';
import type { ContentProps } from './ContentProps';
import { checkUnpacked } from './checkUnpacked';
import css from './WordPages.module.css';

const paper = `
  section { padding: 20px 16px !important; overflow-wrap: break-word; }
  section + section { border-top: 8px solid #0002; }
  img, svg { max-width: 100%; height: auto; }
  table { max-width: 100%; }
  a { color: #1d4ed8; }`;

/** A text document, flowing to the width of the phone. */
export default function WordPages({ content, fail }: ContentProps) {
  const host = useRef<HTMLDivElement>(null);
  const [isDrawn, setDrawn] = useState(false);
  useEffect(() => {
    // Apart from the page: what stands in the file changes nothing around it.
    const root = host.current?.shadowRoot ?? (host.current as HTMLDivElement).attachShadow({ mode: 'open' });
    const [styles, body] = [document.createElement('div'), document.createElement('div')];
    const draw = async () => {
      // Comes before the rendering, because that is what unpacks the file into memory.
      await checkUnpacked(content);
      await renderAsync(content, body, styles, {
        inWrapper: false,
        ignoreWidth: true,
        ignoreHeight: true,
        renderHeaders: false,
        renderFooters: false,
        renderAltChunks: false, // they are pages that run scripts
      });
      // Bullets of a font that phones don't have.
      for (const style of styles.querySelectorAll('style'))
        style.textContent = style.textContent?.replace(/[\uf000-\uf0ff]/g, '•') ?? '';
      for (const link of body.querySelectorAll('a')) {
        const address = link.getAttribute('href') ?? '';
        // The address is read as it was written and lives on in the click handler; with "#" here
        // the web view has nowhere to go by itself.
        link.href = '#';
        link.onclick = (event) => {
          event.preventDefault();
          openLink(address);
        };
      }
      const own = document.createElement('style');
      own.textContent = paper;
      // `own` follows the document's styles, so among rules of equal weight it wins. Replacing all
      // children also removes an earlier drawing.
      root.replaceChildren(styles, own, body);
      setDrawn(true);
    };
    draw().catch(fail);
  }, [content]);
  return (
    <div class={css.pages}>
      {!isDrawn && <Spinner size={62} />}
      <div ref={host} class={isDrawn ? css.paper : undefined} />
    </div>
  );
}
