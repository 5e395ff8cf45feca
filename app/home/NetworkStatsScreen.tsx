import { Avatar } from '../core/Avatar';
import { Loaded } from '../core/Loaded';
import { formatThousands } from '../core/language';
import look from '../core/look.module.css';
import { PageFrame } from '../core/PageFrame';
import { screen } from '../core/page';
import { RefreshButton } from '../core/RefreshButton';
import css from './NetworkStatsScreen.module.css';
import { NetworkStatsScreenState } from './NetworkStatsScreen.state';

const roleColors: Record<string, string> = { ibo: '#52e096', trainee: '#00bcd4' };

/** The figures of the member's network, as the server has them. Its words are English in every language. */
export default screen(NetworkStatsScreenState, ({ state }) => {
  const { loading, figures, members, role } = state;
  return (
    <PageFrame
      title="🌳 Network Stats"
      actions={<RefreshButton of={loading} load={state.loadNetworkStats} />}
      refresh={state.loadNetworkStats}
    >
      <Loaded of={loading} retry={state.loadNetworkStats}>
        <section class={css.summary}>
          <b>{role.toUpperCase()}</b>
          <h2>Your Network Overview</h2>
        </section>
        {figures.length ? (
          <div class={css.grid}>
            {figures.map(({ label, value }) => (
              <div key={label} class={look.card}>
                <small>{label}</small>
                <b>{typeof value === 'number' ? formatThousands(value) : value}</b>
              </div>
            ))}
          </div>
        ) : (
          <p class={css.none}>No stats available</p>
        )}
        {members.length > 0 && <h2 class={look.title}>Team Members</h2>}
        {members.length > 0 && (
          <div class={css.members}>
            {members.map(({ role, full_name, email }, place) => {
              const color = roleColors[role] ?? '#d4af37';
              return (
                <div key={place}>
                  <Avatar name={full_name} color={color} size={40} />
                  <div class={look.grow}>
                    <b class={look.oneLine}>{full_name || '-'}</b>
                    <small class={look.oneLine}>{email || '-'}</small>
                  </div>
                  <span class={look.state} style={{ '--c': color }}>
                    {role.toUpperCase()}
                  </span>
                </div>
              );
            })}
          </div>
        )}
      </Loaded>
    </PageFrame>
  );
});
