import { createHash } from 'node:crypto';
import type { Plugin, Rolldown } from 'vite';

const virtual = 'virtual:start-files';
/** For the worker, which is built after the app. */
let startFiles: string[] = [];
let encoderFiles: string[] = [];
let build = '';

/** The built files that a module needs before it runs: itself, all that it imports, and their styles. */
function filesOf(bundle: Rolldown.OutputBundle, module: string): string[] {
  const chunks = Object.values(bundle).filter((file) => file.type === 'chunk');
  const files = new Set<string>();
  const add = (chunk: Rolldown.OutputChunk | undefined) => {
    if (!chunk || files.has(chunk.fileName)) return;
    files.add(chunk.fileName);
    for (const css of chunk.viteMetadata?.importedCss ?? []) files.add(css);
    for (const name of chunk.imports) add(chunks.find((other) => other.fileName === name));
  };
  const start = chunks.find((chunk) => chunk.moduleIds.some((id) => id.endsWith(`/${module}`)));
  if (!start) throw new Error(`The build has no ${module}`);
  add(start);
  return [...files].map((file) => `/${file}`);
}

/**
 * The page asks for the home's files beside the app's own scripts, and not after them; the worker keeps what the app
 * needs to open.
 */
export const startFilesPlugin: Plugin = {
  name: 'start-files',
  sharedDuringBuild: true,
  transformIndexHtml: {
    order: 'post',
    handler(html, { bundle }) {
      if (!bundle) return html;
      const main = filesOf(bundle, 'main.tsx');
      if (filesOf(bundle, 'services/start.ts').some((file) => file.includes('/forms-')))
        throw new Error('What runs beside every page would fetch the forms: see the groups in vite.config.ts');
      const home = filesOf(bundle, 'home/HomeScreen.tsx').filter((file) => !main.includes(file));
      // Tickets are shown at doors where no network may be left.
      const later = [
        'services/start.ts',
        'events/screens.ts',
        'events/mine/MyTicketsScreen.tsx',
        'events/mine/TicketPage.tsx',
        // What is written, photographed or spoken without a network waits on the phone.
        'messenger/screens.ts',
        'messenger/ChatListScreen.tsx',
        'messenger/chatSheets.tsx',
        'messenger/conversation/ChatRoomScreen.tsx',
        'messenger/composer/AttachSheet.tsx',
        'messenger/composer/EmojiPanel.tsx',
        'messenger/conversation/messageActions.tsx',
        'platform/recorder.ts',
        // Whoever sits with a prospect writes down what was said.
        'prospects/list/ProspectsScreen.tsx',
        'prospects/list/sheets.ts',
        'prospects/detail/ProspectDetailScreen.tsx',
        'prospects/form/ProspectFormScreen.tsx',
        'prospects/ContactSheets.tsx',
        // What was sent lies on the phone, and opens there.
        'library/viewer/FileViewerScreen.tsx',
        'library/viewer/PlainText.tsx',
        'home/screens.ts',
        'home/sheets.ts',
        'home/fetchAhead.ts',
        // These are small, and each part of several screens, which would queue for them.
        'academy/JourneyScreen.tsx',
        'account/ProfilePhoto.tsx',
        'account/AgreementSheet.tsx',
        'common/account/accountRules.ts',
        'common/account/portfolio.ts',
        'common/account/profile.ts',
        'library/books/BookCover.tsx',
        'library/books/books.texts.ts',
        'library/documents/files.ts',
        'network/members/MemberCard.tsx',
        'network/trainees/ReportDay.tsx',
        'outreach/social/usage.ts',
        'prospects/NoteSheet.tsx',
        'prospects/OutcomeSheet.tsx',
        'prospects/labels.ts',
        'ui/Line.tsx',
      ];
      startFiles = [...new Set([...main, ...home, ...later.flatMap((module) => filesOf(bundle, module))])];
      encoderFiles = filesOf(bundle, 'mediabunny-aac-encoder.mjs').filter((file) => !startFiles.includes(file));
      // The splash stands before the styles and scripts, so that it is drawn without them.
      const late = [...html.matchAll(/\s*<(link rel="stylesheet"|script type="module").*?>(<\/script>)?/g)].map(
        ([tag]) => tag,
      );
      const page = late
        .reduce((text, tag) => text.replace(tag, ''), html)
        .replace('homeFiles = []', `homeFiles = ${JSON.stringify(home)}`)
        .replace('</body>', `${late.join('')}\n  </body>`);
      build = createHash('sha256').update(page).digest('hex').slice(0, 12);
      return page;
    },
  },
  resolveId: (id) => (id === virtual ? `\0${virtual}` : undefined),
  load: (id) =>
    id === `\0${virtual}`
      ? `export const build = '${build}', startFiles = ${JSON.stringify(startFiles)}, encoderFiles = ${JSON.stringify(encoderFiles)}`
      : undefined,
};
