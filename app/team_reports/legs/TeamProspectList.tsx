import { observer } from 'mobx-react-lite';
import PersonSearch from '~icons/ic/round-person-search';
import { formatThousands } from '../../../common/money';
import { type ProspectOrder, prospectOrders } from '../../../common/team_reports/prospectOrders';
import type { Loading } from '../../core/loading';
import { ProspectBucketList } from '../../prospects/ProspectBucketList';
import { TeamProspectCard } from '../../prospects/TeamProspectCard';
import { Empty, Loaded } from '../../ui/Loaded';
import { LongList } from '../../ui/LongList';
import look from '../../ui/look.module.css';
import { SearchBox } from '../../ui/SearchBox';
import { legText } from './legReport.texts';
import css from './TeamProspectList.module.css';
import type { TeamProspects } from './TeamProspects';
import type { ReportedMember } from './teamRecords';

interface Props {
  prospects: TeamProspects;
  of: Loading;
  retry: () => unknown;
  /** The leg's colour. */
  accent: string;
  /** Whose prospects these are, where they are several members'. */
  owners?: ReportedMember[];
}

/** Of a leg of thousands only those with the most prospects can be chosen: the others' stand in their own reports. */
const mostOwners = 50;

const Choice = observer(({ prospects, owners = [] }: Pick<Props, 'prospects' | 'owners'>) => {
  const { counts, bucket, search, owner, order, chosen } = prospects;
  const working = owners
    .filter(({ stats }) => stats.prospects > 0)
    .sort((one, other) => other.stats.prospects - one.stats.prospects)
    .slice(0, mostOwners);
  const shown = chosen?.prospects.length ?? 0;
  return (
    <div class={css.choice}>
      <ProspectBucketList inRow counts={counts} selected={bucket} onSelect={(tapped) => (prospects.bucket = tapped)} />
      <SearchBox label={legText('search')} value={search} onText={(text) => (prospects.search = text)} />
      <div class={css.selects}>
        {working.length > 1 && (
          <select
            aria-label={legText('owner')}
            value={owner}
            onChange={(event) => (prospects.owner = event.currentTarget.value)}
          >
            <option value="">{legText('everybody')}</option>
            {working.map(({ user_id, full_name }) => (
              <option key={user_id} value={user_id}>
                {full_name}
              </option>
            ))}
          </select>
        )}
        <select
          aria-label={legText('order')}
          value={order}
          onChange={(event) => (prospects.order = event.currentTarget.value as ProspectOrder)}
        >
          {prospectOrders.map((each) => (
            <option key={each} value={each}>
              {legText(`by_${each}`)}
            </option>
          ))}
        </select>
      </div>
      {chosen && (
        <p class={look.soft}>
          {chosen.total > shown
            ? legText('first_of', { n: formatThousands(shown), total: formatThousands(chosen.total) })
            : legText('n_prospects', { n: formatThousands(chosen.total) })}
        </p>
      )}
    </div>
  );
});

/** A team's prospects: who needs something today first, each to be called from here. */
export const TeamProspectList = observer(({ prospects, of, retry, accent, owners }: Props) => {
  const { chosen, loading } = prospects;
  return (
    <LongList
      of={of}
      retry={retry}
      items={chosen?.prospects ?? []}
      row={(prospect) => (
        <div key={prospect.id} class={css.row}>
          <TeamProspectCard prospect={prospect} accent={accent} showOwner={owners !== undefined} />
        </div>
      )}
      top={<Choice prospects={prospects} owners={owners} />}
      empty={
        <Loaded of={{ busy: loading.busy, error: loading.error, done: chosen !== undefined }} retry={prospects.find}>
          <Empty icon={<PersonSearch />} title={legText('no_prospects')} />
        </Loaded>
      }
      isWhole
      chosenBy={`${prospects.bucket} ${prospects.owner} ${prospects.order}`}
    />
  );
});
