import { observable } from 'mobx';
import Add from '~icons/ic/round-add';
import Close from '~icons/ic/round-close';
import { pollFields } from '../../../common/messenger/poll';
import { Edit } from '../../core/Edit';
import { navigator } from '../../core/navigator';
import { observer } from '../../core/observer';
import { Button } from '../../ui/Button';
import { Field } from '../../ui/Field';
import { GoldSwitchTile } from '../../ui/GoldSwitchTile';
import look from '../../ui/look.module.css';
import { SaveRow } from '../../ui/SaveRow';
import type { ChatRoomScreenState } from '../conversation/ChatRoomScreen.state';
import { chatText } from '../conversation/ChatRoomScreen.texts';
import { createChatPoll } from '../messengerApi';
import { composerText } from './Composer.texts';

interface Poll {
  question: string;
  options: string[];
  multi: boolean;
}
/** Without what was left empty. */
const written = ({ question, options, multi }: Poll): Poll => ({
  question: question.trim(),
  options: options.map((option) => option.trim()).filter(Boolean),
  multi,
});

interface Props {
  chat: ChatRoomScreenState;
  draft: Poll;
  edit: Edit;
  close: (sent: true) => void;
}

const PollForm = observer(({ chat, draft, edit, close }: Props) => {
  const { question, options } = written(draft);
  return (
    <div class={look.dialog}>
      <h2>{chatText('poll_new')}</h2>
      <Field
        label={chatText('poll_q')}
        maxLength={pollFields.question.longest}
        value={draft.question}
        onText={(question) => (draft.question = question)}
      />
      {draft.options.map((option, place) => {
        const label = `${chatText('poll_opt')} ${place + 1}`;
        return (
          <Field
            key={place}
            label={label}
            maxLength={pollFields.options.item.longest}
            value={option}
            onText={(text) => (draft.options[place] = text)}
            end={
              draft.options.length > 2 && (
                <button
                  type="button"
                  aria-label={`${composerText('remove')}: ${label}`}
                  onClick={() => draft.options.splice(place, 1)}
                >
                  <Close />
                </button>
              )
            }
          />
        );
      })}
      {draft.options.length < pollFields.options.upTo && (
        <Button kind="link" icon={<Add />} onClick={() => draft.options.push('')}>
          {chatText('poll_add')}
        </Button>
      )}
      <GoldSwitchTile title={chatText('poll_multi')} on={draft.multi} onSwitch={(multi) => (draft.multi = multi)} />
      <SaveRow
        label={chatText('poll_send')}
        disabled={!question || options.length < 2}
        draft={draft}
        keptAs={`poll_${chat.room.id}`}
        edit={edit}
        save={() => edit.add(async (poll) => createChatPoll({ room_id: await chat.roomId(), ...poll }))}
        close={close}
      />
    </div>
  );
});

export async function openPollComposer(chat: ChatRoomScreenState): Promise<void> {
  const draft: Poll = observable({ question: '', options: ['', ''], multi: false });
  const edit = new Edit(() => written(draft));
  const sent = await navigator.sheet<true>(chatText('poll_new'), (close) => (
    <PollForm chat={chat} draft={draft} edit={edit} close={close} />
  ));
  if (!sent) return;
  await chat.syncTick();
  chat.scrollToNewest();
}
