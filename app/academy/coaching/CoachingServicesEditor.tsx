/*
 * Shows the drafts of CoachingServicesEditorState as numbered cards inside an EditSheet. The cards
 * are keyed by the draft object and not by place, so removing one leaves the fields of the others
 * with their own drafts, while the numbers close up. The sheet is given `state.save` in place of
 * its default, so that durations and prices are checked before anything is posted. `save` and
 * `add` are handed over as bare functions although they use `this`, so the state must come with
 * its methods bound.
 */
import { serviceFields } from '../../../common/academy/coachingOffer';
import { longestOf } from '../../../common/fields';
import { observer } from '../../core/observer';
import { screen } from '../../core/page';
import { Button } from '../../ui/Button';
import { CountField } from '../../ui/CountField';
import { Field } from '../../ui/Field';
import { chosenIn, switchedIn, typedIn } from '../../ui/fieldsIn';
import { GoldSwitchTile } from '../../ui/GoldSwitchTile';
import { SectionCard } from '../../ui/SectionCard';
import { SumField } from '../../ui/SumField';
import { CoachingServicesEditorState, type ServiceDraft } from './CoachingServicesEditor.state';
import css from './coaching.module.css';
import { coachingText as text } from './coaching.texts';
import { EditSheet } from './EditSheet';
import { ModeField } from './ModeField';
import { RemoveButton } from './RemoveButton';

/**
 * The fields are tied to the draft itself, the same object that `state.drafts` holds and `save`
 * reads. The errors under duration and price are those of the last `save`: typing alone doesn't
 * check them again.
 */
const Service = observer(({ draft }: { draft: ServiceDraft }) => (
  <>
    <Field label={text('s_title')} maxLength={longestOf(serviceFields.title)} {...typedIn(draft, 'title')} />
    <Field
      label={text('s_desc')}
      lines={2}
      maxLength={longestOf(serviceFields.description)}
      {...typedIn(draft, 'description')}
    />
    <div class={css.pair}>
      <CountField
        label={text('minutes')}
        maxLength={longestOf(serviceFields.duration)}
        {...typedIn(draft, 'duration')}
        error={draft.errors.duration}
      />
      <SumField label={text('price')} {...typedIn(draft, 'price')} error={draft.errors.price} />
    </div>
    <ModeField {...chosenIn(draft, 'mode')} />
    <GoldSwitchTile title={text('active')} {...switchedIn(draft, 'active')} />
  </>
));

/** What can be booked with the leader, for how long and at which price. */
export default screen(CoachingServicesEditorState, ({ state }) => (
  <EditSheet title={text('services')} editing={state.editing} save={state.save}>
    {state.drafts.map((draft, place) => (
      <SectionCard key={draft} title={`#${place + 1}`} action={<RemoveButton remove={() => state.remove(draft)} />}>
        <Service draft={draft} />
      </SectionCard>
    ))}
    <Button kind="outline" onClick={state.add}>
      {text('add_svc')}
    </Button>
  </EditSheet>
));
