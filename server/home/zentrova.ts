/*
 * Sends whoever opens /zentrova on to the address in the settings, or answers 404 with a note in
 * four languages when none is set.
 */
import { site } from '../core/http';
import { settings } from '../core/settings';
import { sendNote } from '../core/sitePage';

const notThere = {
  am: 'Zentrova ገና አልተገናኘም',
  en: 'Zentrova is not connected yet',
  om: 'Zentrova ammallee walitti hin hidhamne',
  ti: 'Zentrova ገና ኣይተራኸበን',
};
const why = {
  am: 'የስልጠናው ጣቢያ አድራሻ ገና አልተቀመጠም። ሊደርዎን ይጠይቁ።',
  en: 'The address of the training site has not been set. Ask your leader.',
  om: 'Teessoon marsariitii leenjii hin galmoofne. Hogganaa kee gaafadhu.',
  ti: 'ኣድራሻ ናይቲ መርበብ ስልጠና ገና ኣይተቐመጠን። ንመራሒኹም ሕተቱ።',
};

/** The way from the app to the outside training platform. */
site((server) => {
  // The setting is read at each request; an empty address counts as none.
  server.get('/zentrova', (request, reply) =>
    settings.zentrovaUrl ? reply.redirect(settings.zentrovaUrl) : sendNote(request, reply, 404, notThere, why),
  );
});
