/*
 * Shows one campaign: its summary, the person to write to now, and below them the list of all
 * recipients with their marks. The default export is the page; it gives `Top` and the rows to one
 * `LongList`, so they scroll together. Everything is read from `CampaignAssistState`, and the
 * buttons only call its methods. Marking somebody changes the state's queue, upon which `Top` puts
 * up the next person as a fresh component.
 */
import { useRef } from 'preact/hooks';
import Block from '~icons/ic/round-block';
import Check from '~icons/ic/round-check';
import CheckCircle from '~icons/ic/round-check-circle';
import Delete from '~icons/ic/round-delete-outline';
import DoneAll from '~icons/ic/round-done-all';
import ErrorIcon from '~icons/ic/round-error-outline';
import Group from '~icons/ic/round-group';
import Replay from '~icons/ic/round-replay';
import Reply from '~icons/ic/round-reply';
import Clock from '~icons/ic/round-schedule';
import Skip from '~icons/ic/round-skip-next';
import { formatThousands } from '../../../common/money';
import { formatShortDateTime } from '../../core/dates';
import { observer } from '../../core/observer';
import { screen } from '../../core/page';
import { Button } from '../../ui/Button';
import { LongList } from '../../ui/LongList';
import look from '../../ui/look.module.css';
import { PageFrame } from '../../ui/PageFrame';
import { CampaignAssistState } from './CampaignAssistScreen.state';
import { ChannelLabel, channelColours, channelIcons } from './ChannelLabel';
import type { HubHistoryEntry, HubRecipientStatus } from './campaigns';
import { DeliveryStatusChip } from './DeliveryStatusChip';
import css from './hub.module.css';
import { hubLabel as text } from './hub.texts';

interface Props {
  state: CampaignAssistState;
}

const Summary = ({ campaign }: { campaign: HubHistoryEntry }) => {
  const { channel, status, total, counts, scheduled_at } = campaign;
  // Skipped and failed people count as dealt with: of 200, with 150 sent, 10 skipped and 5 failed,
  // the meter stands at (150 + 15) / 200, which is 82.5%. A campaign without people gets 0 instead
  // of a division by zero.
  const passedOver = counts.skipped + counts.failed;
  const done = total ? (counts.sent + passedOver) / total : 0;
  return (
    <section class={`${look.card} ${look.column}`}>
      <span class={css.head}>
        <ChannelLabel channel={channel} />
        <DeliveryStatusChip status={status} />
      </span>
      <p class={css.text}>{campaign.text}</p>
      <i class={look.meter} style={{ '--c': 'var(--gold)', '--v': `${done * 100}%`, height: '8px' }} />
      <span class={css.figures}>
        <span>
          ✅ {formatThousands(counts.sent)}/{formatThousands(total)}
        </span>
        {channel === 'inapp' && (
          <>
            <span>
              👁 {formatThousands(counts.read)} {text('read')}
            </span>
            <span>
              💬 {formatThousands(counts.replied)} {text('replied')}
            </span>
          </>
        )}
        {passedOver > 0 && <span>⏭ {formatThousands(passedOver)}</span>}
        {scheduled_at && <span>⏰ {formatShortDateTime(scheduled_at)}</span>}
      </span>
    </section>
  );
};

/**
 * Lives for one person only, because `Top` keys it by the delivery's id. `shownAt` relies on that:
 * without the key it would keep the time of the first person, and the guard against quick taps
 * would work just once.
 */
const CurrentDelivery = observer(
  ({ state, campaign, delivery }: Props & { campaign: HubHistoryEntry; delivery: HubRecipientStatus }) => {
    const { channel, total } = campaign;
    const { busy } = state.saving;
    const { length } = state.pending;
    const Icon = channelIcons[channel];
    const shownAt = useRef(Date.now());
    /** The second of two quick taps was not meant for this person, who has only just come up. */
    const mark = (status: 'sent' | 'skipped') => {
      // Taps in the first half second are dropped without a word. Opening the app and "do not
      // contact" are not held back; the latter asks first anyway.
      if (Date.now() - shownAt.current > 500) void state.mark([delivery], status);
    };
    // The position comes from how many are left: with 50 in all and 12 pending, this is 50 - 12 +
    // 1, the 39th of 50. Putting somebody back into the queue therefore lowers the number again.
    return (
      <section class={css.current} style={{ '--c': channelColours[channel] }}>
        <small>{text('of', { a: formatThousands(total - length + 1), b: formatThousands(total) })}</small>
        <h2>{delivery.name}</h2>
        <b>{channel === 'email' ? delivery.email : delivery.phone}</b>
        <p class={css.letter}>{state.textFor(delivery)}</p>
        <Button
          class={css.open}
          icon={<Icon />}
          disabled={busy}
          onClick={() => void state.openCurrentDelivery(delivery)}
        >
          {text('open_x', { ch: text(channel) })}
        </Button>
        <div class={look.answers}>
          <Button class={state.opened ? css.sent : ''} icon={<Check />} disabled={busy} onClick={() => mark('sent')}>
            {text('sent_btn')}
          </Button>
          <Button icon={<Skip />} disabled={busy} onClick={() => mark('skipped')}>
            {text('skip')}
          </Button>
        </div>
        {delivery.type === 'prospect' && (
          <Button
            kind="link"
            class={css.dnc}
            icon={<Block />}
            disabled={busy}
            onClick={() => void state.markDoNotContact(delivery)}
          >
            {text('dnc')}
          </Button>
        )}
        {state.isGroupPossible && (
          <Button kind="outline" icon={<Group />} disabled={busy} onClick={() => void state.sendToAllAtOnce()}>
            📤 {text('group')} ({formatThousands(length)})
          </Button>
        )}
      </section>
    );
  },
);

/**
 * A scheduled campaign is not assisted, so the button that cancels it and the current person never
 * appear together. In-app campaigns get neither a person nor the line that all is done, since the
 * member has nothing to send there.
 */
const Top = observer(({ state }: Props) => {
  const { campaign, current, isAssisted } = state;
  if (!campaign) return null;
  return (
    <div class={css.top}>
      <Summary campaign={campaign} />
      {campaign.status === 'scheduled' && (
        <Button kind="danger" icon={<Clock />} busy={state.saving.busy} onClick={() => void state.cancelSchedule()}>
          {text('cancel_sched')}
        </Button>
      )}
      {isAssisted &&
        (current ? (
          <CurrentDelivery key={current.id} state={state} campaign={campaign} delivery={current} />
        ) : (
          <p class={css.done}>{text('all_done')}</p>
        ))}
    </div>
  );
});

/** The first that holds of a delivery: its sign, colour and word. */
function markOf({ status, read, replied }: HubRecipientStatus) {
  // A reply outranks having read, and both outrank the status: a delivery that is `sent`, read and
  // replied to shows as replied.
  if (replied) return [Reply, 'var(--green)', text('replied')] as const;
  if (read) return [DoneAll, 'var(--sky)', text('read')] as const;
  // A status without an entry, such as `dnc`, falls back to the red error sign.
  const [icon, colour] =
    {
      sent: [CheckCircle, 'var(--green)'] as const,
      pending: [Clock, 'var(--gold)'] as const,
      skipped: [Skip, 'var(--soft)'] as const,
    }[status] ?? ([ErrorIcon, 'var(--red-light)'] as const);
  // The word still follows the status itself, so those that share the red sign can be told apart.
  // A new status needs its own `st_` text.
  return [icon, colour, text(`st_${status}`)] as const;
}

const DeliveryRow = observer(({ state, delivery }: Props & { delivery: HubRecipientStatus }) => {
  const { status, name, note } = delivery;
  const [Icon, colour, label] = markOf(delivery);
  // The note explains why somebody was not written to, so it is left out once the status is
  // `sent`. The button to go on is for those outside the queue who were not sent to, and only
  // where the member does the sending.
  return (
    <div class={css.delivery} style={{ '--c': colour }}>
      <Icon />
      <span class={look.grow}>
        <b class={look.oneLine}>{name}</b>
        <small class={look.oneLine}>
          {label}
          {note && status !== 'sent' && ` · ${text('reason')}: ${note}`}
        </small>
      </span>
      {state.isAssisted && status !== 'pending' && status !== 'sent' && (
        <Button
          kind="link"
          icon={<Replay />}
          disabled={state.saving.busy}
          onClick={() => void state.continueWith(delivery)}
        >
          {text('continue')}
        </Button>
      )}
    </div>
  );
});

/** One message to many people: how far it has come, and the next person where the member sends it. */
export default screen(CampaignAssistState, ({ state }) => {
  const { campaign, isAssisted, current } = state;
  // Before the first answer the title is a general one. While somebody is left to write to it
  // speaks of assisting; after the last person, and for in-app or scheduled campaigns, it is the
  // channel's name.
  const title = !campaign ? 'title' : isAssisted && current ? 'assist' : campaign.channel;
  // The pull to refresh and the retry after a failure take the same way, `reloadCampaign`. The
  // button for deleting appears only once there is a campaign, whatever its status; the question
  // comes from the state.
  return (
    <PageFrame
      title={text(title)}
      fills
      refresh={state.reloadCampaign}
      actions={
        campaign && (
          <button
            type="button"
            class={look.tool}
            aria-label={text('delete')}
            onClick={() => void state.deleteCampaign()}
          >
            <Delete />
          </button>
        )
      }
    >
      <LongList
        of={state.loading}
        retry={state.reloadCampaign}
        items={campaign?.people ?? []}
        row={(delivery) => <DeliveryRow key={delivery.id} state={state} delivery={delivery} />}
        top={<Top state={state} />}
        empty={null}
        isWhole
        chosenBy=""
      />
    </PageFrame>
  );
});
