/*
 * Shows the money side of an event from one `EventReport`: the sums, the sales by payment method,
 * the expenses and the referrers. `EventFinance` waits for the report that `EventScreenState`
 * loads and then hands it down; the figures are displayed as they arrive, not calculated here.
 * Expenses are added and changed in a sheet of their own, opened from the card.
 */
import Add from '~icons/ic/round-add';
import { formatEtb } from '../../../common/money';
import { observer } from '../../core/observer';
import { Button } from '../../ui/Button';
import { Card } from '../../ui/Card';
import { FigureTiles } from '../../ui/FigureTiles';
import { InParts } from '../../ui/InParts';
import { Loaded } from '../../ui/Loaded';
import look from '../../ui/look.module.css';
import { NewOnItsWay } from '../../ui/OnItsWay';
import type { EventReferrer, EventReport } from '../events';
import { attendeesText } from './EventAttendees.texts';
import css from './EventFinance.module.css';
import { categoryText, financeText as text } from './EventFinance.texts';
import { payMethodText } from './EventOrders.texts';
import overview from './EventOverview.module.css';
import type { EventScreenState } from './EventScreen.state';
import { openExpenseSheet } from './ExpenseSheet';

interface Props {
  state: EventScreenState;
  report: EventReport;
}

/**
 * Waiting money appears only in the label of the net tile; its value is `net` as reported. A net
 * of 0 is still gold, and red starts below it.
 */
const Sums = ({ report: { revenue, expenses, net, pending_amount } }: Pick<Props, 'report'>) => (
  <div class={overview.figures}>
    <FigureTiles
      tiles={[
        { label: text('income'), value: formatEtb(revenue), colour: 'var(--green)' },
        { label: text('expenses'), value: formatEtb(expenses), colour: 'var(--red)' },
      ]}
    />
    <FigureTiles
      tiles={[
        {
          label: pending_amount > 0 ? text('net_pending', { sum: formatEtb(pending_amount) }) : text('net'),
          value: formatEtb(net),
          colour: net < 0 ? 'var(--red)' : 'var(--gold)',
        },
      ]}
    />
  </div>
);

/**
 * The button opens the sheet without an expense, for a new one; a row passes its own expense to be
 * changed. `about` describes a new expense of this event, hence the empty id, and must agree with
 * what the sheet sends for such an expense to be recognised here. The hint for an empty list goes
 * through `NewOnItsWay` too, so it is not fixed beside an expense that is still being sent.
 */
const Expenses = ({ state, report: { expense_items } }: Props) => (
  <Card
    title={text('items')}
    end={
      <Button kind="link" icon={<Add />} class={css.record} onClick={() => void openExpenseSheet(state)}>
        {text('record')}
      </Button>
    }
  >
    <NewOnItsWay
      path="/v1/tickets/report.php"
      about={{ action: 'expense_save', event_id: state.page.props.id, id: '' }}
      text={({ title, amount }) => `${title}\n${formatEtb(amount)}`}
      nothing={!expense_items.length && <p class={look.soft}>{text('no_items')}</p>}
    />
    {expense_items.map((expense) => (
      <button key={expense.id} type="button" class={css.row} onClick={() => void openExpenseSheet(state, expense)}>
        <span class={look.grow}>
          <b>{expense.title}</b>
          <small>{[categoryText(expense.category), expense.spent_at, expense.note].filter(Boolean).join(' · ')}</small>
        </span>
        <span class={css.spent}>− {formatEtb(expense.amount)}</span>
      </button>
    ))}
  </Card>
);

/**
 * Indexed by place counted from 0; from the fourth on there is none, and the number is shown.
 */
const medals = ['🥇', '🥈', '🥉'];

/**
 * A row without `user_id` stands for direct sales and gets a number in place of a medal. It still
 * takes up its place: direct sales in second position show '2.', and the referrer after them gets
 * 🥉.
 */
const Referrer = ({ referrer, place }: { referrer: EventReferrer; place: number }) => {
  const { user_id, name, tickets, pending, completed, inside, left, not_arrived } = referrer;
  return (
    <div class={css.row}>
      <span class={css.place}>{(user_id && medals[place]) || `${place + 1}.`}</span>
      <span class={look.grow}>
        <b>{user_id ? name : text('direct')}</b>
        <small>
          <InParts line={text('came', { completed, inside, left, not_arrived })} />
          {pending > 0 && ` · ⏳\u00a0${pending}`}
        </small>
      </span>
      <span class={css.tickets}>{tickets} 🎫</span>
    </div>
  );
};

/**
 * Used for both sales cards; the wording is borrowed from the attendees' texts.
 */
const NoTicket = () => <p class={look.soft}>{attendeesText('none')}</p>;

/**
 * Referrers are ranked by their position in the report, so their medals are right only as long as
 * the report arrives sorted. Cash is named here as taken at the door, which the second argument of
 * `payMethodText` asks for.
 */
const Report = ({ state, report }: Props) => (
  <div class={`${look.part} ${overview.part}`}>
    <Sums report={report} />
    <Card title={text('by_method')}>
      {!report.by_method.length && <NoTicket />}
      {report.by_method.map(({ method, qty, amount }) => (
        <p key={method} class={css.method}>
          <span>{payMethodText(method, true)}</span>
          <b>
            {qty} 🎫 · {formatEtb(amount)}
          </b>
        </p>
      ))}
    </Card>
    <Expenses state={state} report={report} />
    <Card title={text('referrers')}>
      {!report.referrers.length && <NoTicket />}
      {report.referrers.map((referrer, place) => (
        <Referrer key={referrer.user_id} referrer={referrer} place={place} />
      ))}
    </Card>
  </div>
);

/** What an event earns and costs, and through whom its tickets are sold. */
export const EventFinance = observer(({ state }: { state: EventScreenState }) => (
  <Loaded of={state.reportLoading} retry={state.loadReport}>
    {state.report && <Report state={state} report={state.report} />}
  </Loaded>
));
