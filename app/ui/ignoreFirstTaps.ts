/** For what comes up by itself, perhaps under a finger that was on its way to something else: its `ref`. */
export function ignoreFirstTaps(content: HTMLElement | null): void {
  content?.closest('dialog')?.animate({ pointerEvents: ['none', 'none'] }, 600);
}
