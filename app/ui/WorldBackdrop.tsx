import { autorun } from 'mobx';
import { useEffect, useRef } from 'preact/hooks';
import world from '../assets/images/world.png';
import { appLanguage } from '../core/language';
import type { Page } from '../core/page';
import css from './WorldBackdrop.module.css';
import type { WorldMapOrder } from './worldMap.worker';

/** Moves the map on the canvas while the page is in sight; for members who want less motion it stands still. */
function play(canvas: HTMLCanvasElement, page: Page<any, any>): () => void {
  const worker = new Worker(new URL('./worldMap.worker.ts', import.meta.url), { type: 'module' });
  const sheet = canvas.transferControlToOffscreen();
  worker.postMessage(sheet, [sheet]);
  const order = () =>
    worker.postMessage({
      width: canvas.clientWidth,
      height: canvas.clientHeight,
      ratio: Math.min(devicePixelRatio, 2),
      language: appLanguage.code,
      moving: !page.covered && !matchMedia('(prefers-reduced-motion: reduce)').matches,
    } satisfies WorldMapOrder);
  const follow = autorun(order);
  const sizes = new ResizeObserver(order);
  sizes.observe(canvas);
  return () => {
    follow();
    sizes.disconnect();
    worker.terminate();
  };
}

/** The world at night behind a page's content, with arcs that fly out from home. */
export function WorldBackdrop({ page }: { page: Page<any, any> }) {
  const box = useRef<HTMLDivElement>(null);
  const canvas = useRef<HTMLCanvasElement>(null);
  useEffect(() => {
    // The phone's keyboard makes the page lower; the world stays where it was.
    const element = box.current as HTMLDivElement;
    element.style.minHeight = `${element.clientHeight}px`;
    return play(canvas.current as HTMLCanvasElement, page);
  }, []);
  return (
    <div ref={box} class={css.backdrop} aria-hidden="true">
      <img class={css.map} src={world} alt="" />
      <canvas ref={canvas} />
    </div>
  );
}
