interface Playing {
  title: string;
  /** Whose it is, or where it belongs. */
  artist?: string | undefined;
  picture?: string | undefined;
}

interface Controls {
  play(): void;
  pause(): void;
  seek(seconds: number): void;
  seekBy(seconds: number): void;
}

/** Puts what plays on the phone's lock screen and under the buttons of headphones, until the returned function is called. */
export function showNowPlaying({ title, artist = '', picture }: Playing, controls: Controls): () => void {
  const session = globalThis.navigator?.mediaSession;
  if (!session) return () => {};
  const metadata = new MediaMetadata({ title, artist, artwork: picture ? [{ src: picture }] : [] });
  const actions: Partial<Record<MediaSessionAction, MediaSessionActionHandler>> = {
    play: () => controls.play(),
    pause: () => controls.pause(),
    seekto: ({ seekTime = 0 }) => controls.seek(seekTime),
    seekbackward: () => controls.seekBy(-10),
    seekforward: () => controls.seekBy(10),
  };
  const answer = (isShown: boolean) => {
    for (const [action, run] of Object.entries(actions))
      session.setActionHandler(action as MediaSessionAction, isShown ? run : null);
  };
  session.metadata = metadata;
  answer(true);
  return () => {
    if (session.metadata !== metadata) return; // something else plays by now
    session.metadata = null;
    answer(false);
  };
}
