import { type CoachingMode, coachingModes } from '../../../common/academy/coaching';
import { SelectField } from '../../ui/SelectField';
import { coachingText as text } from './coaching.texts';

interface Props {
  /** As the server sent it, perhaps none of those that can be chosen. */
  value: string;
  onValue: (mode: CoachingMode) => void;
}

export const ModeField = ({ value, onValue }: Props) => (
  <SelectField
    label={text('mode')}
    options={coachingModes.map((mode) => [mode, text(mode)] as const)}
    value={coachingModes.find((mode) => mode === value) ?? 'online'}
    onValue={onValue}
  />
);
