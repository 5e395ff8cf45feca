/*
 * Draws the saved messages as cards, each with a button that opens the message and a star that
 * takes it off the list. Typing only sets state.text, from which state.shown is worked out anew,
 * so a search needs no request. Refreshing and retrying both load the list again from the server.
 */
import SearchOff from '~icons/ic/round-search-off';
import Star from '~icons/ic/round-star';
import { screen } from '../core/page';
import { Empty } from '../ui/Loaded';
import { LongList } from '../ui/LongList';
import look from '../ui/look.module.css';
import { PageFrame } from '../ui/PageFrame';
import { SearchBox } from '../ui/SearchBox';
import css from './SavedMessagesScreen.module.css';
import { SavedMessagesScreenState, savedPreviewText } from './SavedMessagesScreen.state';
import { savedText } from './SavedMessagesScreen.texts';
import { savedDateText } from './words';

/**
 * The search box and the empty view go by state.items, not by state.shown. Otherwise a search
 * without a match would take away the box in which it could be changed. With 3 saved messages and
 * no match the member reads that nothing was found; with 0 they read how to save one.
 */
export default screen(SavedMessagesScreenState, ({ state }) => (
  <PageFrame title={savedText('title')} fills refresh={state.loadSavedMessages}>
    {state.items.length > 0 && (
      <div class={look.above}>
        <SearchBox label={savedText('search')} value={state.text} onText={(text) => (state.text = text)} />
      </div>
    )}
    <LongList
      of={state.loading}
      retry={state.loadSavedMessages}
      items={state.shown}
      row={(item) => (
        <div key={item.id} class={css.card}>
          <button type="button" onClick={() => void state.open(item)}>
            <span class={`${css.from} ${look.oneLine}`}>
              <b>{item.room_title}</b> · {item.sender_name}
            </span>
            <span class={look.lines} style={{ '--lines': 4 }}>
              {savedPreviewText(item)}
            </span>
            <small>{savedDateText(item.created_at)}</small>
          </button>
          <button
            type="button"
            class={look.tool}
            aria-label={savedText('remove')}
            onClick={() => void state.unsave(item)}
          >
            <Star />
          </button>
        </div>
      )}
      empty={
        state.items.length ? (
          <Empty icon={<SearchOff />} title={savedText('nothing')} />
        ) : (
          <Empty icon={<Star />} title={savedText('empty')} text={savedText('hint')} />
        )
      }
      isWhole
      chosenBy={state.text}
    />
  </PageFrame>
));
