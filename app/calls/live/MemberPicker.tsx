/*
 * Lets somebody choose one member from a list that is grouped by legs. An InviteeList loads and
 * holds the people; pickLiveMember opens a sheet over it, where pills and a search text narrow the
 * list and a tap on a row closes the sheet with that member as the answer. The picker hands
 * loadInvitees on only as the retry, so whoever opens it sees to the first loading.
 */
import { makeAutoObservable, observableRef } from 'mobx';
import { useState } from 'preact/hooks';
import ChevronRight from '~icons/ic/round-chevron-right';
import PersonSearch from '~icons/ic/round-person-search';
import { toIntOrZero, toObjects, toText } from '../../../common/json';
import { textIncludes } from '../../../common/letters';
import { phoneIncludes } from '../../../common/phones';
import { wordsOfRole } from '../../../common/roles';
import { apiGet } from '../../core/api';
import { textOf } from '../../core/language';
import { Loading } from '../../core/loading';
import { navigator } from '../../core/navigator';
import { observer } from '../../core/observer';
import type { Page } from '../../core/page';
import { myLegs } from '../../network/myLegs';
import { Avatar } from '../../ui/Avatar';
import { Empty } from '../../ui/Loaded';
import { LongList } from '../../ui/LongList';
import look from '../../ui/look.module.css';
import { PersonLine } from '../../ui/PersonLine';
import { Pills } from '../../ui/Pills';
import { SearchBox } from '../../ui/SearchBox';
import { liveText } from './live.texts';
import css from './MemberPicker.module.css';

export interface Invitee {
  id: number;
  name: string;
  photo: string;
  role: string;
  phone: string;
  /** 1 to 4, or 0 without a leg. */
  leg: number;
}

/**
 * The answer comes in groups, a leg with its members. They are flattened into one list in the same
 * order, and each member takes on the leg of the group: leg 2 with two members gives two invitees
 * with leg 2.
 */
async function fetchInvitees(): Promise<Invitee[]> {
  const { legs } = await apiGet('/v1/live/sessions.php', { action: 'invitees' });
  return toObjects(legs).flatMap(({ leg, members }) =>
    toObjects(members).map((member) => ({
      id: toIntOrZero(member.id),
      name: toText(member.name),
      photo: toText(member.photo),
      role: toText(member.role),
      phone: toText(member.phone),
      leg: toIntOrZero(leg),
    })),
  );
}

/** Whom the member can choose from. */
export class InviteeList {
  /**
   * Has to be replaced as a whole: only the reference is observed, so pushing into the array would
   * redraw nothing.
   */
  invitees: Invitee[] = [];
  readonly invited: Loading;

  constructor(page: Page<any, any>) {
    this.invited = new Loading(page);
    // With autoBind, loadInvitees can be handed over bare as the retry and still finds its list.
    makeAutoObservable(this, { invitees: observableRef, invited: false }, { autoBind: true });
  }

  async loadInvitees(): Promise<void> {
    await this.invited.run(fetchInvitees, (invitees) => (this.invitees = invitees));
  }

  /**
   * Counts over the whole list and not over what the search has found, so the numbers on the pills
   * stay the same while somebody types.
   */
  inLeg(leg: number): number {
    return this.invitees.filter((member) => member.leg === leg).length;
  }
}

/**
 * Not 0, which is already the leg of those without one.
 */
const everybody = -1;
const liveLegLabel = (leg: number): string => (leg ? myLegs.nameOf(leg) : liveText('no_leg'));

const MemberPickerRow = ({ member, choose }: { member: Invitee; choose: () => void }) => (
  <PersonLine
    avatar={<Avatar name={member.name} photo={member.photo} />}
    name={member.name}
    about={`${liveLegLabel(member.leg)} · ${textOf(wordsOfRole(member.role)).toUpperCase()}`}
    end={<ChevronRight />}
    onClick={choose}
  />
);

interface PickerProps {
  form: InviteeList;
  title: string;
}

const MemberPicker = observer(({ form, title, close }: PickerProps & { close: (member: Invitee) => void }) => {
  const [leg, setLeg] = useState(everybody);
  const [text, setText] = useState('');
  // Both filters must fit: the chosen leg, and the text in either the name or the phone number.
  // With leg 2 chosen, a match by phone in leg 3 stays hidden.
  const found = form.invitees.filter(
    (member) =>
      (leg === everybody || member.leg === leg) &&
      (textIncludes(member.name, text) || phoneIncludes(member.phone, text)),
  );
  // Legs without people get no pill, and those without a leg come last. With people in 3 and 0
  // only, the pills are all, 3 and 0.
  const legs = [1, 2, 3, 4, 0].filter((each) => form.inLeg(each) > 0);
  return (
    <div class={`${look.tall} ${css.picker}`}>
      {/* Not the search box, whose keyboard would cover the people. */}
      <h2 tabIndex={-1} autofocus>
        {title}
      </h2>
      <Pills
        options={[
          [everybody, liveText('all_legs')],
          ...legs.map((each) => [each, `${liveLegLabel(each)} · ${form.inLeg(each)}`] as const),
        ]}
        value={leg}
        onValue={setLeg}
      />
      <SearchBox label={liveText('search')} value={text} onText={setText} />
      <LongList
        of={form.invited}
        retry={form.loadInvitees}
        items={found}
        row={(member) => <MemberPickerRow key={member.id} member={member} choose={() => close(member)} />}
        empty={<Empty icon={<PersonSearch />} title={liveText('nobody')} />}
        isWhole
        chosenBy={`${leg} ${text}`}
      />
    </div>
  );
});

/** Asks whom to meet, or what else `title` says; nothing when nobody is chosen. */
export const pickLiveMember = (form: InviteeList, title = liveText('pick_member')): Promise<Invitee | undefined> =>
  navigator.sheet<Invitee>(title, (close) => <MemberPicker form={form} title={title} close={close} />);
