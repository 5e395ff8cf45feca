import { useState } from 'preact/hooks';
import PersonSearch from '~icons/ic/round-person-search';
import Videocam from '~icons/ic/round-videocam';
import { textIncludes } from '../../../common/letters';
import { phoneIncludes } from '../../../common/phones';
import { wordsOfRole } from '../../../common/roles';
import { textOf } from '../../core/language';
import type { Loading } from '../../core/loading';
import { navigator } from '../../core/navigator';
import { observer } from '../../core/observer';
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

/** What the picker uses of the form that asks for a member. */
interface Form {
  readonly invitees: Invitee[];
  readonly invited: Loading;
  loadInvitees(): Promise<void>;
  inLeg(leg: number): number;
}

const everybody = -1;
const liveLegLabel = (leg: number): string => (leg ? myLegs().nameOf(leg) : liveText('no_leg'));

const MemberPickerRow = ({ member, choose }: { member: Invitee; choose: () => void }) => (
  <PersonLine
    avatar={<Avatar name={member.name} photo={member.photo} />}
    name={member.name}
    about={`${liveLegLabel(member.leg)} · ${textOf(wordsOfRole(member.role)).toUpperCase()}`}
    end={<Videocam />}
    onClick={choose}
  />
);

const MemberPicker = observer(({ form, close }: { form: Form; close: (member: Invitee) => void }) => {
  const [leg, setLeg] = useState(everybody);
  const [text, setText] = useState('');
  const found = form.invitees.filter(
    (member) =>
      (leg === everybody || member.leg === leg) &&
      (textIncludes(member.name, text) || phoneIncludes(member.phone, text)),
  );
  const legs = [1, 2, 3, 4, 0].filter((each) => form.inLeg(each) > 0);
  return (
    <div class={`${look.tall} ${css.picker}`}>
      {/* Not the search box, whose keyboard would cover the people. */}
      <h2 tabIndex={-1} autofocus>
        {liveText('pick_member')}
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

/** Asks whom to meet; nothing when nobody is chosen. */
export const pickLiveMember = (form: Form): Promise<Invitee | undefined> =>
  navigator.sheet<Invitee>(liveText('pick_member'), (close) => <MemberPicker form={form} close={close} />);
