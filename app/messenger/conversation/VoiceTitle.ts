import { voiceFields } from '../../../common/calls/voiceRoom';
import { Form } from '../../core/Form';
import { showTextSheet } from '../../ui/TextSheet';
import { chatText } from './ChatRoomScreen.texts';

/** What the talk that begins is about, which may stay empty; nothing when it shall not begin. */
export function askVoiceTitle(): Promise<string | undefined> {
  const form = new Form(undefined, { text: '' });
  const words = {
    title: `🎙️ ${chatText('voice_chat')}`,
    isSmall: true,
    label: chatText('voice_title'),
    send: chatText('voice_ok'),
    longest: voiceFields.title.longest,
    shortest: 0,
    lines: 1,
  };
  return showTextSheet(words, form, async () => form.fields.text.trim());
}
