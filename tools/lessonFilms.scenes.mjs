/**
 * Holds what the recorder needs for the lessons' films and pictures: where a film starts, as whom,
 * its captions and the taps that go with them. The order of the languages matters: it is the order
 * of the texts in each caption, so a new language needs a text at the same place everywhere.
 * `prepare` runs before the recording and `play` during it, both with the recorder's helpers;
 * `say(1)` shows the second caption. Buttons are mostly found by place or role, because their
 * words change with the language, so moving a button in the app can send a tap elsewhere.
 */
export const languages = ['am', 'en', 'om', 'ti'];

/** By lesson: a sign, the training's colour, and the second of the film that is shown beside it. */
export const pictures = {
  home: ['🏠', '#10B981', 1],
  'trainee-home': ['🏠', '#10B981', 1],
  dream: ['⭐', '#10B981', 14],
  bells: ['🔔', '#10B981'],
  ask: ['💬', '#10B981', 6],
  prospect: ['📇', '#D4AF37', 1],
  breath: ['🍃', '#D4AF37'],
  outcome: ['📞', '#D4AF37', 4],
  words: ['💌', '#D4AF37'],
  report: ['📝', '#3B82F6', 12],
  'trainee-report': ['📝', '#3B82F6', 6],
  todo: ['✅', '#3B82F6', 13],
  habit: ['🌱', '#3B82F6'],
  team: ['👥', '#3B82F6', 5],
  meet: ['🎥', '#3B82F6'],
};

/** What is said below the picture, in the languages' order, and what is done meanwhile. */
export const films = {
  home: {
    start: '/',
    captions: [
      [
        'መነሻ ገጹ ዛሬ የት እንዳሉ ያሳያል',
        'Your home shows where you stand today',
        "Fuulli duraa har'a eessa akka geesse agarsiisa",
        'መበገሲ ገጽ ሎሚ ኣበይ ከም ዘለኹም የርኢ',
      ],
      [
        'ከታች ለዕለት ስራዎ የሚሆኑ ቁልፎች አሉ',
        'Further down are the buttons for your daily work',
        'Gadi yoo buute qabduuwwan hojii guyyaa argatta',
        'ንታሕቲ ንዕለታዊ ስራሕኩም ዝኾኑ መጠወቒታት ኣለዉ',
      ],
      ['የቀረው ሁሉ ሜኑ ውስጥ ነው', 'Everything else is in the menu', 'Wanti hafe hundi menuu keessa jira', 'ዝተረፈ ኩሉ ኣብ ሜኑ ኣሎ'],
    ],
    // A short scroll shows that the page goes on, and the jump then skips the long middle, each
    // frame of which would add to the file. Back at 0 the header is in sight again for the menu's
    // button.
    async play({ say, top, touch, scroll, jump }) {
      await say(0);
      await scroll(180);
      await jump(2300);
      await say(1);
      await jump(0);
      await say(2);
      await touch(top.locator('header button').first());
      // The pointer goes to the middle of the screen, so the wheel moves the menu that has just
      // opened and not the home behind it.
      await scroll(400);
    },
  },

  'trainee-home': {
    member: 'trainee',
    start: '/',
    captions: [
      [
        'መነሻ ገጹ የዛሬ ሪፖርትዎን ያሳያል',
        'Your home shows your report of today',
        "Fuulli duraa gabaasa kee kan har'aa agarsiisa",
        'መበገሲ ገጽ ናይ ሎሚ ሪፖርትኩም የርኢ',
      ],
      [
        'ከታች ለዕለት ስራዎ የሚሆኑ ቁልፎች አሉ',
        'Further down are the buttons for your day',
        'Gadi yoo buute qabduuwwan hojii guyyaa argatta',
        'ንታሕቲ ንዕለታዊ ስራሕኩም ዝኾኑ መጠወቒታት ኣለዉ',
      ],
      ['የቀረው ሁሉ ሜኑ ውስጥ ነው', 'Everything else is in the menu', 'Wanti hafe hundi menuu keessa jira', 'ዝተረፈ ኩሉ ኣብ ሜኑ ኣሎ'],
    ],
    async play({ say, top, touch, scroll, jump }) {
      await say(0);
      // Further than the page is long, which brings it to its end whatever its length. The home
      // must still have over 500 px to scroll, or the jump finds nothing to move.
      await jump(9999);
      await say(1);
      await jump(0);
      await say(2);
      await touch(top.locator('header button').first());
      await scroll(300);
    },
  },

  dream: {
    start: '/dreams',
    captions: [
      ['ህልም ለመጨመር + ይንኩ', 'Tap + to add a dream', 'Abjuu dabaluuf + tuqi', 'ሕልሚ ንምውሳኽ + ጠውቑ'],
      [
        'ምስል ይምረጡ፣ ምን እንደሚፈልጉ ይጻፉ',
        'Choose a picture and write what you want',
        'Suuraa filadhuutii waan barbaaddu barreessi',
        'ስእሊ ምረጹ፣ እንታይ ከም እትደልዩ ጽሓፉ',
      ],
      ['አሁን በየቀኑ ያዩታል', 'Now you see it every day', 'Amma guyyaa guyyaan ni argita', 'ሕጂ መዓልቲ መዓልቲ ክትርእይዎ ኢኹም'],
    ],
    async play({ say, top, touch, sheet, type, page }, language) {
      await say(0);
      await touch(top.locator('header button').last());
      // Listens before the tap, since the event may come while `touch` is still pausing. It is
      // awaited after the tap: awaited here, it would hold up the very tap that causes it.
      const chooser = page.waitForEvent('filechooser');
      await touch(sheet.locator('section button').first());
      // The path counts from the folder in which the recorder is started, so that must be the
      // project's root.
      await (await chooser).setFiles('server/home/pictures/house.webp');
      await say(1);
      const title = { am: 'የራሴ ቤት', en: 'My own house', om: 'Mana mataa koo', ti: 'ናተይ ገዛ' };
      // An input without a type is a text field too, hence the second selector.
      await type(sheet.locator('input[type=text], input:not([type])').first(), title[language]);
      await touch(sheet.locator('button').last());
      await say(2);
    },
  },

  ask: {
    member: 'trainee',
    start: '/',
    captions: [
      [
        'ከሜኑ ጥያቄና መልስን ይክፈቱና ይጠይቁ',
        'In the menu, open Q&A and ask',
        'Menuu keessaa “Gaaffii fi deebii” baniitii gaafadhu',
        'ካብ ሜኑ «ሕቶን መልስን» ክፈቱ፣ ሕተቱ',
      ],
      [
        'ለሁሉም ካልከፈቱት ሊደርዎ ብቻ ያነበዋል',
        'Switch “public” off, and only your leader reads it',
        'Yoo hundaaf hin banne hogganaa kee qofatu dubbisa',
        'ንኹሉ እንተ ዘይከፊትኩምዎ መራሒኹም ጥራይ የንብቦ',
      ],
      [
        'መልሱ ሲመጣ ማሳወቂያ ይደርስዎታል',
        'You are told when the answer comes',
        'Deebiin yeroo dhufu beeksisni si gaha',
        'መልሲ ምስ መጸ መፍለጢ ክበጽሓኩም እዩ',
      ],
    ],
    // Trainees and IBOs have homes of their own, but ask on the same page.
    async prepare({ top, touch, sheet }) {
      await touch(top.locator('header button').first());
      // The menu's words depend on the language, so the pattern holds one piece for each of the
      // four; a new language needs its own, or the tap waits until it times out.
      await touch(sheet.locator('button', { hasText: /Q&A|ጥያቄና መልስ|Gaaffii|ሕቶ/ }).first());
    },
    async play({ say, top, touch, sheet, type }, language) {
      await say(0);
      await touch(top.locator('button').last());
      const question = {
        am: 'ቡድናችን መቼ ይገናኛል?',
        en: 'When does our team meet?',
        om: 'Gareen keenya yoom wal arga?',
        ti: 'ጉጅለና መዓስ ይራኸብ?',
      };
      // The question is typed before the second caption, which speaks of the switch: the tap on it
      // then follows while that text still stands.
      await type(sheet.locator('textarea'), question[language]);
      await say(1);
      await touch(sheet.locator('[role=switch]'));
      await touch(sheet.locator('button').last());
      await say(2);
    },
  },

  prospect: {
    start: '/prospects',
    captions: [
      ['+ ይንኩና የሚያውቁትን ይጻፉ', 'Tap + and write what you know', '+ tuqiitii waan beektu barreessi', '+ ጠውቑ፣ እትፈልጥዎ ጽሓፉ'],
      [
        '«AI ሙላ» ሁሉንም በየቦታው ያስገባዋል',
        '“AI fill” puts each thing in its place',
        '“AI guuti” hunda iddoo isaatti galcha',
        '«AI ምላእ» ንኹሉ ኣብ ቦትኡ የእትዎ',
      ],
      [
        'ይመልከቱት፣ ያስቀምጡት፣ ዝርዝርዎ ውስጥ ይገባል',
        'Check it and save: now they are on your list',
        "Ilaaliitii olkaa'i: tarree kee keessa seena",
        'ርኣዩዎ፣ ዓቅብዎ፦ ኣብ ዝርዝርኩም ይኣቱ',
      ],
    ],
    // Goes from one line of free text to a filled form: the sheet takes the text, the AI's button
    // sorts it, and the rest happens on the page that follows.
    async play({ say, top, touch, sheet, type, pause, scroll }, language) {
      await say(0);
      await touch(top.locator('button').last());
      const person = {
        am: 'ብርቱካን አለማየሁ 0944 55 66 78 ነርስ፣ ሴት፣ ነገ 9 ሰዓት',
        en: 'Hana Bekele 0944 55 66 78, nurse, female, tomorrow 3 pm',
        om: "Hawi Tolosaa 0944 55 66 78, narsii, dubartii, boru sa'aatii 9",
        ti: 'ብርኽቲ ሓጎስ 0944 55 66 78 ነርስ፣ ጽባሕ ሰዓት 9',
      };
      await type(sheet.locator('textarea'), person[language]);
      await say(1);
      // Counted from the end, the third last button of the sheet. A button added after it would
      // move the tap to another one.
      await touch(sheet.locator('button').nth(-3));
      await pause(1);
      await say(2);
      await scroll(500);
      const female = top.locator('fieldset button').nth(1);
      // Tapped when it isn't chosen yet, since a second tap might undo the choice. The Tigrinya
      // text names no sex, unlike the other three, so there the form can't know it from the text.
      if ((await female.getAttribute('aria-pressed')) !== 'true') await touch(female);
      await touch(top.locator('footer button').last());
    },
  },

  outcome: {
    start: '/prospects',
    captions: [
      ['ከጥሪው በኋላ ሰውየውን ይክፈቱ', 'After the call, open the person', 'Bilbila booda nama sana bani', 'ድሕሪ ጻውዒት ነቲ ሰብ ክፈቱ'],
      [
        'ምን እንደሆነና ቀጣዩን ቀን ይምረጡ',
        'Choose what came of it, and the next day',
        "Maal akka ta'ee fi guyyaa itti aanu filadhu",
        'እንታይ ከም ዝኾነን ዝቕጽል ዕለትን ምረጹ',
      ],
      ['አሁን ማንም አይረሳም', 'Now nobody is forgotten', 'Amma namni dagatamu hin jiru', 'ሕጂ ዝርሳዕ ሰብ የለን'],
    ],
    async play({ say, top, touch, sheet, pause }) {
      await say(0);
      await touch(top.locator('article').first().locator('button').first());
      await pause(0.8);
      // The whole name must match, from ^ to $, so that a button with these words inside a longer
      // text isn't taken. As the role asks for the accessible name, an icon's label would count as
      // part of it.
      const record = /^(ውጤት መዝግብ|Record outcome|Bu'aa galmeessi|ውጽኢት መዝግብ)$/;
      await touch(top.getByRole('button', { name: record }).first());
      await say(1);
      // The signs are the same in the four languages, so no pattern of words is needed for the
      // outcome and the day.
      await touch(sheet.locator('button', { hasText: '🤔' }));
      await touch(sheet.locator('button', { hasText: '☀️' }));
      await touch(sheet.locator('button').last());
      await say(2);
    },
  },

  report: {
    member: 'member7',
    start: '/report',
    captions: [
      [
        'ያቀዱትንና የሰሩትን ይቁጠሩ',
        'Count what you planned and what you did',
        "Waan karoorfattee fi hojjette lakkaa'i",
        'ዝመደብኩምዎን ዝሰራሕኩምዎን ቁጸሩ',
      ],
      [
        'ዛሬ ያደረጓቸውን ልማዶች ይንኩ',
        'Tap the habits that you kept today',
        "Amaloota har'a eegde tuqi",
        'ሎሚ ዝፈጸምኩምዎም ልምድታት ጠውቑ',
      ],
      ['ሪፖርቱን ይላኩ', 'Send the report', 'Gabaasa ergi', 'ሪፖርት ስደዱ'],
    ],
    async play({ say, top, touch, pause, page }) {
      await say(0);
      // A button that directly follows a label. The taps go twice to the first and once to the
      // second, so that the film shows two different counts.
      const more = page.locator('main:not([inert]) label + button');
      for (const place of [0, 0, 1]) await touch(more.nth(place));
      await say(1);
      // The svg tells the habits from other buttons that can be pressed. The first and the fourth
      // are tapped.
      const rituals = top.locator('button[aria-pressed]:has(svg)');
      for (const place of [0, 3]) await touch(rituals.nth(place));
      await say(2);
      await touch(top.locator('footer button').last());
      // Leaves the answer to the tap in the film, which ends soon after the scene does.
      await pause(0.5);
    },
  },

  'trainee-report': {
    member: 'member24',
    start: '/',
    captions: [
      ['ዛሬ የሰሩትን ይንኩ', 'Tap what you did today', "Waan har'a hojjette tuqi", 'ሎሚ ዝሰራሕኩምዎ ጠውቑ'],
      [
        'ጥያቄ ካለዎት እዚሁ ይጻፉ',
        'If you have a question, write it here',
        'Gaaffii yoo qabaatte asitti barreessi',
        'ሕቶ እንተሃልዩኩም ኣብዚ ጽሓፉ',
      ],
      ['ሪፖርቱን ይላኩ', 'Send the report', 'Gabaasa ergi', 'ሪፖርት ስደዱ'],
    ],
    async prepare({ top, touch }) {
      // Opens the report from the home before the recording, so that the film begins on the report
      // although `start` is the home.
      await touch(top.locator('button', { hasText: /አሁን ላክ|Send now|Amma ergi|ሕጂ ስደድ/ }).first());
    },
    async play({ say, top, touch, type, pause }, language) {
      await say(0);
      // The first, fourth and fifth. The selector asks whether the attribute is there, not for its
      // value, so a tapped button still counts and the places don't shift between the taps.
      for (const place of [0, 3, 4]) await touch(top.locator('button[aria-pressed]').nth(place));
      await say(1);
      const question = {
        am: 'ሜንታል ባንክ ምንድን ነው?',
        en: 'What is the Mental Bank?',
        om: 'Mental Bank maali?',
        ti: 'ሜንታል ባንክ እንታይ እዩ?',
      };
      // The question goes into the second text field of the page; the first is left empty.
      await type(top.locator('textarea').nth(1), question[language]);
      await say(2);
      await touch(top.locator('footer button').last());
      await pause(0.5);
    },
  },

  team: {
    start: '/',
    captions: [
      [
        'ከሌጎችዎ አጠገብ «ሪፖርት»ን ይንኩ',
        'Beside your legs, tap REPORT',
        'Legoota kee bira “Gabaasa” tuqi',
        'ኣብ ጥቓ ሌግታትኩም «ሪፖርት» ጠውቑ',
      ],
      [
        'ዛሬ የሚደወልላቸው ከላይ አሉ',
        'Those to call today stand on top',
        "Warri har'a bilbilamuuf gubbaa jiru",
        'ሎሚ ዝድወለሎም ኣብ ላዕሊ ኣለዉ',
      ],
      [
        'ከታች እያንዳንዱ ሌግ እንዴት እንደሆነ ያያሉ',
        'Below, you see how each leg is doing',
        'Gadi, haala leg tokkoo tokkoo argita',
        'ንታሕቲ ኩነታት ነፍሲ ወከፍ ሌግ ትርእዩ',
      ],
    ],
    async play({ say, top, touch, scroll, pause }) {
      // Three words do for four languages, since Amharic and Tigrinya write this one alike. Upper
      // and lower case both match, and `first` takes the topmost where several legs have such a
      // button.
      const report = top.getByRole('button', { name: /^(ሪፖርት|report|gabaasa)$/i }).first();
      // `touch` would scroll there as well, but only after the caption: this way the button is in
      // sight while the text speaks of it.
      await report.scrollIntoViewIfNeeded();
      await say(0);
      await touch(report);
      // Added to the pause within `touch`, for the report to load before the caption speaks of
      // what stands on top.
      await pause(1);
      await say(1);
      await scroll(900);
      await say(2);
    },
  },

  todo: {
    member: 'trainee',
    start: '/todo',
    captions: [
      ['ተግባርን በአንድ መስመር ይጻፉ', 'Write a task in one line', 'Hojii sarara tokkoon barreessi', 'ዕማም ብሓደ መስመር ጽሓፉ'],
      ['ቀን ይምረጡና ይጨምሩት', 'Choose a day and add it', 'Guyyaa filadhuutii dabali', 'ዕለት ምረጹ፣ ወስኽዎ'],
      ['ሲጨርሱ ምልክት ያድርጉ', 'Tick it when it is done', 'Yeroo xumurtu mallattoo godhi', 'ምስ ወዳእኩም ምልክት ግበሩ'],
    ],
    async play({ say, top, touch, type }, language) {
      await say(0);
      // Used twice: typed here, and looked for at the end to find the same task in the list. The
      // two must stay the same text.
      const task = { am: 'ለሃና ደውል', en: 'Call Hana', om: 'Hawiif bilbili', ti: 'ንብርኽቲ ደውል' };
      await type(top.locator('form input').first(), task[language]);
      await say(1);
      // `\W*` lets a sign such as an emoji stand before the word.
      await touch(top.locator('form button', { hasText: /^\W*(ነገ|Tomorrow|Boru|ጽባሕ)/ }).first());
      await touch(top.locator('form button[type=submit]'));
      await say(2);
      // Ticks the task by its text and not by its place, since the list may hold others and
      // needn't put the new one first.
      await touch(top.locator('article', { hasText: task[language] }).locator('input[type=checkbox]').first());
    },
  },
};
