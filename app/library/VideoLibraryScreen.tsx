/*
 * Draws the library as tabs whose bodies lie side by side, with only the chosen one visible. A
 * tab's body is built when the tab is first opened and is then just hidden, so what was done in it
 * survives a switch. Taps on the bar and sideways swipes both end in the state's `switchTab`, and
 * a successful refresh of the page changes the keys of the bodies, which makes them start afresh.
 */
import { useRef } from 'preact/hooks';
import Back from '~icons/ic/round-arrow-back';
import ChevronRight from '~icons/ic/round-chevron-right';
import Description from '~icons/ic/round-description';
import MenuBook from '~icons/ic/round-menu-book';
import PlayArrow from '~icons/ic/round-play-arrow';
import PlayCircle from '~icons/ic/round-play-circle';
import School from '~icons/ic/round-school';
import { JourneyScreen } from '../academy/JourneyScreen';
import { observer } from '../core/observer';
import { screen } from '../core/page';
import { ScriptsLibraryScreen } from '../outreach/scripts/ScriptsLibraryScreen';
import { Empty, Loaded } from '../ui/Loaded';
import { LongList, there } from '../ui/LongList';
import look from '../ui/look.module.css';
import { PageFrame } from '../ui/PageFrame';
import { PullToRefresh } from '../ui/PullToRefresh';
import { parseHexColor } from '../ui/parseHexColor';
import { RefreshButton } from '../ui/RefreshButton';
import { Tabs } from '../ui/Tabs';
import { BooksLibraryScreen } from './books/BooksLibraryScreen';
import { libraryScreenText as text } from './library.texts';
import css from './VideoLibraryScreen.module.css';
import { type LibraryTab, type LibraryVideo, libraryTabs, VideoLibraryScreenState } from './VideoLibraryScreen.state';

interface Props {
  state: VideoLibraryScreenState;
}

/**
 * The small line joins category and duration with a dot; if one of them is empty, the dot goes
 * too.
 */
const VideoListRow = ({ state, video }: Props & { video: LibraryVideo }) => (
  <button type="button" class={css.video} onClick={() => state.openVideoPlayer(video)}>
    <span class={css.play}>
      <PlayArrow />
    </span>
    <span class={look.grow}>
      <b class={look.lines}>{video.title}</b>
      <small>{[video.category, video.duration].filter(Boolean).join(' · ')}</small>
    </span>
    <ChevronRight />
  </button>
);

/** The heading, and above all videos their folders. */
const VideosHead = observer(({ state }: Props) =>
  state.folder ? (
    <button type="button" class={css.back} onClick={() => (state.folder = '')}>
      <Back /> {text('all_videos')}
    </button>
  ) : (
    <>
      <h2 class={css.heading}>{text('all_videos')}</h2>
      <div class={css.folders}>
        {state.folders.map(({ id, icon, name, color }) => (
          <button key={id} type="button" style={{ '--c': parseHexColor(color) }} onClick={() => (state.folder = id)}>
            <span>{icon}</span>
            <b class={look.lines}>{name}</b>
          </button>
        ))}
      </div>
    </>
  ),
);

/**
 * Lists the videos of the open folder, or those in no folder, below the heading. The "no videos"
 * message appears inside an empty folder, or at the top level when there are no folders either:
 * where folders are on show, the page is not empty even without loose videos.
 */
const VideoFolderSheet = observer(({ state }: Props) => {
  const { folder, folders, shownVideos, fetchVideoLibrary } = state;
  return (
    <PullToRefresh refresh={fetchVideoLibrary}>
      <LongList
        of={there}
        retry={fetchVideoLibrary}
        items={shownVideos}
        row={(video) => <VideoListRow key={video.id} state={state} video={video} />}
        top={<VideosHead state={state} />}
        empty={
          (folder || !folders.length) && (
            <Empty icon={<PlayCircle />} title={text('no_videos')} text={text('will_come')} />
          )
        }
        isWhole
        chosenBy={folder}
      />
    </PullToRefresh>
  );
});

/**
 * One icon for each name in `libraryTabs`; the tab bar looks them up by that name.
 */
const icons = { training: School, videos: PlayCircle, scripts: Description, books: MenuBook };
/**
 * The `Record` type makes the compiler demand a body for each tab. Only two of them use the page's
 * state: videos for its lists, and scripts for the recipient, which therefore outlives a rebuild
 * of the tabs.
 */
const views: Record<LibraryTab, (props: Props) => preact.JSX.Element> = {
  training: () => <JourneyScreen />,
  videos: ({ state }) => (
    <Loaded of={state.loading} retry={state.fetchVideoLibrary}>
      <VideoFolderSheet state={state} />
    </Loaded>
  ),
  scripts: ({ state }) => <ScriptsLibraryScreen recipient={state.recipient} />,
  books: () => <BooksLibraryScreen />,
};

/** True where a finger that moves sideways scrolls something. */
const scrollsSideways = (target: Element | null): boolean =>
  !!target &&
  ((target.scrollWidth > target.clientWidth && /auto|scroll/.test(getComputedStyle(target).overflowX)) ||
    scrollsSideways(target.parentElement));

/** The tabs' bodies. A swipe to the side shows the next one. */
const TabViews = observer(({ state }: Props) => {
  // Where a possible swipe began. A ref, because changing it must not draw the tabs again.
  const from = useRef<Touch | undefined>(undefined);
  return (
    <div
      class={css.views}
      onTouchStart={({ touches: [finger, second], target }) => {
        // Only a single finger can begin a swipe; a second one clears the start, so pinching never
        // switches tabs. A touch inside something that scrolls sideways is left to that element,
        // which is looked for from the touched element up through its parents.
        from.current = finger && !second && !scrollsSideways(target as Element) ? finger : undefined;
      }}
      onTouchEnd={({ changedTouches: [finger] }) => {
        const start = from.current;
        // Cleared before any of the checks, so one start can't count for two lifted fingers.
        from.current = undefined;
        if (!start || !finger) return;
        // Positive when the finger moved right, which leads to the tab before. The move must
        // exceed 70 pixels and be more than twice as wide as it is high: 80 across and 30 down
        // switches, since 80 > 60, while 80 across and 45 down does not, since 80 < 90.
        const right = finger.clientX - start.clientX;
        if (Math.abs(right) > 70 && Math.abs(right) > 2 * Math.abs(finger.clientY - start.clientY))
          state.swipe(right > 0 ? -1 : 1);
      }}
    >
      {state.opened.map((tab) => {
        const View = views[tab];
        // After a refresh the key goes from "videos 0" to "videos 1", so Preact builds the body
        // anew. A mere change of tab leaves the key alone and only sets `hidden`.
        return (
          <div key={`${tab} ${state.visit}`} class={css.view} role="tabpanel" hidden={tab !== state.tab}>
            <View state={state} />
          </div>
        );
      })}
    </div>
  );
});

/** All that there is to learn from, side by side. */
export default screen(VideoLibraryScreenState, ({ state }) => (
  <PageFrame fills title={text('title')} actions={<RefreshButton of={state.loading} load={state.refresh} />}>
    <div class={look.above}>
      <Tabs
        tabs={libraryTabs.map((tab) => {
          // Put into a capitalised constant because JSX needs one to draw a component picked at
          // run time.
          const Icon = icons[tab];
          return [tab, text(tab), <Icon key={tab} />] as const;
        })}
        value={state.tab}
        onValue={state.switchTab}
      />
    </div>
    <TabViews state={state} />
  </PageFrame>
));
