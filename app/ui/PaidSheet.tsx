import { useState } from 'preact/hooks';
import { formatEtb, formatThousands } from '../../common/money';
import { readSum } from '../../common/sums';
import { textTable } from '../core/language';
import { navigator } from '../core/navigator';
import look from './look.module.css';
import { SaveRow } from './SaveRow';
import { SumField } from './SumField';

const text = textTable({
  how_much: {
    am: 'በትክክል ስንት ተከፈለ?',
    en: 'How much was really paid?',
    om: 'Dhugumaan meeqa kaffalame?',
    ti: 'ብሓቂ ክንደይ ተኸፊሉ?',
  },
  not_said: {
    am: '{name} ከፍያለሁ አላሉም። የመረጡት ዋጋው {amount} ነው።',
    en: '{name} has not said that they have paid. What they have chosen costs {amount}.',
    om: '{name} kaffaleera hin jenne. Gatiin waan filatanii {amount} dha.',
    ti: '{name} ከፊለ ኣይበሉን። ዝመረጽዎ ዋጋኡ {amount} እዩ።',
  },
  sum: { am: 'የደረሰው መጠን (ETB)', en: 'What has arrived (ETB)', om: "Hamma ga'e (ETB)", ti: 'ዝበጽሐ መጠን (ETB)' },
  confirm: { am: '✓ ክፍያ አረጋግጥ', en: '✓ Confirm payment', om: '✓ Kaffaltii mirkaneessi', ti: '✓ ክፍሊት ኣረጋግጽ' },
  confirm_sum: {
    am: '✓ የ{amount} ክፍያ አረጋግጥ',
    en: '✓ Confirm {amount}',
    om: '✓ Kaffaltii {amount} mirkaneessi',
    ti: '✓ ክፍሊት {amount} ኣረጋግጽ',
  },
});

/** "✓ Confirm 1,500 ETB" */
export const confirmText = (amount: number | undefined): string =>
  amount ? text('confirm_sum', { amount: formatEtb(amount) }) : text('confirm');

interface Props {
  name: string;
  /** What they say to have paid, or would have to pay. */
  expected: number;
  /** They say that they have paid. */
  isClaimed: boolean;
  save: (amount: number) => Promise<unknown>;
}

function PaidForm({ name, expected, isClaimed, save, close }: Props & { close: () => void }) {
  const [sum, setSum] = useState(isClaimed && expected ? formatThousands(expected) : '');
  const amount = readSum(sum);
  return (
    <div class={look.dialog}>
      <h2>{text('how_much')}</h2>
      {!isClaimed && expected > 0 && <p>{text('not_said', { name, amount: formatEtb(expected) })}</p>}
      <SumField label={text('sum')} autofocus value={sum} onText={setSum} />
      <SaveRow
        label={confirmText(amount)}
        disabled={!amount}
        draft={{ sum }}
        save={() => save(amount ?? 0)}
        close={close}
      />
    </div>
  );
}

/**
 * Asks for what has really arrived: somebody may have chosen much and paid little, or nothing, and only the member has
 * seen the money. Resolves to true once the server has accepted.
 */
export const showPaidSheet = (props: Props): Promise<true | undefined> =>
  navigator.sheet<true>(text('how_much'), (close) => <PaidForm {...props} close={() => close(true)} />);
