import { wallClock } from '../core/json';
import type { Words } from '../core/language';
import type { Page } from '../core/page';

export interface Affirmation extends Words {
  /** The key of a life area, where they are sorted by these. */
  area?: string;
}

/** Reads a table with one affirmation in a line and one language in a column. */
export function readAffirmations(table: string): Affirmation[] {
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
