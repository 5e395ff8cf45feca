import type { ComponentChildren } from 'preact';
import { navigator } from '../../core/navigator';
import { observer } from '../../core/observer';
import { screen } from '../../core/page';
import { Button } from '../../ui/Button';
import { Field } from '../../ui/Field';
import { Loaded } from '../../ui/Loaded';
import look from '../../ui/look.module.css';
import { NewOnItsWay } from '../../ui/OnItsWay';
import { PageFrame } from '../../ui/PageFrame';
import { RefreshButton } from '../../ui/RefreshButton';
import css from './LiveSessionsScreen.module.css';
import { LiveSessionsScreenState, liveDateText, liveSessionTypeLabel } from './LiveSessionsScreen.state';
import { liveText } from './live.texts';
import type { LiveSessionRecord } from './liveSessions';

interface Props {
  state: LiveSessionsScreenState;
}
interface CardProps extends Props {
  session: LiveSessionRecord;
}

const Chip = ({ colour, children }: { colour?: string; children: ComponentChildren }) => (
  <span class={look.state} style={colour ? { '--c': colour } : {}}>
    {children}
  </span>
);
const onAir = <Chip colour="var(--red)">● LIVE</Chip>;

const Topic = ({ lines, children }: { lines: number; children: string }) => (
  <h3 class={look.lines} style={{ '--lines': lines }}>
    {children}
  </h3>
);

const LiveNowCard = ({ state, session }: CardProps) => (
  <button type="button" class={css.live} onClick={() => void state.openLiveRoom(session)}>
    <span class={css.chips}>
      {onAir}
      <Chip>{session.onYoutube ? '▶️ YouTube' : '🎥 QVL'}</Chip>
      <Chip>{liveSessionTypeLabel(session.type)}</Chip>
    </span>
    <Topic lines={4}>{session.topic}</Topic>
    <span class={look.row}>
      <span class={`${look.soft} ${look.grow}`}>🎙 {session.hostName}</span>
      <span class={css.join}>{liveText('join')}</span>
    </span>
  </button>
);

const LiveUpcomingCard = ({ state, session }: CardProps) => (
  <button type="button" class={css.upcoming} onClick={() => void state.openLiveRoom(session)}>
    <i aria-hidden="true">📅</i>
    <span class={look.grow}>
      <Topic lines={2}>{session.topic}</Topic>
      <span class={look.soft}>
        {session.hostName} · {liveDateText(session.scheduledAt)}
      </span>
    </span>
  </button>
);

const LiveMineCard = ({ state, session }: CardProps) => {
  const isLive = session.status === 'live';
  return (
    <article class={isLive ? css.live : css.planned}>
      <span class={css.chips}>
        {isLive ? onAir : <Chip colour="var(--gold)">📅 {liveDateText(session.scheduledAt)}</Chip>}
        <Chip>{liveSessionTypeLabel(session.type)}</Chip>
      </span>
      <Topic lines={4}>{session.topic}</Topic>
      {session.guestLink && (
        <button type="button" class={css.link} onClick={() => void state.copyGuestLink(session)}>
          🔗 {session.guestLink.replace(/^\w+:\/\//, '')}
        </button>
      )}
      <div class={css.buttons}>
        <Button kind="outline" onClick={() => void state.openLiveRoom(session)}>
          {liveText(isLive ? 'open' : 'start')}
        </Button>
        {session.guestLink && (
          <Button aria-label={liveText('invite')} onClick={() => void state.shareGuestLink(session)}>
            ⤴
          </Button>
        )}
        {isLive ? (
          <Button kind="danger" onClick={() => void state.endOwnSession(session)}>
            ⏹ {liveText('end')}
          </Button>
        ) : (
          <Button onClick={() => void state.cancelOwnSession(session)}>{liveText('cancel')}</Button>
        )}
      </div>
    </article>
  );
};

const Sessions = observer(({ state }: Props) => {
  const { liveNow, mine, upcoming, config } = state;
  return (
    <>
      <h2 class={look.title}>{liveText('live_now')}</h2>
      {liveNow.length === 0 && <p class={css.none}>{liveText('none')}</p>}
      {liveNow.map((session) => (
        <LiveNowCard key={session.id} state={state} session={session} />
      ))}
      {mine.length > 0 && <h2 class={look.title}>{liveText('mine')}</h2>}
      {mine.map((session) => (
        <LiveMineCard key={session.id} state={state} session={session} />
      ))}
      {upcoming.length > 0 && <h2 class={look.title}>{liveText('upcoming')}</h2>}
      {upcoming.map((session) => (
        <LiveUpcomingCard key={session.id} state={state} session={session} />
      ))}
      {config?.hasMedia && config.quota && (
        <p class={look.soft}>
          ⏱ {liveText('quota')}: {config.quota.usedMin} / {config.quota.freeMin} {liveText('mins')}
        </p>
      )}
    </>
  );
});

const JoinByCode = observer(({ state }: Props) => (
  <form
    class={css.code}
    onSubmit={(event) => {
      event.preventDefault();
      state.joinLiveByCode();
    }}
  >
    <Field
      label={liveText('code')}
      value={state.code}
      onText={(code) => (state.code = code)}
      style={{ textTransform: 'uppercase' }}
      autoCapitalize="characters"
      autocomplete="off"
      spellcheck={false}
      enterKeyHint="go"
    />
    <Button kind="primary" type="submit">
      {liveText('join')}
    </Button>
  </form>
));

export default screen(LiveSessionsScreenState, ({ state }) => {
  const title = (
    <span class={css.title}>
      <i /> {liveText('title')}
    </span>
  );
  if (state.page.props.guestMode)
    return (
      <PageFrame title={title}>
        <JoinByCode state={state} />
      </PageFrame>
    );
  const { isLiveLeader, config } = state;
  const load = () => state.loadLiveSessions();
  return (
    <PageFrame
      title={title}
      actions={<RefreshButton of={{ busy: state.refreshing }} load={load} />}
      refresh={load}
      foot={
        isLiveLeader && (
          <Button kind="primary" onClick={() => void state.openLiveCreateForm()}>
            {liveText('new')}
          </Button>
        )
      }
    >
      <p class={look.soft}>{liveText('sub')}</p>
      {!isLiveLeader && <p class={css.notice}>👑 {liveText('leader_only')}</p>}
      {config && !config.hasMedia && <p class={css.notice}>{liveText('no_lk')}</p>}
      <NewOnItsWay
        path="/v1/live/sessions.php"
        about={{ action: 'create' }}
        text={({ topic }) => topic}
        there={state.mine}
      />
      <Loaded of={state.loading} retry={load}>
        <Sessions state={state} />
      </Loaded>
      <Button kind="link" onClick={() => void navigator.push('calls/LiveSessionsScreen', { guestMode: true })}>
        {liveText('by_code')}
      </Button>
    </PageFrame>
  );
});
