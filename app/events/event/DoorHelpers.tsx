/*
 * Lists the members who may scan at an event's door and lets them be added or removed. Both ways
 * go through `change`, which sends the choice and then loads the event page again; the list is
 * drawn from `event.door` and is not altered here.
 */
import Close from '~icons/ic/round-close';
import Add from '~icons/ic/round-person-add';
import { type Invitee, InviteeList, pickLiveMember } from '../../calls/live/MemberPicker';
import { observer } from '../../core/observer';
import { Button } from '../../ui/Button';
import { Card } from '../../ui/Card';
import look from '../../ui/look.module.css';
import { setAtDoor, type TicketEvent } from '../events';
import type { EventScreenState } from './EventScreen.state';
import { eventText as text } from './EventScreen.texts';

interface Props {
  state: EventScreenState;
  event: TicketEvent;
}

/**
 * `on` adds the member, false removes them. The key passed to `act` holds the member's id, so each
 * helper's change has a key of its own.
 */
async function change({ state, event }: Props, { id, name }: Pick<Invitee, 'id' | 'name'>, on: boolean) {
  await state.act(`door ${id}`, () => setAtDoor(event.id, id, on), name);
  await state.loadEventPage();
}

/**
 * The invitees load while the picker is already open, hence no await. Closing it without a choice
 * changes nothing.
 */
async function addHelper(props: Props) {
  const form = new InviteeList(props.state.page);
  void form.loadInvitees();
  const member = await pickLiveMember(form, text('door_pick'));
  if (member) await change(props, member, true);
}

/** Members who scan the tickets of this event, beside its leaders. */
export const DoorHelpers = observer((props: Props) => (
  <Card title={text('door')}>
    <p class={look.soft}>{text('door_hint')}</p>
    {props.event.door.map((member) => (
      <div key={member.id} class={look.row}>
        <b class={look.grow}>{member.name}</b>
        <button
          type="button"
          class={look.tool}
          aria-label={`${text('remove')}: ${member.name}`}
          onClick={() => void change(props, member, false)}
        >
          <Close />
        </button>
      </div>
    ))}
    <Button icon={<Add />} onClick={() => void addHelper(props)}>
      {text('add')}
    </Button>
  </Card>
));
