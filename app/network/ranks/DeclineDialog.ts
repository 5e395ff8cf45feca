import { decisionFields } from '../../../common/network/rankRequest';
import { Form } from '../../core/Form';
import { showTextSheet } from '../../ui/TextSheet';
import { rankRequestsText as text } from './RankRequestsScreen.texts';

/** Asks why, and stays open until the server has taken it. */
export function showDeclineDialog(decline: (reason: string) => Promise<unknown>) {
  const form = new Form(undefined, { text: '' });
  const words = {
    title: text('reject'),
    isSmall: true,
    label: text('reason'),
    placeholder: text('reason_hint'),
    send: text('send'),
    kind: 'danger',
    longest: decisionFields.note.longest,
    shortest: 0,
    lines: 2,
  } as const;
  return showTextSheet(words, form, () => decline(form.fields.text.trim()));
}
