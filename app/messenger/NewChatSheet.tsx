import PersonSearch from '~icons/ic/round-person-search';
import { leads } from '../../common/leaders';
import { block, type Page } from '../core/page';
import { Empty } from '../ui/Loaded';
import { LongList } from '../ui/LongList';
import look from '../ui/look.module.css';
import { SearchBox } from '../ui/SearchBox';
import { chatListText } from './ChatListScreen.texts';
import type { ChatMember } from './chatRecords';
import { People } from './People.state';
import { PersonRow } from './PersonRow';
import css from './people.module.css';

class NewChatSheetState {
  readonly people: People;
  constructor(readonly page: Page<{ choose: (member: ChatMember) => void }>) {
    this.people = new People(page);
  }
  start(): Promise<void> {
    return this.people.start();
  }

  /** Who helps stands first, then everybody else, under a heading where there are both. */
  get rows(): (ChatMember | 'team')[] {
    const helps = ({ is_my_leader, is_my_sponsor, role }: ChatMember) =>
      is_my_leader || is_my_sponsor || leads({ role });
    const { shown } = this.people;
    const [top, team] = [shown.filter(helps), shown.filter((member) => !helps(member))];
    return top.length && team.length ? [...top, 'team', ...team] : [...top, ...team];
  }
}

/** Somebody to write to. */
export const NewChatSheet = block(NewChatSheetState, ({ state: { page, people, rows } }) => (
  <div class={`${look.tall} ${css.sheet}`}>
    {/* Not the search box, whose keyboard would cover the people. */}
    <h2 tabIndex={-1} autofocus>
      ✏️ {chatListText('new_chat')} {people.members.length > 0 && `· ${people.members.length}`}
    </h2>
    <SearchBox label={chatListText('search')} value={people.text} onText={(typed) => (people.text = typed)} />
    <p class={css.wall}>{chatListText('wall')}</p>
    <LongList
      of={people.loading}
      retry={people.start}
      items={rows}
      row={(row) =>
        row === 'team' ? (
          <p key="team" class={css.heading}>
            {chatListText('team')}
          </p>
        ) : (
          <PersonRow key={row.id} person={row} onClick={() => page.props.choose(row)} />
        )
      }
      empty={<Empty icon={<PersonSearch />} title={chatListText('no_members')} />}
      isWhole
      chosenBy={people.text}
    />
  </div>
));
