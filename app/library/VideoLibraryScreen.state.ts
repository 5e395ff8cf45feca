/*
 * Holds what the library page shows: the chosen tab, the tabs opened so far, the videos and their
 * folders, and which folder is open. One request brings videos and folders together, and
 * `shownVideos` picks from them by the open folder, where an empty id means the top level. The
 * list, the back handling and the refresh all depend on that same `folder` field.
 */
import { type JsonOf, toObjects, toText } from '../../common/json';
import type { ListedVideo, ListedVideoFolder } from '../../common/library/video';
import { serverRootUrl } from '../core/api';
import { readAgain } from '../core/lastAnswers';
import { Loading, messageOf } from '../core/loading';
import { navigator } from '../core/navigator';
import { isFilmPage } from '../core/otherSites';
import type { Page } from '../core/page';
import { onSeenLater } from '../core/seenAgain';
import { showFloatingSnack } from '../core/snack';
import type { Recipient } from '../outreach/scripts/scripts';
import { openLink } from '../platform/links';
import { libraryScreenText as text } from './library.texts';

/**
 * The order matters: the tab bar shows the tabs in it, and `swipe` steps through it.
 */
export const libraryTabs = ['training', 'videos', 'scripts', 'books'] as const;
export type LibraryTab = (typeof libraryTabs)[number];

export interface LibraryVideo {
  id: string;
  title: string;
  category: string;
  /** As it is shown. */
  duration: string;
  folder_id: string;
  /** Empty when there is no film. */
  address: string;
}

export interface VideoFolder {
  id: string;
  name: string;
  icon: string;
  color: string;
}

/** Where a film lies: a whole address, or a path on this server. */
export function resolveVideoUrl({ full_url, url }: JsonOf<ListedVideo & { full_url: string }>): string {
  // `full_url` wins whenever it is a filled string. Otherwise a `url` that begins with "http"
  // stays as it is, and a path such as "//films/a.mp4" loses its leading slashes and becomes the
  // server's root plus "/films/a.mp4".
  if (full_url && typeof full_url === 'string') return full_url;
  if (!url || typeof url !== 'string') return '';
  return url.startsWith('http') ? url : `${serverRootUrl()}/${url.replace(/^\/+/, '')}`;
}

/**
 * `place` is the index that `map` passes, which stands in for a missing id: the third video
 * without one gets 2. Such an id changes when the order of the answer does.
 */
const readVideo = (video: JsonOf<ListedVideo>, place: number): LibraryVideo => ({
  id: toText(video.id ?? place),
  title: toText(video.title),
  category: toText(video.category),
  duration: toText(video.duration),
  folder_id: toText(video.folder_id),
  address: resolveVideoUrl(video),
});

const readFolder = ({ id, name, icon, color }: JsonOf<ListedVideoFolder>): VideoFolder => ({
  id: toText(id),
  name: toText(name),
  icon: toText(icon ?? '📁'),
  color: toText(color ?? '#D4AF37'),
});

export class VideoLibraryScreenState {
  tab: LibraryTab = 'training';
  /** Tabs that were opened stay as they are while another is shown. */
  readonly opened: LibraryTab[] = ['training'];
  /** Counts the refreshes of the whole page: each tab then reads its own anew. */
  visit = 0;
  videos: LibraryVideo[] = [];
  folders: VideoFolder[] = [];
  /** The id of the folder that is open. */
  folder = '';
  readonly loading: Loading;
  /** To whom scripts are sent; stays when the tabs are read anew. */
  readonly recipient: Recipient = { name: '', gender: 'b' };

  constructor(readonly page: Page) {
    this.loading = new Loading(page, (error) => text('failed', { error: messageOf(error) }));
  }

  start() {
    // The answer is worked out before the folder is cleared, as it would be false afterwards. It
    // is true only when this step closed a folder, so an open folder does not hold back the other
    // tabs.
    this.page.beforeBack = () => {
      const leavesFolder = this.tab === 'videos' && this.folder !== '';
      if (leavesFolder) this.folder = '';
      return leavesFolder;
    };
    onSeenLater(this.page, this.fetchVideoLibrary);
    return this.fetchVideoLibrary();
  }

  fetchVideoLibrary() {
    return readAgain(this.loading, '/v1/library/list.php?type=all', ({ videos, folders }) => {
      this.videos = toObjects(videos).map(readVideo);
      // Only video folders without a parent are kept, so the page has a single level of folders.
      this.folders = toObjects(folders)
        .filter(({ folder_type, parent_id }) => folder_type === 'video' && !parent_id)
        .map(readFolder);
      // If the open folder is missing from the new answer, the view returns to the top level
      // instead of staying in a folder that is no longer listed.
      if (!this.folders.some(({ id }) => id === this.folder)) this.folder = '';
    });
  }

  async refresh() {
    // The counter rises only after a successful read. It is part of each tab body's key, so
    // raising it builds the tabs anew; after a failure they stay as they are.
    if (await this.fetchVideoLibrary()) this.visit++;
  }

  switchTab(tab: LibraryTab) {
    this.tab = tab;
    // Tabs are added once, in the order of their first opening, and none is removed here.
    if (!this.opened.includes(tab)) this.opened.push(tab);
  }

  /** To the tab beside this one. */
  swipe(by: 1 | -1) {
    // Past either end the index is -1 or 4, which gives `undefined`, and the tab stays: there is
    // no going round from the last to the first.
    const next = libraryTabs[libraryTabs.indexOf(this.tab) + by];
    if (next) this.switchTab(next);
  }

  get shownVideos(): LibraryVideo[] {
    // With no folder open, `folder` is '', so only videos whose own folder id is empty match.
    return this.videos.filter(({ folder_id }) => folder_id === this.folder);
  }

  openVideoPlayer({ address, title }: LibraryVideo) {
    // The order of these checks matters: without an address there is nothing to open, a film page
    // on another site goes to `openLink`, and only what remains reaches the app's own player.
    if (!address) return showFloatingSnack(text('no_address'), { seconds: 2 });
    if (isFilmPage(address)) return void openLink(address);
    void navigator.push('library/VideoPlayerPage', { address, title: title || text('video') });
  }
}
