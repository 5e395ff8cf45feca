/*
 * Edits the accounts to which the leader can be paid. The rows are brought into a known shape when
 * the page opens, changed in place by the fields, and trimmed when SectionEditing asks for them.
 * The whole list is posted each time, so a removed account is simply absent from it. Nothing is
 * checked beforehand: EditSheet is given no save of its own and posts directly.
 */
import Copy from '~icons/ic/round-content-copy';
import { type PayoutAccount, payoutFields } from '../../../common/academy/coachingOffer';
import { longestOf } from '../../../common/fields';
import { type JsonOf, toText } from '../../../common/json';
import { observer } from '../../core/observer';
import { type Page, screen } from '../../core/page';
import { showFloatingSnack } from '../../core/snack';
import { copyText } from '../../platform/sharing';
import { Button } from '../../ui/Button';
import { Field } from '../../ui/Field';
import { chosenIn, typedIn } from '../../ui/fieldsIn';
import look from '../../ui/look.module.css';
import { SectionCard } from '../../ui/SectionCard';
import { SelectField } from '../../ui/SelectField';
import { coachingText as text } from './coaching.texts';
import { EditSheet } from './EditSheet';
import { RemoveButton } from './RemoveButton';
import { SectionEditing } from './SectionEditing';

const methods = payoutFields.method.choices;

export class PayoutAccountsEditorState {
  accounts: PayoutAccount[];
  readonly editing: SectionEditing;

  constructor(readonly page: Page<{ accounts: JsonOf<PayoutAccount>[] }, true>) {
    // A method that isn't among the choices becomes 'other', so the select has something to show.
    // For example { method: 'gold', number: 12 } turns into method 'other', number '12' and an
    // empty name and holder.
    this.accounts = page.props.accounts.map(({ method, name, number, holder }) => ({
      method: methods.find((known) => known === method) ?? 'other',
      name: toText(name),
      number: toText(number),
      holder: toText(holder),
    }));
    // Called at the time of saving, so it must read `this.accounts` anew: `remove` puts another
    // array in its place. An empty list is posted as an empty list.
    this.editing = new SectionEditing(page, 'pay_accounts', () => ({
      accounts: this.accounts.map(({ method, name, number, holder }) => ({
        method,
        name: name.trim(),
        number: number.trim(),
        holder: holder.trim(),
      })),
    }));
  }

  start() {
    this.editing.keep(this, ['accounts']);
  }

  add() {
    // The method must be one of the choices, since the select offers nothing else.
    this.accounts.push({ method: 'telebirr', name: '', number: '', holder: '' });
  }
  remove(account: PayoutAccount) {
    // Identity decides, so of two accounts with the same number just the chosen one goes.
    this.accounts = this.accounts.filter((each) => each !== account);
  }
}

/**
 * The copy button takes the number as it stands in the field, saved or not, and the snack appears
 * only if copyText reports success. The numeric input mode merely suggests a keyboard; letters can
 * still be entered.
 */
const Account = observer(({ account }: { account: PayoutAccount }) => (
  <>
    <SelectField
      label={text('method')}
      options={methods.map((method) => [method, method] as const)}
      {...chosenIn(account, 'method')}
    />
    <Field label={text('acc_name')} maxLength={longestOf(payoutFields.name)} {...typedIn(account, 'name')} />
    <Field
      label={text('number')}
      inputMode="numeric"
      maxLength={longestOf(payoutFields.number)}
      {...typedIn(account, 'number')}
      end={
        <button
          type="button"
          class={look.tool}
          aria-label={text('copy')}
          onClick={async () => (await copyText(account.number)) && showFloatingSnack(text('copied'))}
        >
          <Copy />
        </button>
      }
    />
    <Field label={text('holder')} maxLength={longestOf(payoutFields.holder)} {...typedIn(account, 'holder')} />
  </>
));

/**
 * The account object is the key, so the fields stay with their account when one above is removed
 * and the numbers move up.
 */
export default screen(PayoutAccountsEditorState, ({ state }) => (
  <EditSheet title={text('accounts')} editing={state.editing}>
    {state.accounts.map((account, place) => (
      <SectionCard
        key={account}
        title={`💳 #${place + 1}`}
        action={<RemoveButton remove={() => state.remove(account)} />}
      >
        <Account account={account} />
      </SectionCard>
    ))}
    <Button kind="outline" onClick={state.add}>
      {text('add_acc')}
    </Button>
  </EditSheet>
));
