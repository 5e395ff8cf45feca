/*
 * Draws the head of the profile hub: cover and photo as buttons that change them, the name, the
 * public link to copy and three figures. It keeps nothing itself; what it shows comes from the
 * record in the page's state, and taps go back to that state. While a picture is uploaded, a veil
 * with a spinner lies over both.
 */
import AddPhoto from '~icons/ic/round-add-photo-alternate';
import Copy from '~icons/ic/round-content-copy';
import Link from '~icons/ic/round-link';
import PhotoCamera from '~icons/ic/round-photo-camera';
import { formatThousands } from '../../../common/money';
import { textOf } from '../../core/language';
import { smallPictureUrl } from '../../core/media';
import { observer } from '../../core/observer';
import { Avatar } from '../../ui/Avatar';
import look from '../../ui/look.module.css';
import { Picture } from '../../ui/Picture';
import { Spinner } from '../../ui/Spinner';
import { photoText } from '../ProfilePhoto';
import css from './HubHeader.module.css';
import type { ProfileHubPageState } from './ProfileHubPage.state';
import { profileHubLabel } from './profileHub.texts';

/**
 * Only read aloud: the button itself shows a picture and an icon, without words.
 */
const changeCover = { am: 'የገጹን ሽፋን ቀይር', en: 'Change the cover', om: 'Suuraa duraa jijjiiri', ti: 'ገበር ገጽ ቀይር' };

/**
 * The colour comes from the caller, because it can depend on the figure: what is pending turns
 * from grey at 0 to yellow from 1 on.
 */
const Stat = ({ value, label, colour }: { value: number; label: string; colour: string }) => (
  <li>
    <b style={{ color: colour }}>{formatThousands(value)}</b>
    <small>{label}</small>
  </li>
);

interface Props {
  state: ProfileHubPageState;
}

/** The page as visitors first see it, with its link and how many came. */
export const HubHeader = observer(({ state }: Props) => {
  // Read inside the observer, so a new record or a change in the upload draws the head again.
  const { record, upload } = state;
  // One flag serves both pictures: while either travels, both buttons are announced as disabled.
  // `aria-disabled` only tells, it doesn't block: the buttons keep their focus, and a tap still
  // calls `uploadHubImage`.
  const { busy } = upload;
  // Without a cover its button holds only the icon. The link is shown without the leading http or
  // https to save room; the cut touches only the text on the screen, and `record.public_url` stays
  // whole.
  return (
    <section class={css.card}>
      <div class={css.pictures} aria-busy={busy}>
        <button
          type="button"
          class={css.cover}
          aria-label={textOf(changeCover)}
          aria-disabled={busy}
          onClick={() => void state.uploadHubImage('cover')}
        >
          {record.cover && <Picture src={smallPictureUrl(record.cover, 480)} />}
          <AddPhoto />
        </button>
        <button
          type="button"
          class={css.photo}
          aria-label={photoText('change')}
          aria-disabled={busy}
          onClick={() => void state.uploadHubImage('photo')}
        >
          <Avatar name={record.full_name} photo={record.photo} size={70} />
          <PhotoCamera />
        </button>
        <div class={css.name}>
          <h2 class={look.lines}>{record.full_name}</h2>
          {record.title && <p class={look.lines}>{record.title}</p>}
        </div>
        {busy && (
          <div class={css.veil}>
            <Spinner />
          </div>
        )}
      </div>
      <button type="button" class={css.link} onClick={() => void state.copyPublicLink()}>
        <Link />
        <span class={look.lines}>{record.public_url.replace(/^https?:\/\//, '')}</span>
        <Copy />
      </button>
      <ul class={css.stats}>
        <Stat value={record.views_7d} label={profileHubLabel('views')} colour="var(--gold-light)" />
        <Stat value={record.leads_30d} label={profileHubLabel('leads')} colour="#10b981" />
        <Stat
          value={record.pending}
          label={profileHubLabel('pending')}
          colour={record.pending > 0 ? '#fcd34d' : '#9ca3af'}
        />
      </ul>
    </section>
  );
});
