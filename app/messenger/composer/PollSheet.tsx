/*
 * Lets a member write a poll in a form and posts it to the chat. The fields write straight into
 * the form's observed values, and the same trimming that the form is given also decides whether
 * the poll is ready. After it was sent, the chat is synced and then scrolled to its end.
 */
import Add from '~icons/ic/round-add';
import Close from '~icons/ic/round-close';
import { pollFields } from '../../../common/messenger/poll';
import { Form } from '../../core/Form';
import { takingRow } from '../../core/hastyTaps';
import { observer } from '../../core/observer';
import { Button } from '../../ui/Button';
import { Field } from '../../ui/Field';
import { switchedIn, typedIn } from '../../ui/fieldsIn';
import { GoldSwitchTile } from '../../ui/GoldSwitchTile';
import { openForm } from '../../ui/openForm';
import type { ChatRoomScreenState } from '../conversation/ChatRoomScreen.state';
import { chatText } from '../conversation/ChatRoomScreen.texts';
import { createChatPoll } from '../messengerApi';
import { composerText } from './Composer.texts';

/**
 * Both the raw input, where options may be blank, and the trimmed result have this shape.
 */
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

/**
 * Rows can be removed only while there are more than two, and added only below the limit in
 * `pollFields`, so the form stays within these bounds.
 */
const PollFields = observer(({ fields }: { fields: Poll }) => (
  <>
    <Field label={chatText('poll_q')} maxLength={pollFields.question.longest} {...typedIn(fields, 'question')} />
    {fields.options.map((option, place) => {
      const label = `${chatText('poll_opt')} ${place + 1}`;
      // Options have no id, so the place is the key. When a row is removed, the later texts move
      // up one place, which works because each field takes its text from `value`.
      return (
        <Field
          key={place}
          label={label}
          maxLength={pollFields.options.item.longest}
          value={option}
          onText={(text) => (fields.options[place] = text)}
          end={
            fields.options.length > 2 && (
              <button
                type="button"
                aria-label={`${composerText('remove')}: ${label}`}
                onClick={takingRow(() => fields.options.splice(place, 1))}
              >
                <Close />
              </button>
            )
          }
        />
      );
    })}
    {fields.options.length < pollFields.options.upTo && (
      <Button kind="link" icon={<Add />} onClick={() => fields.options.push('')}>
        {chatText('poll_add')}
      </Button>
    )}
    <GoldSwitchTile title={chatText('poll_multi')} {...switchedIn(fields, 'multi')} />
  </>
));

/**
 * The form is named after the room, so each chat has its own, and it starts with two blank
 * options.
 */
export async function openPollComposer(chat: ChatRoomScreenState): Promise<void> {
  const form = new Form<Poll>(`poll_${chat.room.id}`, { question: '', options: ['', ''], multi: false }, written);
  const { fields } = form;
  const sent = await openForm({
    title: chatText('poll_new'),
    content: () => <PollFields fields={fields} />,
    label: chatText('poll_send'),
    // Judges the trimmed poll, not the raw fields: " Yes ", "" and "No" count as two options,
    // while a question of spaces counts as none.
    isReady: () => {
      const { question, options } = written(fields);
      return question !== '' && options.length >= 2;
    },
    form,
    // The room's id is awaited at the moment of saving instead of being taken from `chat.room`.
    save: () => form.add(async (poll) => createChatPoll({ room_id: await chat.roomId(), ...poll })),
  });
  if (!sent) return;
  // The sync is awaited before scrolling, so that the scroll comes after what it has brought.
  await chat.syncTick();
  chat.scrollToNewest();
}
