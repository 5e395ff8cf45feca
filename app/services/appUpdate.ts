import { makeAutoObservable } from 'mobx';
import { isObject, toText } from '../../common/json';
import { serverRootUrl } from '../core/api';
import { loadPart } from '../core/loadPart';
import { navigator } from '../core/navigator';
import { showFloatingSnack } from '../core/snack';
import { readAppInfo } from '../platform/appInfo';
import { onLifeCycle } from '../platform/lifeCycle';
import { forgetPackages, installsPackages } from '../platform/packageInstaller';
import { preferences } from '../platform/preferences';
import type { AppVersionInfo } from './UpdateDialog.state';

const hour = 3_600_000;

/** A whole number, also as text; anything else is 0. */
const toBuild = (value: unknown) => (/^[-+]?\d+$/.test(String(value)) ? Number(value) : 0);

/** Nothing when the server doesn't say. */
async function fetchVersionInfo(): Promise<AppVersionInfo | undefined> {
  try {
    const signal = AbortSignal.timeout(12_000);
    const answer = await (await fetch(`${serverRootUrl()}/app/version.php`, { cache: 'no-store', signal })).json();
    if (!isObject(answer) || answer.success !== true) return undefined;
    return {
      version: toText(answer.version),
      build: toBuild(answer.build),
      minBuild: toBuild(answer.min_build),
      notes: toText(answer.notes),
      url: toText(answer.url),
      sizeBytes: toBuild(answer.size),
    };
  } catch {
    return undefined;
  }
}

/** The app is not installed from a store, so it asks the server for newer packages itself. */
class AppUpdateChecker {
  installedBuild = 0;
  installedVersion = '';
  private lastCheckAt = 0;
  private dialogShowing = false;

  constructor() {
    makeAutoObservable(this);
  }

  start() {
    forgetPackages().catch(() => {});
    setTimeout(() => void this.checkForUpdate(), 4000);
    onLifeCycle((state) => {
      if (state === 'resumed' && Date.now() - this.lastCheckAt >= 6 * hour) void this.checkForUpdate();
    });
  }

  /** `manual` is a member who asks: that one also hears that there is nothing new. */
  async checkForUpdate(manual = false): Promise<void> {
    if (this.dialogShowing) return;
    this.lastCheckAt = Date.now();
    const installed = await readAppInfo().catch(() => undefined);
    if (!installed) return;
    this.installedBuild = installed.build;
    this.installedVersion = installed.version;
    const offer = await fetchVersionInfo();
    if (!offer || this.dialogShowing) return;
    if (installed.build >= offer.build || !offer.url) {
      if (!manual) return;
      const { updateText } = await import('./appUpdate.texts');
      return showFloatingSnack(`${updateText('latest')} (v${installed.version} · ${installed.build})`);
    }
    const forced = installsPackages && installed.build < offer.minBuild;
    const postponed = `upd_later_${offer.build}`;
    // An offer that was put off rests for a day, and none covers an open dialog: the next start brings it.
    const isBusy = Date.now() - preferences.number(postponed) < 24 * hour || navigator.layers.at(-1)?.kind !== 'page';
    if (!forced && !manual && isBusy) return;
    this.dialogShowing = true;
    try {
      const view = await loadPart(() => import('./UpdateDialog'));
      if (!view) return;
      await view.showUpdateDialog(offer, forced, installed.version);
    } finally {
      this.dialogShowing = false;
    }
    if (forced) setTimeout(() => void this.checkForUpdate(), 2000);
    else preferences.set(postponed, Date.now());
  }
}

export const appUpdateChecker = new AppUpdateChecker();
