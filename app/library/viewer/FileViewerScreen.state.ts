import { when } from 'mobx';
import type { FunctionComponent } from 'preact';
import { type ViewerKind, viewerKind } from '../../../common/fileExtensions';
import { ApiException } from '../../core/api';
import { showChoices } from '../../core/choices';
import { downloadStateFor } from '../../core/downloads';
import { Loading } from '../../core/loading';
import { loadPart } from '../../core/loadPart';
import { openWithOtherApp, openWithPhone, saveToPhone } from '../../core/openFileOrUrl';
import { Player } from '../../core/Player';
import type { Page } from '../../core/page';
import { openLink } from '../../platform/links';
import { speedText } from '../../ui/PlayerView';
import { type DocumentFile, documentsService, readDocumentFile } from '../documents/documents';
import {
  documentExtension,
  documentKind,
  documentSourceUrl,
  isExternalDocument,
  isSameHost,
  isYouTubeLink,
  takeLocalCopy,
  viewerFetchUrl,
} from '../documents/files';
import type { ContentProps } from './ContentProps';
import { viewerText as text } from './FileViewerScreen.texts';

type ContentView = FunctionComponent<ContentProps>;

/** What draws files that are read as a whole; each comes with its first use. */
const views: { [kind in ViewerKind]?: () => Promise<{ default: ContentView }> } = {
  pdf: () => import('./PdfPages'),
  text: () => import('./PlainText'),
  word: () => import('./WordPages'),
  table: () => import('./TableSheets'),
};
/** In megabytes: more of these would take all of a small phone's memory. */
const mostShown: { [kind in ViewerKind]?: number } = { word: 10, table: 5 };
const speeds = [0.5, 0.75, 1, 1.25, 1.5, 2];

export class FileViewerScreenState {
  static readonly replaced = ['file', 'content', 'View'] as const;
  file: DocumentFile;
  readonly loading: Loading;
  readonly player: Player;
  /** Where a picture is read from. */
  address = '';
  content: Blob | undefined = undefined;
  View: ContentView | undefined = undefined;
  /** It is here, and what draws it made nothing of it. */
  isUnreadable = false;

  /** Opened with a document of the library, or with any file that is on this phone. */
  constructor(readonly page: Page<{ file: DocumentFile } | { content: File }>) {
    const { props } = page;
    if ('file' in props) this.file = props.file;
    else {
      const { name, type, size } = props.content;
      this.file = readDocumentFile({ name, mime_type: type, bytes: size });
      this.content = props.content;
    }
    this.loading = new Loading(page);
    this.player = new Player({
      page,
      onFail: async () => (await this.renewTicket()) && this.loadFilePreview(),
    });
  }

  get kind(): ViewerKind | undefined {
    return viewerKind(documentExtension(this.file), documentKind(this.file));
  }
  /** A page of another site, or a film there that only the site itself plays. */
  get isPage(): boolean {
    return isExternalDocument(this.file) && (isYouTubeLink(this.file) || !this.kind);
  }
  /** How many megabytes would have been the most; nothing when it can be shown. */
  get tooLarge(): number | undefined {
    const most = this.kind && mostShown[this.kind];
    return most && this.file.bytes > most * 1024 * 1024 ? most : undefined;
  }
  /** How the file comes to the phone; nothing when it was here before. */
  get download(): ReturnType<typeof downloadStateFor> | undefined {
    return this.file.url ? downloadStateFor(documentSourceUrl(this.file)) : undefined;
  }

  async start(): Promise<void> {
    this.page.onClose(() => URL.revokeObjectURL(this.address));
    documentsService.countDocumentView(this.file.id);
    if (this.isPage) this.openPage();
    else await this.loadFilePreview();
  }
  openPage(): void {
    openLink(this.file.url);
  }

  async loadFilePreview(): Promise<void> {
    const { kind } = this;
    this.isUnreadable = false;
    if (!kind || this.tooLarge) return;
    const view = views[kind];
    if (view)
      await this.loading.run(
        () => this.readWhole(view),
        (read) => Object.assign(this, read),
      );
    else
      await this.loading.run(
        async () => this.content ?? (await this.download?.kept()),
        (copy) => this.show(kind, copy),
      );
  }

  private async readWhole(view: () => Promise<{ default: ContentView }>) {
    const [part, content] = await Promise.all([loadPart(view, () => {}), this.content ?? this.fetchContent()]);
    if (part) return { View: part.default, content };
    // What would draw it isn't on the phone yet, and the network is away.
    if (this.page.shown) await this.give(openWithPhone);
    this.page.close();
    return {};
  }
  private async fetchContent(): Promise<Blob> {
    const download = this.download as ReturnType<typeof downloadStateFor>;
    await when(() => download.status !== 'downloading'); // the list may have begun it
    const content = await download.fetch();
    if (!content) throw download.error ?? new ApiException(text('cancelled'));
    return content;
  }

  /** Pictures, films and sounds are read from where they are. */
  private show(kind: ViewerKind, copy: Blob | undefined): void {
    URL.revokeObjectURL(this.address);
    this.address = copy ? URL.createObjectURL(copy) : viewerFetchUrl(this.file);
    if (kind === 'image') return;
    const source = { address: this.address, isFilm: kind === 'video', title: this.file.name };
    this.player.open(source, this.player.position);
  }

  /** After hours on an open page the ticket has ended. True when there is another one. */
  private async renewTicket(): Promise<boolean> {
    const { id, ticket } = this.file;
    const file = isSameHost(this.file) ? await documentsService.fetchDocument(id) : undefined;
    if (!file || file.ticket === ticket || !this.page.shown) return false;
    this.file = file;
    return true;
  }
  async tryAgain(): Promise<void> {
    await this.renewTicket();
    await this.loadFilePreview();
  }
  fail(error: unknown): void {
    console.error(error);
    this.isUnreadable = true;
  }

  async chooseSpeed(): Promise<void> {
    const choices = speeds.map((speed) => ({ key: String(speed), label: speedText(speed) }));
    const chosen = await showChoices(text('speed'), choices, String(this.player.speed));
    if (chosen) this.player.setSpeed(Number(chosen));
  }

  openWithOtherApp(): Promise<void> {
    return this.give(openWithOtherApp);
  }
  saveDocumentToDevice(): Promise<void> {
    return this.give(saveToPhone);
  }
  private async give(use: (content: File) => unknown): Promise<void> {
    const { props } = this.page;
    await ('file' in props ? takeLocalCopy(this.file, use) : use(props.content));
  }
}
