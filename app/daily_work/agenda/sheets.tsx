/*
 * Shows what is known of one agenda row in a sheet, and the forms that the sheet leads to: editing
 * a task, rescheduling an appointment, confirming a removal. Its buttons mostly don't act
 * themselves but close the sheet with a function, which `showItemSheet` runs afterwards, so that a
 * form follows the sheet instead of opening from within it. Postponing is the exception: it saves
 * while the sheet is open and closes it only on success. The row's `source` decides which buttons
 * and words appear, and saving is left to the screen's state.
 */
import { useState } from 'preact/hooks';
import ChevronRight from '~icons/ic/round-chevron-right';
import { taskFields } from '../../../common/daily_work/task';
import { dateText, timeText } from '../../../common/dates';
import * as shared from '../../../common/sharedWords';
import { combineDateAndTime } from '../../core/dates';
import { Form, trimmed } from '../../core/Form';
import { textTable } from '../../core/language';
import { Saving } from '../../core/loading';
import { navigator } from '../../core/navigator';
import { observer } from '../../core/observer';
import { today } from '../../core/today';
import { ErrorNote } from '../../ui/ErrorNote';
import { Field } from '../../ui/Field';
import { typedIn } from '../../ui/fieldsIn';
import look from '../../ui/look.module.css';
import { showMomentSheet } from '../../ui/MomentSheet';
import { openForm } from '../../ui/openForm';
import rows from '../../ui/rows.module.css';
import { Spinner } from '../../ui/Spinner';
import { prospectOf, sentTask, type TodoItem } from './items';
import { TaskWhen } from './TaskWhen';
import type { TodoAgendaScreenState } from './TodoAgendaScreen.state';
import { titleText, whenText } from './TodoAgendaScreen.texts';

/**
 * Some keys are put together or passed on as values, so renaming one here breaks its lookup:
 * `remove` adds _title, _text and _label to 'delete' or 'hold', and `Actions` looks up 'prospect'
 * and 'calendar' by the item's `source`.
 */
const text = textTable({
  late: {
    am: 'ያለፈ ተግባር ማስተዳደሪያ',
    en: 'This task is overdue',
    om: 'Hojii darbe',
    ti: 'ዝሓለፈ ዕማም',
  },
  done: { am: '✔ ሰርቼዋለሁ', en: '✔ Done', om: '✔ Hojjedheera', ti: '✔ ሰሪሐዮ' },
  reopen: { am: '↩️ ገና አልተጠናቀቀም', en: '↩️ Not done yet', om: '↩️ Ammallee hin xumuramne', ti: '↩️ ገና ኣይተወድአን' },
  tomorrow: {
    am: '⏩ ነገ በዚሁ ሰዓት',
    en: '⏩ Tomorrow at this time',
    om: "⏩ Boru sa'aatii kanatti",
    ti: '⏩ ጽባሕ በዚ ሰዓት',
  },
  edit: {
    am: '✏️ ቀን/ሰዓት ቀይር · አስተካክል',
    en: '✏️ Change date/time · edit',
    om: "✏️ Guyyaa/sa'aatii jijjiiri · sirreessi",
    ti: '✏️ ዕለት/ሰዓት ቀይር · ኣዐሪ',
  },
  reschedule: {
    am: '📅 ድጋሚ ቀጠሮ ያዝ',
    en: '📅 Reschedule',
    om: '📅 Beellama haaraa qabi',
    ti: '📅 ዳግማይ ቆጸራ ሓዝ',
  },
  prospect: { am: '🎯 ሙሉ ታሪክ', en: '🎯 Full history', om: '🎯 Seenaa guutuu', ti: '🎯 ምሉእ ታሪኽ' },
  calendar: {
    am: '📅 በካላንደር ክፈት',
    en: '📅 Open in the calendar',
    om: '📅 Kaalaandarii irratti bani',
    ti: '📅 ኣብ ካለንደር ክፈት',
  },
  hold: {
    am: '⏸ አቆይ',
    en: '⏸ Put on hold',
    om: '⏸ Dhaabi',
    ti: '⏸ ደው ኣብል',
  },
  delete: shared.signedDelete,
  dream: { am: '⭐ ህልም፦ ', en: '⭐ Dream: ', om: '⭐ Abjuu: ', ti: '⭐ ሕልሚ፦ ' },
  challenge: { am: '⚠️ ፈተና፦ ', en: '⚠️ Challenge: ', om: '⚠️ Rakkoo: ', ti: '⚠️ ጸገም፦ ' },

  reschedule_title: {
    am: 'ድጋሚ ቀጠሮ ያዙ',
    en: 'Reschedule',
    om: 'Beellama haaraa qabi',
    ti: 'ዳግማይ ቆጸራ ሓዙ',
  },
  edit_title: { am: '✏️ ተግባሩን አስተካክል', en: '✏️ Edit the task', om: '✏️ Hojicha sirreessi', ti: '✏️ ነቲ ዕማም ኣዐሪ' },
  name: shared.title,
  note: { am: 'ማስታወሻ (አማራጭ)', en: 'Note (optional)', om: 'Yaadannoo (filannoo)', ti: 'መዘኻኸሪ (ኣማራጺ)' },
  save: shared.signedSave,
  past: {
    am: '⚠️ ያለፈ ሰዓት መምረጥ አይቻልም',
    en: '⚠️ A time that has passed cannot be chosen',
    om: "⚠️ Yeroo darbe filachuun hin danda'amu",
    ti: '⚠️ ዝሓለፈ ሰዓት ምምራጽ ኣይከኣልን',
  },

  delete_title: { am: 'ተግባሩ ይጥፋ?', en: 'Delete Task?', om: 'Hojiin haa haqamu?', ti: 'እቲ ዕማም ይደምሰስ ዶ?' },
  delete_text: {
    am: 'ይህን ተግባር ማጥፋት እርግጠኛ ነህ?',
    en: 'Are you sure that you want to delete this task?',
    om: 'Hojii kana haquu barbaaddaa?',
    ti: 'ነዚ ዕማም ክትድምስሱ ርግጸኛ ዲኹም?',
  },
  delete_label: { am: 'አጥፋ', en: 'DELETE', om: 'Haqi', ti: 'ደምስስ' },
  hold_title: {
    am: 'ይህን ቀጠሮ ያስወግዱ?',
    en: 'Remove this appointment?',
    om: 'Beellama kana haquu?',
    ti: 'ነዚ ቆጸራ ክተወግዱ ትደልዩ ዶ?',
  },
  hold_text: {
    am: 'ቀጠሮው ከዚህ ዝርዝር ይወጣል፣ ፕሮስፔክቱም ይቆማል። ሁለቱንም በፕሮስፔክቱ ገጽ ላይ ያገኟቸዋል።',
    en: 'The appointment leaves this list, and the prospect is put on hold. You still find both on the prospect’s page.',
    om: "Beellamni tarree kana keessaa ni ba'a, prospect immoo ni dhaabbata. Booda fuula prospect irratti argatta.",
    ti: 'እቲ ቆጸራ ካብዚ ዝርዝር ይወጽእ፣ እቲ ፕሮስፔክት ድማ ደው ይብል። ደሓር ኣብ ገጽ ፕሮስፔክት ትረኽብዎ።',
  },
  hold_label: { am: 'አስወግድ', en: 'REMOVE', om: 'Haqi', ti: 'ኣወግድ' },
});

interface Props {
  state: TodoAgendaScreenState;
  item: TodoItem;
}

/**
 * What is to happen once the sheet has closed. Its result is awaited but not used.
 */
type Next = () => unknown;

/**
 * An open appointment can be ticked, moved, opened at its prospect and put on hold. An entry of
 * the calendar can only be ticked or opened there, and a completed row loses the buttons that move
 * it. A row without a due time has the day '', which sorts before every date, so it is offered
 * tomorrow as well.
 */
const Actions = observer(({ state, item, close }: Props & { close: (next?: Next) => void }) => {
  // Kept in the component's state, so that the spinner and the error outlast a new rendering.
  const [moving] = useState(() => new Saving());
  // Made once when the sheet opens and not at each press: trying again after a failure runs the
  // same one.
  const [postpone] = useState(() => state.postponeToTomorrow(item));
  const { completed, source } = item;
  const isOwn = source === 'own';
  return (
    <div class={rows.rows}>
      <ErrorNote>{moving.error}</ErrorNote>
      <button type="button" onClick={() => close(() => state.toggleTodoItem(item))}>
        {text(completed ? 'reopen' : 'done')}
      </button>
      {!completed && source !== 'calendar' && (
        <>
          {item.day <= today() && (
            <button
              type="button"
              aria-disabled={moving.busy}
              onClick={async () => {
                // Closes without a function, so nothing follows. If the saving fails, the sheet
                // stays and shows the error above the buttons.
                if (await moving.run(postpone)) close();
              }}
            >
              <span class={look.grow}>{text('tomorrow')}</span>
              {moving.busy && <Spinner size={20} />}
            </button>
          )}
          <button type="button" onClick={() => close(() => (isOwn ? editTask : reschedule)(state, item))}>
            {text(isOwn ? 'edit' : 'reschedule')}
          </button>
        </>
      )}
      {!isOwn && (
        <button
          type="button"
          onClick={() => close(() => (source === 'prospect' ? state.openProspect(item) : state.openCalendar(item)))}
        >
          <span class={look.grow}>{text(source)}</span>
          <ChevronRight />
        </button>
      )}
      {source !== 'calendar' && (
        <button type="button" style={{ color: 'var(--red-light)' }} onClick={() => close(() => remove(state, item))}>
          {text(isOwn ? 'delete' : 'hold')}
        </button>
      )}
    </div>
  );
});

/** What is known of one row, and what can be done with it. */
export async function showItemSheet(state: TodoAgendaScreenState, item: TodoItem): Promise<void> {
  const title = titleText(item);
  // Undefined for own tasks and calendar entries, as only appointments carry a `row`; the lines
  // about a prospect then drop out.
  const prospect = prospectOf(item);
  // What is missing leaves undefined or an empty text here, which is filtered out before the lines
  // are drawn.
  const about = [
    item.description,
    prospect?.dream && text('dream') + prospect.dream,
    prospect?.challenge && text('challenge') + prospect.challenge,
    prospect?.notes && `📝 ${prospect.notes}`,
  ];
  // Resolves to what `close` was given: the function of the button that was pressed, or undefined.
  const next = await navigator.sheet<Next>(title, (close) => (
    <div class={rows.sheet}>
      <header>
        {state.isOverdue(item) && <p style={{ color: 'var(--red-light)' }}>{text('late')}</p>}
        <h2>{title}</h2>
        <p class={look.soft}>{[whenText(item), prospect?.phone].filter(Boolean).join(' · ')}</p>
      </header>
      {about.filter(Boolean).map((line) => (
        <p key={line} class={look.lines} style={{ '--lines': 6, whiteSpace: 'pre-line' }}>
          {line}
        </p>
      ))}
      <Actions state={state} item={item} close={close} />
    </div>
  ));
  // Only now may a form open, as the sheet has closed. There is nothing to run after a
  // postponement.
  await next?.();
}

/**
 * For appointments; own tasks go to `editTask` instead. The state's method is called on opening,
 * and what it returns does the saving.
 */
const reschedule = (state: TodoAgendaScreenState, item: TodoItem) =>
  showMomentSheet(text('reschedule_title'), item.title, {
    now: item.due,
    save: state.reschedule(item),
  });

/**
 * For own tasks. The form works on date and time as two texts, as the pickers do, and joins them
 * into one `due` when it is sent.
 */
function editTask(state: TodoAgendaScreenState, item: TodoItem) {
  const { title, description, priority } = item;
  // The time as it was on opening, against which `isMoved` compares. Without a due time both texts
  // are empty, so an untouched form doesn't count as moved.
  const stored = item.due ? { date: dateText(item.due), time: timeText(item.due) } : { date: '', time: '' };
  const first = { title, description, priority, when: stored };
  // The name carries the id, so that two tasks don't share one. The function turns the fields into
  // what is sent; `sentTask` leaves out `due_date` where there is no due time.
  const form = new Form(`task_${item.id}`, first, ({ when, ...task }) =>
    sentTask({ ...trimmed(task), due: combineDateAndTime(when.date, when.time) }),
  );
  const { fields } = form;
  // Compares the texts, so choosing 15:00 and then 14:00 again for a task of 14:00 is no move.
  const isMoved = () => fields.when.date !== stored.date || fields.when.time !== stored.time;
  const due = () => combineDateAndTime(fields.when.date, fields.when.time);
  // Only a changed time can be refused, so that the title of an overdue task can still be edited.
  // The minute of grace is for pickers without seconds: at 10:00:40, choosing 10:00 is 40 seconds
  // back and passes, while at 10:01:30 it is 90 seconds back and is refused. An incomplete time
  // isn't past; `isReady` deals with that.
  const isPast = () => isMoved() && (due()?.getTime() ?? Number.POSITIVE_INFINITY) < Date.now() - 60_000;
  // Saving needs a title that isn't blank and, if the time was changed, one that is complete and
  // not past. Emptying the date of a task that had one therefore blocks saving, while a task that
  // never had one can be saved without.
  return openForm({
    title: text('edit_title'),
    // `onWhen` merges what it is given into `when`, so a change of the time alone leaves the date
    // as it is.
    content: () => (
      <>
        <Field label={text('name')} maxLength={taskFields.title.longest} {...typedIn(fields, 'title')} />
        <Field
          label={text('note')}
          lines={2}
          maxLength={taskFields.description.longest}
          {...typedIn(fields, 'description')}
        />
        <TaskWhen
          when={fields.when}
          onWhen={(changes) => Object.assign(fields.when, changes)}
          priority={fields.priority}
          onPriority={(priority) => (fields.priority = priority)}
        />
        <ErrorNote>{isPast() && text('past')}</ErrorNote>
      </>
    ),
    label: text('save'),
    // The phone's pickers can be emptied.
    isReady: () => fields.title.trim() !== '' && !isPast() && (!isMoved() || due() !== undefined),
    form,
    // Called at the moment of saving, whereas `reschedule` and `remove` call the state's method on
    // opening and pass on its result.
    save: () => state.editTask(item, form),
  });
}

/**
 * Asks before an own task is deleted or an appointment is put on hold. Both go to the same method
 * of the state; just the words differ. Calendar entries don't get here, since `Actions` has no
 * such button for them.
 */
function remove(state: TodoAgendaScreenState, item: TodoItem) {
  // The first part of the text keys: 'hold' leads to hold_title, hold_text and hold_label.
  const kind = item.source === 'own' ? 'delete' : 'hold';
  return openForm({
    title: text(`${kind}_title`),
    isSmall: true,
    content: () => (
      <>
        <p>
          <b>{item.title}</b>
        </p>
        <p>{text(`${kind}_text`)}</p>
      </>
    ),
    label: text(`${kind}_label`),
    kind: 'danger',
    save: state.removeTodoItem(item),
  });
}
