/*
 * Opens a sheet in which an expense of an event is entered, changed or deleted, and hands the
 * finances that come back to the event's screen. `ExpenseState` holds the draft and checks it on
 * saving, while `openExpenseSheet` draws the fields over that same draft and waits for the sheet
 * to end. Deleting takes place only after the sheet has closed, as an action of the event's state.
 */
import { expenseFields } from '../../../common/events/expense';
import { longestOf } from '../../../common/fields';
import { askForSum, readSum } from '../../../common/sums';
import { ApiException } from '../../core/api';
import { Form, trimmed } from '../../core/Form';
import { textOf } from '../../core/language';
import { createState, Page } from '../../core/page';
import { unlessGone } from '../../core/unlessGone';
import { Button } from '../../ui/Button';
import { Field } from '../../ui/Field';
import { chosenIn, typedIn } from '../../ui/fieldsIn';
import { openForm } from '../../ui/openForm';
import { Pills } from '../../ui/Pills';
import { SumField } from '../../ui/SumField';
import { deleteExpense, type EventExpense, type EventReport, fetchEventReport, saveExpense } from '../events';
import { categoryText, expenseCategories, financeText as text } from './EventFinance.texts';
import type { EventScreenState } from './EventScreen.state';

interface SheetProps {
  eventId: number;
  expense: EventExpense | undefined;
}

export class ExpenseState {
  readonly form: Form<Record<keyof typeof expenseFields, string>>;

  constructor(readonly page: Page<SheetProps>) {
    const { eventId, expense } = page.props;
    // The defaults stand in for a new expense, which starts in the category `hall` with an empty
    // amount rather than a 0.
    const { category = 'hall', title = '', amount = '', note = '' } = expense ?? {};
    // The two prefixes keep drafts apart: expense 7 is kept under `expense_of_event_7`, and a new
    // expense for event 7 under `expense_7`. The amount is typed as text and becomes a number only
    // in what is sent; `save` refuses an unreadable one first, so the 0 is never stored from
    // there.
    this.form = new Form(
      expense ? `expense_of_event_${expense.id}` : `expense_${eventId}`,
      { category, title, amount: String(amount), note },
      (fields) => ({ ...trimmed(fields), amount: readSum(fields.amount) ?? 0 }),
    );
  }

  async save(): Promise<EventReport> {
    const { eventId, expense } = this.page.props;
    const { title, amount } = this.form.fields;
    const sum = readSum(amount);
    // Text that is no sum gets its own message, before the general one for a blank title or a sum
    // of 0 or less.
    if (sum === undefined) throw new ApiException(`⚠️ ${textOf(askForSum(amount))}`);
    if (!title.trim() || sum <= 0) throw new ApiException(text('missing'));
    // Without an `id` this is a new expense. The answer is the whole report, not just the expense,
    // so the totals can be replaced at once.
    return this.form.save(expense?.id, (fields) => saveExpense(eventId, fields));
  }
}

/** Records an expense of the event, or edits one; the finances come back as they are then. */
export async function openExpenseSheet(event: EventScreenState, expense?: EventExpense): Promise<void> {
  const { form, save } = createState(ExpenseState, new Page({ eventId: event.id, expense }));
  const { fields } = form;
  // Set by the delete button before it closes the sheet, and read once `openForm` has settled.
  let isUnwanted = false;
  const report = await openForm({
    title: text(expense ? 'edit' : 'new'),
    content: (close) => (
      <>
        <Pills
          options={expenseCategories.map((each) => [each, categoryText(each)])}
          {...chosenIn(fields, 'category')}
        />
        <Field
          label={text('title')}
          autocomplete="off"
          maxLength={longestOf(expenseFields.title)}
          {...typedIn(fields, 'title')}
        />
        <SumField label={text('amount')} {...typedIn(fields, 'amount')} />
        <Field
          label={text('note')}
          autocomplete="off"
          maxLength={longestOf(expenseFields.note)}
          {...typedIn(fields, 'note')}
        />
        {expense && (
          <Button
            kind="danger"
            onClick={() => {
              isUnwanted = true;
              close();
            }}
          >
            {text('delete')}
          </Button>
        )}
      </>
    ),
    label: text('save'),
    form,
    save,
  });
  if (report) event.keepReport(report);
  if (isUnwanted && expense) await deleteExpenseFrom(event, expense);
}

async function deleteExpenseFrom(event: EventScreenState, { id, title }: EventExpense) {
  // An expense that is already gone counts as deleted; that answer brings no report, so the
  // finances are fetched anew.
  const remove = async () => (await unlessGone(deleteExpense(id))) ?? fetchEventReport(event.id);
  const report = await event.act(`expense ${id}`, remove, title);
  // Without a report, the finances shown stay as they were.
  if (report) event.keepReport(report);
}
