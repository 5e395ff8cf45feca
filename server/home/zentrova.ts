import { site } from '../core/http';
import { settings } from '../core/settings';
import { html, languageOf, sendPage } from '../core/sitePage';

const notThere = {
  am: ['Zentrova ገና አልተገናኘም', 'የስልጠናው ጣቢያ አድራሻ ገና አልተቀመጠም። ሊደርዎን ይጠይቁ።'],
  en: ['Zentrova is not connected yet', 'The address of the training site has not been set. Ask your leader.'],
  om: ['Zentrova hanga ammaatti hin qunnamne', 'Teessoon marsariitii leenjii hin galmoofne. Hogganaa kee gaafadhu.'],
  ti: ['Zentrova ገና ኣይተራኸበን', 'ኣድራሻ ናይቲ መርበብ ስልጠና ገና ኣይተቐመጠን። ንመራሒኹም ሕተቱ።'],
} as const;

/** The way from the app to the outside training platform. */
site((server) => {
  server.get('/zentrova', (request, reply) => {
    if (settings.zentrovaUrl) return reply.redirect(settings.zentrovaUrl);
    const language = languageOf(request);
    const [title, description] = notThere[language];
    const body = html`<main><h1>${title}</h1><p class="soft">${description}</p></main>`;
    return sendPage(request, reply, { language, title, description, body }, 404);
  });
});
