/*
 * Draws the form that sends in a book or changes one. Typing goes straight into the state, the
 * cover and the file are uploaded on their own and leave their addresses there, and the button at
 * the foot sends it all together. The fields of an edited book wait behind the loading, and the
 * button stays off until that is done and no upload is running.
 */
import CheckCircle from '~icons/ic/round-check-circle';
import Delete from '~icons/ic/round-delete';
import { bookFields, chapterFields } from '../../../common/library/book';
import { takingRow } from '../../core/hastyTaps';
import { observer } from '../../core/observer';
import { screen } from '../../core/page';
import { showMissing } from '../../core/showMissing';
import { Button } from '../../ui/Button';
import { Field } from '../../ui/Field';
import { Loaded } from '../../ui/Loaded';
import look from '../../ui/look.module.css';
import { PageFrame } from '../../ui/PageFrame';
import { SavingNote } from '../../ui/SavingNote';
import { UploadLine } from '../../ui/UploadLine';
import { BookCover } from './BookCover';
import css from './BookUploadForm.module.css';
import { BookUploadFormState } from './BookUploadForm.state';
import { libraryText as text } from './books.texts';

interface Props {
  state: BookUploadFormState;
}

/**
 * One name serves twice: it picks the value in the state and the longest length in bookFields.
 * Without lines the property is left out altogether, not passed as undefined.
 */
const Typed = observer(
  ({ state, field, label, lines }: Props & { field: keyof typeof bookFields; label: string; lines?: number }) => (
    <Field
      label={label}
      value={state.fields[field]}
      onText={(typed) => state.type(field, typed)}
      maxLength={bookFields[field].longest}
      autocomplete="off"
      {...(lines && { lines })}
    />
  ),
);

/**
 * Off while the book is being saved. During an upload of the cover it can still be tapped, but
 * pickBookCover then does nothing.
 */
const Cover = observer(({ state }: Props) => (
  <button type="button" class={css.cover} disabled={state.saving.busy} onClick={() => void state.pickBookCover()}>
    {state.cover ? (
      <BookCover cover={state.coverUpload.nearest(state.cover)} title={state.fields.title} width="100px" height={150} />
    ) : (
      text('f_cover')
    )}
  </button>
));

/**
 * Chapters have no id, so their place is the key; this works because title and text are held in
 * the state and not in the row. The last remaining chapter can't be removed, which keeps at least
 * one in the form. addChapter is handed over without its state and must be bound to it.
 */
const Chapters = observer(({ state }: Props) => (
  <>
    <h2>📖 {text('chapters')}</h2>
    {state.chapters.map((chapter, place) => (
      <section key={place} class={`${look.card} ${look.column}`}>
        <div class={css.head}>
          <span class={css.number}>{place + 1}</span>
          <Field
            class={`${look.grow} ${css.title}`}
            label={text('f_ch_title')}
            value={chapter.title}
            onText={(typed) => {
              // Changes the chapter object inside the state's list, the same one that is read when
              // the book is sent.
              chapter.title = typed;
            }}
            maxLength={chapterFields.title.longest}
            autocomplete="off"
          />
          <button
            type="button"
            class={look.tool}
            aria-label={text('remove_ch')}
            disabled={state.chapters.length < 2}
            onClick={takingRow(() => state.removeChapter(place))}
          >
            <Delete />
          </button>
        </div>
        <Field
          label={text('f_ch_text')}
          value={chapter.content}
          onText={(typed) => {
            // This text also decides what removing does: a chapter with text can be brought back
            // from the snack, an empty one goes without a word.
            chapter.content = typed;
          }}
          lines={5}
          maxLength={chapterFields.content.longest}
        />
      </section>
    ))}
    <Button kind="link" onClick={state.addChapter}>
      {text('add_ch')}
    </Button>
  </>
));

export default screen(BookUploadFormState, ({ state }) => {
  // The file is only one uploaded since the form opened. An edited book that already has its PDF
  // therefore shows no tick, and its file stays unless a new one is picked.
  const { file, saving, isUploading, isNew } = state;
  return (
    <PageFrame
      title={`📤 ${text(isNew ? 'upload' : 'edit')}`}
      foot={
        <>
          <SavingNote saving={saving} />
          <Button
            kind="primary"
            busy={saving.busy}
            disabled={isUploading || !state.loading.done}
            onClick={() => {
              // Only points to what is missing and stops nothing. A title of mere spaces counts as
              // missing too.
              if (state.lacksFirst) showMissing(':read-write'); // the title, with the cover beside it
              // Called in either case: it checks the title and cover itself, and sends nothing but
              // shows a message when one is lacking.
              void state.submitBook();
            }}
          >
            📨 {text('submit')}
          </Button>
        </>
      }
    >
      <Loaded of={state.loading} retry={state.load}>
        <p class={css.note}>⏳ {text('review_note')}</p>
        <div class={css.first}>
          <Cover state={state} />
          <div class={css.beside}>
            <Typed state={state} field="title" label={text('f_title')} />
            <Typed state={state} field="author" label={text('f_author')} />
          </div>
        </div>
        <UploadLine saving={state.coverUpload} />
        <div class={look.pair}>
          <Typed state={state} field="category" label={text('f_category')} />
          <Typed state={state} field="language" label={text('f_lang')} />
        </div>
        <Typed state={state} field="description" label={text('f_desc')} lines={3} />
        <Button
          kind="outline"
          icon={file && <CheckCircle class={css.done} />}
          disabled={saving.busy}
          onClick={() => void state.pickBookFile()}
        >
          {file ? '✓ PDF' : text('f_pdf')}
        </Button>
        <UploadLine saving={state.fileUpload} />
        <Chapters state={state} />
      </Loaded>
    </PageFrame>
  );
});
