/** Runs once the next picture is on the screen. */
export const afterPaint = (then: () => void) => requestAnimationFrame(() => setTimeout(then));
