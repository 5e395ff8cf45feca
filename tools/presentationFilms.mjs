/**
 * Draws the films of the ready-made presentation in each language, into server/outreach/presentation/media:
 * `node tools/presentationFilms.mjs`. Needs Chromium and ffmpeg.
 */
import { spawnSync } from 'node:child_process';
import { mkdtempSync, readFileSync, rmSync, statSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { chromium } from 'playwright-core';

/**
 * The order matters: a language's place here picks its words in every slide below, so `om`, at 2,
 * takes the third text after the picture's name.
 */
const languages = ['am', 'en', 'om', 'ti'];
/** The picture, and what is said beside it. */
const films = {
  who: [
    [
      'team',
      'አብረን እንማራለን፣ አብረን እንሰራለን',
      'We learn and work together',
      'Waliin baranna, waliin hojjenna',
      'ብሓባር ንመሃር፣ ብሓባር ንሰርሕ',
    ],
    ['training', 'ስልጠና በስልክዎ', 'Trainings on your phone', 'Leenjii bilbila kee irratti', 'ስልጠና ኣብ ስልክኹም'],
    [
      'business',
      'እንሸጣለን፣ ቡድንም እንገነባለን',
      'We sell, and build teams',
      'Ni gurgurra, garees ni ijaarra',
      'ንሸይጥ፣ ጉጅለ እውን ንሃንጽ',
    ],
    ['event', 'ከመወሰንዎ በፊት ያግኙን', 'Meet us before you decide', 'Utuu hin murteessin dura nu argi', 'ቅድሚ ምውሳንኩም ርኸቡና'],
  ],
  goal: [
    ['school', 'የራስዎ የሆነ ግብ', 'A goal that is your own', 'Galma kan keetii', 'ናትኩም ዝኾነ ዕላማ'],
    ['training', 'ወደ ትናንሽ እርምጃዎች', 'Divided into small steps', 'Tarkaanfii xixiqqootti', 'ናብ ንኣሽቱ ስጉምታት'],
    ['farm', 'በየቀኑ አንድ እርምጃ', 'One step every day', 'Guyyaatti tarkaanfii tokko', 'መዓልታዊ ሓደ ስጉምቲ'],
    ['team', 'ሊደርዎ ይረዳዎታል', 'Your leader helps you', 'Hogganaan kee si gargaara', 'መራሒኹም ይሕግዘኩም'],
  ],
  income: [
    ['business', 'ገቢ ከሽያጭ ይመጣል', 'Income comes from sales', 'Galiin gurgurtaa irraa dhufa', 'እቶት ካብ መሸጣ ይመጽእ'],
    ['team', 'ከራስዎና ከቡድንዎ', "Your own, and your team's", 'Kan keetii fi kan garee keetii', 'ናትኩምን ናይ ጉጅለኹምን'],
    ['training', 'ስራና ጊዜ ይጠይቃል', 'It takes work and time', 'Hojii fi yeroo barbaada', 'ስራሕን ግዜን ይሓትት'],
    [
      'family',
      'ዋስትና የለውም። መጀመሪያ ከቤተሰብዎ ጋር ይነጋገሩ',
      'Nothing is guaranteed. Talk with your family first',
      "Wabiin hin jiru. Dura maatii kee waliin mari'adhu",
      'ውሕስነት የለን። መጀመርታ ምስ ስድራኹም ተዘራረቡ',
    ],
  ],
};
/**
 * Pixels, then seconds. Neighbouring slides share the fade, so four of them last 4 × 4 − 3 × 0.6 =
 * 14.2 seconds. Both sides must stay even for yuv420p.
 */
const [width, height, seconds, fade] = [640, 360, 4, 0.6];
const media = 'server/outreach/presentation/media';

/**
 * The path is relative, so this has to run from the project's root. The picture goes into the page
 * itself, which then has nothing to fetch.
 */
const pictureOf = (name) => readFileSync(`server/home/pictures/${name}.webp`).toString('base64');
const slide = (
  picture,
  text,
) => `<body style="margin: 0; height: 100vh; display: grid; grid-template-columns: 1fr 360px;
  align-items: center; background: linear-gradient(120deg, #241a4d, #020617); color: #f4f1e8">
  <p style="margin: 0; padding: 0 26px; font: 700 32px/1.3 'Noto Sans', 'Noto Sans Ethiopic', sans-serif; text-wrap: balance;
  border-left: 6px solid #d4af37">${text}</p>
  <img style="width: 360px; height: 360px; object-fit: cover" src="data:image/webp;base64,${pictureOf(picture)}">`;

const browser = await chromium.launch({ executablePath: process.env.CHROMIUM ?? '/usr/bin/chromium' });
const page = await browser.newPage({ viewport: { width, height } });
for (const [name, slides] of Object.entries(films))
  for (const [place, language] of languages.entries()) {
    const folder = mkdtempSync(join(tmpdir(), 'film-'));
    const inputs = [];
    // What follows the picture's name is gathered into `words`, in the order of `languages`.
    for (const [number, [picture, ...words]] of slides.entries()) {
      const path = join(folder, `${number}.png`);
      // This waits for the page's load event, and so for the picture in it, before the screenshot
      // is taken.
      await page.setContent(slide(picture, words[place]));
      await page.screenshot({ path });
      // These options apply to the input that follows them, so they must stand before its `-i`.
      // They make a still picture into a stream of four seconds.
      inputs.push('-loop', '1', '-t', String(seconds), '-i', path);
    }
    // Each slide dissolves into the next.
    const fades = slides.slice(1).map((_, number) => {
      // The fades form a chain: the first takes input 0, each later one what the fade before it
      // gave out. Four slides make [0][1] → [f1], [f1][2] → [f2] and [f2][3] → [f3].
      const from = number ? `[f${number}]` : '[0]';
      // Counted from the start of the film: each fade begins 3.4 seconds after the one before, so
      // at 3.4, 6.8 and 10.2.
      const offset = (number + 1) * (seconds - fade);
      return `${from}[${number + 1}]xfade=duration=${fade}:offset=${offset}[f${number + 1}]`;
    });
    const film = `${media}/${name}-${language}.mp4`;
    // `+faststart` puts the index at the front, so that playing can begin before the whole film
    // has come. `-y` replaces the film of an earlier run.
    const options = '-r 15 -c:v libx264 -preset veryslow -crf 27 -pix_fmt yuv420p -movflags +faststart -y'.split(' ');
    // The end of the chain, [f3] for four slides. A film needs at least two, as a single one has
    // no fade that would make its label.
    const last = `[f${slides.length - 1}]`;
    const made = spawnSync('ffmpeg', [...inputs, '-filter_complex', fades.join(';'), '-map', last, ...options, film]);
    if (made.status) throw new Error(String(made.stderr));
    rmSync(folder, { recursive: true });
    console.log(film, statSync(film).size);
  }
await browser.close();
