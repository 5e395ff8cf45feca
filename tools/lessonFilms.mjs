/**
 * Records the films of the first trainings from the running app, in each language, into server/academy/media:
 * `npm run build` first, then `node tools/lessonFilms.mjs`, or with the names of some. Phones keep them for good: one that
 * is made anew gets another name. Needs Chromium and ffmpeg.
 */
import { spawn, spawnSync } from 'node:child_process';
import { existsSync, mkdirSync, mkdtempSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { chromium } from 'playwright-core';
import { films, languages, pictures } from './lessonFilms.scenes.mjs';

const port = process.env.PORT ?? 9590;
const base = `http://127.0.0.1:${port}`;
/**
 * In CSS pixels, sharpness aside. The finished film is 360 × 1.5 = 540 wide and (520 + 76) × 1.5 =
 * 894 high: both must stay even, since yuv420p halves them for the colours.
 */
const [width, height, captionHeight, sharpness] = [360, 520, 76, 1.5];
const media = 'server/academy/media';
const pause = (seconds) => new Promise((resolve) => setTimeout(resolve, seconds * 1000));

/** A server with a fresh demo organisation. */
async function startServer(folder) {
  const server = spawn('node', ['dist/server/start.js'], {
    env: { ...process.env, PORT: port, DATA_DIR: folder, TZ: 'Africa/Addis_Ababa' },
    stdio: 'ignore',
  });
  // fetch rejects while nobody listens on the port, and resolves with any status: the first answer
  // of whatever kind ends the wait.
  while (!(await fetch(base).catch(() => undefined))) await pause(0.5);
  return server;
}

/**
 * Gives a browser context in which the app opens signed in and in the wanted language, and the
 * headers with which a scene can call the API as the same member.
 */
async function signIn(browser, language, member) {
  const context = await browser.newContext({
    viewport: { width, height },
    deviceScaleFactor: sharpness,
    timezoneId: 'Africa/Addis_Ababa',
  });
  const login = await context.request.post(`${base}/api/v1/auth/login.php`, {
    data: { identifier: member, password: 'demo1234' },
  });
  const { token } = await login.json();
  const headers = { authorization: `Bearer ${token}` };
  await context.request.post(`${base}/api/v1/notifications/mark_read.php`, { headers, data: {} });
  // Runs in the pages of this context before their own scripts, so the app finds its token and
  // language at the first look. The function is sent to the browser as text: what it needs from
  // here must come in as its argument.
  await context.addInitScript(
    ([token, language]) => {
      localStorage.setItem('auth_token', token);
      localStorage.setItem('app_language', language);
      localStorage.setItem('qvl_perm_asked', String(Date.now()));
      const { getItem } = Storage.prototype;
      const today = new Date(Date.now() + 3 * 3_600_000).toISOString().slice(0, 10);
      // Keys that end in `_nudge_` and a number answer with today's date, whatever is stored, and
      // the others go on to the real getItem. The three hours added make it the date in Addis
      // Ababa, where from 21:00 UTC on it is already the next day.
      Storage.prototype.getItem = function (key) {
        return /_nudge_\d+$/.test(key) ? today : getItem.call(this, key);
      };
      addEventListener('DOMContentLoaded', () => document.getElementById('splash')?.remove());
    },
    [token, language],
  );
  return { context, headers };
}

/** What a scene does with the phone; taps can be seen. */
function handOn(page, say) {
  // Taps by position, with the mouse, so nothing checks that the target is free: a sheet that
  // still covers it would get the click. The pauses leave time to see the dot first and the result
  // after.
  const touch = async (target) => {
    await target.scrollIntoViewIfNeeded();
    const box = await target.boundingBox();
    // The middle, but at most 60 px below the upper edge: 20 px down on a button 40 px high, 60 px
    // down on a card of 300.
    const [x, y] = [box.x + box.width / 2, box.y + Math.min(box.height / 2, 60)];
    await page.evaluate(
      ([x, y]) => {
        const dot = document.createElement('div');
        // A popover lies in the browser's top layer, so the dot is seen above an open dialog too.
        // It lets the click through to what lies below, by pointer-events.
        dot.popover = 'manual';
        dot.style = `position: fixed; inset: auto; left: ${x - 20}px; top: ${y - 20}px; width: 40px; height: 40px; margin: 0;
          padding: 0; border: 3px solid #fff; border-radius: 50%; background: #d4af37b3; pointer-events: none`;
        document.body.append(dot);
        dot.showPopover();
        setTimeout(() => dot.remove(), 700);
      },
      [x, y],
    );
    await pause(0.5);
    await page.mouse.click(x, y);
    await pause(0.9);
  };
  // `top` and `sheet` are looked up anew at each use: the page that isn't inert and the last open
  // dialog of that moment. A scene can therefore go on using them after the app has moved to
  // another page.
  return {
    page,
    say,
    pause,
    touch,
    top: page.locator('main:not([inert])'),
    sheet: page.locator('dialog[open]').last(),
    async type(field, text) {
      await touch(field);
      await field.pressSequentially(text, { delay: 60 });
      await pause(0.5);
    },
    /** Past what would only make the film heavy. */
    async jump(to) {
      // Takes the first element within the page that scrolls by itself and has over 500 px more
      // than it shows; a page without one makes this throw. The browser stops a `to` beyond the
      // end at the end.
      await page.locator('main:not([inert])').evaluate((main, to) => {
        const all = [...main.querySelectorAll('*')];
        all.find(
          (each) => each.scrollHeight > each.clientHeight + 500 && /auto|scroll/.test(getComputedStyle(each).overflowY),
        ).scrollTop = to;
      }, to);
      await pause(0.4);
    },
    async scroll(by) {
      // The wheel moves what lies under the pointer, so it goes to the middle first. 400 then
      // becomes eight steps of 50 px, which the film shows as one movement.
      await page.mouse.move(width / 2, height / 2);
      for (let step = 0; step < 8; step++) {
        await page.mouse.wheel(0, by / 8);
        await pause(0.05);
      }
      await pause(0.6);
    },
  };
}

/** Pictures with the moments from which on they are seen, as ffmpeg's list. */
function listOf(folder, name, pictures, end) {
  const lines = pictures.map(({ file, at }, place) => {
    // A picture stays until the next one's moment, the last until the end: at 10.00 and 10.25 the
    // first lasts 0.250 s. Two of the same moment still get a thousandth, since the length must be
    // above zero.
    const until = pictures[place + 1]?.at ?? end;
    return `file '${file}'\nduration ${Math.max(0.001, until - at).toFixed(3)}`;
  });
  const path = join(folder, name);
  // The last picture is named once more without a length, or ffmpeg may not hold it for its own.
  // The names are relative to the list, which lies in the same folder.
  writeFileSync(path, `ffconcat version 1.0\n${lines.join('\n')}\nfile '${pictures.at(-1).file}'\n`);
  return path;
}

/**
 * Draws the captions as pictures, plays the scene while Chromium sends its frames, and has ffmpeg
 * set one above the other. Both carry their moments in seconds since the epoch, which is what lets
 * them be laid side by side afterwards.
 */
async function record(browser, name, language) {
  const { member = 'ibo', start, captions, prepare, play } = films[name];
  const folder = mkdtempSync(join(tmpdir(), 'film-'));
  const { context, headers } = await signIn(browser, language, member);
  const words = captions.map((caption) => caption[languages.indexOf(language)]);

  const board = await context.newPage();
  await board.setViewportSize({ width, height: captionHeight });
  for (const [place, text] of words.entries()) {
    await board.setContent(`<body style="margin: 0; height: 100vh; display: grid; place-items: center; padding: 0 14px;
      box-sizing: border-box; font: 700 17px/1.3 sans-serif; text-align: center; text-wrap: balance; color: #1a1405;
      background: #e8c65a">${text}`);
    await board.screenshot({ path: join(folder, `caption${place}.png`) });
  }

  const page = await context.newPage();
  page.setDefaultTimeout(15_000);
  await page.goto(base + start);
  await page.waitForTimeout(6000);
  // Before the recording starts, so that the way to the scene's page isn't in the film. It gets no
  // `say`, since no caption could be shown yet.
  await prepare?.(handOn(page));
  const frames = [];
  const shown = [];
  const screen = await context.newCDPSession(page);
  // Chromium sends frames when the picture changes, not at a steady pace, so each one's own time
  // is kept. Without the acknowledgement it would stop sending.
  screen.on('Page.screencastFrame', ({ data, metadata, sessionId }) => {
    const file = `frame${frames.length}.jpg`;
    writeFileSync(join(folder, file), data, 'base64');
    frames.push({ file, at: metadata.timestamp });
    screen.send('Page.screencastFrameAck', { sessionId }).catch(() => {}); // the film is over
  });
  await screen.send('Page.startScreencast', { format: 'jpeg', quality: 95 });
  // Notes when a caption starts; it stays until the next call's moment. The pause gives time to
  // read before the scene goes on.
  const say = async (place) => {
    shown.push({ file: `caption${place}.png`, at: Date.now() / 1000 });
    await pause(1.6);
  };
  try {
    await play(handOn(page, say), language, { context, headers, base });
    await pause(1.8);
  } catch (error) {
    await page.screenshot({ path: join(tmpdir(), `film-failed-${name}-${language}.png`) });
    throw error;
  }
  const end = Date.now() / 1000;
  // The first caption is moved to the first frame, or the two halves would begin at different
  // moments and run apart. A scene must therefore say something at least once.
  shown[0].at = frames[0].at;
  await context.close();
  const film = join(media, `${name}-${language}.mp4`);
  const lists = [listOf(folder, 'frames.txt', frames, end), listOf(folder, 'captions.txt', shown, end)];
  // Both halves get the same rate, width and pixel shape before they are stacked.
  const scale = (high) => `fps=10,scale=${width * sharpness}:${high * sharpness},setsar=1`;
  // A higher number means a smaller file. The first result below 150,000 bytes stays; if none gets
  // there, the one at 40 does. Each try overwrites the one before.
  for (const quality of ['34', '37', '40']) {
    const { status, stderr } = spawnSync('ffmpeg', [
      ...['-y', '-v', 'error', ...lists.flatMap((list) => ['-f', 'concat', '-i', list])],
      ...['-filter_complex', `[0]${scale(height)}[a];[1]${scale(captionHeight)}[b];[a][b]vstack,format=yuv420p`],
      ...['-c:v', 'libx264', '-preset', 'veryslow', '-crf', quality, '-g', '100', '-movflags', '+faststart', film],
    ]);
    if (status) throw new Error(String(stderr));
    if (statSync(film).size < 150_000) break;
  }
  rmSync(folder, { recursive: true });
  console.log(film, `${(end - frames[0].at).toFixed(1)} s`);
}

/** Without words: a breath of ten seconds that grows and fades, and a bell every twenty. */
const sounds = {
  breath: `(sin(2*PI*98*t)+sin(2*PI*196*t)+sin(2*PI*246.9*t)+0.7*sin(2*PI*293.7*t))*0.13
    *(0.5-0.5*cos(PI*if(lt(mod(t,10),4),mod(t,10)/4,1+(mod(t,10)-4)/6)))`,
  bells: `(sin(2*PI*110*t)+sin(2*PI*164.8*t)+0.6*sin(2*PI*220*t))*0.05*(1+0.4*sin(2*PI*t/8))
    +(sin(2*PI*523.3*t)+0.5*sin(2*PI*1046.5*t)+0.25*sin(2*PI*1568*t))*0.3*exp(-1.1*mod(t,20))`,
};
/**
 * Makes a minute of sound, its last three seconds fading: six breaths or three strokes of the
 * bell. A breath is at half its strength after two seconds, at its full after four, and silent
 * again at ten.
 */
function makeSound(name) {
  const wave = `aevalsrc='${sounds[name].replace(/\s/g, '')}':d=60:s=24000,afade=out:st=57:d=3`;
  const file = join(media, `${name}.m4a`);
  spawnSync('ffmpeg', ['-y', '-v', 'error', '-f', 'lavfi', '-i', wave, '-c:a', 'aac', '-b:a', '28k', file], {
    stdio: 'inherit',
  });
}

/** A lesson's picture: its sign, and a moment of its film where it has one. */
async function draw(browser, name) {
  // Signs without a second, such as the bell's, have no film, and `frame` stays undefined. The
  // others take it from the Amharic film, cut to its upper 780 of 894 rows, which leaves the
  // caption off.
  const [sign, color, at] = pictures[name];
  const frame =
    at &&
    spawnSync('ffmpeg', [
      ...['-v', 'error', '-ss', String(at), '-i', join(media, `${name}-am.mp4`), '-frames:v', '1'],
      ...['-vf', `crop=iw:${height * sharpness}:0:0`, '-f', 'image2pipe', '-c:v', 'png', '-'],
    ]).stdout;
  const page = await browser.newPage({ viewport: { width: 640, height: 360 } });
  await page.setContent(`<body style="margin: 0; height: 100vh; overflow: hidden; display: grid; place-items: center;
    grid-auto-flow: column; background: radial-gradient(circle at 30% 40%, ${color}b3, #0b1020 75%)">
    <span style="font-size: ${frame ? 150 : 190}px; filter: drop-shadow(0 12px 20px #0009)">${sign}</span>
    ${
      frame
        ? `<img style="width: 250px; margin-top: 60px; border: 6px solid #000; border-radius: 28px; rotate: 7deg;
      box-shadow: 0 20px 50px #000c" src="data:image/png;base64,${frame.toString('base64')}">`
        : ''
    }`);
  await page.screenshot({ path: join(media, `${name}.jpg`), type: 'jpeg', quality: 78 });
  await page.close();
}

mkdirSync(media, { recursive: true });
/**
 * Without names everything is made; `node tools/lessonFilms.mjs dream` makes that film and its
 * picture.
 */
const wanted = (name) => process.argv.length < 3 || process.argv.includes(name);
for (const name of Object.keys(sounds).filter(wanted)) makeSound(name);
// A fresh organisation is given them all: those to come are empty until then.
for (const name of Object.keys(pictures).filter(wanted))
  for (const file of [`${name}.jpg`, ...(films[name] ? languages.map((language) => `${name}-${language}.mp4`) : [])])
    if (!existsSync(join(media, file))) writeFileSync(join(media, file), '');
const browser = await chromium.launch({ executablePath: process.env.CHROMIUM ?? '/usr/bin/chromium' });
const scenes = Object.keys(films).filter(wanted);
// ONLY=om records one language. When the names ask for no film, as with `breath`, no language is
// left and no server starts.
for (const language of languages.filter((each) => scenes.length && (process.env.ONLY ?? each) === each)) {
  // Each language gets fresh data, so nothing typed in one shows up in the next. Within a language
  // the films share a server, and a later one meets what the earlier ones saved.
  const folder = mkdtempSync(join(tmpdir(), 'film-data-'));
  const server = await startServer(folder);
  for (const name of scenes)
    await record(browser, name, language).catch((error) => console.error(name, language, error.message));
  server.kill();
  // The server gets a second to end before its folder goes.
  await pause(1);
  rmSync(folder, { recursive: true });
}
// After the films, since the pictures are cut from them.
for (const name of Object.keys(pictures).filter(wanted)) await draw(browser, name);
await browser.close();
