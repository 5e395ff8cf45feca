import { observable, reaction } from 'mobx';
import { toObjects, toText, wholeNumber } from '../../../common/json';
import { isLeader } from '../../../common/leaders';
import { apiClient, apiPost } from '../../core/api';
import { ask } from '../../core/ask';
import { keepAnswer, lastAnswer } from '../../core/lastAnswers';
import { messageOf, Saving } from '../../core/loading';
import { loadPart } from '../../core/loadPart';
import { PagedList } from '../../core/PagedList';
import { Player } from '../../core/Player';
import type { Page } from '../../core/page';
import { onArrivedLate } from '../../core/seenAgain';
import { showFailure, showFloatingSnack } from '../../core/snack';
import { today } from '../../core/today';
import { countViews, parseViralPost, type ViralPost } from '../../home/viral';
import { onLifeCycle } from '../../platform/lifeCycle';
import { isVideoAddress } from '../../platform/Video';
import { openComments } from './CommentsSheet';
import { openNewPostSheet } from './NewPostSheet';
import { viralText as text } from './viral.texts';

/** While a like is on its way, every reading shows its post as it is here: also a feed that opens meanwhile. */
const changing = new Map<string, ViralPost>();

function readPosts(data: unknown): ViralPost[] {
  const posts = toObjects(data).map(parseViralPost);
  return posts.map((post) => changing.get(post.id) ?? observable(post));
}

export class ViralFeedScreenState {
  readonly list: PagedList<ViralPost>;
  readonly player: Player;
  /** The id of the post that fills the screen; the newest one does while this is none of them. */
  private shownId = '';
  /** Each brings the feed back to its newest post. */
  loaded = 0;
  readonly sharing = new Saving();

  constructor(readonly page: Page) {
    this.list = new PagedList(page, '/v1/viral/list.php', readPosts);
    this.player = new Player({ page });
  }

  start() {
    const { page, player } = this;
    countViews(page, () => (page.covered ? undefined : this.shown));
    const film = () => (!page.covered && this.shown && isVideoAddress(this.shown.mediaUrl) ? this.shown.mediaUrl : '');
    const play = (address: string) => (address ? player.open({ address, isFilm: true, loops: true }) : player.close());
    page.onClose(reaction(film, play, { fireImmediately: true }));
    onArrivedLate(page, this.loadViralFeed);
    page.openedAgain = this.loadViralFeed;
    // Open since yesterday, it begins the day with its newest post; but nobody is taken from a film at midnight.
    let day = today();
    const look = () => {
      if (day !== today()) void this.loadViralFeed();
      day = today();
    };
    page.onClose(onLifeCycle((state) => state === 'resumed' && look()));
    return this.list.load();
  }

  get isLeader(): boolean {
    return isLeader(apiClient);
  }

  get place(): number {
    return Math.max(
      0,
      this.list.items.findIndex(({ id }) => id === this.shownId),
    );
  }
  get shown(): ViralPost | undefined {
    return this.list.items[this.place];
  }

  /** The next ones are fetched before the last is reached. */
  show(place: number) {
    const { items, isWhole, loading, loadMore } = this.list;
    this.shownId = items[place]?.id ?? '';
    if (place > items.length - 4 && !isWhole && !loading.busy) void loadMore();
  }

  /** The place is kept until the newest posts are there. */
  async loadViralFeed() {
    if (!(await this.list.load())) return;
    this.shownId = '';
    this.loaded++;
  }

  /** Shown at once, and taken back when the server has not stored it. */
  async react(post: ViralPost) {
    const { id, likes, myReaction } = post;
    if (changing.has(id)) return;
    changing.set(id, post);
    const type = myReaction ? '' : 'like';
    Object.assign(post, { likes: likes + (type ? 1 : -1), myReaction: type || undefined });
    const { path } = this.list;
    const before = lastAnswer(path);
    try {
      const answer = await apiPost('/v1/viral/react.php', { post_id: Number(id), type });
      const now = { likes: wholeNumber(answer.total_likes), myReaction: toText(answer.my_reaction) || undefined };
      Object.assign(post, now);
      // The feed begins with what it read last when it opens again.
      const last = lastAnswer(path) ?? before;
      const kept = toObjects(last?.data).find((each) => toText(each.id) === id);
      if (kept) Object.assign(kept, { likes: now.likes, my_reaction: now.myReaction });
      if (last) keepAnswer(path, last);
    } catch (error) {
      Object.assign(post, { likes, myReaction });
      showFailure(messageOf(error));
    } finally {
      changing.delete(id);
    }
  }

  openViralComments(post: ViralPost) {
    return openComments(post);
  }

  async shareViralEvent({ eventCode }: ViralPost) {
    const part = await loadPart(() => import('./shareViralEvent'));
    if (part && !(await this.sharing.run(() => part.shareViralEvent(eventCode)))) showFailure(this.sharing.error);
  }

  async deleteViralPost(post: ViralPost) {
    if (!(await ask({ title: text('deleteTitle'), text: text('deleteText'), no: text('no'), yes: text('delete') })))
      return;
    try {
      await apiPost('/v1/viral/delete.php', { id: Number(post.id) });
    } catch (error) {
      return showFailure(messageOf(error));
    }
    const { items } = this.list;
    const place = items.indexOf(post);
    this.show(items[place + 1] ? place + 1 : place - 1);
    if (await this.list.load()) showFloatingSnack(text('deleted'));
  }

  async publishViralPost() {
    if (!(await openNewPostSheet())) return;
    showFloatingSnack(text('published'));
    await this.loadViralFeed();
  }
}
