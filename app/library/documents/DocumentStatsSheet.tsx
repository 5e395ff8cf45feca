/*
 * Shows who has opened one document and who has not, and lets the sender remind the latter.
 * `start` loads the figures into `stats`, which stays raw JSON; the view converts its fields each
 * time it draws. `linesOf` turns viewers and pending people into one flat list for `LongList`,
 * with `Summary` on top. The reminder button shows while somebody is pending, and a sent reminder
 * closes the sheet.
 */
import type { ComponentChildren } from 'preact';
import { toDate } from '../../../common/clock';
import { type Json, toIntOrZero, toObject, toObjects, toText } from '../../../common/json';
import { Loading, messageOf } from '../../core/loading';
import { navigator } from '../../core/navigator';
import { block, type Page } from '../../core/page';
import { showFailure, showFloatingSnack } from '../../core/snack';
import { Avatar } from '../../ui/Avatar';
import { Button } from '../../ui/Button';
import { FigureTiles } from '../../ui/FigureTiles';
import { LongList } from '../../ui/LongList';
import look from '../../ui/look.module.css';
import css from './DocumentStatsSheet.module.css';
import { DocumentThumbnail } from './DocumentThumbnail';
import { type DocumentFile, documentsService } from './documents';
import { documentsText as text } from './documents.texts';
import { documentDateLabel } from './labels';

interface Props {
  file: DocumentFile;
  /**
   * Called by the state itself once a reminder is sent.
   */
  close: () => void;
}

class DocumentStatsSheetState {
  /**
   * Empty until the first answer, so whatever reads it must cope with absent fields.
   */
  stats: Json = {};
  /**
   * Keeps the reminder button busy.
   */
  reminding = false;
  /**
   * Also given to the list, which offers `loadDocumentStats` as its retry.
   */
  readonly loading: Loading;

  constructor(readonly page: Page<Props>) {
    this.loading = new Loading(page);
  }
  start() {
    return this.loadDocumentStats();
  }
  async loadDocumentStats(): Promise<void> {
    // The first function asks, the second keeps the answer; `stats` is replaced as a whole, not
    // merged.
    await this.loading.run(
      () => documentsService.fetchDocumentStats(this.page.props.file.id),
      (stats) => (this.stats = stats),
    );
  }

  /**
   * Says how many reminders were sent, using the number the service returns, or shows the failure.
   * Neither outcome throws to the button, which does not wait for the result.
   */
  async remindNonViewersFlow(): Promise<void> {
    const { file, close } = this.page.props;
    this.reminding = true;
    try {
      const sent = await documentsService.remindNonViewers(file.id);
      showFloatingSnack(`✓ ${text('reminded')} (${sent})`);
      // The member may have left while the request ran, and then there is no sheet to close.
      if (this.page.shown) close();
    } catch (error) {
      showFailure(messageOf(error));
      // Reset only after a failure, so that it can be tried again. After a success the button
      // stays busy while the sheet goes away, which keeps a second reminder from being sent.
      this.reminding = false;
    }
  }
}

const Summary = ({ stats }: { stats: Json }) => {
  const { views, downloads } = toObject(stats.file);
  // A percentage that feeds both the tile and the meter: 45 is written as "45%" and fills the
  // meter to the same value.
  const reached = toIntOrZero(stats.reached);
  // People counted but not listed by name. Above zero they get a note here, and they also hold
  // back the closing "all seen" line in `linesOf`.
  const hidden = toIntOrZero(stats.hidden);
  return (
    <div class={css.summary}>
      <FigureTiles
        tiles={[
          { label: text('views'), value: `👁 ${toIntOrZero(views)}`, colour: '#f4f1e8' },
          { label: text('downloads'), value: `⬇️ ${toIntOrZero(downloads)}`, colour: '#f4f1e8' },
          { label: text('reach'), value: `🎯 ${reached}%`, colour: '#ffd86b' },
        ]}
      />
      <span class={look.meter} style={{ '--v': `${reached}%`, '--c': 'var(--gold)' }} />
      {hidden > 0 && <p class={look.note}>{text('hidden', { n: hidden })}</p>}
    </div>
  );
};

/**
 * Without `about` the person is styled as still waiting; viewers get theirs from `usesOf`.
 */
const Person = ({ person, about }: { person: Json; about?: string }) => (
  <div class={about ? css.person : `${css.person} ${css.waits}`}>
    <Avatar name={toText(person.name)} photo={toText(person.photo)} size={38} />
    <span class={look.grow}>
      <b>{toText(person.name)}</b>
      {about && <small>{about}</small>}
    </span>
  </div>
);

/**
 * Times viewed, then the last date, then the download. Only a real `true` counts as downloaded;
 * anything else drops that part and its separator.
 */
const usesOf = ({ views, last_at, downloaded }: Json): string =>
  [
    text('times', { n: toIntOrZero(views) }),
    documentDateLabel(toDate(last_at)),
    downloaded === true && `⬇️ ${text('downloaded')}`,
  ]
    .filter(Boolean)
    .join(' · ');

/** The sheet below its summary, line by line: teams are large. */
function linesOf(viewers: Json[], pending: Json[], hidden: number): (() => ComponentChildren)[] {
  // Each line is a function, so building the list draws nothing until a row is asked for. Two
  // viewers with nobody pending or hidden give 5 lines: two headings, two people and "all seen".
  // With no viewers a "nobody" line takes their place, and "all seen" stays away even if nobody is
  // pending.
  return [
    () => <h3 class={css.heading}>{`✅ ${text('viewed_by')} (${viewers.length})`}</h3>,
    ...viewers.map((person) => () => <Person person={person} about={usesOf(person)} />),
    ...(viewers.length ? [] : [() => <p class={css.person}>{text('nobody')}</p>]),
    () => <h3 class={`${css.heading} ${look.soft}`}>{`⏳ ${text('not_yet')} (${pending.length})`}</h3>,
    ...pending.map((person) => () => <Person person={person} />),
    ...(viewers.length && !pending.length && !hidden ? [() => <p class={css.all}>{text('all_seen')}</p>] : []),
  ];
}

/**
 * Both headings are always among the items, so the list is never empty and needs no text for that
 * case. Keys are positions, which suits lines that are replaced together when the figures load
 * again.
 */
const DocumentStatsSheet = block<Props, DocumentStatsSheetState>(DocumentStatsSheetState, ({ state }) => {
  const { file } = state.page.props;
  const viewers = toObjects(state.stats.viewers);
  const pending = toObjects(state.stats.pending);
  return (
    <div class={look.tall}>
      <div class={css.file}>
        <DocumentThumbnail file={file} size={44} />
        <h2 class={look.lines}>{file.name}</h2>
      </div>
      <LongList
        of={state.loading}
        retry={state.loadDocumentStats}
        items={linesOf(viewers, pending, toIntOrZero(state.stats.hidden)).map((draw, key) => ({ draw, key }))}
        row={({ draw, key }) => <div key={key}>{draw()}</div>}
        top={<Summary stats={state.stats} />}
        empty={null}
        isWhole
        chosenBy=""
      />
      {pending.length > 0 && (
        <div class={css.foot}>
          <Button kind="primary" busy={state.reminding} onClick={() => void state.remindNonViewersFlow()}>
            {text('remind')} ({pending.length})
          </Button>
        </div>
      )}
    </div>
  );
});

/** Who has seen a file, and who has not. */
export const openStatsSheet = (file: DocumentFile): Promise<void> =>
  navigator.sheet(text('stats'), (close) => <DocumentStatsSheet file={file} close={() => close()} />);
