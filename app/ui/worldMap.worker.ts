import type { Language } from '../../common/words';
import { paintWorldMap, WorldArcsAnimation } from './worldMap';

/** How the map is to look from now on. */
export interface WorldMapOrder {
  width: number;
  height: number;
  ratio: number;
  language: Language;
  moving: boolean;
}

// A worker of its own paints the map, so that typing and scrolling never wait for it.
const model = new WorldArcsAnimation();
let canvas: OffscreenCanvasRenderingContext2D;
let order: WorldMapOrder;
let frame = 0;
let last = 0;

function paint() {
  const { width, height, ratio, language } = order;
  canvas.setTransform(ratio, 0, 0, ratio, 0, 0);
  canvas.clearRect(0, 0, width, height);
  paintWorldMap(canvas, width, height, model, language);
}

function play(now: number) {
  frame = requestAnimationFrame(play);
  if (now - last <= 32) return;
  model.advanceWorldMapAnimation(Math.min(0.1, (now - last) / 1000));
  last = now;
  paint();
}

addEventListener('message', ({ data }: MessageEvent<OffscreenCanvas | WorldMapOrder>) => {
  if (data instanceof OffscreenCanvas) {
    canvas = data.getContext('2d') as OffscreenCanvasRenderingContext2D;
    return;
  }
  order = data;
  canvas.canvas.width = order.width * order.ratio;
  canvas.canvas.height = order.height * order.ratio;
  cancelAnimationFrame(frame);
  if (order.moving) frame = requestAnimationFrame(play);
  else while (model.time < 16) model.advanceWorldMapAnimation(0.1); // a still picture shows several arcs
  paint();
});
