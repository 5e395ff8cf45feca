import { useState } from 'preact/hooks';
import { navigator } from '../../core/navigator';
import { Field } from '../../ui/Field';
import look from '../../ui/look.module.css';
import { SaveRow } from '../../ui/SaveRow';
import { coachingText } from './coaching.texts';

interface Props {
  title: string;
  initial: string;
  save: (text: string) => Promise<unknown>;
  close: () => void;
}

function TextForm({ title, initial, save, close }: Props) {
  const [text, setText] = useState(initial);
  return (
    <div class={look.dialog}>
      <Field label={title} lines={2} maxLength={2000} value={text} onText={setText} autofocus />
      <SaveRow label={coachingText('save')} save={() => save(text.trim())} close={close} draft={{ text }} />
    </div>
  );
}

/** One text of a booking; it may be emptied. */
export const showBookingText = (title: string, initial: string, save: Props['save']): Promise<void> =>
  navigator.sheet(title, (close) => <TextForm title={title} initial={initial} save={save} close={() => close()} />);
