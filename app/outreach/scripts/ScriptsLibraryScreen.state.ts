/*
 * Keeps the script library: its folders and scripts, the filter and search, and what was typed for
 * the recipient and the blanks. A script becomes a message in filled, first with the recipient's
 * data and then with the typed blanks; missingIn tells what is still open. sendFromList sends a
 * finished message at once and opens the others, while send asks before letting an unfinished one
 * out. Saving and deleting both end in fetchSalesScripts, which replaces the lists.
 */
import { type Json, toObjects } from '../../../common/json';
import { textIncludes } from '../../../common/letters';
import type { SalesScript, SalesScriptFolder } from '../../../common/outreach/script';
import { whatsAppLink } from '../../../common/phones';
import { apiPost } from '../../core/api';
import { ask } from '../../core/ask';
import { Form } from '../../core/Form';
import { readAgain } from '../../core/lastAnswers';
import { Loading, messageOf } from '../../core/loading';
import type { Page } from '../../core/page';
import { onSeenAgain } from '../../core/seenAgain';
import { share } from '../../core/share';
import { showFailure, showFloatingSnack } from '../../core/snack';
import { unlessGone } from '../../core/unlessGone';
import { openLink } from '../../platform/links';
import { copyText } from '../../platform/sharing';
import { vibrate } from '../../platform/sounds';
import {
  blank,
  fillScriptPlaceholders,
  namePlace,
  pair,
  type Recipient,
  readSalesScript,
  readSalesScriptFolder,
  type ScriptChannel,
} from './scripts';
import { scriptsText as text } from './scripts.texts';
import { showScriptEditor, showScriptSheet } from './sheets';

const endpoint = '/v1/library/scripts.php';

/** "f" and a folder's id stands for what is in it. */
export type ScriptFilter = 'all' | 'popular' | 'mine' | `f${number}`;

export class ScriptsLibraryState {
  folders: SalesScriptFolder[] = [];
  scripts: SalesScript[] = [];
  /** The member may share a script with the whole team. */
  canGlobal = false;
  readonly loading: Loading;
  searchText = '';
  filter: ScriptFilter = 'all';
  /**
   * The very object from the page's props, not a copy, so a change to it is seen by whoever else
   * holds it.
   */
  readonly recipient: Recipient;
  /** What was typed for each blank; the next message may be about the same day and place. */
  readonly blanks: Record<string, string> = {};

  constructor(readonly page: Page<{ recipient: Recipient }>) {
    this.loading = new Loading(page);
    this.recipient = page.props.recipient;
  }

  start() {
    onSeenAgain(this.page, this.fetchSalesScripts);
    return this.fetchSalesScripts();
  }

  fetchSalesScripts() {
    return readAgain(this.loading, endpoint, ({ folders, scripts, can_global }) => {
      this.folders = toObjects(folders).map(readSalesScriptFolder);
      this.scripts = toObjects(scripts).map(readSalesScript);
      this.canGlobal = can_global === true;
      const { filter } = this;
      // A filter whose pill is gone would leave an empty list: 'f12' after folder 12 was deleted,
      // or 'mine' without an own script. This has to come after the lists are set, because hasOwn
      // and chosenFolder read them.
      if (filter === 'mine' ? !this.hasOwn : filter.startsWith('f') && !this.chosenFolder) this.filter = 'all';
    });
  }

  folderOf({ folder_id }: Pick<SalesScript, 'folder_id'>): SalesScriptFolder | undefined {
    return this.folders.find(({ id }) => id === folder_id);
  }

  get chosenFolder(): SalesScriptFolder | undefined {
    return this.folders.find(({ id }) => this.filter === `f${id}`);
  }

  get hasOwn(): boolean {
    return this.scripts.some((script) => script.is_mine);
  }

  get visibleScripts(): SalesScript[] {
    const { filter } = this;
    // Anything that starts with "f" is taken for a folder, so another fixed filter must not begin
    // with that letter. The line break keeps a search from matching across the end of the title
    // and the start of the content.
    const found = this.scripts.filter(
      ({ is_mine, folder_id, title, content }) =>
        (filter !== 'mine' || is_mine) &&
        (!filter.startsWith('f') || filter === `f${folder_id}`) &&
        textIncludes(`${title}\n${content}`, this.searchText),
    );
    if (filter !== 'popular') return found;
    // Scripts never used are left out even when fewer than 30 remain. The sort works on a new
    // array, so this.scripts keeps its order.
    return found
      .filter(({ use_count }) => use_count > 0)
      .sort((one, other) => other.use_count - one.use_count)
      .slice(0, 30);
  }

  blanksIn({ content }: SalesScript): string[] {
    // match gives null when there is no blank, and a Set made from null is empty. A blank that
    // stands twice in the script is listed once.
    return [...new Set(fillScriptPlaceholders(content, this.recipient).match(blank))];
  }

  filled({ content }: SalesScript): string {
    const text = fillScriptPlaceholders(content, this.recipient);
    // The key is the blank exactly as written in the script. If nothing or only spaces were typed,
    // it stays in the text as it is.
    return text.replace(blank, (place) => this.blanks[place]?.trim() || place);
  }

  /** What would go out as it stands in the script. */
  private missingIn(script: SalesScript): string[] {
    const blanks = this.blanksIn(script).filter((place) => !this.blanks[place]?.trim());
    return [...new Set([...(this.filled(script).match(namePlace) ?? []), ...blanks])];
  }

  /** From the list, where what is missing can't be seen: it is asked for first. */
  async sendFromList(script: SalesScript, channel: ScriptChannel) {
    // search gives -1 when nothing matches `pair`. Such a match also opens the script first,
    // although missingIn does not list it.
    const isFinished = !this.missingIn(script).length && this.filled(script).search(pair) < 0;
    await (isFinished ? this.send(script, channel) : this.openScript(script));
  }

  private recordScriptUse(script: SalesScript) {
    // Raised here at once, so the card and the popular list follow without another reading. A
    // failed request is ignored, as the message matters more than its count.
    script.use_count++;
    apiPost(endpoint, { action: 'use', id: script.id }, { background: true }).catch(() => {});
  }

  async send(script: SalesScript, channel: ScriptChannel) {
    const missing = this.missingIn(script).join(' · ');
    const question = { title: text('unfinished'), text: missing, no: text('fill_in'), yes: text('send_so') };
    if (missing && !(await ask({ ...question, kind: 'primary' }))) return;
    const filled = this.filled(script);
    if (channel === 'copy') {
      // Returns before the use is recorded: a text that could not be copied does not count.
      // Sharing is counted before the share dialog opens, so also when it is then closed.
      if (!(await copyText(filled))) return showFloatingSnack(text('not_copied'));
      vibrate(10);
      showFloatingSnack(text('copied'));
    }
    this.recordScriptUse(script);
    if (channel === 'whatsapp') openLink(whatsAppLink('', filled));
    // Without the encoding, an & or # in the message would cut it short.
    if (channel === 'telegram') openLink(`https://t.me/share/url?url=%20&text=${encodeURIComponent(filled)}`);
    if (channel === 'share') await share(filled);
  }

  async openScript(script: SalesScript) {
    const chosen = await showScriptSheet(this, script);
    if (chosen === 'edit') await this.editScript(script);
    if (chosen === 'delete') await this.deleteScript(script);
  }

  /** Without a script it is a new one. */
  async editScript(script?: SalesScript) {
    // A new script starts in the folder being looked at, or in none. An existing one whose folder
    // is no longer listed gets null too.
    const folder = script ? this.folderOf(script) : this.chosenFolder;
    const first = {
      title: script?.title ?? '',
      content: script?.content ?? `${text('greeting')}\n\n`,
      folder_id: folder?.id ?? null,
      is_global: script?.is_global ?? false,
    };
    const form = new Form(script ? `script_${script.id}` : 'script', first);
    const post = (fields: Json) => apiPost(endpoint, { action: 'save', ...fields });
    const save = () => form.save(script?.id, post);
    if (!(await showScriptEditor(this, text(script ? 'edit' : 'new'), form, save))) return;
    await this.fetchSalesScripts();
    // Shows the saved script whatever was filtered or searched before. It is set after the
    // reading, which can itself put the filter back to 'all'.
    this.filter = 'mine';
    this.searchText = '';
  }

  private async deleteScript({ id, title }: SalesScript) {
    if (!(await ask({ title: text('confirm_del'), text: title, no: text('keep'), yes: text('delete') }))) return;
    try {
      await unlessGone(apiPost(endpoint, { action: 'delete', id }));
    } catch (error) {
      showFailure(messageOf(error));
    }
    // Read again after a failure as well, so the list shows what the server has.
    await this.fetchSalesScripts();
  }
}
