import type { Locator, Page } from 'playwright-core';
import { describe, expect, test } from 'vitest';
import { type Language, languages } from '../common/words';
import { type App, type Place, takeApp } from './anyScreen';
import { openApp, signIn } from './browser';

/** Words that are broken inside, on what lies on top. */
function brokenWords(): string[] {
  const top = [...document.querySelectorAll('main:not([inert]), dialog[open]')].at(-1) as Element;
  const found: string[] = [];
  const texts = document.createTreeWalker(top, NodeFilter.SHOW_TEXT);
  const range = document.createRange();
  while (texts.nextNode()) {
    const node = texts.currentNode as Text;
    // Words may break at a soft hyphen, and addresses anywhere.
    for (const word of node.data.matchAll(/\u00ad?[\p{L}\p{N}']+/gu)) {
      range.setStart(node, word.index);
      range.setEnd(node, word.index + word[0].length);
      const [first, ...rest] = [...range.getClientRects()].filter((part) => part.width > 0.5);
      if (
        rest.some((part) => part.top > (first as DOMRect).bottom - 4) &&
        !/^\u00ad|[@/][^\s\d]/.test(word[0] + node.data)
      )
        found.push(`broken: ${word[0]}`);
    }
  }
  return found;
}

/** What is hard to press on the page in front: buttons beside the screen, small or covered ones. */
function hardToPress(): string[] {
  const page = [...document.querySelectorAll('main')].findLast((each) => !each.inert) as HTMLElement;
  const found: string[] = [];
  for (const button of page.querySelectorAll('button')) {
    if (!button.checkVisibility({ visibilityProperty: true })) continue;
    button.scrollIntoView({ block: 'center', inline: 'center', behavior: 'instant' });
    const { left, right, top, bottom } = button.getBoundingClientRect();
    const name = button.textContent || button.ariaLabel;
    if (left < -1 || right > innerWidth + 1) found.push(`beside the screen: ${name}`);
    // What a thumb presses may be larger than what is drawn; a month's days have the least room.
    const isHit = (across: number, down: number) =>
      button.contains(document.elementFromPoint((left + right) / 2 + across, (top + bottom) / 2 + down));
    const isLarge = isHit(-16, 0) && isHit(16, 0) && isHit(0, -16) && isHit(0, 16);
    if (!isLarge && getComputedStyle(button).pointerEvents !== 'none') found.push(`small or covered: ${name}`);
  }
  return found;
}

test('on the narrowest phones, in the language with the longest words, each place of the menu can be read and pressed', async () => {
  const { page } = await openApp(undefined, {
    viewport: { width: 320, height: 640 },
    reducedMotion: 'reduce',
  });
  await page.getByRole('button', { name: 'OM', exact: true }).click();
  await signIn(page, 'leader');
  const found: Record<string, string[]> = {};
  const look = async (place: string) => {
    await page.locator('main:not([inert]) [class*=waiting] [role=progressbar]').first().waitFor({ state: 'hidden' });
    const here = [...(await page.evaluate(brokenWords)), ...(await page.evaluate(hardToPress))];
    if (here.length) found[place] = here;
  };
  await look('home');
  const openMenu = () => page.getByRole('button', { name: 'Menuu' }).click();
  await openMenu();
  // All but the home itself and what opens outside the app.
  const labels = page.locator('dialog nav button:not(:has(svg + span + svg)) svg + span');
  await labels.first().waitFor();
  const places = await labels.allInnerTexts();
  await page.goBack();
  for (const place of places.slice(1)) {
    await openMenu();
    await page.locator('dialog nav').getByText(place, { exact: true }).click();
    await page.locator('main').nth(1).waitFor();
    await look(place);
    await page.goBack();
    await page.locator('main').nth(1).waitFor({ state: 'detached' });
  }

  // From the legs' report down to a member.
  const front = page.locator('main').last();
  const openNext = async (button: Locator) => {
    const pages = await page.locator('main').count();
    await button.first().click();
    await page.locator('main').nth(pages).waitFor();
  };
  await openNext(page.getByRole('button', { name: 'GABAASA', exact: true }));
  await front.locator('article header').first().waitFor();
  await look('four legs');
  await openNext(front.locator('article:has(header) > button'));
  for (const tab of [2, 1, 0]) {
    await front.getByRole('tab').nth(tab).click();
    await look(`leg, part ${tab}`);
  }
  await openNext(front.locator('article button:has(b)'));
  // All but the team, which is listed as the leg's members are.
  for (const tab of [0, 2, 3]) {
    await front.getByRole('tab').nth(tab).click();
    await look(`member, part ${tab}`);
  }

  // What the own public page shows, and the forms for it.
  await page.goBack();
  await page.goBack();
  await page.goBack();
  await openMenu();
  await openNext(page.locator('dialog nav').getByText('Profile Hub'));
  for (const tab of [1, 2]) {
    await front.getByRole('tab').nth(tab).click();
    await look(`hub, part ${tab}`);
  }
  await openNext(front.getByRole('button', { name: 'Ragaa galchi' }));
  await look('new testimonial');
  await page.goBack();
  await front.getByRole('tab').nth(1).click();
  await openNext(front.locator('li button:has(b)'));
  await look('a work');
  expect(found).toEqual({});
});

/** Text that is cut, leaves its box or the screen, or lies over other text, on what lies on top. */
function crowdedTexts(): string[] {
  const top = [...document.querySelectorAll('main:not([inert]), dialog[open]')].at(-1) as Element;
  const found = new Set<string>();
  const lines: { text: string; place: DOMRect; scroller: Element | undefined }[] = [];
  const texts = document.createTreeWalker(top, NodeFilter.SHOW_TEXT);
  const range = document.createRange();

  /** Whether all of it can be seen once one has scrolled to it; what ends in dots is meant to. */
  const follow = (text: string, place: DOMRect, holder: Element) => {
    let scroller: Element | undefined;
    let isOnTop = false; // as a figure at its button's corner
    for (let box = holder; box !== top.parentElement; box = box.parentElement as Element) {
      const style = getComputedStyle(box);
      if (style.display === 'inline') continue;
      if (style.webkitLineClamp !== 'none' && box.scrollHeight > box.clientHeight + 2) return;
      if (style.textOverflow === 'ellipsis' && box.scrollWidth > box.clientWidth) return;
      if (/auto|scroll/.test(style.overflow) || style.position === 'sticky') scroller ??= box;
      if (/auto|scroll/.test(style.overflowX)) break;
      const edge = box.getBoundingClientRect();
      const isDrawn = style.backgroundColor !== 'rgba(0, 0, 0, 0)' || style.borderLeftWidth !== '0px';
      if (style.overflowX !== 'visible' || (isDrawn && !isOnTop)) {
        if (place.left < edge.left - 1.5 || place.right > edge.right + 1.5) found.add(`too wide: ${text}`);
        if (!scroller && (place.top < edge.top - 1 || place.bottom > edge.bottom + 1)) found.add(`too high: ${text}`);
      }
      isOnTop ||= style.position === 'absolute';
    }
    lines.push({ text, place, scroller });
  };

  while (texts.nextNode()) {
    const node = texts.currentNode as Text;
    const holder = node.parentElement as HTMLElement;
    const text = node.data.trim().slice(0, 40);
    const size = Number.parseFloat(getComputedStyle(holder).fontSize);
    const isSeen = holder.checkVisibility({ visibilityProperty: true, opacityProperty: true });
    // Some words are for screen readers only, and where a photo is missing stands a letter as large as one.
    if (!text || !isSeen || size > 100 || holder.closest('option, [class*=unseen]')) continue;
    range.selectNodeContents(node);
    for (const { left, top, width, height } of range.getClientRects())
      if (width > 1) follow(text, new DOMRect(left, top + height / 2 - size * 0.4, width, size * 0.8), holder);
  }
  for (const [index, { text, place, scroller }] of lines.entries())
    for (const other of lines.slice(index + 1)) {
      const across = Math.min(place.right, other.place.right) - Math.max(place.left, other.place.left);
      const down = Math.min(place.bottom, other.place.bottom) - Math.max(place.top, other.place.top);
      if (scroller === other.scroller && across > 2 && down > 3) found.add(`over each other: ${text}, ${other.text}`);
    }
  return [...found];
}

/** Buttons and fields, on what lies on top, of which a half is under something else or beside the screen. */
function coveredButtons(): string[] {
  const top = [...document.querySelectorAll('main:not([inert]), dialog[open]')].at(-1) as Element;
  const found: string[] = [];
  const scrolled = new Map<Element, [left: number, top: number]>();
  // What is pressed for a radio button is its label.
  for (const button of top.querySelectorAll<HTMLElement>('button, input:not([type=radio]), textarea, select')) {
    if (!button.checkVisibility({ visibilityProperty: true }) || getComputedStyle(button).pointerEvents === 'none')
      continue;
    // What lies within it, as a film's buttons do on what stops the film, is meant to.
    const isFree = () => {
      const { left, right, top, width, height } = button.getBoundingClientRect();
      return [0.25, 0.75].every((part) => {
        const hit = document.elementFromPoint(left + width * part, top + height / 2);
        const other = hit?.closest('button')?.getBoundingClientRect();
        return button.contains(hit) || (other && other.left >= left && other.right <= right && other.width < width);
      });
    };
    if (isFree()) continue;
    // The home's places are to be seen at once; anything else may be scrolled to.
    if (button.closest('nav')) found.push(`out of sight: ${button.textContent}`);
    for (let box = button.parentElement; box; box = box.parentElement)
      if (!scrolled.has(box)) scrolled.set(box, [box.scrollLeft, box.scrollTop]);
    button.scrollIntoView({ block: 'center', inline: 'center', behavior: 'instant' });
    if (!isFree()) found.push(`covered: ${button.ariaLabel || button.textContent || button.id}`);
  }
  for (const [box, [left, top]] of scrolled) box.scrollTo({ left, top, behavior: 'instant' });
  return found;
}

const findAll = `[${[brokenWords, crowdedTexts, coveredButtons].join(', ')}].flatMap((find) => find())`;

/** With large text, on a common phone and on the narrowest ones: what finds no room, by language and width. */
async function findCrowded(page: Page, show: (language: Language) => Promise<unknown>) {
  const found: Record<string, string[]> = {};
  for (const width of [360, 320]) {
    await page.setViewportSize({ width, height: 740 });
    for (const language of languages) {
      await show(language);
      const here = await page.evaluate<string[]>(findAll);
      if (here.length) found[`${language} ${width}`] = here;
    }
  }
  const letters = await page.evaluate(() => Number.parseFloat(getComputedStyle(document.documentElement).fontSize));
  expect(letters / 16).toBeCloseTo(1.3, 1);
  return found;
}

const phones = new Map<string, Awaited<ReturnType<typeof openApp>>>();

/** A phone with large text that the tests below share; signed in when a member is named. */
async function phoneOf(member?: string) {
  const shared = phones.get(`${member}`);
  if (shared && !shared.page.isClosed()) return shared;
  const phone = await openApp(undefined, { reducedMotion: 'reduce' });
  if (member) await signIn(phone.page, member);
  // As the phone's own setting comes to pages that ask for it (`<meta name="text-scale">`); works without a window, too.
  const settings = await phone.context.newCDPSession(phone.page);
  await settings.send('Emulation.setEmulatedOSTextScale', { scale: 1.3 });
  await phone.page.evaluate(takeApp);
  phones.set(`${member}`, phone);
  return phone;
}

const places: Record<string, Place[]> = {
  leader: [
    ['academy/AICoachPage'],
    ['academy/QnaScreen'],
    ['academy/TrainingJourneyScreen'],
    ['academy/ModuleScreen', { moduleId: 1 }],
    ['academy/LessonPlayerScreen', { moduleId: 1, lessonId: 1 }],
    [
      'academy/CoachingHoursEditor',
      {
        availability: [
          { weekday: 1, start: '03:00', end: '06:00' },
          { weekday: 6, start: '10:00', end: '12:30' },
        ],
        noticeHours: 6,
        daysAhead: 21,
      },
    ],
    ['account/EditProfileScreen'],
    ['account/ProfileHubPage', { tab: 't_coach' }],
    ['account/ProfileHubPage', { tab: 't_reviews' }],
    ['account/SettingsPage'],
    ['account/TeamTrackerPage'],
    ['calls/LiveSessionsScreen'],
    ['daily_work/DeepWorkScreen'],
    ['daily_work/TodoAgendaScreen'],
    ['daily_work/IboDailyReportScreen'],
    ['daily_work/StrategicCalendarScreen'],
    ['daily_work/StrategicCalendarScreen', {}, 'አዲስ ጨምር'],
    ['events/EventsListScreen'],
    ['events/EventEditorScreen'],
    ['events/EventScreen', { id: 2 }],
    ['events/EventScreen', { id: 2, tab: 'orders' }],
    ['events/MyTicketsScreen', { tab: 'tickets' }],
    ['events/BuyTicketScreen', { code: 'GEBEYA26' }],
    ['events/DoorCheckinScreen', { eventId: 2 }],
    ['growth/GoalsScreen'],
    ['growth/DreamBoardScreen'],
    ['growth/DreamBoardScreen', {}, 'አዲስ ህልም ጨምር'],
    ['growth/HabitsScreen'],
    ['growth/HabitsScreen', { tab: 'team' }],
    ['growth/Journey90Screen'],
    ['growth/MentalBankScreen'],
    ['home/NetworkStatsScreen'],
    ['home/RecognitionWallPage'],
    ['library/DocumentsScreen'],
    ['library/InfoCenterScreen'],
    ['library/InfoCenterScreen', {}, 'አዲስ ጨምር'],
    ['library/BookUploadForm'],
    ['messenger/ChatListScreen'],
    ['messenger/ChatListScreen', { roomId: 1 }],
    ['messenger/ChatListScreen', { roomId: 6 }],
    ['messenger/ChatListScreen', { roomId: 1 }, 'ፎቶ ወይም ፋይል ላክ'],
    ['messenger/GroupInfoScreen', { roomId: 1 }],
    ['network/LegSettingsScreen'],
    ['network/MyRankScreen'],
    ['network/RankRequestsScreen'],
    ['network/MyTraineesScreen'],
    ['network/NetworkMembersScreen'],
    ['notifications/NotificationsPage'],
    ['outreach/CommunicationHubScreen'],
    ['outreach/PresentationGateScreen'],
    ['outreach/PresentationGateScreen', {}, /\+251/],
    ['outreach/PresentationOrdersScreen'],
    ['outreach/SocialMediaScreen'],
    ['outreach/SocialMediaScreen', {}, 'በAI ጻፍ'],
    ['outreach/ViralFeedScreen'],
    ['prospects/ProspectsScreen'],
    ['prospects/ProspectsScreen', {}, /\+251/],
    ['prospects/ProspectFormScreen'],
    ['prospects/ProspectDetailScreen', { id: 11 }],
    ['team_reports/FourLegsReportScreen'],
    ['team_reports/LegDetailScreen', { legNumber: 1 }],
    ['team_reports/LegDetailScreen', { legNumber: 1, tab: 'prospects' }],
    ['team_reports/TeamMemberReportScreen', { userId: 4, name: '' }],
    ['team_reports/TeamReportsScreen'],
    ['team_reports/TraineeHubReportScreen'],
  ],
  trainee: [
    ['account/FirstStepsPage'],
    ['daily_work/TraineeDailyReportScreen'],
    ['growth/GoalSettingScreen'],
    ['growth/GoalsScreen'],
    ['growth/HabitsScreen'],
    ['growth/Journey90Screen'],
  ],
  admin: [['home/AdminDashboardScreen'], ['home/ContentAccessRequestsPage']],
};

declare const app: App;

const speak = (page: Page) => (language: Language) =>
  page.evaluate(async (language) => {
    app.language.code = language;
    for (let frame = 0; frame < 3; frame++) await new Promise(requestAnimationFrame);
  }, language);

// A test for each screen, so that none comes near its limit on a busy machine.
describe.for(Object.entries(places))(
  'with large text, in each language and on the narrowest phones, %s',
  ([member, places]) => {
    test('has room for the words and buttons of the home', async () => {
      const { page } = await phoneOf(member);
      expect(await findCrowded(page, speak(page))).toEqual({});
    });

    test.for(places)('has room for those of %s', async ([screen, props = {}, button]) => {
      const { page } = await phoneOf(member);
      await speak(page)('am');
      await page.evaluate(
        async ([screen, props]) => {
          app.navigator.keep(1);
          await new Promise(requestAnimationFrame); // else the same page again is a double tap
          void app.navigator.push(screen as 'account/NotFoundPage', props);
        },
        [screen, props] as const,
      );
      const front = page.locator('main:not([inert])');
      await page.locator('main').nth(1).waitFor({ state: 'attached' }); // a chat lies over the list of chats
      await front.locator('[class*=waiting] [role=progressbar]').first().waitFor({ state: 'hidden' });
      if (button) await front.getByRole('button', { name: button }).first().click();
      if (button) await page.locator('dialog').waitFor();
      expect(await findCrowded(page, speak(page)), JSON.stringify(props)).toEqual({});
    });
  },
);

test('so have the pages for strangers', async () => {
  const { page, address } = await phoneOf();
  for (const path of ['/u/leader', '/u/leader/coaching/1', '/j/leader/1', '/event/GEBEYA26', '/g/leader', '/admin/'])
    expect([path, await findCrowded(page, (language) => page.goto(`${address}${path}?lang=${language}`))]).toEqual([
      path,
      {},
    ]);
});
