/*
 * Draws one ticket from the page's props alone, so what it shows, attendance included, is as it
 * was when the page was opened. A void ticket keeps its QR code in another style, but loses the
 * hint and the share button.
 */
import { useEffect } from 'preact/hooks';
import Share from '~icons/ic/round-share';
import { howToShow } from '../../../common/events/ticketWords';
import { momentInWords } from '../../core/dates';
import { textOf } from '../../core/language';
import type { Page } from '../../core/page';
import { share } from '../../core/share';
import { keepScreenAwake } from '../../platform/display';
import { Button } from '../../ui/Button';
import { PageFrame } from '../../ui/PageFrame';
import { attendanceColour, attendanceLabel, formatClockTime, isExpected } from '../display';
import type { EventTicket } from '../events';
import { QrCode } from '../QrCode';
import { TicketCode } from '../TicketCode';
import { ticketsText as text } from './MyTicketsScreen.texts';
import css from './TicketPage.module.css';

/** One ticket, to be shown at the door: it needs no network, and the screen stays on. */
export default function TicketPage({ page }: { page: Page<{ ticket: EventTicket }> }) {
  // Whoever opens this page must pass a complete ticket: `event` and `attendance.sessions` are
  // read without a check for their absence.
  const { code, qr, holder_name, type_name, status, ticket_url, event, attendance } = page.props.ticket;
  // The empty list makes this run once per mount rather than after each render. Preact calls
  // whatever function the effect returns when the page goes away.
  useEffect(keepScreenAwake, []);
  // Sessions without an `in_at` are left out. One entered at 9:00 and not yet left shows only the
  // upward arrow with its time; the downward one needs an `out_at`.
  const visits = attendance.sessions.filter(({ in_at }) => in_at);
  return (
    <PageFrame title={text('ticket')}>
      <article class={css.ticket}>
        <header>
          <small>🎟️ {type_name}</small>
          <h2>{holder_name}</h2>
          <span>{event.title}</span>
        </header>
        <QrCode text={qr} class={status === 'void' ? css.cancelled : css.qr} />
        <TicketCode code={code} />
        <p>
          📅 {momentInWords(event.starts_at)}
          {event.venue && ` · 📍 ${event.venue}`}
        </p>
        {!isExpected(attendance.status, event) && (
          <b class={css.state} style={{ '--c': attendanceColour(attendance.status) }}>
            {attendanceLabel(attendance.status)}
          </b>
        )}
        {visits.map(({ title, in_at, out_at }, place) => (
          <p key={place}>
            {title} · ⬆ {formatClockTime(in_at)}
            {out_at && ` · ⬇ ${formatClockTime(out_at)}`}
          </p>
        ))}
      </article>
      {status !== 'void' && (
        <>
          <p class={css.hint}>{textOf(howToShow(event.sessions))}</p>
          <Button icon={<Share />} onClick={() => void share(`🎟️ ${holder_name} — ${event.title}\n${ticket_url}`)}>
            {text('shareLink')}
          </Button>
        </>
      )}
    </PageFrame>
  );
}
