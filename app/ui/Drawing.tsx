import { useEffect, useLayoutEffect, useRef } from 'preact/hooks';

interface Props {
  /** Draws into a box of this size, in CSS pixels; the canvas is empty before. */
  paint: (canvas: CanvasRenderingContext2D, width: number, height: number) => void;
  class?: string | undefined;
}

/** A canvas as large as its box, painted each time it is drawn and when its size changes. */
export function Drawing({ paint, class: look }: Props) {
  const element = useRef<HTMLCanvasElement>(null);
  const draw = () => {
    const canvas = element.current;
    if (!canvas) return; // it has just been removed
    const { clientWidth: width, clientHeight: height } = canvas;
    const ratio = Math.min(devicePixelRatio, 3);
    canvas.width = width * ratio; // this also empties the canvas
    canvas.height = height * ratio;
    const context = canvas.getContext('2d') as CanvasRenderingContext2D;
    context.scale(ratio, ratio);
    if (width && height) paint(context, width, height);
  };
  const latest = useRef(draw);
  latest.current = draw;
  useLayoutEffect(draw);
  useEffect(() => {
    const sizes = new ResizeObserver(() => latest.current());
    sizes.observe(element.current as HTMLCanvasElement);
    return () => sizes.disconnect();
  }, []);
  return <canvas ref={element} class={look} style={{ display: 'block', width: '100%', height: '100%' }} />;
}
