/*
 * Draws a PDF as a column of canvases, of which only those near the visible part exist. PdfPages
 * opens the document and takes the shape of the first page as a guess for all, so the column has
 * its length at once. Fingers change a style value and the scroll position directly; once they
 * rest, the pages near by are drawn again, sharp at the new size. Work still under way is
 * cancelled when a page moves off or the file is closed.
 */
import type { PDFDocumentProxy, PDFPageProxy, RenderTask } from 'pdfjs-dist/legacy/build/pdf.mjs';
import type { TargetedMouseEvent, TargetedTouchEvent } from 'preact';
import { useEffect, useRef, useState } from 'preact/hooks';
import { Spinner } from '../../ui/Spinner';
import type { ContentProps } from './ContentProps';
import css from './PdfPages.module.css';
import { openPdf } from './pdf';

const mostZoom = 6;
/** Of one page: it takes four bytes each. */
const mostPixels = 5_000_000;

interface PageProps {
  pdf: PDFDocumentProxy;
  number: number;
  /** Its width by its height, as long as it hasn't been read. */
  shape: number;
  /** How large it is on the screen: with another figure it is drawn again. */
  drawnFor: number;
}

/** One page, drawn as long as it is near. */
function PdfPage({ pdf, number, shape: usual, drawnFor }: PageProps) {
  const box = useRef<HTMLDivElement>(null);
  const [isNear, setNear] = useState(false);
  const [shape, setShape] = useState(usual);
  useEffect(() => {
    // The watched area is the scrolling figure, two levels up, widened by 60% so that pages are
    // ready before they are seen. Several reports can come together, and the last is the newest.
    const watcher = new IntersectionObserver((seen) => setNear(seen.at(-1)?.isIntersecting === true), {
      root: box.current?.parentElement?.parentElement ?? null,
      rootMargin: '60%',
    });
    watcher.observe(box.current as HTMLDivElement);
    return () => watcher.disconnect();
  }, []);
  useEffect(() => {
    // A page that is far away gives up its canvas, and with it the memory; the box keeps its
    // shape, so the scroll position doesn't jump.
    if (!isNear) return box.current?.replaceChildren();
    let page: PDFPageProxy | undefined;
    let drawing: RenderTask | undefined;
    let isOver = false;
    const draw = async () => {
      page = await pdf.getPage(number);
      // While the page was being read, it may have moved off or been removed.
      if (isOver || !box.current) return;
      const { width, height } = page.getViewport({ scale: 1 });
      setShape(width / height);
      // A page 600 by 800 in a box 400 wide, on a screen with ratio 3, wants 1200 / 600 = 2. In a
      // box 1000 wide it wants 5, but the root of 5,000,000 / 480,000 allows about 3.23, so the
      // canvas stays near five million pixels.
      const wanted = (box.current.clientWidth * devicePixelRatio) / width;
      const viewport = page.getViewport({ scale: Math.min(wanted, Math.sqrt(mostPixels / (width * height))) });
      const canvas = document.createElement('canvas');
      canvas.width = viewport.width;
      canvas.height = viewport.height;
      drawing = page.render({ canvas, viewport });
      await drawing.promise;
      // The new canvas goes in only when it is finished, so the former drawing stays visible until
      // then.
      if (!isOver) box.current.replaceChildren(canvas);
    };
    // Cancelling makes the drawing fail as well; that is expected and not logged.
    draw().catch((error) => isOver || console.error(error));
    return () => {
      isOver = true;
      drawing?.cancel();
      page?.cleanup();
    };
  }, [isNear, drawnFor]);
  return <div ref={box} class={css.page} style={{ aspectRatio: shape }} role="img" aria-label={`${number}`} />;
}

/** All pages below each other. Two fingers or a double tap enlarge them. */
export default function PdfPages({ content, fail }: ContentProps) {
  const [opened, setOpened] = useState<{ pdf: PDFDocumentProxy; shape: number }>();
  /** How large the pages are drawn, which follows the fingers once they rest. */
  const [drawn, setDrawn] = useState(1);
  /** It changes when the phone is turned. */
  const [width, setWidth] = useState(innerWidth);
  // Kept outside the drawn state, so that a moving finger doesn't draw the whole component again.
  const zoom = useRef(1);
  // How far apart the two fingers were at the last event; 0 with fewer than two.
  const apart = useRef(0);
  const settling = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => {
    const turn = () => setWidth(innerWidth);
    addEventListener('resize', turn);
    return () => removeEventListener('resize', turn);
  }, []);
  useEffect(() => {
    const { document, close } = openPdf(content);
    const open = async () => {
      const pdf = await document;
      const { width, height } = (await pdf.getPage(1)).getViewport({ scale: 1 });
      setOpened({ pdf, shape: width / height });
    };
    let isOver = false;
    // After closing, a late failure must not mark the file as unreadable.
    open().catch((error) => isOver || fail(error));
    return () => {
      isOver = true;
      clearTimeout(settling.current);
      close();
    };
  }, [content]);
  // The hooks have to stay above this return, as they must run in the same order at each drawing.
  if (!opened)
    return (
      <div class={css.opening}>
        <Spinner size={62} />
      </div>
    );

  /** What lies under this place of the window stays there. */
  const zoomTo = (wanted: number, box: HTMLElement, clientX: number, clientY: number) => {
    const now = Math.min(mostZoom, Math.max(1, wanted));
    const times = now / zoom.current;
    const { left, top } = box.getBoundingClientRect();
    const [x, y] = [clientX - left, clientY - top];
    // From zoom 1 to 2, with 100 scrolled and the finger at 50: (100 + 50) * 2 - 50 = 250. The
    // point that lay at 150 now lies at 300, again 50 from the edge.
    const [across, down] = [(box.scrollLeft + x) * times - x, (box.scrollTop + y) * times - y];
    zoom.current = now;
    // The pages must grow before the scroll, or the browser would stop it at the end of the
    // smaller content.
    box.style.setProperty('--zoom', String(now));
    box.scrollTo(across, down);
    clearTimeout(settling.current);
    // Each move starts the wait anew, so the costly drawing comes 200 ms after the last one.
    settling.current = setTimeout(() => setDrawn(now), 200);
  };
  // Serves the start, move and end of a touch. The first event with two fingers only notes their
  // distance; from 100 to 150 apart, zoom 2 then becomes 3. Lifting one sets 0, so the next pinch
  // doesn't go on from an old distance.
  const pinch = (event: TargetedTouchEvent<HTMLElement>) => {
    const [one, other] = event.touches;
    const before = apart.current;
    apart.current = one && other ? Math.hypot(one.clientX - other.clientX, one.clientY - other.clientY) : 0;
    if (!one || !other) return;
    event.preventDefault();
    const middle = [(one.clientX + other.clientX) / 2, (one.clientY + other.clientY) / 2] as const;
    if (before) zoomTo((zoom.current * apart.current) / before, event.currentTarget, ...middle);
  };
  const leap = ({ currentTarget, clientX, clientY }: TargetedMouseEvent<HTMLElement>) =>
    zoomTo(zoom.current > 1 ? 1 : 2.5, currentTarget, clientX, clientY);
  // Zoom and window width are multiplied into one figure for the pages, so either change draws
  // them again: zoom 2 at 400 gives 800.
  const { pdf, shape } = opened;
  return (
    <figure class={css.pages} onTouchStart={pinch} onTouchMove={pinch} onTouchEnd={pinch} onDblClick={leap}>
      <div>
        {Array.from({ length: pdf.numPages }, (_, place) => (
          <PdfPage key={place} pdf={pdf} number={place + 1} shape={shape} drawnFor={drawn * width} />
        ))}
      </div>
    </figure>
  );
}
