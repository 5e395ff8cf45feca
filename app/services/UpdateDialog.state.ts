import { makeAutoObservable } from 'mobx';
import { localHosts } from '../core/media';
import type { Page } from '../core/page';
import { downloadPackage, openPackage } from '../platform/packageInstaller';
import { updateText } from './appUpdate.texts';

export interface AppVersionInfo {
  version: string;
  build: number;
  minBuild: number;
  notes: string;
  /** The address of the package. */
  url: string;
  sizeBytes: number;
}

export class UpdateDialogState {
  /** From 0 to 1, once it is known. */
  progress: number | undefined = undefined;
  downloading = false;
  message = '';
  /** The package, once it is whole. */
  file: File | undefined = undefined;
  private readonly cancel = new AbortController();

  constructor(
    readonly page: Page,
    readonly offer: AppVersionInfo,
    readonly forced: boolean,
    readonly installedVersion: string,
  ) {
    makeAutoObservable<this, 'cancel'>(this, { page: false, cancel: false }, { autoBind: true });
    if (forced) page.beforeBack = () => true;
    page.onClose(() => this.cancel.abort());
  }

  async downloadAndInstallUpdate(): Promise<void> {
    const { url, version, build, sizeBytes } = this.offer;
    this.downloading = true;
    this.message = '';
    this.progress = undefined;
    try {
      const { protocol, hostname } = new URL(url);
      if (protocol !== 'https:' && !localHosts.includes(hostname)) throw new Error('Packages come over HTTPS only');
      this.file = await downloadPackage(
        { url, size: sizeBytes, fileName: `QuorvellaPro-${version.replace(/[^A-Za-z0-9.-]/g, '')}-b${build}.apk` },
        (part) => (this.progress = part),
        this.cancel.signal,
      );
      this.progress = 1;
    } catch (error) {
      this.progress = undefined;
      if (!this.page.shown) return;
      console.error('Update:', error);
      this.message = updateText('failed');
    } finally {
      this.downloading = false;
    }
    if (this.file) await this.openApkInstaller();
  }

  async openApkInstaller(): Promise<void> {
    if (!this.file || !this.page.shown) return;
    const result = await openPackage(this.file);
    if (result !== 'opened') this.message = updateText(result === 'saved' ? 'saved' : 'allow');
  }
}
