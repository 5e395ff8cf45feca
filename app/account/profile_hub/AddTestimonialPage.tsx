/*
 * Draws the form for a testimonial: its kind, the author, the words, the stars, a photo and, for
 * sound or film, the file. The inputs write straight into the state and are drawn again from it,
 * so the components hold nothing themselves. Longest texts and possible ratings come from
 * `testimonialFields`, whose keys the state's entry has to match as well.
 */
import Person from '~icons/ic/round-person';
import Star from '~icons/ic/round-star';
import { testimonialFields } from '../../../common/account/testimonial';
import { longestOf } from '../../../common/fields';
import { observer } from '../../core/observer';
import { screen } from '../../core/page';
import { Button } from '../../ui/Button';
import { Field } from '../../ui/Field';
import look from '../../ui/look.module.css';
import { SectionCard } from '../../ui/SectionCard';
import { Segments } from '../../ui/Segments';
import css from './AddTestimonialPage.module.css';
import { AddTestimonialPageState } from './AddTestimonialPage.state';
import { HubFormFrame } from './HubForm';
import { HubThumbnail } from './HubThumbnail';
import { hubItemLabel as text } from './hubItems.texts';

interface Props {
  state: AddTestimonialPageState;
}

/**
 * With a rating of 4 the stars 1 to 4 are filled, but only the fourth counts as pressed, so a
 * screen reader hears one choice and not four.
 */
const Stars = observer(({ state }: Props) => (
  <div class={css.stars}>
    {testimonialFields.rating.choices.map((rating) => (
      <button
        key={rating}
        type="button"
        aria-label={`★ ${rating}`}
        aria-pressed={rating === state.rating}
        class={rating <= state.rating ? css.filled : ''}
        onClick={() => (state.rating = rating)}
      >
        <Star />
      </button>
    ))}
  </div>
));

/**
 * The words can be written for each kind, while the button for a file is there only for audio and
 * video. Its tick belongs to the kind in view: after a sound was uploaded, a change to video shows
 * none until a film is there. The name's error is found under `author_name`, the same key that the
 * state hands to `askFor`.
 */
const Fields = observer(({ state }: Props) => (
  <SectionCard title="⭐">
    <Segments
      label=""
      options={[
        ['text', '📝'],
        ['audio', '🎙'],
        ['video', '🎬'],
      ]}
      value={state.kind}
      onValue={(kind) => (state.kind = kind)}
    />
    <Field
      label={text('r_name')}
      value={state.authorName}
      onText={(typed) => (state.authorName = typed)}
      error={state.form.saving.errors.author_name}
      maxLength={longestOf(testimonialFields.author_name)}
      autocomplete="off"
    />
    <Field
      label={text('r_title')}
      value={state.authorTitle}
      onText={(typed) => (state.authorTitle = typed)}
      maxLength={longestOf(testimonialFields.author_title)}
      autocomplete="off"
    />
    <Field
      label={text('r_body')}
      value={state.text}
      onText={(typed) => (state.text = typed)}
      maxLength={longestOf(testimonialFields.body)}
      lines={4}
    />
    <Stars state={state} />
    <div class={look.row}>
      <HubThumbnail path={state.form.upload.nearest(state.authorPhoto)} size={48} radius={24} icon={<Person />} />
      <Button kind="outline" class={look.grow} onClick={() => void state.pickAuthorPhoto()}>
        {text('r_photo')}
      </Button>
    </div>
    {state.kind !== 'text' && (
      <Button kind="outline" onClick={() => void state.pickTestimonialMedia()}>
        {text(`r_${state.kind}`)}
        {state.media[state.kind] && '  ✓'}
      </Button>
    )}
  </SectionCard>
));

/**
 * The frame gets `addTestimonial` and not the form's own `save`, so the name is checked before
 * anything is posted.
 */
export default screen(AddTestimonialPageState, ({ state }) => (
  <HubFormFrame form={state.form} title={text('r_add')} save={state.addTestimonial}>
    <Fields state={state} />
  </HubFormFrame>
));
