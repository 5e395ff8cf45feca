import { makeAutoObservable } from 'mobx';
import { useState } from 'preact/hooks';
import { longestHabitText, type PendingStruggle } from '../../../common/growth/habit';
import { navigator } from '../../core/navigator';
import { observer } from '../../core/observer';
import { Field } from '../../ui/Field';
import look from '../../ui/look.module.css';
import { SaveRow } from '../../ui/SaveRow';
import { habitsText } from './HabitsScreen.texts';

interface Props {
  struggle: Pick<PendingStruggle, 'id' | 'name'>;
  send: (text: string) => Promise<unknown>;
  close: (sent: true) => void;
}

const Reply = observer(({ struggle: { id }, send, close }: Props) => {
  const [draft] = useState(() => makeAutoObservable({ text: '' }));
  return (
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
        save={() => send(draft.text.trim())}
        close={close}
      />
    </>
  );
});

/** Stays open until the server has taken the reply, and is true then. */
export function askForReply(struggle: Props['struggle'], send: Props['send']): Promise<true | undefined> {
  const title = `${habitsText('reply')} · ${struggle.name}`;
  return navigator.dialog<true>(title, (close) => (
    <div class={look.dialog}>
      <h2>{title}</h2>
      <Reply struggle={struggle} send={send} close={close} />
    </div>
  ));
}
