/*
 * Asks for the code or reason that decides an order, lets the member pick a branch, and shows the
 * steps that bring a forwarded order into that branch's Telegram chat. The sheets don't send
 * decisions themselves: askOrderText is handed a save function, and showTelegramSteps the finished
 * result of forwarding. Only the receipt is fetched here, as soon as the steps open, so that it is
 * ready when the member taps.
 */
import { useEffect, useState } from 'preact/hooks';
import ChevronRight from '~icons/ic/round-chevron-right';
import { longestOf } from '../../../common/fields';
import { fileExtensionOf } from '../../../common/fileNames';
import { decisionFields, type OrderBranch } from '../../../common/outreach/order';
import { Form } from '../../core/Form';
import { navigator } from '../../core/navigator';
import { openWithOtherApp } from '../../core/openFileOrUrl';
import { share } from '../../core/share';
import { openLink } from '../../platform/links';
import { copyText } from '../../platform/sharing';
import { Button } from '../../ui/Button';
import look from '../../ui/look.module.css';
import rows from '../../ui/rows.module.css';
import { Spinner } from '../../ui/Spinner';
import { showTextSheet } from '../../ui/TextSheet';
import type { OrderForwardResult, PresentationOrder } from './orders';
import { ordersText as text } from './orders.texts';
import css from './sheets.module.css';

interface Question {
  title: string;
  hint: string;
  label: string;
  kind?: 'primary' | 'danger';
  /**
   * Picks the entry of decisionFields whose shortest and longest limit the answer.
   */
  field: keyof typeof decisionFields;
  /**
   * Rejects when the answer is not accepted, and may then be called again with another one.
   */
  save: (answer: string) => Promise<unknown>;
}

/** What decides an order; there is an answer once the server has accepted. */
export function askOrderText({ title, hint, label, kind, field, save }: Question): Promise<unknown> {
  const form = new Form(undefined, { text: '' });
  // The names shift here: the question's hint becomes the placeholder and its label the text of
  // the send button, while the sheet's own label stays empty.
  const words = {
    title,
    kind,
    label: '',
    placeholder: hint,
    send: label,
    longest: longestOf(decisionFields[field]),
    shortest: decisionFields[field].shortest,
    lines: 1,
  };
  // The field is read at the moment of saving, so another try sends what stands there then. '
  // ADD-12345 ' goes out as 'ADD-12345'.
  return showTextSheet(words, form, () => save(form.fields.text.trim()));
}

/**
 * Resolves with the tapped branch, or undefined when the sheet is closed without a choice.
 */
export const pickOrderBranch = (branches: readonly OrderBranch[]): Promise<OrderBranch | undefined> =>
  navigator.sheet<OrderBranch>(text('pick_br'), (close) => (
    <div class={rows.sheet}>
      <h2>✈️ {text('pick_br')}</h2>
      <p class={look.soft}>{text('pick_br_h')}</p>
      <div class={rows.rows}>
        {branches.map((branch) => (
          <button key={branch.id} type="button" onClick={() => close(branch)}>
            <i class={look.tile} style={{ '--c': 'var(--sky)' }}>
              ✈️
            </i>
            <span class={look.grow}>
              <b>{branch.name}</b>
              <small>@{branch.telegram}</small>
            </span>
            <ChevronRight />
          </button>
        ))}
      </div>
    </div>
  ));

/** The receipt, for another app; nothing when there is none or it cannot be had. */
async function fetchReceipt({ receipt_url, receipt_is_pdf, ref }: PresentationOrder): Promise<File | undefined> {
  if (!receipt_url) return undefined;
  try {
    // After 40 seconds the signal makes the fetch or the reading of its body throw, and the catch
    // below turns that into no receipt.
    const answer = await fetch(receipt_url, { signal: AbortSignal.timeout(40_000) });
    const content = await answer.blob();
    if (!answer.ok || !content.size) return undefined;
    // The PDF flag goes before the address, and 'jpg' is the last resort. With ref 'A-17' the file
    // is 'A-17.pdf' if flagged, 'A-17.png' if the address gives 'png', otherwise 'A-17.jpg'.
    const extension = receipt_is_pdf ? 'pdf' : fileExtensionOf(receipt_url) || 'jpg';
    return new File([content], `${ref}.${extension}`, { type: content.type });
  } catch {
    return undefined;
  }
}

interface StepsProps {
  result: OrderForwardResult;
  isCopied: boolean;
}

function TelegramSteps({ result, isCopied }: StepsProps) {
  // isCopied counts only for the first drawing. Later a copy that fails leaves the button there
  // for another try.
  const [copied, setCopied] = useState(isCopied);
  // It is there before the tap: phones share nothing that comes long after one.
  const [receipt, setReceipt] = useState<{ file: File | undefined }>();
  // Runs once. The result is wrapped so that two cases stay apart: undefined means still fetching,
  // which keeps the first step disabled, and { file: undefined } means there is no receipt, so the
  // text is shared alone.
  useEffect(() => void fetchReceipt(result.order).then((file) => setReceipt({ file })), []);
  const tg = `@${result.telegram}`;
  const sharePresentationReceipt = () =>
    receipt?.file ? openWithOtherApp(receipt.file, result.share_text) : share(result.share_text);
  return (
    <div class={look.dialog}>
      {copied ? (
        <p class={css.copied}>{text('copied')}</p>
      ) : (
        <Button onClick={async () => setCopied(await copyText(result.share_text))}>{text('copy')}</Button>
      )}
      <button
        type="button"
        class={css.step}
        style={{ '--c': 'var(--gold)' }}
        disabled={!receipt}
        onClick={() => void sharePresentationReceipt()}
      >
        <span class={look.grow}>
          <b>{text('step1', { tg })}</b>
          <small>{text('step1_h', { tg })}</small>
        </span>
        {receipt ? <ChevronRight /> : <Spinner size={24} />}
      </button>
      <button
        type="button"
        class={css.step}
        style={{ '--c': 'var(--sky)' }}
        onClick={() => void openLink(result.telegram_url)}
      >
        <span class={look.grow}>
          <b>{text('step2', { tg })}</b>
          <small>{text('step2_h')}</small>
        </span>
        <ChevronRight />
      </button>
    </div>
  );
}

/** How the order comes into the branch's chat. */
export const showTelegramSteps = (result: OrderForwardResult, isCopied: boolean) =>
  navigator.sheet(result.order.ref, () => <TelegramSteps result={result} isCopied={isCopied} />);
