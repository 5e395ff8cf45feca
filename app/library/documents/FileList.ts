import { makeAutoObservable, observableRef } from 'mobx';
import { keepAnswer, lastAnswer } from '../../core/lastAnswers';
import { Loading } from '../../core/loading';
import type { Page } from '../../core/page';
import type { DocumentFile, FileAnswer, Part } from './documents';

/** So many are there at once; the rest of a long list follows. */
const firstPart = 40;

/** Files that are read from the server: of a folder, of a kind, or found. */
export class FileList {
  /** Nothing until the first of them are here. */
  files: DocumentFile[] | undefined = undefined;
  isWhole = true;
  /** They are in Amharic, for want of the member's language. */
  fallback = false;
  readonly loading: Loading;
  private turn = 0;

  constructor(page: Page<any>) {
    this.loading = new Loading(page);
    makeAutoObservable<this, 'turn'>(this, { files: observableRef, turn: false });
  }

  /** What arrives for an earlier question is dropped. */
  clear(): void {
    this.turn++;
    this.files = undefined;
    this.fallback = false;
    this.loading.error = '';
  }

  /** `path` names what is asked for, where it shall be there again without a network. */
  async read(ask: (part: Part) => Promise<FileAnswer>, path = ''): Promise<void> {
    const turn = ++this.turn;
    const show = ({ files, fallback }: FileAnswer, isWhole: boolean) => {
      if (turn === this.turn) Object.assign(this, { files, fallback, isWhole });
    };
    const last = path && lastAnswer(path);
    if (last && !this.files) show(last, true);
    const askAll = async () => {
      // Read again, a folder keeps its length, and its reader's place.
      if (path && this.files && this.isWhole) return ask({});
      const begin = await ask({ limit: firstPart });
      if (begin.files.length < firstPart) return begin;
      show(begin, false);
      const known = new Set(begin.files.map(({ id }) => id));
      const rest = await ask({ offset: firstPart });
      return { ...begin, files: [...begin.files, ...rest.files.filter(({ id }) => !known.has(id))] };
    };
    await this.loading.run(askAll, (answer) => {
      if (path) keepAnswer(path, answer);
      show(answer, true);
    });
  }
}
