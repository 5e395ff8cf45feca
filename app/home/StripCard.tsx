import type { ComponentChildren } from 'preact';
import { useEffect, useRef } from 'preact/hooks';
import { smallPictureUrl } from '../core/media';
import { observer } from '../core/observer';
import { Loaded } from '../ui/Loaded';
import { PauseButton } from '../ui/PauseButton';
import { Picture } from '../ui/Picture';
import { homeText } from './home.texts';
import css from './StripCard.module.css';
import type { Strip } from './strip';

interface HeadProps {
  mark: ComponentChildren;
  title: string;
  count?: number;
  icon: ComponentChildren;
  open: () => unknown;
}

/** A strip's title, and the way to all of it. */
export const StripHead = ({ mark, title, count = 0, icon, open }: HeadProps) => (
  <div class={css.head}>
    {mark}
    <h2>{title}</h2>
    {count > 0 && <span class={css.count}>{count}</span>}
    <button type="button" class={css.all} onClick={() => void open()}>
      {homeText('viewAll')}
      {icon}
    </button>
  </div>
);

interface BodyProps {
  strip: Strip<unknown>;
  /** The card's, so that nothing below it jumps when the answer comes. */
  height: string;
  empty: ComponentChildren;
  children: ComponentChildren;
}

export const StripBody = observer(({ strip, height, empty, children }: BodyProps) => (
  <div
    class={strip.loading.done ? undefined : css.waiting}
    style={{ minHeight: strip.loading.done || strip.loading.error ? undefined : height }}
  >
    <Loaded of={strip.loading} retry={strip.load} isEmpty={!strip.items.length} empty={empty}>
      {children}
    </Loaded>
  </div>
));

interface CardProps {
  strip: Strip<unknown>;
  /** What a tap on the card opens. */
  label: string;
  open: () => unknown;
  class?: string | undefined;
  children: ComponentChildren;
}

/** The card of the thing shown: a tap opens, a swipe moves on, and buttons in it do what they do. */
export function StripCard({ strip, label, open, class: look, children }: CardProps) {
  const element = useRef<HTMLElement>(null);
  useEffect(() => {
    const watch = (see: (seen: boolean) => void, rootMargin: string) => {
      const observer = new IntersectionObserver((entries) => see(!!entries.at(-1)?.isIntersecting), { rootMargin });
      observer.observe(element.current as HTMLElement);
      return observer;
    };
    const watching = [watch(strip.see, '0px'), watch(strip.seeMiddle, '-50% 0px')];
    return () => {
      for (const observer of watching) observer.disconnect();
    };
  }, [strip]);

  const opener = useRef<HTMLButtonElement>(null);
  const finger = useRef({ from: 0, swiped: false });
  return (
    <article
      ref={element}
      class={`${css.card} ${look ?? ''}`}
      onFocusIn={(event) => strip.hold((event.target as Element).matches(':focus-visible'))}
      onFocusOut={() => strip.hold(false)}
      onPointerDown={(event) => {
        finger.current = { from: event.clientX, swiped: false };
        strip.touch();
      }}
      onPointerUp={(event) => {
        const way = event.clientX - finger.current.from;
        if (Math.abs(way) < 30) return;
        finger.current.swiped = true;
        strip.move(way < 0 ? 1 : -1);
      }}
      // A mouse ends a swipe with a click; one from the keyboard has no detail.
      onClickCapture={(event) => finger.current.swiped && event.detail && event.stopPropagation()}
      onClick={(event) => {
        // Not from the target up: a button's icon may have been replaced by now.
        const button = event.composedPath().find((node) => node instanceof HTMLButtonElement);
        if (!button || button === opener.current) void open();
      }}
    >
      <button ref={opener} type="button" class={css.opener} aria-label={label} />
      {children}
    </article>
  );
}

/** One dot for each thing; the wide one is shown. */
export const Dots = observer(({ strip }: { strip: Strip<unknown> }) =>
  strip.items.length > 1 ? (
    <div class={css.dots}>
      {strip.items.map((_, place) => (
        <button
          key={place}
          type="button"
          aria-label={`${place + 1} / ${strip.items.length}`}
          aria-current={place === strip.index}
          onClick={() => strip.select(place)}
        />
      ))}
      <PauseButton />
    </div>
  ) : null,
);

interface PicturesProps {
  now: string;
  /** Fetched ahead, so that it is there when its turn comes. */
  next?: string | undefined;
  class?: string | undefined;
}

/** The picture of the thing shown, which fades in while the last one fades out. What lies behind shows until it loads. */
export function Pictures({ now, next = '', class: look }: PicturesProps) {
  const seen = useRef({ now, last: '' });
  if (seen.current.now !== now) seen.current = { now, last: seen.current.now };
  // Sorted, because an element that moves within its parent loses its fading.
  const addresses = [...new Set([now, next, seen.current.last])].filter(Boolean).sort();
  return (
    <>
      {addresses.map((address) => (
        <Picture
          key={address}
          src={smallPictureUrl(address, 320)}
          class={`${css.picture} ${look ?? ''}`}
          hidden={address !== now}
        />
      ))}
    </>
  );
}
