import { type CoachingMode, coachingFields } from '../../../common/academy/coachingOffer';
import { SelectField } from '../../ui/SelectField';
import { coachingText as text } from './coaching.texts';

const modes = coachingFields.coaching_mode.choices;

interface Props {
  /** As the server sent it, perhaps none of those that can be chosen. */
  value: string;
  onValue: (mode: CoachingMode) => void;
}

export const ModeField = ({ value, onValue }: Props) => (
  <SelectField
    label={text('mode')}
    options={modes.map((mode) => [mode, text(mode)] as const)}
    value={modes.find((mode) => mode === value) ?? 'online'}
    onValue={onValue}
  />
);
