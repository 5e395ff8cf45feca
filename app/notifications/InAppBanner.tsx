import { reaction } from 'mobx';
import { render } from 'preact';
import { useRef } from 'preact/hooks';
import Close from '~icons/ic/round-close';
import * as shared from '../../common/sharedWords';
import { textOf } from '../core/language';
import { navigator } from '../core/navigator';
import { openChat } from '../services/openChat';
import css from './InAppBanner.module.css';
import { iconOf } from './icons';
import { type AppNotification, markNotificationRead } from './notificationList';
import { notificationTargetPage, openNotificationTarget } from './targets';

const looks: Record<string, [colour: string, icon: string]> = {
  prospect: ['#10B981', 'person_add'],
  prospect_overdue: ['#10B981', 'person_add'],
  todo: ['#F97316', 'checklist'],
  todo_ring: ['#F97316', 'checklist'],
  task: ['#F97316', 'checklist'],
  appointment: ['#10B981', 'event'],
  appointment_soon: ['#10B981', 'event'],
  report: ['#8B5CF6', 'assignment'],
  daily_report_ring: ['#8B5CF6', 'assignment'],
  viral: ['#EF4444', 'campaign'],
  event: ['#22D3EE', 'event'],
  document: ['#D4AF37', 'folder'],
  message: ['#D4AF37', 'chat'],
  chat: ['#D4AF37', 'chat'],
};
const closeWord = shared.close;

let host: HTMLElement | undefined;
let shown: Announced | undefined;
let timer: ReturnType<typeof setTimeout> | undefined;
let shownAt = Number.NEGATIVE_INFINITY;

/** What else would come up by itself leaves the member time after a banner. */
export const isBannerRecent = (): boolean => Date.now() - shownAt < 30_000;

export function hideInAppBanner(): void {
  clearTimeout(timer);
  host?.remove();
  host = undefined;
}

// Who opens the conversation has found the message.
reaction(
  () => openChat.roomId,
  (room) => room && shown?.linkType === 'chat' && Number(shown.linkId) === room && hideInAppBanner(),
);

/** Beside an open dialog nothing can be tapped. */
function bringUp(): void {
  const place = [...document.querySelectorAll('dialog[open]')].at(-1) ?? document.body;
  if (!host || host.parentNode === place) return;
  place.append(host);
  host.showPopover?.();
}
// One that opens now takes the banner over.
reaction(
  () => navigator.layers,
  () => setTimeout(bringUp, 50),
);

/** One that the inbox holds has an id there. */
type Announced = Pick<AppNotification, 'type' | 'title' | 'message' | 'linkType' | 'linkId'> & { id?: number };

/** Slides in over everything for 5 seconds, in the place of the one before. `handled` runs when the member answers it. */
export function showInAppBanner(notification: Announced, handled = () => {}): void {
  hideInAppBanner();
  shown = notification;
  shownAt = Date.now();
  host = document.createElement('div');
  host.popover = 'manual';
  host.className = css.host;
  const dismiss = () => {
    hideInAppBanner();
    handled();
  };
  const open = () => {
    dismiss();
    const { id, type, linkType } = notification;
    const linkId = notification.linkId?.toString();
    // One without a page of its own is read in the inbox.
    if (id && notificationTargetPage(linkId, linkType, type)) void markNotificationRead(id);
    openNotificationTarget(type, linkType, linkId);
  };
  render(<Card {...notification} open={open} dismiss={dismiss} />, host);
  bringUp();
  timer = setTimeout(hideInAppBanner, 5000);
}

function Card({ type, title, message, open, dismiss }: Announced & { open: () => void; dismiss: () => void }) {
  const [colour, icon] = looks[type] ?? ['#D4AF37', 'bell'];
  const Icon = iconOf(icon);
  /** Where the finger went down: swiped up from there, however slowly, it goes. */
  const from = useRef(0);
  return (
    <div
      class={css.card}
      style={{ '--c': colour }}
      role="alert"
      onPointerDown={({ clientY }) => (from.current = clientY)}
      onPointerMove={({ buttons, clientY }) => buttons && from.current - clientY > 16 && dismiss()}
    >
      <button type="button" class={css.open} onClick={open}>
        <span class={css.icon}>
          <Icon />
        </span>
        <span class={css.words}>
          <span class={css.title}>{title}</span>
          {message && <span class={css.message}>{message}</span>}
        </span>
      </button>
      <button type="button" class={css.close} aria-label={textOf(closeWord)} onClick={dismiss}>
        <Close />
      </button>
    </div>
  );
}
