import Close from '~icons/ic/round-close';
import type { Page } from '../core/page';
import { ZoomablePhoto } from '../ui/ZoomablePhoto';
import css from './CelebrationCard.module.css';
import { buttonNames } from './HomeScreen.texts';
import { type RecognitionEntry, recognitionEntryInitial, recognitionEntryPhotoUrl } from './recognition';

interface Props {
  entry: RecognitionEntry;
  /** The medal's. */
  colour: string;
  headline: string;
  /** The word after the score. */
  points: string;
}

/** One ranked member, over the whole screen. */
export default function CelebrationCard({ page }: { page: Page<Props> }) {
  const { entry, colour, headline, points } = page.props;
  const photo = recognitionEntryPhotoUrl(entry);
  const initial = <span class={css.initial}>{recognitionEntryInitial(entry)}</span>;
  return (
    <div class={css.card} style={{ '--c': colour }} data-photo={photo ? '' : undefined}>
      {photo ? <ZoomablePhoto address={photo} most={4} broken={initial} /> : initial}
      <div class={css.shade} />
      <div class={css.words}>
        <div class={css.top}>
          <span class={css.label}>🏆 {entry.label}</span>
          <button type="button" class={css.close} aria-label={buttonNames('close')} onClick={() => page.close()}>
            <Close />
          </button>
        </div>
        <div>
          <p class={css.points}>🎉 {headline}</p>
          <h1>{entry.full_name}</h1>
          <p class={css.points}>
            #{entry.rank} · {entry.score} {points}
          </p>
        </div>
      </div>
    </div>
  );
}
