import type { VideoHTMLAttributes } from 'preact';
import { useEffect, useRef } from 'preact/hooks';
import { onLifeCycle } from './lifeCycle';
import { openSource } from './mediaSource';
import { restInCalls } from './phoneCall';

/** Whether an address names a film. One with a query behind its ending does not. */
export const isVideoAddress = (address: string): boolean => /\.(mp4|mov|m4v|webm|m3u8)$/i.test(address);

/** A film with the browser's own controls. */
export const PlainFilm = (props: VideoHTMLAttributes) => (
  <video ref={restInCalls} controls playsInline preload="metadata" {...props} />
);

interface Props {
  address: string;
  playing: boolean;
  muted?: boolean;
  loop?: boolean;
  /** It can be played. What lies behind it shows through until its first picture is there. */
  onReady?: () => void;
  /** Before a member's first tap browsers refuse sound: the film then goes on without it. */
  onSilenced?: () => void;
  class?: string | undefined;
}

/**
 * A film from the network. It rests while the app is in the background; when it is no longer drawn, it stops and lets go
 * of its data.
 */
export function Video({ address, playing, muted = false, loop, onReady, onSilenced, class: look }: Props) {
  const element = useRef<HTMLVideoElement>(null);

  useEffect(() => openSource(element.current as HTMLVideoElement, address), [address]);

  const follow = async () => {
    const video = element.current;
    if (!video) return;
    video.muted = muted;
    if (!playing || document.hidden) return video.pause();
    try {
      await video.play();
    } catch (error) {
      if ((error as Error).name !== 'NotAllowedError' || video.muted) return;
      video.muted = true;
      onSilenced?.();
      await video.play().catch(() => {});
    }
  };
  useEffect(() => {
    void follow();
    return onLifeCycle(() => void follow());
  }, [playing, muted]);

  return (
    <video
      ref={element}
      class={look}
      loop={loop}
      playsInline
      preload="auto"
      onLoadedMetadata={() => {
        onReady?.();
        void follow();
      }}
    />
  );
}
