const underWay = new Set<Promise<unknown>>();

/** Work on a file that was just chosen. */
export function prepare<Result>(work: Promise<Result>): Promise<Result> {
  underWay.add(work);
  const forget = () => underWay.delete(work);
  work.then(forget, forget);
  return work;
}

export const isPreparing = (): boolean => underWay.size > 0;

/** Until every chosen file stands in its form. One that the phone never finishes reading keeps nobody waiting for ever. */
export async function allPrepared(): Promise<void> {
  const latest = Date.now() + 30_000;
  while (isPreparing() && Date.now() < latest) await new Promise((resolve) => setTimeout(resolve, 50));
}
