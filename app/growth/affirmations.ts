import { wallClock } from '../core/json';
import type { Words } from '../core/language';
import type { Page } from '../core/page';

export interface Affirmation extends Words {
  /** The key of a life area, where they are sorted by these. */
  area?: string;
}

/**
 * Loads a table with one affirmation in a line and one language in a column. The home does not wait for it; without a
 * network it is asked for again, until the card has gone.
 */
export async function loadAffirmations(page: Page, table: () => Promise<{ default: string }>): Promise<Affirmation[]> {
  while (page.shown) {
    const loaded = await table().catch(() => undefined);
    if (loaded) return readTable(loaded.default);
    await new Promise((resolve) => setTimeout(resolve, 8000));
  }
  return [];
}

function readTable(table: string): Affirmation[] {
  const [columns = [], ...rows] = table
    .trimEnd()
    .split('\n')
    .map((line) => line.split('\t'));
  return rows.map((row) => Object.fromEntries(columns.map((name, place) => [name, row[place]])) as never);
}

/** Where a card begins: further on each day, and not at quite the same place every time. */
export function startIndex(stepsADay: number, luck: number): number {
  const today = wallClock(new Date()).slice(0, 10);
  const day = (Date.parse(today) - Date.parse(`${today.slice(0, 4)}-01-01`)) / 86_400_000;
  return day * stepsADay + Math.floor(Math.random() * luck);
}

/** Moves a card on every 8 seconds while it is there. */
export class Rotation {
  private timer: ReturnType<typeof setInterval> | undefined;

  constructor(
    page: Page,
    private readonly next: () => void,
  ) {
    page.onClose(() => clearInterval(this.timer));
  }

  /** Begins the 8 seconds anew. */
  restart() {
    clearInterval(this.timer);
    this.timer = setInterval(this.next, 8000);
  }
}
