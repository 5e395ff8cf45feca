import PersonSearch from '~icons/ic/round-person-search';
import { formatThousands } from '../../../common/money';
import { type ProspectOrder, prospectOrders } from '../../../common/team_reports/prospectOrders';
import { observer } from '../../core/observer';
import { ProspectBucketList } from '../../prospects/ProspectBucketList';
import { TeamProspectCard } from '../../prospects/TeamProspectCard';
import { Empty, Loaded } from '../../ui/Loaded';
import { LongList } from '../../ui/LongList';
import look from '../../ui/look.module.css';
import { SearchBox } from '../../ui/SearchBox';
import { legText } from './legReport.texts';
import css from './TeamProspectList.module.css';
import type { TeamProspects } from './TeamProspects';

interface Props {
  prospects: TeamProspects;
  /** The leg's colour. */
  accent: string;
  /** They are several members', and say whose. */
  showOwner?: boolean;
}

const Choice = observer(({ prospects }: Pick<Props, 'prospects'>) => {
  const { counts, owners, bucket, search, owner, order, chosen } = prospects;
  const shown = chosen?.prospects.length ?? 0;
  return (
    <div class={css.choice}>
      <ProspectBucketList inRow counts={counts} selected={bucket} onSelect={(tapped) => (prospects.bucket = tapped)} />
      <SearchBox label={legText('search')} value={search} onText={(text) => (prospects.search = text)} />
      <div class={css.selects}>
        {owners.length > 1 && (
          <select
            aria-label={legText('owner')}
            value={owner}
            onChange={(event) => (prospects.owner = event.currentTarget.value)}
          >
            <option value="">{legText('everybody')}</option>
            {owners.map(({ id, name }) => (
              <option key={id} value={id}>
                {name}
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
export const TeamProspectList = observer(({ prospects, accent, showOwner = false }: Props) => {
  const { chosen, loading, finding } = prospects;
  return (
    <LongList
      of={loading}
      retry={prospects.load}
      items={chosen?.prospects ?? []}
      row={(prospect) => (
        <div key={prospect.id} class={css.row}>
          <TeamProspectCard prospect={prospect} accent={accent} showOwner={showOwner} />
        </div>
      )}
      top={<Choice prospects={prospects} />}
      empty={
        <Loaded of={{ busy: finding.busy, error: finding.error, done: chosen !== undefined }} retry={prospects.find}>
          <Empty icon={<PersonSearch />} title={legText('no_prospects')} />
        </Loaded>
      }
      isWhole
      chosenBy={`${prospects.bucket} ${prospects.owner} ${prospects.order}`}
    />
  );
});
