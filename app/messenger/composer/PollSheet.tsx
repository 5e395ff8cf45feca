import Add from '~icons/ic/round-add';
import Close from '~icons/ic/round-close';
import { pollFields } from '../../../common/messenger/poll';
import { navigator } from '../../core/navigator';
import { observer } from '../../core/observer';
import { Button } from '../../ui/Button';
import { Field } from '../../ui/Field';
import { GoldSwitchTile } from '../../ui/GoldSwitchTile';
import look from '../../ui/look.module.css';
import { SaveRow } from '../../ui/SaveRow';
import { chatText } from '../conversation/ChatRoomScreen.texts';
import { createChatPoll } from '../messengerApi';
import type { ComposerState } from './Composer.state';
import { composerText } from './Composer.texts';
import { PollDraft } from './PollDraft';

const PollFields = observer(({ draft }: { draft: PollDraft }) => (
  <>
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
  </>
));

const SendRow = observer(
  ({ draft, send, close }: { draft: PollDraft; send: () => Promise<unknown>; close: () => void }) => (
    <SaveRow label={chatText('poll_send')} disabled={!draft.isComplete} save={send} close={close} />
  ),
);

/** What is typed stays for the next time, unless it was sent. */
export async function openPollComposer(composer: ComposerState): Promise<void> {
  const { chat } = composer;
  composer.poll ??= new PollDraft();
  const draft = composer.poll;
  const send = () => draft.edit.add(async (poll) => createChatPoll({ room_id: await chat.roomId(), ...poll }));
  const sent = await navigator.sheet<true>(chatText('poll_new'), (close) => (
    <div class={look.dialog}>
      <h2>{chatText('poll_new')}</h2>
      <PollFields draft={draft} />
      <SendRow draft={draft} send={send} close={() => close(true)} />
    </div>
  ));
  if (!sent) return;
  composer.poll = undefined;
  await chat.syncTick();
  chat.scrollToNewest();
}
