/*
 * Shows the panel of emoji and ready phrases and passes what is tapped to the composer. One half
 * has the emoji by category with those used lately, the other has quick groups and phrases. Emoji
 * are put into the text at the caret, whereas a phrase is sent at once and leaves the text alone.
 * The emoji used lately are kept in the preferences, so they outlast the panel.
 */
import { useState } from 'preact/hooks';
import Backspace from '~icons/ic/outline-backspace';
import { textOf } from '../../core/language';
import { preferences } from '../../platform/preferences';
import type { ComposerState } from './Composer.state';
import { composerText } from './Composer.texts';
import css from './EmojiPanel.module.css';
import { categories, quickGroups, splitEmojiClusters } from './emoji';
import { quickPhrases } from './quickPhrases';

const recentKey = 'qvl_emoji_recent';

/**
 * Whatever is stored, this gives a list of strings: nothing stored, broken JSON or something other
 * than an array gives an empty list, and entries that are not strings are dropped.
 */
function readRecentEmoji(): string[] {
  try {
    const kept: unknown = JSON.parse(preferences.text(recentKey) ?? '[]');
    return Array.isArray(kept) ? kept.filter((each) => typeof each === 'string') : [];
  } catch {
    return [];
  }
}

/** Stands below the field in place of the keyboard: all emoji, and what teams write to each other most. */
export function EmojiPanel({ composer }: { composer: ComposerState }) {
  // Switching halves unmounts the one that was shown, so its tab is forgotten, and the picker
  // reads the recent emoji from the preferences again when it comes back.
  const [own, setOwn] = useState(false);
  return (
    <div class={css.panel}>
      <nav class={css.choice}>
        <button type="button" aria-pressed={!own} onClick={() => setOwn(false)}>
          😀 {composerText('emoji')}
        </button>
        <button type="button" aria-pressed={own} onClick={() => setOwn(true)}>
          🚀 Quorvella
        </button>
      </nav>
      {own ? <QuickPanel composer={composer} /> : <EmojiPicker composer={composer} />}
    </div>
  );
}

interface TabsProps {
  icons: readonly string[];
  tab: number;
  onTab: (tab: number) => void;
}
/**
 * The parent holds the chosen place. The icons serve as keys, so no icon may stand twice in one
 * row.
 */
const Tabs = ({ icons, tab, onTab }: TabsProps) => (
  <div class={css.tabs}>
    {icons.map((icon, place) => (
      <button key={icon} type="button" aria-pressed={tab === place} onClick={() => onTab(place)}>
        {icon}
      </button>
    ))}
  </div>
);

const Grid = ({ emoji, onPick }: { emoji: readonly string[]; onPick: (emoji: string) => void }) => (
  <div class={css.grid}>
    {emoji.map((each) => (
      <button key={each} type="button" onClick={() => onPick(each)}>
        {each}
      </button>
    ))}
  </div>
);

function EmojiPicker({ composer }: { composer: ComposerState }) {
  const [recent, setRecent] = useState(readRecentEmoji);
  // Tab 0 is the recent emoji and the categories follow, moved up by one: tab 3 shows
  // `categories[2]`. With nothing recent the picker opens on the first category, not on an empty
  // page.
  const [tab, setTab] = useState(recent.length ? 0 : 1);
  const shown = tab ? splitEmojiClusters(categories[tab - 1]?.[1] ?? '') : recent;
  const pick = (emoji: string) => {
    composer.insertAtCursor(emoji);
    // The picked emoji moves to the front and its older entry goes, as the grid uses each emoji as
    // a key: picking c from a, b, c gives c, a, b. Beyond 32 the oldest drop out.
    const next = [emoji, ...recent.filter((each) => each !== emoji)].slice(0, 32);
    preferences.set(recentKey, JSON.stringify(next));
    // Those under the finger stay where they are.
    if (tab) setRecent(next);
  };
  return (
    <>
      <header class={css.head}>
        <Tabs icons={['🕘', ...categories.map(([icon]) => icon)]} tab={tab} onTab={setTab} />
        <button type="button" aria-label={composerText('erase')} onClick={composer.deleteEmojiBackward}>
          <Backspace />
        </button>
      </header>
      {shown.length ? <Grid key={tab} emoji={shown} onPick={pick} /> : <div class={css.empty}>🕘</div>}
    </>
  );
}

function QuickPanel({ composer }: { composer: ComposerState }) {
  const [tab, setTab] = useState(0);
  // The tab of phrases stands behind all groups, so its place finds no group here: with three
  // groups, tab 3 gives undefined and the phrases are shown. It must stay last in the row.
  const group = quickGroups[tab];
  return (
    <>
      <header class={css.head}>
        <Tabs icons={[...quickGroups.map(([icon]) => icon), '💬']} tab={tab} onTab={setTab} />
      </header>
      {group ? (
        <Grid key={tab} emoji={splitEmojiClusters(group[1])} onPick={composer.insertAtCursor} />
      ) : (
        <div class={css.phrases}>
          {quickPhrases.map((words) => (
            <button key={words.en} type="button" onClick={() => composer.sendPhrase(textOf(words))}>
              {textOf(words)}
            </button>
          ))}
        </div>
      )}
    </>
  );
}
