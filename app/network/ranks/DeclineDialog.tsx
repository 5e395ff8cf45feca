/*
 * Opens a dialog with one reason field and hands the trimmed text to the `decline` callback, whose
 * promise goes to `SaveRow` together with `close`. A reason made of nothing but spaces reaches the
 * callback as an empty string, so a caller must accept that as "no reason given".
 */
import { makeAutoObservable } from 'mobx';
import { useState } from 'preact/hooks';
import { decisionFields } from '../../../common/network/rankRequest';
import { navigator } from '../../core/navigator';
import { observer } from '../../core/observer';
import { Field } from '../../ui/Field';
import look from '../../ui/look.module.css';
import { SaveRow } from '../../ui/SaveRow';
import { rankRequestsText as text } from './RankRequestsScreen.texts';

interface Props {
  decline: (reason: string) => Promise<unknown>;
  close: () => void;
}

const Reason = observer(({ decline, close }: Props) => {
  // The initializer runs once per opened dialog, so a new render keeps what was typed and the next
  // dialog starts empty again.
  const [draft] = useState(() => makeAutoObservable({ reason: '' }));
  return (
    <>
      <Field
        label={text('reason')}
        placeholder={text('reason_hint')}
        lines={2}
        maxLength={decisionFields.note.longest}
        value={draft.reason}
        onText={(reason) => (draft.reason = reason)}
      />
      <SaveRow
        kind="danger"
        label={text('send')}
        cancel={text.words.cancel}
        draft={draft}
        save={() => decline(draft.reason.trim())}
        close={close}
      />
    </>
  );
});

/** Asks why, and stays open until the server has taken it. */
export const showDeclineDialog = (decline: Props['decline']): Promise<void> =>
  navigator.dialog(text('reject'), (close) => (
    <div class={look.dialog}>
      <h2>{text('reject')}</h2>
      <Reason decline={decline} close={close} />
    </div>
  ));
