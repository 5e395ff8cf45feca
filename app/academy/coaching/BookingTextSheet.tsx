/*
 * Lets one text of a booking, its note or its meeting link, be edited in a sheet. The opening
 * function puts the form into the navigator's sheet, the form keeps a draft, and saving passes the
 * changed field to the caller's `send`.
 */
import { makeAutoObservable } from 'mobx';
import { useState } from 'preact/hooks';
import { bookingFields, type CoachingBooking } from '../../../common/academy/coachingBooking';
import { longestOf } from '../../../common/fields';
import type { Json } from '../../../common/json';
import { Edit } from '../../core/Edit';
import { navigator } from '../../core/navigator';
import { observer } from '../../core/observer';
import { Field } from '../../ui/Field';
import look from '../../ui/look.module.css';
import { SaveRow } from '../../ui/SaveRow';
import { coachingText } from './coaching.texts';

interface Props {
  booking: CoachingBooking;
  field: keyof typeof bookingFields;
  /**
   * Gets an object with one key, the edited field, and does the actual sending.
   */
  send: (changes: Json) => Promise<unknown>;
  close: () => void;
}

const titleOf = (field: Props['field']) => coachingText(field === 'note' ? 'note' : 'link');

const TextForm = observer(({ booking, field, send, close }: Props) => {
  // Made on the first render only, so a newer `booking` in the props doesn't overwrite what is
  // being typed.
  const [draft] = useState(() => makeAutoObservable({ text: booking[field] }));
  // The function reads the draft when it is called. Text is trimmed there, not while typing, so a
  // draft of only spaces is sent as an empty text.
  const [edit] = useState(() => new Edit(() => ({ [field]: draft.text.trim() })));
  return (
    <div class={look.dialog}>
      <Field
        label={titleOf(field)}
        lines={2}
        maxLength={longestOf(bookingFields[field])}
        value={draft.text}
        onText={(text) => (draft.text = text)}
        autofocus
      />
      <SaveRow
        label={coachingText('save')}
        save={() => edit.send(send)}
        close={close}
        draft={draft}
        keptAs={`booking_${field}_${booking.id}`}
        edit={edit}
      />
    </div>
  );
});

/** One text of a booking; it may be emptied. */
export const showBookingText = (props: Omit<Props, 'close'>): Promise<void> =>
  navigator.sheet(titleOf(props.field), (close) => <TextForm {...props} close={() => close()} />);
