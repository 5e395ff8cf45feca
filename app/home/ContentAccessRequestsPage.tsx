import Check from '~icons/ic/round-check';
import LockOpen from '~icons/ic/round-lock-open';
import { observer } from '../core/observer';
import { screen } from '../core/page';
import { Button } from '../ui/Button';
import { Loaded } from '../ui/Loaded';
import look from '../ui/look.module.css';
import { PageFrame } from '../ui/PageFrame';
import { Pills } from '../ui/Pills';
import css from './ContentAccessRequestsPage.module.css';
import { type AccessRequest, ContentAccessRequestsPageState, requestAgeText } from './ContentAccessRequestsPage.state';
import { contentAccessAdminText as text } from './ContentAccessRequestsPage.texts';

interface CardProps {
  state: ContentAccessRequestsPageState;
  request: AccessRequest;
}

const statusColors: Record<string, string> = { approved: '#10b981', requested: '#d4af37' };

const Decisions = observer(({ state, request }: CardProps) => {
  if (state.busy.has(request.key)) return <div class={css.busy} role="progressbar" aria-label={text('requested')} />;
  const decide = (approve: boolean) => () => void state.decideContentAccess(request, approve);
  if (request.status === 'approved')
    return (
      <Button class={css.revoke} aria-label={`${text('revoke')}: ${request.leader_name}`} onClick={decide(false)}>
        {text('revoke')}
      </Button>
    );
  return (
    <div class={look.answers}>
      <Button
        class={css.approve}
        aria-label={`${text('approve')}: ${request.leader_name}`}
        icon={<Check />}
        onClick={decide(true)}
      >
        {text('approve')}
      </Button>
      {request.status === 'requested' && (
        <Button aria-label={`${text('reject')}: ${request.leader_name}`} onClick={decide(false)}>
          {text('reject')}
        </Button>
      )}
    </div>
  );
});

const RequestCard = ({ state, request }: CardProps) => {
  const style = { '--c': statusColors[request.status] ?? '#fb923c' };
  return (
    <article class={`${look.card} ${css.card}`} style={style}>
      <div class={css.head}>
        <h2 class={look.grow}>{request.leader_name}</h2>
        <span class={look.state} style={style}>
          {text.any(request.status)}
        </span>
      </div>
      <p class={look.soft}>
        {[text.any(request.area), request.phone, requestAgeText(request.requested_at)].join('  ·  ')}
      </p>
      {request.note && <p class={css.note}>«{request.note}»</p>}
      <Decisions state={state} request={request} />
    </article>
  );
};

/** Where the super admin decides whose team sees the organisation's main content. */
export default screen(ContentAccessRequestsPageState, ({ state }) => {
  const { list } = state;
  return (
    <PageFrame title={text('title')} refresh={state.load}>
      <Pills
        options={(['pending', 'all'] as const).map((tab) => [tab, text(tab)] as const)}
        value={list.tab}
        onValue={state.select}
      />
      <p class={css.hint}>
        <LockOpen /> {text('hint')}
      </p>
      <Loaded
        of={list.loading}
        retry={state.load}
        isEmpty={!list.items.length}
        empty={<p class={css.none}>{text('none')}</p>}
      >
        {list.items.map((request) => (
          <RequestCard key={request.key} state={state} request={request} />
        ))}
      </Loaded>
    </PageFrame>
  );
});
