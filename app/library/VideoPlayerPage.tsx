/*
 * Creates a player for the film it is given, opens the film once the page is mounted, and shows it
 * filling the frame.
 */
import { useEffect, useState } from 'preact/hooks';
import { Player } from '../core/Player';
import type { Page } from '../core/page';
import { PageFrame } from '../ui/PageFrame';
import { FilmView } from '../ui/PlayerView';
import css from './VideoPlayerPage.module.css';

/** One film from the network, which begins by itself. */
export default function VideoPlayerPage({ page }: { page: Page<{ address: string; title: string }> }) {
  const { address, title } = page.props;
  // The function form makes one Player for the page's lifetime; a plain `new Player` here would
  // create another at each render.
  const [player] = useState(() => new Player({ page }));
  // The empty list runs this once, after the first render.
  useEffect(() => player.open({ address, isFilm: true, title }), []);
  return (
    <PageFrame title={title} fills>
      <div class={css.film}>
        <FilmView player={player} />
      </div>
    </PageFrame>
  );
}
