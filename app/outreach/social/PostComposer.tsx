/*
 * Lets a member write a social post by hand or have a first draft generated, and then saves it.
 * One state object holds the form with platform and text, and beside it the topic and tone, which
 * serve only the generator. A generated draft is put into the same text field that the member
 * types in, so both ways end in the same save. Generating and saving report their progress
 * separately.
 */
import Sparkle from '~icons/ic/round-auto-awesome';
import { longestOf } from '../../../common/fields';
import { toText } from '../../../common/json';
import { draftFields, type PostTone, socialPostFields } from '../../../common/outreach/social';
import type { SocialSite } from '../../../common/socialLinks';
import { ApiException, apiPost } from '../../core/api';
import { Form } from '../../core/Form';
import { appLanguage } from '../../core/language';
import { Saving } from '../../core/loading';
import { observer } from '../../core/observer';
import { createState, Page } from '../../core/page';
import { Button } from '../../ui/Button';
import { ErrorNote } from '../../ui/ErrorNote';
import { Field } from '../../ui/Field';
import { chosenIn, typedIn } from '../../ui/fieldsIn';
import look from '../../ui/look.module.css';
import { openForm } from '../../ui/openForm';
import { Pills } from '../../ui/Pills';
import { socialText as text } from './social.texts';
import { platformForName, socialPlatforms } from './usage';

export class PostComposerState {
  /**
   * The last function turns the fields into the request's body: the platform goes by its label
   * instead of its key, and the text without the spaces around it.
   */
  readonly form = new Form(
    'social_post',
    { platform: socialPlatforms[0].key as SocialSite, text: '' },
    ({ platform, text }) => ({ platform: platformForName(platform).label, post_text: text.trim() }),
  );
  /**
   * The same object as the form's fields, not a copy: the generator's text must land here to be
   * saved.
   */
  readonly draft = this.form.fields;
  topic = '';
  tone: PostTone = 'inspire';
  /** Who has written the draft, once there is one. */
  writer: 'by_ai' | 'by_rules' | undefined = undefined;
  /**
   * Kept apart from the form's own saving, so that a failed draft is reported under its button and
   * the text can still be written by hand.
   */
  readonly writing = new Saving();

  constructor(readonly page: Page) {}

  async generateAiDraft() {
    await this.writing.run(async () => {
      const { tone, draft } = this;
      const topic = this.topic.trim();
      // The length counts after trimming, so " ab " is refused without a request. Thrown inside
      // run, the message belongs to writing and not to the form.
      if (topic.length < 3) throw new ApiException(text('topic'));
      const answer = await apiPost(
        '/v1/social/ai_draft.php',
        { platform: draft.platform, topic, tone, lang: appLanguage.code },
        { thinks: true },
      );
      // Anything but a list counts as no hashtags; ["team", "goal"] becomes "#team #goal".
      const tags = (Array.isArray(answer.hashtags) ? answer.hashtags : []).map((tag) => `#${toText(tag)}`).join(' ');
      // Replaces whatever the field held. An empty part is dropped, so a text without tags doesn't
      // end in blank lines.
      draft.text = [toText(answer.text), tags].filter(Boolean).join('\n\n');
      this.writer = answer.is_ai === true ? 'by_ai' : 'by_rules';
    });
  }

  /**
   * Handed to openForm without its object, so it works only while the state's methods are bound.
   */
  async savePostDraft() {
    if (!this.draft.text.trim()) throw new ApiException(text('need'));
    await this.form.add((post) => apiPost('/v1/social/posts.php', { action: 'create', ...post }));
  }
}

const Writer = observer(({ state }: { state: PostComposerState }) => (
  <>
    <Field label={text('topic')} lines={2} maxLength={longestOf(draftFields.topic)} {...typedIn(state, 'topic')} />
    <span class={look.soft}>{text('tone')}</span>
    <Pills
      options={draftFields.tone.choices.map((tone) => [tone, text(`t_${tone}`)] as const)}
      {...chosenIn(state, 'tone')}
    />
    <Button icon={<Sparkle />} busy={state.writing.busy} onClick={() => void state.generateAiDraft()}>
      {text('gen')}
    </Button>
    <ErrorNote>{state.writing.error}</ErrorNote>
  </>
));

/** There is an answer when a post was saved. */
export function openPostComposer(withAi: boolean): Promise<unknown> {
  const state = createState(PostComposerState, new Page({}));
  const { form, draft } = state;
  return openForm({
    title: text(withAi ? 'draft' : 'write'),
    content: () => (
      <>
        <span class={look.soft}>{text('platform')}</span>
        <Pills
          options={socialPlatforms.map(({ key, label }) => [key, label] as const)}
          {...chosenIn(draft, 'platform')}
        />
        {withAi && <Writer state={state} />}
        <Field
          label={text('text')}
          lines={7}
          maxLength={longestOf(socialPostFields.post_text)}
          {...typedIn(draft, 'text')}
        />
        {state.writer && (
          <small class={look.soft} role="status">
            {text(state.writer)}
          </small>
        )}
      </>
    ),
    label: text('save'),
    // Saving waits for the generator, whose answer would otherwise replace the text after it was
    // sent.
    isReady: () => !state.writing.busy,
    form,
    save: state.savePostDraft,
  });
}
