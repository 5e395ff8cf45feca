/*
 * Shows each group of duplicate records with a button to merge it. A tap on a record only marks it
 * as the one that stays; nothing is sent before the merge button is pressed. The records are raw
 * JSON and are converted while drawing, and the state object does the loading, merging and
 * closing.
 */
import Merge from '~icons/ic/round-merge-type';
import RadioOn from '~icons/ic/round-radio-button-checked';
import RadioOff from '~icons/ic/round-radio-button-unchecked';
import { toDate } from '../../../common/clock';
import { dateText } from '../../../common/dates';
import { toIntOrZero, toText } from '../../../common/json';
import { textTable } from '../../core/language';
import { navigator } from '../../core/navigator';
import { block } from '../../core/page';
import { showFloatingSnack } from '../../core/snack';
import { Button } from '../../ui/Button';
import { ErrorNote } from '../../ui/ErrorNote';
import { Loaded } from '../../ui/Loaded';
import look from '../../ui/look.module.css';
import rows from '../../ui/rows.module.css';
import { normalizeProspectStatus } from '../prospects';
import css from './MergeSheet.module.css';
import { MergeSheetState } from './MergeSheet.state';
import { listStatusText } from './status';

const text = textTable({
  title: {
    am: '🔁 ተደጋጋሚ ቁጥሮች',
    en: '🔁 Duplicate numbers',
    om: "🔁 Lakkoofsota irra deebi'aman",
    ti: '🔁 ዝተደጋገሙ ቁጽርታት',
  },
  why: {
    am: 'ያው ቁጥር ሁለቴ ተመዝግቧል (09… እና +251…)።',
    en: 'The same number is here twice (09… and +251…).',
    om: "Lakkoofsi tokko yeroo lama galmaa'eera (09… fi +251…).",
    ti: 'ሓደ ቁጽሪ ክልተ ግዜ ተመዝጊቡ (09…ን +251…ን)።',
  },
  note: {
    am: 'የሚቀረውን ይምረጡ (●) — ማስታወሻዎቹ፣ ታሪኩና ቀጠሮዎቹ ወደሱ ይዛወራሉ፤ ሌሎቹ ይሰረዛሉ።',
    en: 'Choose the one that stays (●) — notes, history and appointments move to it; the others are deleted.',
    om: 'Kan hafu filadhu (●) — yaadannoon, seenaa fi beellamni gara isaatti darbu; kan biraa ni haqamu.',
    ti: 'ዝተርፍ ምረጹ (●) — መዘኻኸሪታት፣ ታሪኽን ቆጸራታትን ናብኡ ይሰጋገሩ፤ እቶም ካልኦት ይድምሰሱ።',
  },
  merge: { am: 'አዋህድ', en: 'Merge', om: 'Walitti maki', ti: 'ጸንብር' },
  merged: { am: '🔗 ተዋህደዋል', en: '🔗 Merged', om: '🔗 Walitti makamaniiru', ti: '🔗 ተጸንቢሮም' },
});

/**
 * All groups share one Saving, so its error stands above them and every merge button is busy while
 * one group is merged.
 */
const Groups = block(MergeSheetState, ({ state }) => (
  <Loaded of={state.loading} retry={state.start}>
    <ErrorNote>{state.merging.error}</ErrorNote>
    {state.groups.map((group) => (
      <section key={group.key} class={css.group}>
        <h3>📞 {group.phone}</h3>
        <div class={rows.rows}>
          {group.items.map((item) => {
            const id = toIntOrZero(item.id);
            // Before any tap keptOf gives the first record, so one is already marked when the
            // sheet opens.
            const kept = state.keptOf(group) === id;
            const created = toDate(item.created_at);
            // The counts are shown even at zero, because "📝 0" is a text that is not empty. A
            // status without a text, or a date that could not be read, is dropped by the filter
            // below, along with its separator.
            const about = [
              listStatusText(normalizeProspectStatus(toText(item.status))),
              `📝 ${toIntOrZero(item.notes_count)}`,
              `📞 ${toIntOrZero(item.contact_count)}`,
              created && dateText(created),
            ];
            // The choice is stored under the group's key, so choosing in one group leaves the
            // others as they are.
            return (
              <button key={id} type="button" aria-pressed={kept} onClick={() => (state.keepChoice[group.key] = id)}>
                <i class={kept ? css.on : css.off}>{kept ? <RadioOn /> : <RadioOff />}</i>
                <span class={look.grow}>
                  <b>{toText(item.full_name)}</b>
                  <small>{about.filter(Boolean).join(' · ')}</small>
                </span>
              </button>
            );
          })}
        </div>
        <Button
          kind="outline"
          icon={<Merge />}
          busy={state.merging.busy}
          onClick={async () => {
            // True also when another phone had already merged the group. On false no message
            // floats up; a failed merge shows its error above the groups.
            if (await state.mergeDuplicates(group)) showFloatingSnack(text('merged'), { seconds: 2 });
          }}
        >
          {text('merge')}
        </Button>
      </section>
    ))}
  </Loaded>
));

/**
 * `close` reaches the state as a page prop, which is how it can end the sheet after the last
 * group.
 */
export const showMergeSheet = (): Promise<void> =>
  navigator.sheet(text('title'), (close) => (
    <div class={look.dialog}>
      <h2>{text('title')}</h2>
      <p class={look.soft}>
        {text('why')} {text('note')}
      </p>
      <Groups close={close} />
    </div>
  ));
