import Add from '~icons/ic/round-add-task';
import Rocket from '~icons/ic/round-rocket-launch';
import { taskFields } from '../../../common/daily_work/task';
import { observer } from '../../core/observer';
import { ErrorNote } from '../../ui/ErrorNote';
import searchBox from '../../ui/SearchBox.module.css';
import { Spinner } from '../../ui/Spinner';
import css from './AddTaskCard.module.css';
import { TaskWhen } from './TaskWhen';
import type { TodoAgendaScreenState } from './TodoAgendaScreen.state';
import { agendaText } from './TodoAgendaScreen.texts';

/** One line until somebody writes in it; then the rest of a task can be chosen, or left as it is. */
export const AddTaskCard = observer(({ state }: { state: TodoAgendaScreenState }) => {
  const { adding, newTitle, newMoment, newPriority, isWriting } = state;
  return (
    <form
      class={css.card}
      noValidate // the browser would say in its own language what is wrong
      onSubmit={async (event) => {
        event.preventDefault();
        // The keyboard goes, and the list is in view.
        if (await state.addTodoTask()) (document.activeElement as HTMLElement | null)?.blur();
      }}
      onFocusOut={({ currentTarget }) => {
        // Later, so that nothing moves away under the thumb.
        setTimeout(() => {
          if (!currentTarget.contains(document.activeElement) && !state.newTitle) state.isWriting = false;
        }, 300);
      }}
    >
      <div class={`${searchBox.search} ${css.line}`}>
        <Add />
        <input
          type="text"
          autocomplete="off"
          enterKeyHint="done"
          maxLength={taskFields.title.longest}
          aria-label={agendaText('new')}
          placeholder={agendaText('new_hint')}
          value={newTitle}
          readOnly={adding.busy}
          onFocus={() => (state.isWriting = true)}
          onInput={(event) => state.typeTitle(event.currentTarget.value)}
        />
        <button type="submit" aria-label={agendaText('add')} aria-disabled={adding.busy}>
          {adding.busy ? <Spinner size={20} /> : <Rocket />}
        </button>
      </div>
      <ErrorNote>{adding.error}</ErrorNote>
      {(isWriting || newTitle) && (
        <div inert={adding.busy}>
          <TaskWhen
            when={newMoment}
            onWhen={state.chooseWhen}
            priority={newPriority}
            onPriority={state.choosePriority}
          />
        </div>
      )}
    </form>
  );
});
