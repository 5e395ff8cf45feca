/*
 * Shows all about one visitor in a sheet and lets the member contact them, mark a question as
 * answered, decide on a payment, plan the follow-up or delete them. VisitorSheetState does the
 * work: its visitor getter looks the person up by id in the list, then falls back to the copy read
 * last and finally to the one the sheet was opened with, so the sheet follows reloads. Payment
 * decisions, answers and deletion take effect at once, whereas the follow-up is a draft until it
 * is saved. Questions are asked first, and the state's methods run only after a yes.
 */
import Clear from '~icons/ic/round-close';
import Delete from '~icons/ic/round-delete-outline';
import { type FieldsOf, longestOf } from '../../../common/fields';
import { visitorFields } from '../../../common/outreach/visitor';
import { ask } from '../../core/ask';
import { languageNames } from '../../core/languageNames';
import { navigator } from '../../core/navigator';
import { observer } from '../../core/observer';
import { block } from '../../core/page';
import { Button } from '../../ui/Button';
import { ContactButtons } from '../../ui/ContactButtons';
import { ErrorNote } from '../../ui/ErrorNote';
import { Field } from '../../ui/Field';
import { chosenIn, typedIn } from '../../ui/fieldsIn';
import look from '../../ui/look.module.css';
import { MomentChoice, noMoment } from '../../ui/MomentChoice';
import { confirmText, showPaidSheet } from '../../ui/PaidSheet';
import { Pills } from '../../ui/Pills';
import { SaveRow } from '../../ui/SaveRow';
import { ordersText } from '../orders/orders.texts';
import { shareSignUp, signUpText } from '../signUp';
import { gateText } from './gate.texts';
import type { PresentationGateScreenState } from './PresentationGateScreen.state';
import css from './VisitorSheet.module.css';
import { VisitorSheetState } from './VisitorSheet.state';
import { visitorText as text } from './VisitorSheet.texts';
import {
  type GateVisitor,
  gateAmountText,
  type ReadyMessage,
  stateColours,
  visitorChoiceText,
  visitorDateText,
  visitorPathLabel,
  visitorReadyMessages,
} from './visitors';

interface Props {
  state: VisitorSheetState;
}

/**
 * A value of false leaves its row out, which is how the inviter disappears for the member's own
 * visitors. The test is !== false and not one for truth, so 0 videos is still shown as 0.
 */
const Progress = ({ visitor }: { visitor: GateVisitor }) => {
  const { progress_percent, completed, decision, address, lang, is_mine } = visitor;
  // The keys are typed as those of the text table, so a row without a label does not compile. A
  // decision other than buy or later becomes a dash, as there is no wording for it. A language
  // without a known name is shown by its code.
  const rows: [Parameters<typeof text>[0], string | number | false][] = [
    ['choice', visitorPathLabel(visitor)],
    ['progress', `${progress_percent}% ${completed ? text('has_finished') : ''}`],
    ['step', visitor.current_step_label || '—'],
    ['videos', visitor.videos_watched],
    ['chosen', visitorChoiceText(visitor) || '—'],
    ['decision', decision === 'buy' || decision === 'later' ? text(decision) : '—'],
    ['appointment', visitorDateText(visitor.appointment_at)],
    ['country', `${address || '—'} • ${new Map<string, string>(languageNames).get(lang) ?? lang}`],
    ['visits', visitor.visits],
    ['registered', visitorDateText(visitor.created_at)],
    ['inviter', !is_mine && visitor.inviter_name],
  ];
  return (
    <dl class={css.info}>
      {rows.map(
        ([key, value]) =>
          value !== false && (
            <div key={key}>
              <dt>{text(key)}</dt>
              <dd>{value}</dd>
            </div>
          ),
      )}
    </dl>
  );
};

/**
 * The suggested sum is what the visitor claims to have paid while the payment is pending,
 * otherwise the price. With a claim of 500 and a price of 800, a pending visitor gives 500 and one
 * who has not paid gives 800.
 */
async function askPaidSum(state: VisitorSheetState) {
  const { visitor, expectedSum: expected } = state;
  // Must come before the sheet opens: it takes order, amount and reference from the visitor as
  // they are now and sends them along with the decision. Taken after the wait, they could come
  // from a reload and differ from what the member had seen.
  const decide = state.decidingPayment();
  const isConfirmed = await showPaidSheet({
    name: visitor.full_name,
    expected,
    isClaimed: visitor.pay_status === 'pending',
    // Throws when the server refuses, so the failure reaches the sheet that asked for the sum and
    // does not count as a confirmation.
    save: (amount) => decide({ ok: true, amount }),
  });
  // Shows the notice with its undo action, and closes the visitor sheet unless the follow-up has
  // unsaved changes.
  if (isConfirmed) state.paymentConfirmed();
}

async function askNotPaid(state: VisitorSheetState) {
  // Taken before the question for the same reason as in askPaidSum. It has to be handed on to
  // rejectVisitorPayment, whose default would read the visitor only after the answer.
  const decide = state.decidingPayment();
  const question = {
    title: `${text('not_paid')}?`,
    text: text('not_paid_text', { name: state.visitor.full_name }),
    no: text('delete_no'),
    yes: text('not_paid'),
  };
  if (await ask(question)) await state.rejectVisitorPayment(decide);
}

const Payment = observer(({ state }: Props) => {
  const { visitor, deciding, expectedSum: sum } = state;
  const { pay_status } = visitor;
  // Any status besides paid and pending counts as none, which has a text but no entry in
  // stateColours, hence the colour of stopped below.
  const kind = pay_status === 'paid' || pay_status === 'pending' ? pay_status : 'none';
  // Passed for each kind, though not every text uses them: the one for paid names both, the one
  // for none neither.
  const values = { amount: gateAmountText(visitor.pay_amount), date: visitorDateText(visitor.paid_at) };
  // A paid visitor gets no buttons to decide with, a pending one can be confirmed or refused, and
  // anyone else can only be confirmed. The buttons are blocked while deciding is busy, so that an
  // undo or a refusal under way is not crossed by a second decision.
  return (
    <div class={css.payment} style={{ '--c': kind === 'none' ? stateColours.stopped : stateColours[kind] }}>
      <p>{text(kind === 'pending' && !visitor.has_receipt ? 'no_receipt' : kind, values)}</p>
      {visitor.pay_ref && <p>🧾 {visitor.pay_ref}</p>}
      {visitor.order_id > 0 && (
        <Button kind="link" onClick={() => void state.openOrder()}>
          {visitor.has_receipt ? ordersText('receipt') : text('order')}
        </Button>
      )}
      {kind === 'paid' && visitor.is_mine && (
        <Button kind="link" onClick={() => void shareSignUp(visitor.full_name)}>
          {signUpText('link')}
        </Button>
      )}
      {visitor.can_undo && (
        <Button kind="link" busy={deciding.busy} onClick={() => void state.undoVisitorPayment()}>
          {text('undo')}
        </Button>
      )}
      {kind !== 'paid' && (
        <div class={look.answers}>
          <Button kind="outline" disabled={deciding.busy} onClick={() => void askPaidSum(state)}>
            {confirmText(sum)}
          </Button>
          {kind === 'pending' && (
            <Button disabled={deciding.busy} onClick={() => void askNotPaid(state)}>
              {text('not_paid')}
            </Button>
          )}
        </div>
      )}
    </div>
  );
});

/**
 * Serves both the top of the sheet and the choice of a channel for a ready message. The state's
 * contact adds the visitor, so only the channel and the message come from the buttons.
 */
const Ways = ({ state, message }: Props & { message: string | undefined }) => (
  <ContactButtons person={{ phone: state.visitor.phone }} message={message} contact={state.contact} />
);

/**
 * Opens a second sheet over the first, with the full message to read before a channel is picked.
 */
const chooseMessageChannel = (state: VisitorSheetState, message: ReadyMessage) =>
  navigator.sheet(text('how'), () => (
    <div class={look.dialog}>
      <h2>{text('how')}</h2>
      <p class={css.message}>{message.text}</p>
      <Ways state={state} message={message.text} />
    </div>
  ));

const Followup = observer(({ state }: Props) => {
  // The inputs write straight into the form's fields, and nothing reaches the server before the
  // save button. A draft that differs from what is saved also keeps the sheet open after a payment
  // decision, so that notes just typed are not lost.
  const draft = state.form.fields;
  // Clearing sets noMoment, which empties date and time together; a follow-up without a date is
  // sent as an empty next_followup. The cast on status is needed because the form holds it as a
  // plain string while the pills expect one of the listed choices. After a successful save,
  // followupSaved closes the sheet and reloads the list.
  return (
    <section class={look.column}>
      <h3 class={look.title}>{text('followup')}</h3>
      <Pills
        options={visitorFields.status.choices.map((status) => [status, gateText(status)])}
        value={draft.status as FieldsOf<typeof visitorFields>['status']}
        onValue={(status) => (draft.status = status)}
      />
      <div class={look.row}>
        <span class={`${look.soft} ${look.grow}`}>{text('next')}</span>
        {draft.followup.date && (
          <button
            type="button"
            class={css.clear}
            aria-label={text('clear')}
            onClick={() => (draft.followup = noMoment)}
          >
            <Clear />
          </button>
        )}
      </div>
      <MomentChoice {...chosenIn(draft, 'followup')} mayBePast />
      <Field
        label={text('notes')}
        placeholder={text('notes_hint')}
        lines={3}
        maxLength={longestOf(visitorFields.notes)}
        {...typedIn(draft, 'notes')}
      />
      <SaveRow label={text('save')} save={state.saveVisitorFollowup} close={state.followupSaved} form={state.form} />
    </section>
  );
});

const Sheet = block(VisitorSheetState, ({ state }) => {
  const { visitor, answering, deciding, removing } = state;
  const { full_name, phone, email } = visitor;
  // The first message doubles as the text for the contact buttons at the top. Titles are used as
  // keys below, so they must differ within one visitor.
  const messages = visitorReadyMessages(visitor);
  const confirmDeleteVisitor = async () => {
    const question = {
      title: text('delete_title'),
      text: text('delete_text', { name: full_name }),
      no: text('delete_no'),
      yes: text('delete_yes'),
    };
    // A refusal changes nothing. After a yes, the state deletes on the server first and drops the
    // visitor from the list only if that succeeded; otherwise the error appears above the delete
    // button.
    if (await ask(question)) await state.deleteGateVisitor();
  };
  // Answering, deciding and removing each have their own busy state and error, shown next to the
  // buttons they belong to. The question section exists only while the visitor has a question, and
  // the reload after answering decides whether it stays. Deleting is blocked during a payment
  // decision, which still needs the visitor.
  return (
    <div class={css.sheet}>
      <header>
        <h2>{full_name}</h2>
        <small class={look.soft}>{[phone, email].filter(Boolean).join(' • ')}</small>
      </header>
      <Ways state={state} message={messages[0]?.text} />
      {visitor.question && (
        <section class={look.column}>
          <h3 class={look.title}>{text('question')}</h3>
          <p class={css.question}>{visitor.question}</p>
          <Button kind="outline" busy={answering.busy} onClick={() => void state.questionAnswered()}>
            {text('answered')}
          </Button>
          <ErrorNote>{answering.error}</ErrorNote>
        </section>
      )}
      <h3 class={look.title}>{text('progress_title')}</h3>
      <Progress visitor={visitor} />
      <h3 class={look.title}>{text('payment')}</h3>
      <Payment state={state} />
      {/* Beside the button that was tapped: the sheet is longer than the screen. */}
      <ErrorNote>{deciding.error}</ErrorNote>
      <h3 class={look.title}>{text('messages')}</h3>
      {messages.map((message) => (
        <button
          key={message.title}
          type="button"
          class={css.ready}
          onClick={() => void chooseMessageChannel(state, message)}
        >
          <b>{message.title}</b>
          <span class={look.lines}>{message.text}</span>
        </button>
      ))}
      <Followup state={state} />
      <ErrorNote>{removing.error}</ErrorNote>
      <Button
        kind="link"
        class={css.delete}
        icon={<Delete />}
        disabled={deciding.busy || removing.busy}
        onClick={() => void confirmDeleteVisitor()}
      >
        {text('delete')}
      </Button>
    </div>
  );
});

/** All that is known of a visitor, and what the member does with them. */
export const showVisitorSheet = (list: PresentationGateScreenState, opened: GateVisitor): Promise<void> =>
  navigator.sheet(opened.full_name, (close) => <Sheet list={list} opened={opened} close={() => close()} />);
