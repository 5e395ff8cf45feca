import { expenseFields } from '../../../common/events/expense';
import { longestOf } from '../../../common/fields';
import { askForSum, readSum } from '../../../common/sums';
import { ApiException } from '../../core/api';
import { Form, trimmed } from '../../core/Form';
import { textOf } from '../../core/language';
import { navigator } from '../../core/navigator';
import { block, type Page } from '../../core/page';
import { unlessGone } from '../../core/unlessGone';
import { Button } from '../../ui/Button';
import { Field } from '../../ui/Field';
import { chosenIn, typedIn } from '../../ui/fieldsIn';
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
  readonly form: Form<Record<keyof typeof expenseFields, string>>;
  report: EventReport | undefined = undefined;

  constructor(readonly page: Page<SheetProps>) {
    const { eventId, expense } = page.props;
    const { category = 'hall', title = '', amount = '', note = '' } = expense ?? {};
    this.form = new Form(
      expense ? `expense_of_event_${expense.id}` : `expense_${eventId}`,
      { category, title, amount: String(amount), note },
      (fields) => ({ ...trimmed(fields), amount: readSum(fields.amount) ?? 0 }),
    );
  }

  async save() {
    const { eventId, expense } = this.page.props;
    const { title, amount } = this.form.fields;
    const sum = readSum(amount);
    if (sum === undefined) throw new ApiException(`⚠️ ${textOf(askForSum(amount))}`);
    if (!title.trim() || sum <= 0) throw new ApiException(text('missing'));
    this.report = await this.form.save(expense?.id, (fields) => saveExpense(eventId, fields));
  }
}

const ExpenseForm = block(ExpenseState, ({ state }) => {
  const { form, page } = state;
  const { expense, close } = page.props;
  return (
    <div class={look.dialog}>
      <h2>{text(expense ? 'edit' : 'new')}</h2>
      <Pills
        options={expenseCategories.map((each) => [each, categoryText(each)])}
        {...chosenIn(form.fields, 'category')}
      />
      <Field
        label={text('title')}
        autocomplete="off"
        maxLength={longestOf(expenseFields.title)}
        {...typedIn(form.fields, 'title')}
      />
      <SumField label={text('amount')} {...typedIn(form.fields, 'amount')} />
      <Field
        label={text('note')}
        autocomplete="off"
        maxLength={longestOf(expenseFields.note)}
        {...typedIn(form.fields, 'note')}
      />
      {expense && (
        <Button kind="danger" onClick={() => close('delete')}>
          {text('delete')}
        </Button>
      )}
      <SaveRow label={text('save')} form={form} save={state.save} close={() => state.report && close(state.report)} />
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
