/*
 * Draws the sheet in which a lesson gets its film, sound, picture and description. The inputs
 * write into `LessonMediaEditorState` and the buttons call its methods; its `saving` and `saved`
 * come back as the progress note and the checks. The language chosen at the top holds for what is
 * saved next, and the description shown changes with it.
 */
import type { ComponentChildren } from 'preact';
import Check from '~icons/ic/round-check';
import CheckCircle from '~icons/ic/round-check-circle';
import { type LessonWords, lessonFields } from '../../../common/academy/course';
import { longestOf } from '../../../common/fields';
import { languageNames } from '../../core/languageNames';
import { navigator } from '../../core/navigator';
import { observer } from '../../core/observer';
import { block } from '../../core/page';
import { Button } from '../../ui/Button';
import { Field } from '../../ui/Field';
import { chosenIn, typedIn } from '../../ui/fieldsIn';
import look from '../../ui/look.module.css';
import { SavingNote } from '../../ui/SavingNote';
import { Segments } from '../../ui/Segments';
import type { TrainingLesson } from '../journey';
import { academyText as text } from '../journey.texts';
import css from './LessonMediaEditor.module.css';
import { LessonMediaEditorState } from './LessonMediaEditor.state';

/** A part's name, with a check once it was saved. */
const Heading = ({ title, saved }: { title: string; saved: boolean }) => (
  <span class={css.heading}>
    {title}
    {saved && <CheckCircle />}
  </span>
);

/**
 * What is left of the props besides `children` is just what `Heading` takes, so it is handed on
 * whole.
 */
const Section = ({ children, ...heading }: { title: string; saved: boolean; children: ComponentChildren }) => (
  <section class={css.section}>
    <h3>
      <Heading {...heading} />
    </h3>
    {children}
  </section>
);

/**
 * An observer of its own, as it reads the state itself: the checks, the link and the description
 * of the chosen language. The two film buttons differ only in the flag for the camera. The link is
 * saved by the button at the end of its field, which stays disabled until `hasLink` accepts the
 * text. A language that has no description yet shows an empty field, and typing there adds its
 * entry.
 */
const Sections = observer(({ state }: { state: LessonMediaEditorState }) => (
  <>
    <Section title={text('m_video')} saved={state.saved.video}>
      <div class={css.ways}>
        <Button onClick={() => void state.addFilm(true)}>{text('v_record')}</Button>
        <Button onClick={() => void state.addFilm(false)}>{text('v_gallery')}</Button>
      </div>
      <Field
        label={text('v_youtube')}
        type="url"
        inputMode="url"
        placeholder="https://…"
        autocomplete="off"
        {...typedIn(state, 'link')}
        end={
          <button
            type="button"
            class={look.tool}
            aria-label={text('v_save')}
            disabled={!state.hasLink}
            onClick={() => void state.saveLink()}
          >
            <Check />
          </button>
        }
      />
    </Section>
    <Section title={`🎧 ${text('audio_word')}`} saved={state.saved.audio}>
      <Button onClick={() => void state.addAudio()}>{text('m_audio')}</Button>
    </Section>
    <Section title={text('m_photo')} saved={state.saved.photo}>
      <Button onClick={() => void state.addPicture()}>{text('m_photo_pick')}</Button>
    </Section>
    <section class={css.section}>
      <Field
        label={<Heading title={text('m_desc')} saved={state.saved.desc} />}
        lines={2}
        maxLength={longestOf(lessonFields.description)}
        value={state.descriptions[state.language] ?? ''}
        onText={(typed) => (state.descriptions[state.language] = typed)}
      />
      <Button onClick={() => void state.saveDescription()}>{text('m_desc_save')}</Button>
    </section>
  </>
));

/**
 * While something is being saved the fields are inert, so neither the language nor a text can
 * change under it. As long as `saving.sent` has a number, the sections and the closing button are
 * gone and the note is what remains to watch; what was typed survives this, because it lives in
 * the state and not in the fields. The closing button goes back in the browser's history, as the
 * phone's own back button does, instead of closing the sheet directly.
 */
const LessonMediaEditor = block(LessonMediaEditorState, ({ state }) => {
  const { saving, page } = state;
  return (
    <div class={look.dialog}>
      <h2>{text('v_title')}</h2>
      <p class={look.lines}>{page.props.lesson.title}</p>
      <div class={css.fields} inert={saving.busy}>
        <Segments label={text('m_lang')} options={languageNames} {...chosenIn(state, 'language')} />
        {saving.sent === undefined && <Sections state={state} />}
      </div>
      <SavingNote saving={saving} />
      <p class={look.soft}>{text('v_hint')}</p>
      <p class={look.soft}>{text('v_more')}</p>
      {saving.sent === undefined && (
        <Button kind="primary" busy={saving.busy} onClick={() => history.back()}>
          {text('m_close')}
        </Button>
      )}
    </div>
  );
});

/** The film, the sound, the picture and the description of a lesson, by language; a new one has no `media`. */
export const openLessonMediaEditor = (
  lesson: Pick<TrainingLesson, 'id' | 'title' | 'descriptions'>,
  media?: LessonWords['media'],
): Promise<void> =>
  navigator.open('sheet', text('v_title'), (_, sheet) => (
    <LessonMediaEditor lesson={lesson} media={media} sheet={sheet} />
  ));
