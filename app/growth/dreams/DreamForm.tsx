/*
 * Draws the sheet in which a dream is made or edited, and opens it. openDreamForm() hands the
 * dream and the sheet to DreamForm, whose state holds what is typed and chosen; the parts for
 * photos, film and words read that state and write back to it. Saving closes the sheet with the
 * stored dream, which is what the caller's promise resolves to.
 */
import AddPhoto from '~icons/ic/round-add-photo-alternate';
import Sparkle from '~icons/ic/round-auto-awesome';
import Close from '~icons/ic/round-close';
import Videocam from '~icons/ic/round-videocam';
import { mostMegabytes } from '../../../common/fileLimits';
import { dreamFields, mostPhotos } from '../../../common/growth/dream';
import { navigator } from '../../core/navigator';
import { observer } from '../../core/observer';
import { block } from '../../core/page';
import { Button } from '../../ui/Button';
import { ErrorNote } from '../../ui/ErrorNote';
import { Field } from '../../ui/Field';
import look from '../../ui/look.module.css';
import { Picture } from '../../ui/Picture';
import saveRow from '../../ui/SaveRow.module.css';
import { SelectField } from '../../ui/SelectField';
import { Spinner } from '../../ui/Spinner';
import { UploadLine } from '../../ui/UploadLine';
import css from './DreamForm.module.css';
import { DreamFormState, longestFilm } from './DreamForm.state';
import { type DreamRecord, dreamCategories, nextYear, targetDateOf } from './dreams';
import { dreamText as text } from './dreams.texts';

interface Props {
  state: DreamFormState;
}

/**
 * Photos are keyed by address rather than by place, so taking one out leaves the others' elements
 * alone. The button to add more goes once mostPhotos are there.
 */
const Photos = observer(({ state }: Props) => {
  // The first photo is labelled as the cover, even when it is new. Further ones are marked as new
  // while an existing dream is edited and their path is still empty, which means that no upload of
  // them has been confirmed.
  const { photos, preparing, isNew } = state;
  return (
    <section>
      <h3>{text('photos', { n: photos.length, most: mostPhotos })}</h3>
      <div class={css.photos}>
        {photos.length < mostPhotos && (
          <button type="button" class={css.add} aria-disabled={preparing} onClick={() => void state.addPhotos()}>
            {preparing ? <Spinner /> : <AddPhoto />}
            {text('add_photo')}
          </button>
        )}
        {photos.map(({ address, path }, place) => (
          <span key={address} class={css.photo}>
            <Picture src={address} />
            {place === 0 ? (
              <small>{text('cover')}</small>
            ) : (
              !isNew && !path && <small class={css.new}>{text('new')}</small>
            )}
            <button
              type="button"
              aria-label={text('remove_photo', { n: place + 1 })}
              onClick={() => state.removePhoto(place)}
            >
              <Close />
            </button>
          </span>
        ))}
      </div>
    </section>
  );
});

/**
 * A film chosen here shows its file name; a stored one has no file and shows the plain word. The
 * button to choose appears only while there is no film, and that matters: chooseFilm() sets the
 * new one without noting the former in removed, whereas removeFilm() notes it.
 */
const Film = observer(({ state }: Props) => (
  <section>
    <h3>{text('video_optional')}</h3>
    {state.film ? (
      <div class={css.film}>
        <Videocam />
        <span class={look.lines}>{state.film.file?.name ?? text('video')}</span>
        <button type="button" aria-label={text('remove_video')} onClick={state.removeFilm}>
          <Close />
        </button>
      </div>
    ) : (
      <button type="button" class={css.addFilm} onClick={() => void state.chooseFilm()}>
        <Videocam />
        <span>
          {text('add_video')}
          <small>{text('longest_video', { minutes: longestFilm, mb: mostMegabytes.video })}</small>
        </span>
      </button>
    )}
  </section>
));

const Words = observer(({ state }: Props) => {
  // An empty year is no error, since the record then leaves the date out and a stored one stays.
  // Typed text that targetDateOf() refuses, such as 2100, shows the error under the field. The
  // category can be chosen for a new dream only.
  const { title, year, category, description, isNew } = state;
  return (
    <>
      <Field
        label={text('title')}
        placeholder={text('title_hint')}
        value={title}
        onText={(typed) => (state.title = typed)}
        maxLength={dreamFields.title.longest}
        autocomplete="off"
      />
      <div class={isNew ? css.pair : undefined}>
        <Field
          label={text('year')}
          placeholder={state.dream?.targetYear || nextYear()}
          value={year}
          onText={(typed) => (state.year = typed)}
          error={year.trim() && !targetDateOf(year) ? text('year_range') : undefined}
          inputMode="numeric"
          maxLength={4}
          autocomplete="off"
        />
        {isNew && (
          <SelectField
            label={text('category')}
            options={dreamFields.category.choices.map((key) => [key, `${dreamCategories[key]} ${text(key)}`] as const)}
            value={category}
            onValue={(chosen) => (state.category = chosen)}
          />
        )}
      </div>
      <Field
        label={text('words')}
        placeholder={text('words_hint')}
        value={description}
        onText={(typed) => (state.description = typed)}
        lines={3}
        maxLength={dreamFields.description.longest}
      />
    </>
  );
});

/**
 * The fields are inert during a save, so that photos and texts don't change while they are being
 * sent; the footer lies outside and stays usable. Saving waits until chosen photos are prepared,
 * or it would begin without them. After a first save that stored the words but not the files, the
 * button still speaks of a new dream, as isNew goes by the dream the sheet was opened with.
 */
const DreamForm = block(DreamFormState, ({ state }) => (
  <>
    <div class={css.fields} inert={state.saving.busy}>
      <Photos state={state} />
      <Film state={state} />
      <Words state={state} />
    </div>
    <footer class={saveRow.foot}>
      <ErrorNote>{state.problem}</ErrorNote>
      <UploadLine saving={state.saving} />
      <Button
        kind="primary"
        icon={<Sparkle />}
        busy={state.saving.busy}
        disabled={state.preparing}
        onClick={() => void state.save()}
      >
        {text(state.isNew ? 'save' : 'update')}
      </Button>
    </footer>
  </>
));

/** Makes a dream, or edits this one; resolves to it as the server has it then, or to nothing when that did not change. */
export function openDreamForm(dream?: DreamRecord): Promise<DreamRecord | undefined> {
  // Serves twice: as the name of the opened sheet and as its visible heading.
  const title = text(dream ? 'edit_title' : 'new_title');
  // The form gets the sheet itself, since it is the sheet that its state closes and whose answer
  // it sets after each step the server has confirmed. The cross goes back through the history
  // instead of closing directly, because leaving this way is what the form guards with beforeBack.
  return navigator.open<DreamRecord>('sheet', title, (_, sheet) => (
    <div class={look.dialog}>
      <header class={css.head}>
        <h2>{title}</h2>
        <button type="button" class={look.tool} aria-label={text('close')} onClick={() => history.back()}>
          <Close />
        </button>
      </header>
      <DreamForm dream={dream} sheet={sheet} />
    </div>
  ));
}
