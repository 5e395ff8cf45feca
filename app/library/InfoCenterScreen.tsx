/*
 * Draws the info center: a section for each kind of entry, a card for each entry, and buttons that
 * hand their work to the state. The right to edit that came with the last answer decides whether
 * adding is offered and whether empty sections appear, while each entry's own flag decides whether
 * its card has edit and delete buttons. After a change the state replaces its lists, and the
 * sections draw from those.
 */
import type { ComponentType } from 'preact';
import Add from '~icons/ic/round-add';
import Delete from '~icons/ic/round-delete-outline';
import Edit from '~icons/ic/round-edit';
import Info from '~icons/ic/round-info';
import Link from '~icons/ic/round-link';
import Mail from '~icons/ic/round-mail';
import MapIcon from '~icons/ic/round-map';
import OpenInNew from '~icons/ic/round-open-in-new';
import Phone from '~icons/ic/round-phone';
import Share from '~icons/ic/round-share';
import Store from '~icons/ic/round-storefront';
import SupportAgent from '~icons/ic/round-support-agent';
import { type InfoKind, infoKinds } from '../../common/library/infoCenter';
import { observer } from '../core/observer';
import { screen } from '../core/page';
import ways from '../ui/ContactButtons.module.css';
import { Empty, Loaded } from '../ui/Loaded';
import look from '../ui/look.module.css';
import { NewOnItsWay } from '../ui/OnItsWay';
import { PageFrame } from '../ui/PageFrame';
import css from './InfoCenterScreen.module.css';
import { InfoCenterScreenState, type InfoItem } from './InfoCenterScreen.state';
import { infoCenterText as text } from './InfoCenterScreen.texts';

interface Props {
  state: InfoCenterScreenState;
}

/**
 * `InfoSection` takes a color and an icon from here by kind, so a new kind needs an entry here
 * before it can be drawn.
 */
const looks = {
  branch: { color: '#8B5CF6', icon: Store },
  support: { color: '#10B981', icon: SupportAgent },
  link: { color: '#3B82F6', icon: Link },
};

/**
 * What one button below a card needs: its look and what a tap runs.
 */
interface ActionProps {
  icon: ComponentType;
  label: string;
  color: string;
  /**
   * The result is ignored, so failures have to be handled inside: `deleteInfoItem`, for one, shows
   * its own.
   */
  run: () => unknown;
}
/**
 * The color is passed as the CSS variable `--c`, which leaves it to the stylesheet where to use
 * it. `icon` is renamed to `Icon` because JSX takes a lowercase name for an HTML element.
 */
const Action = ({ icon: Icon, label, color, run }: ActionProps) => (
  <button type="button" style={{ '--c': color }} onClick={() => void run()}>
    <Icon />
    {label}
  </button>
);

/**
 * Shows just the fields that are filled in, and a button only where there is something to act on;
 * sharing is offered for each entry. Calling goes through `callInfoItem` and not through `open`,
 * since a phone field may hold several numbers to choose from.
 */
const InfoItemCard = ({ state, item }: Props & { item: InfoItem }) => {
  const { title, subtitle, hours, phone, email, map_url, url, kind } = item;
  // Returns a handler instead of opening at once. Without the second arrow the links would open
  // while the card is being drawn.
  const open = (address: string) => () => state.openInfoLink(address);
  return (
    <li class={look.card}>
      <div class={css.head}>
        <div class={look.grow}>
          <h3>{title}</h3>
          {item.isTeam && (
            <span class={look.state} style={{ '--c': 'var(--gold)' }}>
              {text('scope_team')}
            </span>
          )}
          {subtitle && <p>{subtitle}</p>}
          {hours && <p>🕘 {hours}</p>}
          {(phone || email) && (
            <p class={css.reach}>
              {phone && <span>{phone}</span>}
              {email}
            </p>
          )}
        </div>
        {item.editable && (
          <div class={css.tools}>
            <button type="button" aria-label={text('edit')} onClick={() => void state.openInfoEditor(kind, item)}>
              <Edit />
            </button>
            <button type="button" aria-label={text('delete')} onClick={() => void state.deleteInfoItem(item)}>
              <Delete />
            </button>
          </div>
        )}
      </div>
      <div class={`${ways.ways} ${css.actions}`}>
        {phone && <Action icon={Phone} label={text('call')} color="#22C55E" run={() => state.callInfoItem(item)} />}
        {email && <Action icon={Mail} label={text('mail')} color="#3B82F6" run={open(`mailto:${email}`)} />}
        {map_url && <Action icon={MapIcon} label={text('map')} color="#0EA5E9" run={open(map_url)} />}
        {url && <Action icon={OpenInNew} label={text('open')} color="#8B5CF6" run={open(url)} />}
        <Action icon={Share} label={text('share')} color="#D4AF37" run={() => state.shareInfoItem(item)} />
      </div>
    </li>
  );
};

/**
 * Has three forms: with entries it is a list and their count; without entries it is an invitation
 * to add one for those who can edit, and nothing at all for the others.
 */
const InfoSection = observer(({ state, kind }: Props & { kind: InfoKind }) => {
  const items = state.items[kind];
  const { color, icon: Icon } = looks[kind];
  // An editor keeps the empty section, since its header and its body both lead to adding the first
  // entry of this kind.
  if (!items.length && !state.canEdit) return null;
  // Without an item the editor starts a new entry, with this section's kind already chosen. The
  // button in the page's corner starts with 'branch' instead.
  const add = () => void state.openInfoEditor(kind);
  return (
    <section class={css.section} style={{ '--c': color }}>
      <header>
        <Icon />
        <h2>{text(kind)}</h2>
        {items.length > 0 && <b>{items.length}</b>}
        {state.canEdit && (
          <button type="button" class={look.tool} aria-label={`${text('add')}: ${text(kind)}`} onClick={add}>
            <Add />
          </button>
        )}
      </header>
      {items.length ? (
        <ul>
          {items.map((item) => (
            <InfoItemCard key={String(item.id)} state={state} item={item} />
          ))}
        </ul>
      ) : (
        <button type="button" class={css.none} onClick={add}>
          {text('empty')}
          <br />
          {text('empty_edit')}
        </button>
      )}
    </section>
  );
});

/** Where the organisation is found, who helps, and what is worth a look. */
export default screen(InfoCenterScreenState, ({ state }) => {
  // `fetchInfoItems` is taken off the state here and called later without it, both for refreshing
  // and for trying again, so it must be a bound method.
  const { canEdit, loading, fetchInfoItems } = state;
  // The page counts as empty only for those who can't edit: with three empty lists an editor still
  // gets the note and the sections, while another member gets the single "empty" message. The
  // note's wording follows `scope`: 'global' has its own, and any other value gets the team's.
  return (
    <PageFrame
      title={text('title')}
      subtitle={<span class={css.sub}>{text('sub')}</span>}
      refresh={fetchInfoItems}
      fab={
        canEdit && (
          <button type="button" onClick={() => void state.openInfoEditor('branch')}>
            <Add />
            <span>{text('add')}</span>
          </button>
        )
      }
    >
      <NewOnItsWay
        path="/v1/info_center/items.php"
        about={{ action: 'save', id: '' }}
        there={Object.values(state.items).flat()}
      />
      <Loaded
        of={loading}
        retry={fetchInfoItems}
        isEmpty={state.isEmpty && !canEdit}
        empty={<Empty icon={<Info />} title={text('empty')} />}
      >
        {canEdit && (
          <p class={css.note}>
            <Info /> {text(state.scope === 'global' ? 'edit_note_global' : 'edit_note_team')}
          </p>
        )}
        {infoKinds.map((kind) => (
          <InfoSection key={kind} state={state} kind={kind} />
        ))}
      </Loaded>
    </PageFrame>
  );
});
