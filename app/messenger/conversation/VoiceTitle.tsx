import { observable } from 'mobx';
import { voiceFields } from '../../../common/calls/voiceRoom';
import { Field } from '../../ui/Field';
import { typedIn } from '../../ui/fieldsIn';
import { openForm } from '../../ui/openForm';
import { chatText } from './ChatRoomScreen.texts';

/** What the talk that begins is about, which may stay empty; nothing when it shall not begin. */
export function askVoiceTitle(): Promise<string | undefined> {
  const fields = observable({ title: '' });
  return openForm({
    title: `🎙️ ${chatText('voice_chat')}`,
    isSmall: true,
    content: () => (
      <Field
        label={chatText('voice_title')}
        {...typedIn(fields, 'title')}
        maxLength={voiceFields.title.longest}
        autocomplete="off"
      />
    ),
    label: chatText('voice_ok'),
    save: async () => fields.title.trim(),
  });
}
