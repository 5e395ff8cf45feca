import ArrowForward from '~icons/ic/round-arrow-forward';
import Checked from '~icons/ic/round-check-circle';
import PersonSearch from '~icons/ic/round-person-search';
import Circle from '~icons/ic/round-radio-button-unchecked';
import { type Page, screen } from '../../core/page';
import { Button } from '../../ui/Button';
import { Empty } from '../../ui/Loaded';
import { LongList } from '../../ui/LongList';
import look from '../../ui/look.module.css';
import { PageFrame } from '../../ui/PageFrame';
import { SearchBox } from '../../ui/SearchBox';
import { People } from '../People.state';
import { PersonRow } from '../PersonRow';
import { groupText } from './groups.texts';

interface Props {
  /** What the button says. */
  label: string;
  /** Who is in the group already. */
  leaveOut?: number[];
  /** A page that follows this one, and whether it is done; who comes back from it finds the same people chosen. */
  next?: (members: number[]) => Promise<boolean>;
}

export class AddMembersScreenState {
  readonly people: People;
  readonly chosen = new Set<number>();
  constructor(readonly page: Page<Props, number[]>) {
    this.people = new People(page);
  }
  start(): Promise<void> {
    return this.people.start();
  }
  toggle(id: number): void {
    if (!this.chosen.delete(id)) this.chosen.add(id);
  }
  async finish(): Promise<void> {
    const members = [...this.chosen];
    const { next } = this.page.props;
    if (!next || (await next(members))) this.page.close(members);
  }
  get offered() {
    const leaveOut = new Set(this.page.props.leaveOut);
    return this.people.shown.filter(({ id }) => !leaveOut.has(id));
  }
}

/** Chooses people for a group; answers with their ids. */
export default screen(AddMembersScreenState, ({ state }) => {
  const { chosen, page, people } = state;
  return (
    <PageFrame
      title={groupText('add_members')}
      subtitle={groupText('selected', { n: chosen.size })}
      fills
      foot={
        <Button
          kind={chosen.size ? 'primary' : 'quiet'}
          icon={<ArrowForward />}
          style={{ width: '100%' }}
          onClick={() => void state.finish()}
        >
          {page.props.label}
        </Button>
      }
    >
      <div class={look.above}>
        <SearchBox label={groupText('search')} value={people.text} onText={(typed) => (people.text = typed)} />
      </div>
      <LongList
        of={people.loading}
        retry={people.start}
        items={state.offered}
        row={(person) => (
          <PersonRow
            key={person.id}
            person={person}
            pressed={chosen.has(person.id)}
            end={chosen.has(person.id) ? <Checked /> : <Circle />}
            onClick={() => state.toggle(person.id)}
          />
        )}
        empty={<Empty icon={<PersonSearch />} title={groupText('none')} />}
        isWhole
        chosenBy={people.text}
      />
    </PageFrame>
  );
});
