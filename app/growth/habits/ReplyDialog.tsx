/*
 * Lets a reply to one struggle be written in a dialog and handed to the caller's send. The caller
 * owns the draft, which the field changes in place and the save row shares.
 */
import { longestHabitText, type PendingStruggle } from '../../../common/growth/habit';
import type { Edit } from '../../core/Edit';
import { navigator } from '../../core/navigator';
import { observer } from '../../core/observer';
import { Field } from '../../ui/Field';
import look from '../../ui/look.module.css';
import { SaveRow } from '../../ui/SaveRow';
import { habitsText } from './HabitsScreen.texts';

interface Props {
  struggle: Pick<PendingStruggle, 'id' | 'name'>;
  draft: { text: string };
  send: () => Promise<unknown>;
  edit: Edit;
  /**
   * Takes nothing but true, so a dialog that ends without a sent reply resolves to undefined.
   */
  close: (sent: true) => void;
}

/**
 * The kept name carries the id of the struggle, so struggle 12 uses reply_12 and drafts for two
 * struggles stay apart. Spaces alone leave the button disabled.
 */
const Reply = observer(({ struggle: { id }, draft, send, edit, close }: Props) => (
  <>
    <Field
      label={habitsText('reply_h')}
      lines={3}
      maxLength={longestHabitText}
      value={draft.text}
      onText={(text) => (draft.text = text)}
    />
    <SaveRow
      label={habitsText('send')}
      disabled={!draft.text.trim()}
      draft={draft}
      keptAs={`reply_${id}`}
      edit={edit}
      save={send}
      close={close}
    />
  </>
));

/** Stays open until the server has taken the reply, and is true then. */
export function askForReply(
  struggle: Props['struggle'],
  draft: Props['draft'],
  send: Props['send'],
  edit: Edit,
): Promise<true | undefined> {
  const title = `${habitsText('reply')} · ${struggle.name}`;
  return navigator.dialog<true>(title, (close) => (
    <div class={look.dialog}>
      <h2>{title}</h2>
      <Reply struggle={struggle} draft={draft} send={send} edit={edit} close={close} />
    </div>
  ));
}
