/*
 * Makes the draft of a social post from a topic, a tone, a platform and a language. `draftByRules`
 * finds the themes that the topic touches, fills in ready sentences and lays them out for the
 * platform. The route tidies the topic, then hands `written` both a prompt for a model and the
 * draft made by rules. The tables `tones` and `platforms` serve both ways: `is` goes into the
 * prompt, `opening` and `ask` into the rules' text, and `tags` limits the hashtags of either.
 */
import { draftFields, type PostTone } from '../../../common/outreach/social';
import type { SocialSite } from '../../../common/socialLinks';
import { type Language, languages, say, type Values, type Words } from '../../../common/words';
import { written } from '../../core/ai';
import { cut, oneOfIn, recordIn, wrongField } from '../../core/fields';
import { post } from '../../core/http';
import { anyTheme, themes } from './draftThemes.texts';

const short = {
  am: 'ስለ ምን እንደሚጽፉ በጥቂት ቃላት ይግለጹ።',
  en: 'Say in a few words what it is about.',
  om: "Waa'ee maalii akka ta'e jechoota muraasaan ibsi.",
  ti: 'ብዛዕባ እንታይ ምዃኑ ብውሑዳት ቃላት ግለጹ።',
};

/** How a post of each tone begins, and what a model is told about it. */
const tones: Record<PostTone, { is: string; opening: Words }> = {
  inspire: {
    is: 'encouraging: one strong thought and one thing to do today',
    opening: {
      am: '{topic}፦ ዛሬ መጀመር ይቻላል',
      en: '{topic}: today is a good day to begin',
      om: "{topic}: har'a jalqabuun ni danda'ama",
      ti: '{topic}፦ ሎሚ ምጅማር ይከኣል',
    },
  },
  educate: {
    is: 'instructive: a few clear steps that can be tried at once',
    opening: {
      am: '{topic}፦ የሚረዱ 3 ነገሮች',
      en: '{topic}: 3 things that help',
      om: '{topic}: wantoota gargaaran 3',
      ti: '{topic}፦ ዝሕግዙ 3 ነገራት',
    },
  },
  story: {
    is: 'a short story that makes one point; a parable, nothing made up about the writer',
    opening: {
      am: '{topic}፦ አጭር ታሪክ',
      en: '{topic}: a short story',
      om: '{topic}: seenaa gabaabaa',
      ti: '{topic}፦ ሓጺር ዛንታ',
    },
  },
  invite: {
    is: 'an invitation to talk about it in private, without pressure and without promises of income',
    opening: {
      am: '{topic}፦ አብረን እንነጋገር?',
      en: '{topic}: shall we talk about it?',
      om: '{topic}: waliin haa haasofnuu?',
      ti: '{topic}፦ ብሓባር ክንዘራረብ ዶ?',
    },
  },
};

const today = { am: 'ዛሬ ይሞክሩት፦ {step}', en: 'Try it today: {step}', om: "Har'a yaali: {step}", ti: 'ሎሚ ፈትንዎ፦ {step}' };
const invitation = {
  am: 'እኔም ከጥሩ ሰዎች ጋር እየተማርኩት ነው። መስማት ከፈለጉ ይጻፉልኝ፤ ምንም ግዴታ የለም።',
  en: 'I am learning this together with good people. If you would like to hear more, write to me; no strings attached.',
  om: 'Anis namoota gaarii waliin barachaan jira. Dhagahuu yoo barbaadde naaf barreessi; dirqamni hin jiru.',
  ti: 'ኣነ እውን ምስ ጽቡቓት ሰባት እመሃሮ ኣለኹ። ክትሰምዑ እንተደሊኹም ጽሓፉለይ፤ ዝኾነ ግዴታ የለን።',
};

const inVideo = { am: 'በዚህ ቪድዮ፦', en: 'In this video:', om: 'Viidiyoo kana keessatti:', ti: 'ኣብዚ ቪድዮ፦' };

/** How each platform is written for: what a model is told, how many tags it bears, and what readers are asked to do. */
const platforms: Record<SocialSite, { is: string; tags: number; ask: Words }> = {
  facebook: {
    is: 'a Facebook post of two or three short paragraphs that ends with a question for the comments',
    tags: 3,
    ask: {
      am: 'እርስዎን ምን ረዳዎት? ከታች ይጻፉ። 👇',
      en: 'What has helped you? Tell us in the comments. 👇',
      om: 'Maaltu si gargaare? Gaditti barreessi. 👇',
      ti: 'ንዓኹም እንታይ ሓጊዝኩም? ኣብ ታሕቲ ጽሓፉ። 👇',
    },
  },
  telegram: {
    is: 'a Telegram channel message with a title line, easy to forward',
    tags: 2,
    ask: {
      am: '↪️ ዛሬ ለሚያስፈልገው ሰው ያስተላልፉት።',
      en: '↪️ Forward this to somebody who needs it today.',
      om: "↪️ Nama har'a isa barbaachisuuf dabarsi.",
      ti: '↪️ ሎሚ ንዘድልዮ ሰብ ኣሕልፉሉ።',
    },
  },
  tiktok: {
    is: 'a script for a TikTok video of 20 to 30 seconds: first a sentence that stops people from scrolling, then what is said, then a call',
    tags: 4,
    ask: {
      am: 'ለተጨማሪ ይከተሉኝ።',
      en: 'Follow me for more.',
      om: 'Dabalataaf na hordofi.',
      ti: 'ንተወሳኺ ተኸተሉኒ።',
    },
  },
  youtube: {
    is: 'the title and description of a YouTube video, with a list of what it is about',
    tags: 3,
    ask: {
      am: 'ጥያቄዎን ከቪድዮው ስር ይጻፉ፤ እመልሳለሁ።',
      en: 'Write your question below the video, and I will answer.',
      om: 'Gaaffii kee viidiyoo jalatti barreessi; nan deebisa.',
      ti: 'ሕቶኹም ኣብ ትሕቲ እቲ ቪድዮ ጽሓፉ፤ ክምልስ እየ።',
    },
  },
  instagram: {
    is: 'an Instagram caption in short lines with a few emoji',
    tags: 5,
    ask: {
      am: '🔖 ያስቀምጡትና ነገ እንደገና ያንብቡት።',
      en: '🔖 Save this and read it again tomorrow.',
      om: "🔖 Olkaa'iitii boru irra deebi'ii dubbisi.",
      ti: '🔖 ዓቅብዎ እሞ ጽባሕ እንደገና ኣንብብዎ።',
    },
  },
  linkedin: {
    is: 'a LinkedIn post in a professional voice, without emoji',
    tags: 3,
    ask: {
      am: 'በስራዎ ላይ ስለዚህ ያለዎት ልምድ ምንድን ነው?',
      en: 'What is your experience with this at work?',
      om: 'Hojii kee irratti muuxannoon kee maali?',
      ti: 'ኣብ ስራሕኩም ተሞክሮኹም እንታይ እዩ?',
    },
  },
  whatsapp: {
    is: 'a WhatsApp status of at most three short sentences, without hashtags',
    tags: 0,
    ask: { am: '💬 ይመልሱልኝ።', en: '💬 Reply to me here.', om: '💬 Naaf deebisi.', ti: '💬 መልሱለይ።' },
  },
};

interface Draft {
  text: string;
  hashtags: string[];
}

/** "Morning habits" → "MorningHabits", "የጠዋት ልማድ" → "የጠዋት_ልማድ": a tag ends at the first blank. */
function tagOf(topic: string): string[] {
  // Apostrophes go first, so that an Oromo word such as "har'a" stays one word, "hara", instead of
  // being split in two. `match` gives null for a topic without a letter or digit, hence the empty
  // list.
  const words = topic.replace(/['’]/g, '').match(/[\p{L}\p{M}\p{N}]+/gu) ?? [];
  if (!words.length || words.length > 3) return [];
  // The first character decides for the whole topic: "3 habits" begins with a digit, which is not
  // Latin script, and becomes "3_habits".
  const isLatin = /^\p{Script=Latin}/u.test(topic);
  return [words.map((word) => (isLatin ? capital(word) : word)).join(isLatin ? '' : '_')];
}
const capital = (text: string) => text.charAt(0).toUpperCase() + text.slice(1);

/** A topic that touches several themes takes its steps from each of them in turn. */
export function draftByRules(topic: string, tone: PostTone, platform: SocialSite, language: Language): Draft {
  const placeOf = ({ said }: { said: RegExp }) => topic.search(said);
  // Themes stand in the order in which the topic first names them: in "family, health and money"
  // the words begin at 0, 8 and 19. The first becomes `main`, which alone gives the sign, the
  // truth and the story.
  const touched = themes.filter(({ said }) => said.test(topic)).sort((one, other) => placeOf(one) - placeOf(other));
  const about = touched.length ? touched : [anyTheme];
  const [main = anyTheme] = about;
  const text = (words: Words, values?: Values) => say(words, language, values);
  // One theme gives its steps 0, 1 and 2. Two give 0 of the first, 1 of the second and 2 of the
  // first again; a fourth theme gives no step, at most its tag. A theme needs three steps, since
  // `n` also picks the place in its list.
  const steps = [0, 1, 2].map((n) => text((about[n % about.length] ?? main).steps[n] as Words));
  const opening = text(tones[tone].opening, { topic: capital(topic) });
  const truth = text(main.truth);
  const body = {
    inspire: [truth, text(today, { step: steps[0] })],
    educate: [steps.map((step, n) => `${n + 1}. ${step}`).join('\n'), truth],
    story: [text(main.story), truth],
    invite: [truth, text(invitation)],
  }[tone];
  // YouTube shows bullets, so the "1. " that `educate` puts before a step is taken off again; one
  // digit is enough for three steps.
  const points = body.flatMap((part) => part.split('\n')).map((line) => `• ${line.replace(/^\d\. /, '')}`);
  const inPassing = { inspire: truth, educate: steps[0], story: text(main.story), invite: text(invitation) }[tone];
  const ask = text(platforms[platform].ask);
  // An empty line will stand between these parts, while a break inside a part stays single. On
  // Instagram each sentence gets its own line; the `\D` before the mark keeps the number with its
  // step, as in "1. Eat together". WhatsApp shows the bare topic instead of the opening, and one
  // passage instead of the body.
  const layout: Record<SocialSite, string[]> = {
    facebook: [`${main.sign} ${opening}`, ...body, ask],
    telegram: [`📌 ${opening}`, ...body, ask],
    tiktok: [`🎬 0–3″\n${opening}`, `🎥 3–25″\n${body.join('\n')}`, `👉 25–30″\n${ask}`],
    youtube: [opening, [text(inVideo), ...points].join('\n'), ask],
    instagram: [`${main.sign} ${opening}`, ...body.map((part) => part.replace(/(\D[።.!?]) /g, '$1\n')), ask],
    linkedin: [opening, ...body, ask],
    whatsapp: [`${main.sign} ${capital(topic)}`, inPassing ?? truth, ask],
  };
  const general = {
    am: ['ስኬት', 'ኢትዮጵያ'],
    en: ['Success', 'Ethiopia'],
    om: ['Jijjiirama', 'Itoophiyaa'],
    ti: ['ዓወት', 'ኢትዮጵያ'],
  };
  // The order is a ranking: `Set` keeps the first of equal tags and the cut is made at the end, so
  // general tags are the first to go. WhatsApp's 0 leaves none.
  const tags = [...tagOf(topic), ...about.map(({ tag }) => tag[language]), ...general[language]];
  return {
    text: layout[platform].join('\n\n'),
    hashtags: [...new Set(tags)].slice(0, platforms[platform].tags),
  };
}

post<Draft & { is_ai: boolean }>('/v1/social/ai_draft.php', async ({ prepared }) => ({ success: true, ...prepared }), {
  limit: { times: 60, minutes: 60 },
  async prepare({ body }) {
    const { tone, platform, ...about } = recordIn(body, draftFields);
    // The openings put a mark of their own after the topic, so punctuation at its end goes:
    // "Morning  habits!" becomes "Morning habits". The length is measured after that, so "Hi!"
    // counts 2 and is refused.
    const topic = about.topic.replace(/\s+/g, ' ').replace(/[\s\p{P}]+$/u, '');
    if (topic.length < 3) throw wrongField('topic', short);
    const language = oneOfIn(body, 'lang', languages, 'am');
    // The rules' draft is an argument, so it is made on every call, also when a model answers. The
    // `text` that comes back is a whole `Draft`, which is why it is spread into the answer.
    const { text, is_ai } = await written<Draft>(
      {
        instructions: `Draft ${platforms[platform].is}, for a member of a network-marketing organisation in Ethiopia to edit and post. Its tone is ${tones[tone].is}. Keep to the topic, promise no income, invent no facts. Answer as {"text": "…", "hashtags": ["word without #"]} with at most ${platforms[platform].tags} hashtags, which stand in no other place.`,
        facts: { topic },
        language,
        // A model's answer may have any shape. A missing or blank text gives undefined, and
        // hashtags that are no list count as none. "#Morning habits" becomes "Morninghabits"; tags
        // left empty are dropped before the cut, so they take no place.
        read: ({ text, hashtags }) =>
          typeof text === 'string' && text.trim()
            ? {
                text: cut(text.trim(), 4500),
                hashtags: (Array.isArray(hashtags) ? hashtags : [])
                  .map((tag) => String(tag).replace(/[#\s]/g, ''))
                  .filter(Boolean)
                  .slice(0, platforms[platform].tags),
              }
            : undefined,
      },
      draftByRules(topic, tone, platform, language),
    );
    return { ...text, is_ai };
  },
});
