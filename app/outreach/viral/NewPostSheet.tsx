/*
 * Draws the sheet in which a leader writes and publishes a viral post. `openNewPostSheet` opens it
 * and passes the sheet on to `NewPost`, whose state holds the texts, the badge and the chosen
 * medium; the fields write straight into that state and are redrawn from it. Publishing calls
 * `submitNewPost`, which closes the sheet with true once the upload has succeeded, and that value
 * reaches the caller.
 */
import Campaign from '~icons/ic/round-campaign';
import Image from '~icons/ic/round-image';
import Send from '~icons/ic/round-send';
import Videocam from '~icons/ic/round-videocam';
import { longestOf } from '../../../common/fields';
import { postFields } from '../../../common/outreach/post';
import { navigator } from '../../core/navigator';
import { observer } from '../../core/observer';
import { block } from '../../core/page';
import { badgeText } from '../../home/strips.texts';
import { badgeColor } from '../../home/viral';
import { Video } from '../../platform/Video';
import { Button } from '../../ui/Button';
import { Field } from '../../ui/Field';
import look from '../../ui/look.module.css';
import { SavingNote } from '../../ui/SavingNote';
import css from './NewPostSheet.module.css';
import { NewPostState } from './NewPostSheet.state';
import { viralText as text } from './viral.texts';

interface Props {
  state: NewPostState;
}

/**
 * The type of the file decides, by the same rule as `take` in the state: `image/` is drawn as a
 * picture, anything else is played as a film. It plays muted because browsers commonly refuse to
 * start a film with sound by themselves.
 */
const Medium = observer(({ state }: Props) => {
  const { file, address } = state.medium;
  return (
    <section>
      <h3>{text('medium')}</h3>
      {file &&
        (file.type.startsWith('image/') ? (
          <img src={address} alt="" class={css.shown} />
        ) : (
          <Video address={address} playing muted loop class={css.shown} />
        ))}
      <div class={file ? css.again : css.choose}>
        <button type="button" onClick={() => void state.pickViralPhoto()}>
          <Image /> {text('choosePhoto')}
        </button>
        <button type="button" onClick={() => void state.pickFilm()}>
          <Videocam /> {text('chooseFilm')}
        </button>
      </div>
    </section>
  );
});

/**
 * The choices come from the shared `postFields`, so a badge added there gets its button here. The
 * pressed button is the one equal to `state.badge`, so choosing another releases it without
 * further code.
 */
const Badges = observer(({ state }: Props) => (
  <section>
    <h3>{text('badge')}</h3>
    <div class={css.badges}>
      {postFields.badge.choices.map((badge) => (
        <button
          key={badge}
          type="button"
          aria-pressed={badge === state.badge}
          style={{ '--c': badgeColor(badge) }}
          onClick={() => (state.badge = badge)}
        >
          {badgeText(badge)}
        </button>
      ))}
    </div>
  </section>
));

/**
 * `inert` locks the fields while the post is being sent, so that what is shown stays what was
 * sent. The note and the button lie outside it, and the click need not wait for the promise, since
 * the outcome is shown through `state.saving`.
 */
const NewPost = block(NewPostState, ({ state }) => (
  <>
    <div class={css.fields} inert={state.saving.busy}>
      <Medium state={state} />
      <Field
        label={text('postTitle')}
        maxLength={longestOf(postFields.title)}
        autocomplete="off"
        value={state.title}
        onText={(typed) => (state.title = typed)}
      />
      <Field
        label={text('description')}
        lines={3}
        maxLength={longestOf(postFields.description)}
        value={state.description}
        onText={(typed) => (state.description = typed)}
      />
      <Badges state={state} />
    </div>
    <SavingNote saving={state.saving} />
    <Button kind="primary" icon={<Send />} busy={state.saving.busy} onClick={() => void state.submitNewPost()}>
      {text('publish')}
    </Button>
  </>
));

/** True when the server has the new post. */
export const openNewPostSheet = (): Promise<true | undefined> =>
  navigator.open<true>('sheet', text('create'), (_, sheet) => (
    <div class={look.dialog}>
      <h2 class={css.head}>
        <Campaign /> {text('create')}
      </h2>
      <NewPost sheet={sheet} />
    </div>
  ));
