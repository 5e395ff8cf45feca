/*
 * Shows the requests of the chosen tab as cards, each with the old and the new company rank, the
 * proof picture and a foot that depends on how far the decision is. Taps go to the state, which
 * asks, sends and then changes `list` or `busy`; the observers redraw from those. The cards keep
 * nothing of their own except whether the small picture failed to load.
 */
import { useState } from 'preact/hooks';
import ArrowForward from '~icons/ic/round-arrow-forward';
import BrokenImage from '~icons/ic/round-broken-image';
import Check from '~icons/ic/round-check';
import Close from '~icons/ic/round-close';
import type { CompanyRank } from '../../../common/network/companyRanks';
import { saidAtSignUp } from '../../../common/network/rankRequest';
import { formatShortDateTime } from '../../core/dates';
import { textOf } from '../../core/language';
import { resolveMediaUrl, smallPictureUrl } from '../../core/media';
import { navigator } from '../../core/navigator';
import { observer } from '../../core/observer';
import { screen } from '../../core/page';
import { Avatar } from '../../ui/Avatar';
import { Button } from '../../ui/Button';
import { Loaded } from '../../ui/Loaded';
import look from '../../ui/look.module.css';
import { PageFrame } from '../../ui/PageFrame';
import { Spinner } from '../../ui/Spinner';
import { Tabs } from '../../ui/Tabs';
import css from './RankRequestsScreen.module.css';
import { RankRequestsScreenState } from './RankRequestsScreen.state';
import { rankRequestsText as text } from './RankRequestsScreen.texts';
import type { RankRequest } from './ranks';

interface CardProps {
  state: RankRequestsScreenState;
  request: RankRequest;
}

/**
 * A missing date stays undefined, which draws nothing in the card's head and is filtered out of
 * the foot's line.
 */
const timeOf = (date: Date | undefined) => date && formatShortDateTime(date);

/**
 * A rank without a code shows a dash, so that the arrow between old and new still has something on
 * both sides when the member had no company rank.
 */
const RankBox = ({ rank, isNew }: { rank: CompanyRank; isNew?: boolean }) => (
  <span class={isNew ? css.newRank : css.rank}>
    <b>{rank.code || '—'}</b>
    {rank.name && <small class={look.lines}>{rank.name}</small>}
  </span>
);

const openProofViewer = (address: string, title: string) =>
  void navigator.push('messenger/PhotoViewerPage', { address, title });

const Proof = ({ request: { image, name } }: { request: RankRequest }) => {
  // Remembers a thumbnail that failed. The button stays usable, as the viewer opens the full
  // address and not the small picture.
  const [broken, setBroken] = useState(false);
  const address = resolveMediaUrl(image);
  // Without a picture there is nothing to enlarge, so a line of text takes the place of the
  // button.
  if (!address) return <p class={look.soft}>⚠️ {textOf(saidAtSignUp)}</p>;
  return (
    <button type="button" class={css.proof} onClick={() => openProofViewer(address, name)}>
      {broken ? (
        <BrokenImage />
      ) : (
        <img src={smallPictureUrl(address, 160)} alt="" loading="lazy" onError={() => setBroken(true)} />
      )}
      <span>{text('proof')}</span>
    </button>
  );
};

/**
 * An observer of its own, so that a change in `busy` redraws the foot and not the whole card.
 */
const Foot = observer(({ state, request }: CardProps) => {
  const { id, status, reviewer, reviewed_at, note } = request;
  // The status serves as text key and as class name alike. Reviewer and time may be missing; the
  // filter drops them together with their separator, so a decision without a reviewer reads as
  // status and time.
  if (status === 'approved' || status === 'rejected')
    return (
      <div class={css[status]}>
        {[text(status), reviewer && text('by', { n: reviewer }), timeOf(reviewed_at)].filter(Boolean).join(' · ')}
        {note && <p>💬 {note}</p>}
      </div>
    );
  // The spinner replaces both buttons while an approval is under way, so no opposite decision can
  // be tapped meanwhile.
  if (state.busy.has(id))
    return (
      <div class={css.busy}>
        <Spinner />
      </div>
    );
  return (
    <div class={css.decisions}>
      <Button icon={<Close />} onClick={() => void state.reviewRankRequest(request, false)}>
        {text('reject')}
      </Button>
      <Button class={css.approve} icon={<Check />} onClick={() => void state.reviewRankRequest(request, true)}>
        {text('approve')}
      </Button>
    </div>
  );
});

const RequestCard = ({ state, request }: CardProps) => (
  <article class={`${look.card} ${look.column}`}>
    <div class={look.row}>
      <Avatar name={request.name} photo={request.photo} />
      <div class={look.grow}>
        <h2 class={look.lines}>{request.name}</h2>
        <p class={look.soft}>{timeOf(request.at)}</p>
      </div>
      {request.role === 'leader' && (
        <span class={look.state} style={{ '--c': 'var(--gold)' }}>
          {text('leader')}
        </span>
      )}
    </div>
    <div class={css.ranks}>
      <RankBox rank={request.old} />
      <ArrowForward />
      <RankBox rank={request.new} isNew />
    </div>
    <Proof request={request} />
    <Foot state={state} request={request} />
  </article>
);

/** Where a leader decides on the company ranks that members below ask for. */
export default screen(RankRequestsScreenState, ({ state }) => {
  // The count belongs to the pending tab and is shown whichever tab is open: 3 adds " · 3" to the
  // label, and 0 adds nothing.
  const { list, pendingCount } = state;
  return (
    <PageFrame title={text('title')} refresh={state.loadRankRequests}>
      <Tabs
        tabs={[
          ['pending', pendingCount ? `${text('pending')} · ${pendingCount}` : text('pending')],
          ['done', text('done')],
        ]}
        value={list.tab}
        onValue={state.switchRequestsTab}
      />
      <Loaded
        of={list.loading}
        retry={state.loadRankRequests}
        isEmpty={!list.items.length}
        empty={
          <div class={css.none}>
            <b>{text(list.tab === 'done' ? 'none_done' : 'none')}</b>
            <p>{text('hint')}</p>
          </div>
        }
      >
        {list.items.map((request) => (
          <RequestCard key={request.id} state={state} request={request} />
        ))}
      </Loaded>
    </PageFrame>
  );
});
