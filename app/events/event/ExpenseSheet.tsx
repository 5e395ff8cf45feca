import { expenseFields } from '../../../common/events/expense';
import { longestOf } from '../../../common/fields';
import { askForSum, readSum } from '../../../common/sums';
import { ApiException } from '../../core/api';
import { Edit } from '../../core/Edit';
import { textOf } from '../../core/language';
import { navigator } from '../../core/navigator';
import { block, type Page } from '../../core/page';
import { unlessGone } from '../../core/unlessGone';
import { Button } from '../../ui/Button';
import { Field } from '../../ui/Field';
import look from '../../ui/look.module.css';
import { Pills } from '../../ui/Pills';
import { SaveRow } from '../../ui/SaveRow';
import { SumField } from '../../ui/SumField';
import { deleteExpense, type EventExpense, type EventReport, fetchEventReport, saveExpense } from '../events';
import { categoryText, expenseCategories, financeText as text } from './EventFinance.texts';
import type { EventScreenState } from './EventScreen.state';

interface SheetProps {
  eventId: number;
  expense: EventExpense | undefined;
  close: (outcome: EventReport | 'delete') => void;
}

export class ExpenseState {
  readonly draft: Record<keyof typeof expenseFields, string>;
  report: EventReport | undefined = undefined;
  readonly edit: Edit;

  constructor(readonly page: Page<SheetProps>) {
    const { category = 'hall', title = '', amount = '', note = '' } = page.props.expense ?? {};
    this.draft = { category, title, amount: String(amount), note };
    this.edit = new Edit(() => this.entered);
  }

  private get entered() {
    const { category, title, amount, note } = this.draft;
    return { category, title: title.trim(), amount: readSum(amount) ?? 0, note: note.trim() };
  }

  async save() {
    const { eventId, expense } = this.page.props;
    const { title, amount } = this.entered;
    if (readSum(this.draft.amount) === undefined) throw new ApiException(`⚠️ ${textOf(askForSum(this.draft.amount))}`);
    if (!title || !(amount > 0)) throw new ApiException(text('missing'));
    this.report = expense
      ? await this.edit.send((changes) => saveExpense(eventId, { ...changes, id: expense.id }))
      : await this.edit.add((fields) => saveExpense(eventId, fields));
  }
}

const ExpenseForm = block(ExpenseState, ({ state }) => {
  const { draft, page } = state;
  const { expense, close } = page.props;
  return (
    <div class={look.dialog}>
      <h2>{text(expense ? 'edit' : 'new')}</h2>
      <Pills
        options={expenseCategories.map((each) => [each, categoryText(each)])}
        value={draft.category}
        onValue={(category) => (draft.category = category)}
      />
      <Field
        label={text('title')}
        autocomplete="off"
        maxLength={longestOf(expenseFields.title)}
        value={draft.title}
        onText={(title) => (draft.title = title)}
      />
      <SumField label={text('amount')} value={draft.amount} onText={(amount) => (draft.amount = amount)} />
      <Field
        label={text('note')}
        autocomplete="off"
        maxLength={longestOf(expenseFields.note)}
        value={draft.note}
        onText={(note) => (draft.note = note)}
      />
      {expense && (
        <Button kind="danger" onClick={() => close('delete')}>
          {text('delete')}
        </Button>
      )}
      <SaveRow
        label={text('save')}
        draft={draft}
        keptAs={expense ? `expense_of_event_${expense.id}` : `expense_${page.props.eventId}`}
        edit={state.edit}
        save={state.save}
        close={() => state.report && close(state.report)}
      />
    </div>
  );
});

/** Records an expense of the event, or edits one; the finances come back as they are then. */
export async function openExpenseSheet(state: EventScreenState, expense?: EventExpense): Promise<void> {
  const outcome = await navigator.sheet<EventReport | 'delete'>(text(expense ? 'edit' : 'new'), (close) => (
    <ExpenseForm eventId={state.id} expense={expense} close={close} />
  ));
  const report =
    outcome === 'delete' && expense
      ? await state.act(
          `expense ${expense.id}`,
          async () => (await unlessGone(deleteExpense(expense.id))) ?? fetchEventReport(state.id),
          expense.title,
        )
      : outcome;
  if (report && report !== 'delete') state.keepReport(report);
}
