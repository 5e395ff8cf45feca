/*
 * Edits the settings of the coaching: one switch and five texts. The state reads them out of the
 * page's `editable` record, the form writes straight into the state, and SectionEditing collects
 * them again when the sheet is saved. There is no check before posting, so EditSheet falls back on
 * its default save.
 */
import { type CoachingSettings, coachingFields } from '../../../common/academy/coachingOffer';
import { longestOf } from '../../../common/fields';
import { type JsonOf, toText } from '../../../common/json';
import { type Page, screen } from '../../core/page';
import { Field } from '../../ui/Field';
import { GoldSwitchTile } from '../../ui/GoldSwitchTile';
import { SectionCard } from '../../ui/SectionCard';
import { coachingText as text } from './coaching.texts';
import { EditSheet } from './EditSheet';
import { ModeField } from './ModeField';
import { SectionEditing } from './SectionEditing';

/**
 * Leaving out the switch makes every other setting a text, so a setting added to coachingFields
 * must also be filled in the constructor or it won't compile.
 */
type Texts = { [Field in Exclude<keyof typeof coachingFields, 'coaching_enabled'>]: string };

/** What visitors read about the coaching, and whether they see it at all. */
export class CoachingSettingsFormState {
  enabled: boolean;
  texts: Texts;
  readonly editing: SectionEditing;

  constructor(readonly page: Page<{ editable: JsonOf<CoachingSettings> }, true>) {
    const { editable } = page.props;
    // Only true itself switches it on; a missing value or a 1 leaves the coaching off.
    this.enabled = editable.coaching_enabled === true;
    this.texts = {
      coaching_topic: toText(editable.coaching_topic),
      coaching_description: toText(editable.coaching_description),
      coaching_mode: toText(editable.coaching_mode) || 'online',
      coaching_meet_link: toText(editable.coaching_meet_link),
      coaching_location: toText(editable.coaching_location),
    };
    // The result is flat, with the texts beside the switch. They are trimmed here and not while
    // typing, so " Sales " stays in the field as written and is posted as "Sales".
    this.editing = new SectionEditing(page, 'save', () => ({
      coaching_enabled: this.enabled,
      ...Object.fromEntries(Object.entries(this.texts).map(([field, text]) => [field, text.trim()])),
    }));
  }

  start() {
    // These names must cover whatever the member can change, or that part would be lost when the
    // form is restored.
    this.editing.keep(this, ['enabled', 'texts']);
  }
}

export default screen(CoachingSettingsFormState, ({ state }) => {
  // Ties one text to its field: the longest length allowed, the present value and the way back
  // into the state. The mode takes its own path, as it is chosen and not typed.
  const typed = (field: keyof Texts) => ({
    maxLength: longestOf(coachingFields[field]),
    value: state.texts[field],
    onText: (typed: string) => (state.texts[field] = typed),
  });
  return (
    <EditSheet title={text('settings')} editing={state.editing}>
      <SectionCard title={text('settings')}>
        <GoldSwitchTile title={text('enabled')} on={state.enabled} onSwitch={(on) => (state.enabled = on)} />
        <Field label={text('topic')} {...typed('coaching_topic')} />
        <Field label={text('cdesc')} lines={3} {...typed('coaching_description')} />
        <ModeField value={state.texts.coaching_mode} onValue={(mode) => (state.texts.coaching_mode = mode)} />
        <Field label={text('meet')} type="url" {...typed('coaching_meet_link')} />
        <Field label={text('location')} {...typed('coaching_location')} />
      </SectionCard>
    </EditSheet>
  );
});
