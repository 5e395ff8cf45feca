/*
 * Shows how the documents were used over a chosen period. UsageSheetState reads the figures for
 * `days` into one Json object, and a new period runs the same reading again. The sheet draws the
 * summary on top and turns the rest, through linesOf, into a flat list of small drawing functions
 * for LongList. Figures are read through the Json helpers at the place where they are drawn.
 */
import type { ComponentChildren } from 'preact';
import { type Json, toObject, toObjects, toText } from '../../../common/json';
import { Loading } from '../../core/loading';
import { navigator } from '../../core/navigator';
import { block, type Page } from '../../core/page';
import { FigureTiles } from '../../ui/FigureTiles';
import { LongList } from '../../ui/LongList';
import look from '../../ui/look.module.css';
import { Pills } from '../../ui/Pills';
import { documentsService } from './documents';
import { documentsText as text } from './documents.texts';
import css from './UsageSheet.module.css';

class UsageSheetState {
  /** 0 is all time. */
  days = 30;
  /**
   * Empty until the first answer, so whatever draws from it must cope with missing fields. It is
   * replaced as a whole, and the old figures stay in it while another period is being read.
   */
  figures: Json = {};
  readonly loading: Loading;

  constructor(readonly page: Page) {
    this.loading = new Loading(page);
  }
  start() {
    return this.loadUsage();
  }
  async chooseDays(days: number): Promise<void> {
    // Set before loading, because loadUsage reads the period from this field and takes no
    // argument.
    this.days = days;
    // The figures held are still those of the former period, so the loading is marked as not done
    // until the new ones come.
    this.loading.done = false;
    await this.loadUsage();
  }
  async loadUsage(): Promise<void> {
    await this.loading.run(
      () => documentsService.fetchDocumentUsage(this.days),
      (figures) => (this.figures = figures),
    );
  }
}

/**
 * A role other than these two, or none at all, gets the briefcase.
 */
const roleMark = ({ role }: Json): string => (role === 'trainee' ? '🎓' : role === 'leader' ? '👑' : '💼');
/**
 * A value that toText turns into an empty text is shown as 0, so a tile is not left blank.
 */
const figure = (value: unknown): string => toText(value) || '0';

const Summary = ({ figures }: { figures: Json }) => {
  // `idle` here is a number for a tile, while `idle` directly in the figures is the list of people
  // that linesOf reads.
  const { members, active, idle, views, reach } = toObject(figures.summary);
  return (
    <div class={css.summary}>
      <FigureTiles
        tiles={[
          { label: text('u_members'), value: figure(members), colour: '#f4f1e8' },
          { label: text('u_active'), value: figure(active), colour: '#4ade80' },
          { label: text('u_idle'), value: figure(idle), colour: '#fca5a5' },
        ]}
      />
      <FigureTiles
        tiles={[
          { label: text('u_views'), value: figure(views), colour: '#ffd86b' },
          { label: text('u_reach'), value: `${figure(reach)}%`, colour: '#ffd86b' },
        ]}
      />
    </div>
  );
};

const User = ({ user }: { user: Json }) => (
  <div class={css.line}>
    <i>{roleMark(user)}</i>
    <span class={look.grow}>
      <b>{toText(user.name)}</b>
      <small>
        📄 {figure(user.files)} · 👁 {figure(user.views)} · ⬇️ {figure(user.downloads)}
      </small>
    </span>
  </div>
);

/**
 * A file for all languages gets the globe; otherwise its language code is shown in capitals, 'en'
 * as EN.
 */
const TopFile = ({ file }: { file: Json }) => (
  <div class={css.line}>
    <span class={look.grow}>
      <b class={look.lines}>{toText(file.name)}</b>
      <small>
        📁 {toText(file.folder)} · {file.lang === 'all' ? '🌍' : toText(file.lang).toUpperCase()}
      </small>
    </span>
    <b class={css.viewers}>👥 {figure(file.viewers)}</b>
  </div>
);

/** A large team has thousands of them. */
const Idlers = ({ people }: { people: Json[] }) => (
  <p class={css.idlers}>
    {people.map((person, place) => (
      <span key={place}>
        {roleMark(person)} {toText(person.name)}
      </span>
    ))}
  </p>
);

/** The sheet below its summary, line by line. */
function linesOf(figures: Json): (() => ComponentChildren)[] {
  const users = toObjects(figures.users);
  const idlers = toObjects(figures.idle);
  // People are joined twelve to a paragraph, so that a long list stays divided into items: 30 of
  // them make ceil(30 / 12) = 3 groups of 12, 12 and 6.
  const groups = Array.from({ length: Math.ceil(idlers.length / 12) }, (_, at) => idlers.slice(at * 12, at * 12 + 12));
  // Functions and not finished elements, so a line costs its drawing only when LongList asks for
  // that row. The order here is the order on the sheet.
  return [
    () => <h3 class={css.heading}>{text('u_users')}</h3>,
    ...users.map((user) => () => <User user={user} />),
    ...(users.length ? [] : [() => <p class={css.line}>{text('u_none')}</p>]),
    () => <h3 class={css.heading}>{text('u_files')}</h3>,
    ...toObjects(figures.top_files).map((file) => () => <TopFile file={file} />),
    ...(idlers.length ? [() => <h3 class={css.idle}>{`${text('u_idle_l')} · ${idlers.length}`}</h3>] : []),
    ...groups.map((people) => () => <Idlers people={people} />),
  ];
}

/**
 * `empty` can be null because linesOf gives at least three lines even without figures: two
 * headings and the note that there are no users. The place in the list serves as key, as the lines
 * have no id in common.
 */
const UsageSheet = block(UsageSheetState, ({ state }) => (
  <div class={look.tall}>
    <h2 class={css.title}>{text('usage')}</h2>
    <div class={look.above}>
      <Pills
        options={[
          [7, text('d7')],
          [30, text('d30')],
          [0, text('d0')],
        ]}
        value={state.days}
        onValue={state.chooseDays}
      />
    </div>
    <LongList
      of={state.loading}
      retry={state.loadUsage}
      items={linesOf(state.figures).map((draw, key) => ({ draw, key }))}
      row={({ draw, key }) => <div key={key}>{draw()}</div>}
      top={<Summary figures={state.figures} />}
      empty={null}
      isWhole
      chosenBy={String(state.days)}
    />
  </div>
));

/** How the library is used: by whom, how much, and by whom not. */
export const openUsageSheet = (): Promise<void> => navigator.sheet(text('usage'), () => <UsageSheet />);
