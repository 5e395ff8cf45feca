import { Button } from '../../ui/Button';
import look from '../../ui/look.module.css';
import { LegMemberCard } from './LegMemberCard';
import css from './legReport.module.css';
import { legText } from './legReport.texts';
import type { CallsDue } from './teamRecords';

/** Who needs a call today, or else with whom to begin, before all figures; nothing when all is well. */
export const CallToday = ({ of: { people, total }, onAll }: { of: CallsDue; onAll: () => unknown }) =>
  people.length > 0 && (
    <section class={css.people}>
      <h2 class={look.title}>{total ? `📞 ${legText('call_today')}` : legText('begin')}</h2>
      {people.map((member) => (
        <LegMemberCard key={member.user_id} member={member} brief={!total} />
      ))}
      {total > people.length && (
        <Button kind="link" onClick={() => void onAll()}>
          {legText('see_all', { n: total })}
        </Button>
      )}
    </section>
  );
