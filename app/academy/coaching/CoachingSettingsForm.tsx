import { type Json, toText } from '../../../common/json';
import { type Page, screen } from '../../core/page';
import { Field } from '../../ui/Field';
import { GoldSwitchTile } from '../../ui/GoldSwitchTile';
import { SectionCard } from '../../ui/SectionCard';
import { coachingText as text } from './coaching.texts';
import { EditSheet } from './EditSheet';
import { ModeField } from './ModeField';
import { SectionEditing } from './SectionEditing';

const texts = ['coaching_topic', 'coaching_description', 'coaching_meet_link', 'coaching_location'] as const;

/** What visitors read about the coaching, and whether they see it at all. */
class CoachingSettingsFormState {
  enabled: boolean;
  mode: string;
  texts: Record<(typeof texts)[number], string>;
  readonly editing: SectionEditing;

  constructor(readonly page: Page<{ editable: Json }, true>) {
    const { editable } = page.props;
    this.enabled = editable.coaching_enabled === true;
    this.mode = toText(editable.coaching_mode) || 'online';
    this.texts = Object.fromEntries(texts.map((key) => [key, toText(editable[key])])) as typeof this.texts;
    this.editing = new SectionEditing(page, () => ({
      action: 'save',
      coaching_enabled: this.enabled,
      coaching_mode: this.mode,
      ...Object.fromEntries(texts.map((key) => [key, this.texts[key].trim()])),
    }));
  }
}

export default screen(CoachingSettingsFormState, ({ state }) => {
  const typed = (key: (typeof texts)[number]) => ({
    value: state.texts[key],
    onText: (typed: string) => (state.texts[key] = typed),
  });
  return (
    <EditSheet title={text('settings')} editing={state.editing}>
      <SectionCard title={text('settings')}>
        <GoldSwitchTile title={text('enabled')} on={state.enabled} onSwitch={(on) => (state.enabled = on)} />
        <Field label={text('topic')} maxLength={200} {...typed('coaching_topic')} />
        <Field label={text('cdesc')} lines={3} maxLength={2000} {...typed('coaching_description')} />
        <ModeField value={state.mode} onValue={(mode) => (state.mode = mode)} />
        <Field label={text('meet')} type="url" maxLength={500} {...typed('coaching_meet_link')} />
        <Field label={text('location')} maxLength={300} {...typed('coaching_location')} />
      </SectionCard>
    </EditSheet>
  );
});
