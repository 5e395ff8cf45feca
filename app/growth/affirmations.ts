import { reaction } from 'mobx';
import type { Language } from '../../common/words';
import { appLanguage } from '../core/language';
import { moving } from '../core/moving';
import type { Page } from '../core/page';
import { today } from '../core/today';
import { pause } from '../platform/pause';

/** For each language a text file that comes when it is needed. The same line says the same in all of them. */
export type Files = Record<Language, () => Promise<{ default: string }>>;

/** Hands over the lines in the app's language, and again when that changes. Without a network they come later. */
export function followLines(page: Page, files: Files, keep: (lines: string[]) => void): void {
  const load = async (language: Language) => {
    while (page.shown && language === appLanguage.code) {
      const file = await files[language]().catch(() => undefined);
      if (file && language === appLanguage.code) return keep(file.default.trimEnd().split('\n'));
      await pause(8000);
    }
  };
  page.onClose(reaction(() => appLanguage.code, load, { fireImmediately: true }));
}

/** Where a card begins: further on each day, and not at quite the same place every time. */
export function startIndex(stepsADay: number, luck: number): number {
  const date = today();
  const day = (Date.parse(date) - Date.parse(`${date.slice(0, 4)}-01-01`)) / 86_400_000;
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
    this.timer = setInterval(() => moving.on && this.next(), 8000);
  }
}
