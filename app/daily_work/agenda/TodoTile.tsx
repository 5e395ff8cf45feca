/*
 * Draws one item of the agenda: a button that opens its sheet, a call button while an open item
 * has a prospect with a phone number, and a checkbox. Title, time and lateness come from
 * savedItem(item), while the tick, the details and the actions use the item itself; keep the two
 * apart when changing a line. The state carries out calls and ticks, and the sheet comes from a
 * module loaded on demand.
 */
import EventIcon from '~icons/ic/round-event';
import Person from '~icons/ic/round-person';
import Phone from '~icons/ic/round-phone';
import Task from '~icons/ic/round-task-alt';
import { loadPart } from '../../core/loadPart';
import { observer } from '../../core/observer';
import look from '../../ui/look.module.css';
import { OnItsWay } from '../../ui/OnItsWay';
import { prospectOf, savedAt, savedItem, type TodoItem } from './items';
import type { TodoAgendaScreenState } from './TodoAgendaScreen.state';
import { agendaText, overdueAgeText, titleText, whenText } from './TodoAgendaScreen.texts';
import css from './TodoTile.module.css';

const kinds = {
  task: { Icon: Task, colour: '#a5a8ff' },
  event: { Icon: EventIcon, colour: '#fcd34d' },
  appointment: { Icon: Person, colour: '#93c5fd' },
};
/**
 * There is no entry for normal, as such items carry no priority mark; the test against normal
 * further down also narrows the type to these two keys.
 */
const priorityColours = { high: '#fca5a5', low: '#93c5fd' };

interface Props {
  state: TodoAgendaScreenState;
  item: TodoItem;
}

/**
 * If loadPart yields nothing, the ?. ends the tap without a sheet.
 */
const openItem = async (state: TodoAgendaScreenState, item: TodoItem) =>
  (await loadPart(() => import('./sheets')))?.showItemSheet(state, item);

/** Few elements each: many of them lie around the screen while it scrolls. */
export const TodoTile = observer(({ state, item }: Props) => {
  const { kind, completed, priority, description } = item;
  const prospect = prospectOf(item);
  const shown = savedItem(item);
  // Lateness goes before the rest: it picks the style ahead of completed and takes the place of
  // the priority mark, so a late task of high priority shows only how late it is.
  const isLate = state.isOverdue(shown);
  const { Icon, colour } = kinds[kind];
  // Missing parts are dropped before joining, so a prospect without a dream shows the phone number
  // with no stray dot. With neither, the text is empty and its line is left out.
  const more = prospect
    ? [prospect.phone, prospect.dream && `⭐ ${prospect.dream}`].filter(Boolean).join(' · ')
    : description;
  return (
    <article class={isLate ? css.late : completed ? css.done : css.tile} style={{ '--c': colour }}>
      <button type="button" class={css.what} onClick={() => void openItem(state, item)}>
        <b>{shown.title}</b>
        <small class={css.when}>
          <Icon />
          {whenText(shown, true)}
          {isLate ? (
            <i class={look.state}>
              ⚠️ {agendaText('overdue')} · {overdueAgeText(shown, state.now)}
            </i>
          ) : (
            !completed &&
            priority !== 'normal' && (
              <i class={look.state} style={{ '--c': priorityColours[priority] }}>
                {agendaText(priority)}
              </i>
            )
          )}
          <OnItsWay path={savedAt[item.source]} about={{ id: item.id }} />
        </small>
        {more && <small class={look.oneLine}>{more}</small>}
      </button>
      {prospect?.phone && !completed && (
        <button
          type="button"
          class={css.call}
          aria-label={`${agendaText('call')}: ${prospect.fullName}`}
          onClick={() => void state.callProspect(item)}
        >
          <Phone />
        </button>
      )}
      <input
        type="checkbox"
        class={css.check}
        checked={completed}
        aria-label={`${agendaText('done')}: ${titleText(item)}`}
        onChange={(event) => {
          // Browsers scroll after the focus when the list is put in order.
          event.currentTarget.blur();
          // The box is drawn from completed, so the state decides what it shows: a change that was
          // not accepted takes the tick back with it.
          void state.toggleTodoItem(item);
        }}
      />
    </article>
  );
});
