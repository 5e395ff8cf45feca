/*
 * Draws the member's inbox: a heading with the unread badge, the button that marks everything
 * read, and the list with its loading, failed and empty forms. The state does the loading and
 * marking, and the page only reads it and passes taps back. The badge comes from the shared inbox
 * count and the subtitle from the loaded items, so the two numbers can differ.
 */
import NoBell from '~icons/ic/round-notifications-none';
import { observer } from '../core/observer';
import { screen } from '../core/page';
import { Button } from '../ui/Button';
import { Empty, Loaded } from '../ui/Loaded';
import look from '../ui/look.module.css';
import { PageFrame } from '../ui/PageFrame';
import { iconOf } from './icons';
import css from './NotificationsPage.module.css';
import { NotificationsPageState } from './NotificationsPage.state';
import { notificationsText } from './NotificationsPage.texts';
import { type AppNotification, mostListed } from './notificationList';

/**
 * Keys are lower case, as the row lowers the name before it looks. A name without an entry, such
 * as the `gold` that the parser gives unknown types, gets the row's own fallback colour.
 */
const colours: Record<string, string> = {
  emerald: '#10b981',
  green: '#10b981',
  purple: '#8b5cf6',
  orange: '#f97316',
  red: '#ef4444',
  cyan: '#22d3ee',
};

/**
 * Picks the largest fitting unit and rounds down: 3,599 seconds is 59 minutes, 3,600 is 1 hour.
 * `now` can be passed in, so that a test gets a fixed answer.
 */
export function ageText(createdAt: Date, now = Date.now()): string {
  // A time ahead of this clock would give a negative age; it counts as 0 seconds.
  const seconds = Math.max(0, Math.floor((now - createdAt.getTime()) / 1000));
  if (seconds < 60) return notificationsText('seconds', { n: seconds });
  if (seconds < 3600) return notificationsText('minutes', { n: Math.floor(seconds / 60) });
  if (seconds < 86_400) return notificationsText('hours', { n: Math.floor(seconds / 3600) });
  const days = Math.floor(seconds / 86_400);
  // Day 6 is still told in days, day 7 becomes 1 week and day 13 stays 1 week. Weeks are the last
  // unit: 400 days are 57 weeks.
  return days > 6 ? notificationsText('weeks', { n: Math.floor(days / 7) }) : notificationsText('days', { n: days });
}

export default screen(NotificationsPageState, ({ state }) => {
  const { items, loading, unread } = state;
  // The state's methods go to `refresh`, `retry` and `open` without their object though they use
  // `this`, so they must come bound.
  return (
    <PageFrame
      title={
        <>
          {notificationsText('title')} {unread > 0 && <span class={css.badge}>{unread > 99 ? '99+' : unread}</span>}
        </>
      }
      subtitle={
        items.length > 0 &&
        notificationsText('count', { n: items.length < mostListed ? items.length : `${mostListed}+` })
      }
      actions={
        unread > 0 && (
          <button
            type="button"
            class={css.readAll}
            aria-label={notificationsText('readAllLong')}
            aria-disabled={state.marking.busy}
            onClick={() => void state.markAllNotificationsRead()}
          >
            {notificationsText('readAll')}
          </button>
        )
      }
      refresh={state.loadNotificationsPage}
    >
      <Loaded
        of={loading}
        retry={state.loadNotificationsPage}
        isEmpty={!items.length}
        empty={
          <Empty icon={<NoBell />} title={notificationsText('empty')} text={notificationsText('emptyHint')}>
            <Button
              kind="primary"
              class={css.refresh}
              busy={loading.busy}
              onClick={() => void state.loadNotificationsPage()}
            >
              {notificationsText('refresh')}
            </Button>
          </Empty>
        }
      >
        <ul class={css.list}>
          {items.map((item) => (
            <Row key={item.id} item={item} open={state.openInboxItem} />
          ))}
        </ul>
      </Loaded>
    </PageFrame>
  );
});

const Row = observer(({ item, open }: { item: AppNotification; open: (item: AppNotification) => void }) => {
  const Icon = iconOf(item.icon);
  // The set drops repeated lines, since each line is also its element's key; empty ones go first.
  // 'a', '', 'b', 'a' leaves 'a' and 'b', in that order, and only then is the list cut to `most`.
  const lines = new Set(item.message.split('\n').filter(Boolean));
  // Who waits for somebody who was blocked stands nowhere else.
  const most = item.type === 'blocked' ? 50 : 5;
  return (
    <li>
      <button
        type="button"
        class={item.isRead ? css.read : css.unread}
        style={{ '--c': colours[item.color.toLowerCase()] ?? '#d4af37' }}
        onClick={() => open(item)}
      >
        <span class={look.tile}>
          <Icon />
        </span>
        <span class={css.words}>
          <b>{item.title}</b>
          {[...lines].slice(0, most).map((line) => (
            <span key={line}>{line}</span>
          ))}
        </span>
        <time dateTime={item.createdAt.toISOString()}>{ageText(item.createdAt)}</time>
        {!item.isRead && <i role="img" aria-label={notificationsText('unread')} />}
      </button>
    </li>
  );
});
