/** Upright only. Browsers hold a page to it when it is installed; the others ignore it. */
export function lockPortrait(): void {
  const { orientation } = screen as { orientation?: { lock?: (to: string) => Promise<void> } };
  orientation?.lock?.('portrait').catch(() => {});
}
