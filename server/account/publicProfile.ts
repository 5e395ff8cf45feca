import { wordsOfRole } from '../../app/core/roles';
import type { Connection, Row } from '../core/database';
import { today } from '../core/days';
import { type Language, site } from '../core/http';
import { memberOfLink } from '../core/members';
import { type Html, html, languageOf, sendBrokenLink, sendPage } from '../core/sitePage';
import { sql } from '../core/sql';
import { face } from './publicPages';

/** Whose page is shown, and in which language. */
export interface ProfilePage {
  db: Connection;
  member: Row;
  language: Language;
}
/** `<section id="coaching"><h2>…</h2>…</section>`, or nothing where the member has nothing to show. */
type Section = (page: ProfilePage) => Promise<Html | undefined>;
const added = new Map<string, Section>();

/** Puts a section of another feature on the page. Members who hide it by this name are not even asked for it. */
export const profileSection = (name: string, section: Section): unknown => added.set(name, section);

site((server, database) => {
  server.get<{ Params: { handle: string } }>('/u/:handle', async (request, reply) => {
    const language = languageOf(request);
    const member = await memberOfLink(database, request.params.handle);
    if (member?.status !== 'active') return sendBrokenLink(request, reply);
    await database.rows(sql`
      insert into profile_views (member_id, day, views) values (${member.id}, ${today}, 1)
      on conflict (member_id, day) do update set views = profile_views.views + 1`);
    const profile = await database.row(sql`select hidden_sections from public_profiles where member_id = ${member.id}`);
    const sections: (Html | undefined)[] = [];
    for (const [name, section] of added)
      if (!profile?.hidden_sections.includes(name)) sections.push(await section({ db: database, member, language }));
    const role = wordsOfRole(member.role)[language];
    return sendPage(request, reply, {
      language,
      title: member.full_name,
      description: role,
      picture: member.profile_photo,
      body: html`<main>
${face(member)}
<h1>${member.full_name}</h1>
<p class="chip">${role}</p>
${member.city && html`<p class="soft">📍 ${member.city}</p>`}
${sections}
</main>`,
    });
  });
});
