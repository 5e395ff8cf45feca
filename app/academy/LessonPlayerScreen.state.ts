import { reaction, when } from 'mobx';
import type { Json } from '../../common/json';
import { ApiException, apiClient } from '../core/api';
import { appLanguage } from '../core/language';
import { Saving } from '../core/loading';
import { isFilmPage } from '../core/otherSites';
import { Player } from '../core/Player';
import type { Page } from '../core/page';
import { showFailure, showFloatingSnack } from '../core/snack';
import { today } from '../core/today';
import { onLifeCycle } from '../platform/lifeCycle';
import { openLink } from '../platform/links';
import { preferences } from '../platform/preferences';
import { vibrate } from '../platform/sounds';
import { journeyStore, moduleDisplayTitle, type TrainingLesson, type TrainingModule } from './journey';
import { academyText } from './journey.texts';
import { lessonPlayerText } from './LessonPlayerScreen.texts';

/** Seconds from "12:30", "1:05:00" or "8 MIN"; 0 from anything else. */
export function parseLessonDuration(text: string): number {
  const duration = text.trim().toUpperCase();
  const clock = duration.match(/^(\d+):(\d{1,2})(?::(\d{1,2}))?/);
  if (clock) return clock.slice(1).reduce((sum, part) => (part === undefined ? sum : sum * 60 + Number(part)), 0);
  return Number(duration.match(/(\d+)\s*(MIN|ደቂቃ)/)?.[1] ?? 0) * 60;
}

/** Which lesson was opened on another site last, and when: phones may close the app while its film plays there. */
const siteKey = () => `youtube_lesson_${apiClient.currentUser?.id}`;

export class LessonPlayerScreenState {
  /** That the lesson is done; each has its own. */
  saving = new Saving();
  readonly player: Player;
  lessonId: number;
  /** The lesson is listened to, not watched. */
  isSound = false;
  /** Seconds until the next lesson opens by itself; 0 when none is about to. */
  countdown = 0;
  /** The member has scrolled to the notes: the next lesson waits. */
  isReading = false;
  endMessage: '' | 'tomorrow' | 'module_done' = '';
  /** When the member first went to watch this lesson on the site that has its film. */
  openedSiteAt: number | undefined = undefined;
  /** What the waiting for that is counted by. */
  now = Date.now();
  /** Where each lesson was left since this page opened. */
  private readonly places = new Map<number, Pick<Player, 'position' | 'watched'>>();
  /** What the server knew of this lesson when it was opened, and what it was told last. */
  private begunAt: number | undefined = undefined;
  private saved = 0;
  private counting: ReturnType<typeof setInterval> | undefined = undefined;

  constructor(readonly page: Page<{ moduleId: number; lessonId: number }>) {
    this.lessonId = page.props.lessonId;
    page.onClose(() => void this.autosaveLessonPosition()); // before the player lets go of it
    this.player = new Player({
      page,
      isSkipBlocked: () => this.isSkipBlocked,
      onEnd: () => this.markLessonComplete(),
    });
  }

  start() {
    const timers = [
      setInterval(this.autosaveLessonPosition, 15_000),
      setInterval(() => (this.now = Date.now()), 20_000),
    ];
    const stop = onLifeCycle((state) => {
      if (state === 'paused') void this.autosaveLessonPosition();
      else this.now = Date.now();
    });
    this.page.onClose(
      reaction(today, () => {
        this.endMessage = ''; // the next day's lesson opens
        void this.openLesson();
      }),
    );
    this.page.onClose(() => {
      for (const timer of timers) clearInterval(timer);
      this.cancelAutoNext();
      stop();
    });
    this.page.onClose(when(() => !!this.currentLesson, this.loadLessonMedia)); // the network may be away at first
    return this.openLesson();
  }

  async openLesson() {
    await journeyStore.server.load();
    const { currentLesson: lesson, places } = this;
    // It may have gone on meanwhile on another phone.
    if (lesson && lesson.watch_seconds !== this.begunAt && !places.has(lesson.id)) this.loadLessonMedia();
  }

  get module(): TrainingModule | undefined {
    return journeyStore.findModule(this.page.props.moduleId);
  }

  get currentLesson(): TrainingLesson | undefined {
    return this.module?.lessons.find((lesson) => lesson.id === this.lessonId);
  }

  get isSkipBlocked(): boolean {
    const { currentLesson: lesson } = this;
    return !!lesson?.no_skip && !lesson.is_completed && !journeyStore.journey?.is_manager;
  }

  get isForeign(): boolean {
    return appLanguage.code !== 'am' && this.currentLesson?.lang === 'am';
  }

  loadLessonMedia() {
    const { currentLesson: lesson, module, player } = this;
    player.close();
    this.endMessage = '';
    this.openedSiteAt = undefined;
    if (!lesson || !module || !this.page.shown) return;
    const [openedLesson, openedAt] = (preferences.text(siteKey()) ?? '').split(' ').map(Number);
    if (openedLesson === lesson.id) this.openedSiteAt = openedAt;
    this.begunAt = lesson.watch_seconds;
    if (!lesson.audio_url) this.isSound = false;
    else if (!lesson.video_url) this.isSound = true;
    const isFilm = !this.isSound;
    const address = isFilm ? lesson.video_url : lesson.audio_url;
    if (!address || (isFilm && isFilmPage(lesson.video_url))) return;
    const start = lesson.is_completed ? 0 : lesson.watch_seconds;
    const { position, watched } = this.places.get(lesson.id) ?? { position: start, watched: start };
    this.saved = Math.floor(position);
    const { title, thumbnail_url: picture, audio_url: sound } = lesson;
    player.open({ address, isFilm, title, artist: moduleDisplayTitle(module), picture, sound }, position, watched);
  }

  /** Film or sound, from the same place. */
  listen(isSound: boolean) {
    if (isSound === this.isSound) return;
    void this.autosaveLessonPosition();
    this.isSound = isSound;
    this.loadLessonMedia();
  }

  /** Whole seconds. */
  get currentPlaybackPosition() {
    return { position: Math.floor(this.player.position), duration: Math.floor(this.player.duration) };
  }

  /** Sends only what has changed: a phone that rests must not undo what another one has played since. */
  async autosaveLessonPosition() {
    const { currentLesson: lesson, player, saving } = this;
    if (!lesson || !player.duration) return;
    if (player.position > player.duration - 1) this.places.delete(lesson.id);
    else this.places.set(lesson.id, { position: player.position, watched: player.watched });
    const { position, duration } = this.currentPlaybackPosition;
    if (lesson.is_completed || saving.busy || position <= 2 || position === this.saved) return;
    this.saved = position;
    await journeyStore.saveLessonProgress(lesson.id, position, duration).catch(() => {}); // the next one may get through
  }

  async markLessonComplete() {
    const { currentLesson: lesson, saving } = this;
    if (!lesson || saving.busy) return;
    const { position, duration } = this.currentPlaybackPosition;
    let answer: Json = {};
    const isSaved = await saving.run(async () => {
      answer = await journeyStore.saveLessonProgress(lesson.id, duration || position, duration, true);
      await journeyStore.server.load(); // it says what opens now
      if (journeyStore.server.loading.error) throw new ApiException(journeyStore.server.loading.error);
    });
    // The member may have gone on to another lesson meanwhile.
    const isHere = () => this.page.shown && this.lessonId === lesson.id;
    if (!isHere()) return;
    if (!isSaved) {
      showFailure(saving.error, { until: () => !saving.error });
      if (!apiClient.reachable)
        when(
          () => apiClient.reachable || !isHere(),
          () => void (isHere() && this.markLessonComplete()),
        );
      return;
    }
    this.begunAt = this.currentLesson?.watch_seconds; // played here: read again, it does not start anew
    const next = this.nextUnlockedLesson(lesson.id);
    if (next) return this.startAutoNextCountdown(next);
    const isModuleDone = answer.module?.is_complete === true;
    const opensTomorrow = this.module?.lessons.some((each) => each.opens_tomorrow);
    this.endMessage = opensTomorrow ? 'tomorrow' : isModuleDone ? 'module_done' : '';
    this.player.leaveFullScreen();
    if (isModuleDone) vibrate();
  }

  /** The first one after this that is open and not done yet; none beyond a locked one. */
  nextUnlockedLesson(lessonId: number): TrainingLesson | undefined {
    const lessons = this.module?.lessons ?? [];
    const later = lessons.slice(lessons.findIndex(({ id }) => id === lessonId) + 1);
    const next = later.find((lesson) => !lesson.is_unlocked || !lesson.is_completed);
    return next?.is_unlocked ? next : undefined;
  }

  startAutoNextCountdown({ id }: TrainingLesson) {
    this.cancelAutoNext();
    this.countdown = 5;
    this.counting = setInterval(() => {
      if (this.isReading) return;
      if (this.countdown > 1) this.countdown--;
      else this.openLessonById(id);
    }, 1000);
  }

  cancelAutoNext() {
    clearInterval(this.counting);
    this.countdown = 0;
  }

  openLessonById(lessonId: number) {
    const lesson = this.module?.lessons.find(({ id }) => id === lessonId);
    if (!lesson || lessonId === this.lessonId) return;
    if (!lesson.is_unlocked)
      return showFloatingSnack(academyText(lesson.opens_tomorrow ? 'lesson_tomorrow' : 'lesson_locked'));
    void this.autosaveLessonPosition();
    this.cancelAutoNext();
    this.isReading = false;
    this.lessonId = lessonId;
    this.saving = new Saving();
    this.loadLessonMedia();
  }

  openFilmPage({ id, video_url }: TrainingLesson) {
    openLink(video_url);
    this.now = Date.now();
    if (this.openedSiteAt !== undefined) return;
    this.openedSiteAt = this.now;
    preferences.set(siteKey(), `${id} ${this.now}`);
  }

  /** What a lesson on another site still waits for before it can be marked as done. */
  get waitingLabel(): string {
    const { currentLesson: lesson, openedSiteAt } = this;
    if (!lesson || !isFilmPage(lesson.video_url) || !this.isSkipBlocked || this.isSound) return '';
    if (openedSiteAt === undefined) return lessonPlayerText('yt_first');
    const needed = Math.round(parseLessonDuration(lesson.duration) * 0.85);
    const left = needed - Math.floor((this.now - openedSiteAt) / 1000);
    return left < 1 ? '' : lessonPlayerText('yt_wait', { m: Math.ceil(left / 60) });
  }
}
