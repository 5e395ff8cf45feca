/*
 * Draws the editor for one portfolio work on top of HubItemEditorState. Each card reads the state
 * while rendering and writes straight back into it, so the cards need no state of their own and
 * meet only there. The kind of the work decides which cards and fields appear, mostly through
 * asksFor, while the main picture and the title are there for every kind. Saving, deleting and
 * uploading are left to the state's methods, and the length and count limits come from
 * portfolioFields, the same table that types the saved record.
 */
import AddPhoto from '~icons/ic/round-add-photo-alternate';
import Close from '~icons/ic/round-close';
import Delete from '~icons/ic/round-delete';
import { portfolioFields } from '../../../common/account/portfolio';
import { longestOf } from '../../../common/fields';
import { takingRow } from '../../core/hastyTaps';
import { resolveMediaUrl, smallPictureUrl } from '../../core/media';
import { observer } from '../../core/observer';
import { screen } from '../../core/page';
import { PlainFilm } from '../../platform/Video';
import { Button } from '../../ui/Button';
import { Field } from '../../ui/Field';
import { GoldSwitchTile } from '../../ui/GoldSwitchTile';
import look from '../../ui/look.module.css';
import { Picture } from '../../ui/Picture';
import { SectionCard } from '../../ui/SectionCard';
import { HubFormFrame } from './HubForm';
import css from './HubItemEditor.module.css';
import { HubItemEditorState } from './HubItemEditor.state';
import { HubThumbnail } from './HubThumbnail';
import { hubItemLabel as text } from './hubItems.texts';
import { asksFor } from './portfolioKinds';

interface Props {
  state: HubItemEditorState;
}
/**
 * The two years are renamed to the names they have in the state, so that one key finds both the
 * value in the state and its length limit in typedFields.
 */
const { title, subtitle, description, start_year: fromYear, end_year: toYear, album } = portfolioFields;
const typedFields = { title, subtitle, description, fromYear, toYear, album };
const linkFields = portfolioFields.links.item.fields;

interface TypedProps extends Props {
  field: keyof typeof typedFields;
  label: string;
  lines?: number;
}

/**
 * One text field bound to a property of the state by name. Names ending in Year, here fromYear and
 * toYear, bring up the number keys, but the value stays a string.
 */
const Typed = observer(({ state, field, label, lines = 1 }: TypedProps) => (
  <Field
    label={label}
    value={state[field]}
    onText={(typed) => (state[field] = typed)}
    error={state.form.saving.errors[field]}
    maxLength={longestOf(typedFields[field])}
    lines={lines}
    inputMode={field.endsWith('Year') ? 'numeric' : undefined}
    autocomplete="off"
  />
));

/**
 * The whole picture area is the button that chooses a picture. An empty mainImage adds no chosen
 * class and hides the delete button. Deleting only empties the address in the state, so the stored
 * work changes with the next save.
 */
const MainImage = observer(({ state }: Props) => (
  <SectionCard title={text('main_img')}>
    <button
      type="button"
      class={`${css.main} ${state.mainImage && css.chosen} ${state.item.kind === 'book' ? css.cover : ''}`}
      aria-label={text('main_img')}
      aria-invalid={state.form.saving.errors.image_url ? true : undefined}
      onClick={() => void state.chooseMainImage()}
    >
      <AddPhoto />
      <Picture src={smallPictureUrl(state.form.upload.nearest(state.mainImage), 320)} />
    </button>
    {state.mainImage && (
      <Button kind="danger" class={css.remove} onClick={() => (state.mainImage = '')}>
        {text('delete')}
      </Button>
    )}
  </SectionCard>
));

const Texts = observer(({ state }: Props) => {
  const { kind } = state.item;
  // These three kinds have their own caption for the subtitle: a book takes sub_book, while any
  // other kind that asks for a subtitle takes sub_other.
  const hasOwnSubtitle = kind === 'experience' || kind === 'book' || kind === 'company';
  // The end year disappears while the work is marked as current, matching the empty end year that
  // is then sent. The visibility switch doesn't depend on the kind.
  return (
    <SectionCard title={`✏️ ${text.any(`k_${kind}`)}`}>
      <Typed state={state} field="title" label={text('title')} />
      {asksFor(kind, 'subtitle') && (
        <Typed state={state} field="subtitle" label={text(hasOwnSubtitle ? `sub_${kind}` : 'sub_other')} />
      )}
      <Typed state={state} field="description" label={text('desc')} lines={3} />
      {asksFor(kind, 'years') && (
        <div class={css.years}>
          <Typed state={state} field="fromYear" label={text('from')} />
          {!state.isCurrent && <Typed state={state} field="toYear" label={text('to')} />}
        </div>
      )}
      {asksFor(kind, 'current') && (
        <GoldSwitchTile title={text('current')} on={state.isCurrent} onSwitch={(on) => (state.isCurrent = on)} />
      )}
      {asksFor(kind, 'album') && <Typed state={state} field="album" label={text('album')} />}
      <GoldSwitchTile title={text('visible')} on={state.visible} onSwitch={(on) => (state.visible = on)} />
    </SectionCard>
  );
});

/**
 * The array is taken out of the state but not copied, so splice removes the picture from the state
 * itself. The method addImage is called here without its object and therefore has to be bound to
 * it. The add button goes away once upTo pictures are there, which keeps the list within the
 * record's limit.
 */
const MoreImages = observer(({ state: { images, addImage, form } }: Props) => (
  <SectionCard title={text('more_img')}>
    <div class={css.images}>
      {images.map((path, place) => (
        <span key={path}>
          <HubThumbnail path={form.upload.nearest(path)} size={72} />
          <button type="button" aria-label={`${text('delete')} ${place + 1}`} onClick={() => images.splice(place, 1)}>
            <Close />
          </button>
        </span>
      ))}
      {images.length < portfolioFields.images.upTo && (
        <button type="button" class={css.add} aria-label={text('more_img')} onClick={() => void addImage()}>
          <AddPhoto />
        </button>
      )}
    </div>
  </SectionCard>
));

/**
 * One property holds either an uploaded film or a web address, and the prefix tells them apart: a
 * value starting with /uploads/ is played, anything else, also an empty one, is shown in the text
 * field. Deleting the film empties the value and so brings the text field back. The upload button
 * stays in both cases, and a new upload replaces whatever is there.
 */
const Film = observer(({ state }: Props) => (
  <SectionCard title={text('video_link')}>
    {state.videoLink.startsWith('/uploads/') ? (
      <>
        <PlainFilm class={css.film} src={resolveMediaUrl(state.form.upload.nearest(state.videoLink))} />
        <Button kind="danger" class={css.remove} onClick={() => (state.videoLink = '')}>
          {text('delete')}
        </Button>
      </>
    ) : (
      <Field
        label="https://…"
        type="url"
        value={state.videoLink}
        onText={(typed) => (state.videoLink = typed)}
        error={state.form.saving.errors.media_url}
        maxLength={longestOf(portfolioFields.media_url)}
        autocomplete="off"
      />
    )}
    <Button kind="outline" onClick={() => void state.uploadItemVideo()}>
      {text('upload_video')}
    </Button>
  </SectionCard>
));

/**
 * Rows are keyed by position because a link has no id, and a key made from its label or address
 * would change with each typed letter and replace the input in use. After the first of three rows
 * is deleted, the second link is drawn in the first row's elements, which works because both
 * inputs take their value from the link. Rows left without an address may stay, since saving drops
 * them.
 */
const Links = observer(({ state: { links } }: Props) => (
  <SectionCard title={text('links')}>
    {links.map((link, place) => (
      <div key={place} class={css.link}>
        <input
          aria-label={text('link_label')}
          placeholder={text('link_label')}
          value={link.label}
          onInput={({ currentTarget }) => (link.label = currentTarget.value)}
          maxLength={longestOf(linkFields.label)}
          autocomplete="off"
        />
        <input
          type="url"
          aria-label={`https:// ${link.label}`}
          placeholder="https://"
          value={link.url}
          onInput={({ currentTarget }) => (link.url = currentTarget.value)}
          maxLength={longestOf(linkFields.url)}
          autocomplete="off"
        />
        <button
          type="button"
          class={look.tool}
          aria-label={`${text('delete')} ${link.label}`}
          onClick={takingRow(() => links.splice(place, 1))}
        >
          <Close />
        </button>
      </div>
    ))}
    {links.length < portfolioFields.links.upTo && (
      <Button kind="outline" onClick={() => links.push({ label: '', url: '' })}>
        {text('add_link')}
      </Button>
    )}
  </SectionCard>
));

export default screen(HubItemEditorState, ({ state }) => {
  // A work that isn't stored yet has no id, so it gets no delete button. The save method is handed
  // over without its object and has to be bound to the state.
  const { id, kind } = state.item;
  return (
    <HubFormFrame
      form={state.form}
      title={text.any(`k_${kind}`)}
      save={state.saveHubItem}
      actions={
        id && (
          <button
            type="button"
            class={`${look.tool} ${css.delete}`}
            aria-label={text('delete')}
            aria-disabled={state.form.busy}
            onClick={() => void state.deleteHubItem()}
          >
            <Delete />
          </button>
        )
      }
    >
      <MainImage state={state} />
      <Texts state={state} />
      {asksFor(kind, 'images') && <MoreImages state={state} />}
      {asksFor(kind, 'video') && <Film state={state} />}
      {asksFor(kind, 'links') && <Links state={state} />}
    </HubFormFrame>
  );
});
