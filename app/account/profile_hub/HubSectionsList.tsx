/*
 * Shows a member's works grouped by kind and lets them add, open and reorder them. The list holds
 * no works of its own: they come in through `items`, and after a change `reload` has the owner
 * read them again, so a new order appears only with the next reading. Adding runs from the button
 * of `HubTabFrame` through a sheet that asks for the kind and then into the same editor that opens
 * for an existing work. One `HubChange` serves the rows of every section.
 */
import ArrowDown from '~icons/ic/round-keyboard-arrow-down';
import ArrowUp from '~icons/ic/round-keyboard-arrow-up';
import Play from '~icons/ic/round-play-circle';
import { portfolioKinds } from '../../../common/account/portfolio';
import type { Loading } from '../../core/loading';
import { navigator } from '../../core/navigator';
import { observer } from '../../core/observer';
import look from '../../ui/look.module.css';
import { NewOnItsWay } from '../../ui/OnItsWay';
import { SectionCard } from '../../ui/SectionCard';
import { Spinner } from '../../ui/Spinner';
import { UpToDate } from '../../ui/UpToDate';
import { type HubChange, useHubChange } from './HubChange';
import css from './HubSectionsList.module.css';
import { HubTabFrame } from './HubTabFrame';
import { HubThumbnail } from './HubThumbnail';
import { hubItemLabel as text } from './hubItems.texts';
import { type HubItem, readHubItem } from './profileHub';

interface Props {
  items: readonly HubItem[];
  /** Has the hub read again. */
  reload: () => Promise<unknown>;
  reading: Loading;
}

/** Once it closes, the page below is read anew. */
const editHubItem = (item: HubItem) => navigator.push('account/HubItemEditor', { item });

/**
 * Resolves with the kind that was tapped; the type leaves room for undefined, for a sheet that
 * closes without a choice. 'post' cannot be chosen here, yet the list below has no such filter, so
 * works of that kind still get their section.
 */
const chooseHubItemKind = (): Promise<string | undefined> =>
  navigator.sheet<string>(text('what_add'), (close) => (
    <div class={look.dialog}>
      <h2>{text('what_add')}</h2>
      <div class={css.kinds}>
        {portfolioKinds
          .filter((kind) => kind !== 'post')
          .map((kind) => (
            <button key={kind} type="button" onClick={() => close(kind)}>
              {text.any(`k_${kind}`)}
            </button>
          ))}
      </div>
    </div>
  ));

/**
 * Without a kind nothing opens. Otherwise `readHubItem` turns the bare kind into a full `HubItem`,
 * so the editor receives the same shape for a new work as for a stored one.
 */
async function addHubItem() {
  const kind = await chooseHubItemKind();
  if (kind) await editHubItem(readHubItem({ kind }));
}

/** What stands below the title: "Organization · 2015 – …". */
function lineAbout({ subtitle, start_year, end_year, is_current }: HubItem): string {
  // A work that still goes on shows '…' even when an end year is set: 2015 with `is_current` gives
  // "2015 – …". Empty parts are dropped before joining, so an end year of 2017 alone gives "2017"
  // without a dash, and with nothing at all the result is '' and the row leaves the line out.
  const years = [start_year, is_current ? '…' : end_year].filter(Boolean).join(' – ');
  return [subtitle, years].filter(Boolean).join(' · ');
}

interface RowProps {
  item: HubItem;
  change: HubChange;
  /**
   * First and last are meant within the row's own kind, not within the whole portfolio; the arrow
   * that would lead out of the section is not drawn.
   */
  isFirst: boolean;
  isLast: boolean;
  onClick: () => unknown;
}

/**
 * It observes `change.id`: while this work is being moved, a spinner stands in place of its
 * arrows, and the other rows keep theirs.
 */
const Row = observer(({ item, change, isFirst, isLast, onClick }: RowProps) => {
  const { id = 0, title } = item;
  const about = lineAbout(item);
  return (
    <li class={css.row}>
      <button type="button" class={css.item} onClick={() => void onClick()}>
        <HubThumbnail path={item.image} icon={item.video ? <Play /> : undefined} />
        <span class={look.grow}>
          <b class={look.lines}>{title}</b>
          {about && <small class={`${look.lines} ${css.about}`}>{about}</small>}
          {!item.visible && <small>🙈 {text('hidden')}</small>}
        </span>
      </button>
      <span class={css.arrows}>
        {change.id === id ? (
          <Spinner size={24} />
        ) : (
          <>
            {!isFirst && (
              <button type="button" aria-label={`↑ ${title}`} onClick={() => void change.moveHubItem(id, -1)}>
                <ArrowUp />
              </button>
            )}
            {!isLast && (
              <button type="button" aria-label={`↓ ${title}`} onClick={() => void change.moveHubItem(id, 1)}>
                <ArrowDown />
              </button>
            )}
          </>
        )}
      </span>
    </li>
  );
});

/** The portfolio, by kinds. */
export const HubSectionsList = ({ items, reload, reading }: Props) => {
  const change = useHubChange(reload);
  // Sections come in the order of `portfolioKinds`, and works keep the order they have in `items`.
  // Kinds without works are left out, and a work whose kind is not in `portfolioKinds` appears in
  // no section.
  const sections = portfolioKinds
    .map((kind) => ({ kind, works: items.filter((item) => item.kind === kind) }))
    .filter(({ works }) => works.length);
  return (
    <HubTabFrame add={{ label: text('add'), run: addHubItem }}>
      <NewOnItsWay
        path="/v1/profile/hub.php"
        about={{ action: 'item_save', id: '' }}
        text={({ title, kind }) => title || text.any(`k_${kind}`)}
        there={items}
        nothing={!items.length && <p class={css.empty}>{text('empty')}</p>}
      />
      <UpToDate of={reading}>
        {sections.map(({ kind, works }) => (
          <SectionCard key={kind} title={`${text.any(`k_${kind}`)} · ${works.length}`}>
            <ul class={css.rows}>
              {works.map((item, place) => (
                <Row
                  key={item.id}
                  item={item}
                  change={change}
                  isFirst={place === 0}
                  isLast={place === works.length - 1}
                  onClick={() => editHubItem(item)}
                />
              ))}
            </ul>
          </SectionCard>
        ))}
      </UpToDate>
    </HubTabFrame>
  );
};
