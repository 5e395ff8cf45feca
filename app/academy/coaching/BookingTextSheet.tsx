import { useState } from 'preact/hooks';
import { bookingFields } from '../../../common/academy/coachingBooking';
import { longestOf } from '../../../common/fields';
import { navigator } from '../../core/navigator';
import { Field } from '../../ui/Field';
import look from '../../ui/look.module.css';
import { SaveRow } from '../../ui/SaveRow';
import { coachingText } from './coaching.texts';

interface Props {
  field: keyof typeof bookingFields;
  title: string;
  initial: string;
  save: (text: string) => Promise<unknown>;
  close: () => void;
}

function TextForm({ field, title, initial, save, close }: Props) {
  const [text, setText] = useState(initial);
  return (
    <div class={look.dialog}>
      <Field
        label={title}
        lines={2}
        maxLength={longestOf(bookingFields[field])}
        value={text}
        onText={setText}
        autofocus
      />
      <SaveRow label={coachingText('save')} save={() => save(text.trim())} close={close} draft={{ text }} />
    </div>
  );
}

/** One text of a booking; it may be emptied. */
export const showBookingText = (props: Omit<Props, 'close'>): Promise<void> =>
  navigator.sheet(props.title, (close) => <TextForm {...props} close={() => close()} />);
