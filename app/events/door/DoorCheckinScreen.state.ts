import { reaction } from 'mobx';
import { ask } from '../../core/ask';
import { Loading, messageOf, Saving } from '../../core/loading';
import type { Page } from '../../core/page';
import { showFailure, showFloatingSnack } from '../../core/snack';
import { type CodeScanner, scanCodes } from '../../platform/codeScanner';
import { keepScreenAwake } from '../../platform/display';
import { onLifeCycle } from '../../platform/lifeCycle';
import { playClick, vibrate } from '../../platform/sounds';
import {
  type CheckinState,
  changeSessionState,
  type EventSession,
  type EventStats,
  eventClock,
  fetchCheckinState,
  isScanAccepted,
  parseScanResult,
  type ScanResult,
  scanTicketCode,
} from '../events';
import { doorText } from './DoorCheckinScreen.texts';
import { ScannedCodes } from './scannedCodes';

interface Props {
  /** The event whose tickets are let in; without it, those of every event that the member looks after. */
  eventId?: number;
  eventTitle?: string;
}

export class DoorCheckinState {
  mode: 'in' | 'out' = 'in';
  /** A code is with the server: others wait, or are shown again. */
  busy = false;
  /** Let in with this phone since the page opened. */
  countHere = 0;
  lastResult: ScanResult | undefined = undefined;
  /** Each result shows that it is a new one. */
  resultNumber = 0;
  lastStats: EventStats | undefined = undefined;
  checkinState: CheckinState | undefined = undefined;
  typed = '';
  camera: CodeScanner | undefined = undefined;
  cameraFailed = false;
  isLit = false;
  readonly changing = new Saving();
  private readonly refreshing: Loading;
  private readonly codes = new ScannedCodes();
  private resultTimer: ReturnType<typeof setTimeout> | undefined = undefined;
  private view: HTMLVideoElement | undefined = undefined;
  /** Counts how often a camera was asked for: one that comes late is not wanted any more. */
  private cameras = 0;

  constructor(readonly page: Page<Props>) {
    this.refreshing = new Loading(page);
  }

  start() {
    const timer = setInterval(this.refreshCheckinState, 60_000);
    const sleep = keepScreenAwake();
    // Phones take the camera from an app that is not in front; and nobody may be let in behind another page, unseen.
    const follow = (isSeen: boolean) => {
      if (!isSeen) return this.closeCamera();
      void this.openCamera();
      void this.refreshCheckinState(); // after lunch, or on the next day
    };
    const stopFollowing = onLifeCycle((state) => follow(state === 'resumed' && !this.page.covered));
    this.page.onClose(reaction(() => !this.page.covered, follow));
    this.page.onClose(() => {
      clearInterval(timer);
      clearTimeout(this.resultTimer);
      sleep();
      stopFollowing();
      this.closeCamera();
    });
    return this.refreshCheckinState();
  }

  async openCamera(view = this.view, wanted?: MediaTrackConstraints) {
    if (!view) return;
    this.view = view;
    this.closeCamera();
    const turn = this.cameras;
    this.cameraFailed = false;
    try {
      const camera = await scanCodes(view, this.onCodesSeen, wanted);
      if (turn !== this.cameras) camera.stop();
      else this.camera = camera;
    } catch {
      if (turn === this.cameras) this.cameraFailed = true;
    }
  }

  private closeCamera() {
    this.cameras++;
    this.camera?.stop();
    this.camera = undefined;
    this.isLit = false;
  }

  switchCamera() {
    void this.openCamera(undefined, this.camera?.other);
  }

  toggleTorch() {
    this.isLit = !this.isLit;
    this.camera?.light?.(this.isLit);
  }

  onCodesSeen(texts: string[]) {
    const code = this.codes.next(texts, performance.now());
    if (code) void this.onTicketScanned(code);
  }

  submitManualCode() {
    // It is read aloud and typed in groups.
    const code = this.typed.replace(/\s/g, '');
    if (!code || this.busy) return;
    this.typed = '';
    void this.onTicketScanned(code);
  }

  async onTicketScanned(code: string) {
    if (this.busy) return;
    this.busy = true;
    this.codes.sent(code, performance.now());
    try {
      const result = await scanTicketCode(code, this.page.props.eventId, this.mode);
      this.giveFeedback(result);
      this.lastResult = result;
      if (isScanAccepted(result)) this.countHere++;
      if (result.stats.tickets > 0) this.lastStats = result.stats;
      if (result.state) this.checkinState = result.state;
    } catch (error) {
      this.codes.failed(code);
      this.lastResult = parseScanResult({ result: 'error', message: `⚠️ ${messageOf(error)}` });
    } finally {
      this.busy = false;
    }
    const { message, holder_name } = this.lastResult;
    // Who has gone on meanwhile still has the guest before them.
    if (!this.page.shown || this.page.covered) showFloatingSnack(`${message} ${holder_name}`.trim());
    this.resultNumber++;
    clearTimeout(this.resultTimer);
    this.resultTimer = setTimeout(this.clearScanResult, 6000);
  }

  /** Felt and heard, for who looks at the queue and not at the phone. */
  private giveFeedback(result: ScanResult) {
    const isGood = isScanAccepted(result) || result.result === 'out';
    vibrate(isGood ? 40 : [120, 60, 120]);
    if (isGood) playClick();
  }

  clearScanResult() {
    this.lastResult = undefined;
  }

  async refreshCheckinState() {
    const { eventId } = this.page.props;
    if (eventId) await this.refreshing.run(() => fetchCheckinState(eventId), this.keepState);
  }

  private keepState(state: CheckinState) {
    this.checkinState = state;
  }

  /** The one that was ended by hand before its time: that can be taken back until then. */
  get endedEarly(): EventSession | undefined {
    return this.checkinState?.sessions.findLast(({ state, ends_at }) => state === 'closed' && ends_at > eventClock());
  }

  async resumeSession() {
    if (this.endedEarly) await this.changeSession(this.endedEarly, 'resume');
  }

  async confirmSessionChange(op: 'start' | 'end') {
    const session = this.checkinState?.current;
    if (!session) return;
    const wanted = await ask({
      title: doorText(`${op}_title`, { title: session.title }),
      text: doorText(`${op}_text`),
      no: doorText('no'),
      yes: doorText('yes'),
      kind: op === 'end' ? 'danger' : 'primary',
    });
    if (wanted) await this.changeSession(session, op);
  }

  private async changeSession(session: EventSession, op: 'start' | 'end' | 'resume') {
    const { eventId } = this.page.props;
    if (!eventId) return;
    const done = await this.changing.run(async () => this.keepState(await changeSessionState(eventId, session.id, op)));
    if (!done) showFailure(`${session.title}: ${this.changing.error}`);
  }
}
