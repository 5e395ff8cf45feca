import { makeAutoObservable, observableRef, reaction } from 'mobx';
import { fillScreen } from '../platform/display';
import { onLifeCycle } from '../platform/lifeCycle';
import { openSource } from '../platform/mediaSource';
import { showNowPlaying } from '../platform/nowPlaying';
import { restInCalls } from '../platform/phoneCall';
import { apiClient } from './client';
import type { Page } from './page';

interface Source {
  address: string;
  isFilm?: boolean;
  /** With a title it can be seen and steered on the phone's lock screen. */
  title?: string;
  artist?: string;
  /** Also stands in a film's place until its first picture is there. */
  picture?: string;
  /** The same without pictures, for a film that goes on while the screen is off. */
  sound?: string;
  /** It begins again at its end, and rests while nobody looks. */
  loops?: boolean;
}

interface Options {
  /**
   * The page that plays it: when the page closes, the player ends, and its back button first leaves the full screen.
   */
  page?: Page<any, any>;
  /** While this returns true, nobody can skip beyond what they have watched. */
  isSkipBlocked?: () => boolean;
  onEnd?: () => unknown;
  onFail?: () => unknown;
}

const followed = 'loadedmetadata durationchange timeupdate progress seeking seeked play playing pause waiting canplay';

/** One film or sound from the network: what its controls show, and what they do. All times are in seconds. */
export class Player {
  /** Its first picture or tone is there. */
  ready = false;
  failed = false;
  playing = false;
  /** It wants to play, and waits for the network. */
  buffering = false;
  position = 0;
  /** 0 as long as it is not known. */
  duration = 0;
  /** Up to where it has been fetched. */
  buffered = 0;
  /** The furthest point that was reached by playing, not by a leap. */
  watched = 0;
  speed = 1;
  muted = false;
  /** A film's width by its height. */
  shape = 16 / 9;
  isFullScreen = false;
  /** The film's element, for `FilmView` to show. */
  film: HTMLVideoElement | undefined = undefined;
  private source: Source | undefined = undefined;
  /** What is heard: the film itself, or its sound while the screen is off. */
  private media: HTMLMediaElement | undefined = undefined;
  /** The member wants it to play, even if the phone has paused it because its screen went dark. */
  private isWanted = false;
  private releases: (() => void)[] = [];
  private leaveScreen = () => {};

  constructor(private readonly options: Options = {}) {
    type Plain = 'options' | 'source' | 'media' | 'isWanted' | 'releases' | 'leaveScreen';
    makeAutoObservable<this, Plain>(
      this,
      {
        film: observableRef,
        options: false,
        source: false,
        media: false,
        isWanted: false,
        releases: false,
        leaveScreen: false,
      },
      { autoBind: true },
    );
    const { page } = options;
    if (!page) return;
    page.onClose(() => {
      this.leaveFullScreen();
      this.close();
    });
    page.beforeBack = () => {
      const wasFullScreen = this.isFullScreen;
      this.leaveFullScreen();
      return wasFullScreen;
    };
  }

  get isSkipBlocked(): boolean {
    return this.options.isSkipBlocked?.() ?? false;
  }

  get speeds(): readonly number[] {
    return this.isSkipBlocked ? [1, 1.25] : [1, 1.25, 1.5, 2];
  }

  /** Plays from a moment on; from the beginning when it is shorter than that. `watched`: what was reached before. */
  open(source: Source, from = 0, watched = from): void {
    this.close();
    this.source = source;
    this.position = from;
    this.watched = watched;
    const { isFilm, title, artist, picture, address } = source;
    const media = document.createElement(isFilm ? 'video' : 'audio');
    if (media instanceof HTMLVideoElement) {
      media.playsInline = true;
      if (picture) media.poster = picture;
      this.film = media;
      this.releases.push(onLifeCycle(this.followScreen));
    }
    const goOn = (isBack: boolean) => isBack && this.failed && this.isWanted && this.again();
    this.releases.push(reaction(() => apiClient.reachable, goOn));
    if (title) this.releases.push(showNowPlaying({ title, artist, picture }, this));
    this.begin(media, address, from);
    if (document.hidden) this.followScreen('paused');
  }

  /** After a failure: from where it was. */
  again(): void {
    const { source, position, watched } = this;
    if (source) this.open(source, position, watched);
  }

  /** Stops and lets go of everything; speed and silence stay for the next one. */
  close(): void {
    this.isWanted = false;
    this.media?.pause();
    this.media = undefined;
    this.film = undefined;
    this.source = undefined;
    for (const release of this.releases.splice(0)) release();
    this.ready = false;
    this.failed = false;
    this.playing = false;
    this.buffering = false;
    this.position = 0;
    this.duration = 0;
    this.buffered = 0;
    this.shape = 16 / 9;
  }

  private begin(media: HTMLMediaElement, address: string, from: number) {
    this.media = media;
    const on = (event: string, run: () => void) => media.addEventListener(event, () => media === this.media && run());
    on('loadedmetadata', () => {
      if (from > 0 && from < media.duration) media.currentTime = from;
    });
    for (const event of followed.split(' ')) on(event, this.follow);
    on('pause', () => {
      // Paused by something else than a dark screen: headphones that were pulled out, say.
      if (!document.hidden && !this.failed) this.isWanted = false;
    });
    on('ended', () => {
      if (!this.follow()) return;
      this.isWanted = false;
      this.options.onEnd?.();
    });
    on('error', () => {
      this.playing = false;
      this.buffering = false;
      if (this.film && media !== this.film) return; // only its sound for the dark screen has failed
      this.failed = true;
      this.options.onFail?.();
    });
    media.autoplay = true;
    media.loop = this.source?.loops ?? false;
    media.muted = this.muted;
    const [goOn, closeSource] = [restInCalls(media), openSource(media, address)];
    this.releases.push(() => {
      goOn();
      closeSource();
    });
    media.defaultPlaybackRate = this.speed;
    media.playbackRate = this.speed;
    this.play();
  }

  /**
   * Reads the element's state into the fields above. False when the member had skipped too far ahead, and was taken
   * back.
   */
  private follow(): boolean {
    const { media } = this;
    if (!media?.readyState) return true;
    const { played, buffered, duration } = media;
    // The browser tells seldom where it is, but it remembers all parts that were played.
    for (let part = 0; part < played.length; part++)
      if (played.start(part) < this.watched + 3) this.watched = Math.max(this.watched, played.end(part));
    const isTooFar = this.isSkipBlocked && media.currentTime > this.watched + 3;
    if (isTooFar) media.currentTime = this.watched;
    this.ready ||= media.readyState > 1;
    this.playing = !media.paused;
    this.buffering = !media.paused && media.readyState < 3;
    this.position = media.currentTime;
    this.duration = Number.isFinite(duration) ? duration : 0;
    this.buffered = buffered.length ? buffered.end(buffered.length - 1) : 0;
    if (media instanceof HTMLVideoElement && media.videoHeight) this.shape = media.videoWidth / media.videoHeight;
    return !isTooFar;
  }

  /** Phones rest a film when their screen goes dark. Its sound then goes on alone until somebody looks again. */
  private followScreen(state: 'resumed' | 'paused') {
    const { film, media, source } = this;
    if (!film || !source) return;
    if (state === 'resumed') {
      if (media !== film) {
        this.media = film;
        this.releases.pop()?.(); // the sound, which came last
        film.currentTime = this.position;
      }
      if (this.isWanted) this.play();
      return;
    }
    if (source.loops) return film.pause();
    setTimeout(() => {
      if (this.media === film && this.isWanted && film.paused && document.hidden)
        this.begin(document.createElement('audio'), source.sound || source.address, this.position);
    }, 300);
  }

  play(): void {
    this.isWanted = true;
    // Refused before a member's first tap on the page: then it rests, and its button says so.
    this.media?.play().catch(() => {});
  }

  pause(): void {
    this.isWanted = false;
    this.media?.pause();
  }

  togglePlayPause(): void {
    if (this.playing) this.pause();
    else this.play();
  }

  seek(seconds: number): void {
    const { media } = this;
    if (!media) return;
    const most = this.isSkipBlocked ? this.watched : this.duration || Number.POSITIVE_INFINITY;
    media.currentTime = Math.max(0, Math.min(seconds, most));
  }

  seekBy(seconds: number): void {
    this.seek(this.position + seconds);
  }

  setSpeed(speed: number): void {
    this.speed = speed;
    if (this.media) this.media.playbackRate = speed;
  }

  toggleSound(): void {
    this.muted = !this.muted;
    if (this.media) this.media.muted = this.muted;
  }

  cyclePlaybackSpeed(): void {
    const { speeds } = this;
    this.setSpeed(speeds[(speeds.indexOf(this.speed) + 1) % speeds.length] as number);
  }

  enterFullScreen(): void {
    this.isFullScreen = true;
    this.leaveScreen = fillScreen(this.shape >= 1, this.leaveFullScreen);
  }

  leaveFullScreen(): void {
    if (!this.isFullScreen) return;
    this.isFullScreen = false;
    this.leaveScreen();
  }
}
