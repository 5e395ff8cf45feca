import { useState } from 'preact/hooks';
import { voiceFields } from '../../../common/calls/voiceRoom';
import { navigator } from '../../core/navigator';
import { Button } from '../../ui/Button';
import { Field } from '../../ui/Field';
import look from '../../ui/look.module.css';
import { chatText } from './ChatRoomScreen.texts';

/** What the talk that begins is about, which may stay empty; nothing when it shall not begin. */
export const askVoiceTitle = (): Promise<string | undefined> =>
  navigator.dialog<string>(chatText('voice_chat'), (close) => <VoiceTitle close={close} />);

function VoiceTitle({ close }: { close: (title?: string) => void }) {
  const [title, setTitle] = useState('');
  return (
    <form
      class={look.dialog}
      onSubmit={(event) => {
        event.preventDefault();
        close(title.trim());
      }}
    >
      <h2>🎙️ {chatText('voice_chat')}</h2>
      <Field
        label={chatText('voice_title')}
        value={title}
        onText={setTitle}
        maxLength={voiceFields.title.longest}
        autocomplete="off"
      />
      <div class={look.answers}>
        <Button onClick={() => close()}>{chatText('no')}</Button>
        <Button kind="primary" type="submit">
          {chatText('voice_ok')}
        </Button>
      </div>
    </form>
  );
}
