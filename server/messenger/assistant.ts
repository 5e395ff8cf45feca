import { messageFields } from '../../common/messenger/message';
import { type Language, languages } from '../../common/words';
import { hasModel, written } from '../core/ai';
import type { Row } from '../core/database';
import { cut, oneOfIn, recordIn, type Sent, wrongField } from '../core/fields';
import { type Call, post, Refusal } from '../core/http';
import { emptyMessage } from './messages';

const limit = { times: 100, minutes: 60 };

const words = {
  noModel: {
    am: 'ይህ ሰርቨር እስካሁን AI አልተገናኘለትም፤ ጽሑፉ እንዳለ ነው።',
    en: 'This server has no AI connected yet; the text is as it was.',
    om: 'Sarvarichi ammatti AI hin qabu; barreeffamichi akkuma turetti jira.',
    ti: 'እዚ ሰርቨር ክሳብ ሕጂ AI ኣይተራኸበሉን፤ እቲ ጽሑፍ ከም ዝነበሮ ኣሎ።',
  },
  noAnswer: {
    am: 'AI አሁን መልስ አልሰጠም። ትንሽ ቆይተው ይሞክሩ።',
    en: 'The AI did not answer. Please try again in a moment.',
    om: "AI'n deebii hin kennine. Xiqqoo turii irra deebi'ii yaali.",
    ti: 'AI ሕጂ መልሲ ኣይሃበን። ቁሩብ ጸኒሕኩም ፈትኑ።',
  },
};

function textToWorkOn(body: Sent): string {
  const { text } = recordIn(body, messageFields);
  if (!text) throw wrongField('text', emptyMessage);
  return text;
}

/** All of the work is done before the call holds up the database. */
const given = async ({ prepared }: Call<Row>) => prepared;

/** No rule can rewrite what somebody means: without a model nothing is written. */
async function rewritten(instructions: string, text: string, language?: Language): Promise<Row> {
  const answer = await written(
    {
      instructions: `${instructions} Answer as {"text": "…"}.`,
      facts: text,
      ...(language && { language }),
      read: ({ text }) => (typeof text === 'string' && text.trim() ? cut(text.trim(), 5000) : undefined),
    },
    '',
  );
  if (!answer.is_ai) throw new Refusal(422, hasModel() ? words.noAnswer : words.noModel);
  return { success: true, ...answer };
}

const styles = {
  polish: 'Correct its mistakes and make it read well.',
  shorter: 'Say the same in fewer words.',
  warmer: 'Say the same more warmly and personally.',
  invite: 'Turn it into a friendly invitation that puts nobody under pressure and promises nothing it does not say.',
  motivate: 'Make it encouraging, without promises that it does not hold.',
};

post('/v1/messenger/ai.php?action=improve', given, {
  limit,
  prepare: ({ body }) =>
    rewritten(
      `Rewrite a chat message that a member is about to send. ${styles[oneOfIn(body, 'style', styles, 'polish')]} Keep its language, its names, numbers and links.`,
      textToWorkOn(body),
    ),
});

post('/v1/messenger/ai.php?action=translate', given, {
  limit,
  async prepare({ body }) {
    const to = oneOfIn(body, 'to', languages);
    const task = 'Translate a chat message. Keep its tone, names, numbers, links and emoji.';
    return rewritten(task, textToWorkOn(body), to);
  },
});

/** What people often answer, by what was said to them; the first that fits. */
const usual: { said: RegExp; replies: Record<Language, string[]> }[] = [
  {
    said: /thank|አመሰግናለሁ|እናመሰግናለን|galatoom|የቐንየለይ|🙏/i,
    replies: {
      am: ['ምንም አይደል 😊', 'በደስታ', 'እኔም አመሰግናለሁ 🙏'],
      en: ['You are welcome 😊', 'With pleasure', 'Thank you, too 🙏'],
      om: ['Rakkoo hin qabu 😊', 'Gammadeera', 'Anis galatoomi 🙏'],
      ti: ['ገንዘብኩም 😊', 'ብሓጎስ', 'ኣነ እውን የቐንየለይ 🙏'],
    },
  },
  {
    said: /congrat|እንኳን ደስ|baga gammad|እንቋዕ ደስ|🎉/i,
    replies: {
      am: ['በጣም አመሰግናለሁ! 🙏', 'የሁላችንም ስራ ነው 💪', 'ቀጣዩ የእርስዎ ነው! 🚀'],
      en: ['Thank you so much! 🙏', 'We did it together 💪', 'You are next! 🚀'],
      om: ["Baay'ee galatoomi! 🙏", 'Hojii hunda keenyaati 💪', 'Itti aanu kan keeti! 🚀'],
      ti: ['ብጣዕሚ የቐንየለይ! 🙏', 'ስራሕ ኩልና እዩ 💪', 'ቀጺሉ ናትኩም እዩ! 🚀'],
    },
  },
  {
    said: /\b(meet|call|zoom|appointment|tomorrow)\b|እንገናኝ|ቀጠሮ|ስብሰባ|ልደውል|beellama|walga|bilbil|ቆጸራ|ንራኸብ|ኣኼባ/i,
    replies: {
      am: ['እሺ፣ እገኛለሁ 👍', 'ሌላ ሰዓት ይቻላል?', 'አረጋግጬ እነግርዎታለሁ'],
      en: ['Yes, I will be there 👍', 'Could we take another time?', 'I will check and tell you'],
      om: ['Tole, nan argama 👍', "Yeroo biraa ni danda'amaa?", 'Mirkaneessee sitti hima'],
      ti: ['ሕራይ፣ ክርከብ እየ 👍', 'ካልእ ሰዓት ይከኣል ዶ?', 'ኣረጋጊጸ ክነግረኩም እየ'],
    },
  },
  {
    said: /[?፧]\s*$/,
    replies: {
      am: ['አዎ 👍', 'አይ፣ አሁን አልችልም', 'አጣርቼ እመልሳለሁ'],
      en: ['Yes 👍', 'No, not just now', 'Let me find out and answer you'],
      om: ['Eeyyee 👍', "Lakki, amma hin danda'u", 'Qulqulleesseen deebisa'],
      ti: ['እወ 👍', 'ኣይፋል፣ ሕጂ ኣይክእልን', 'ኣጻርየ ክምልስ እየ'],
    },
  },
  {
    said: /^\s*(hi|hello|good (morning|evening))\b|ሰላም|እንደምን|akkam|ከመይ/i,
    replies: {
      am: ['ሰላም! እንዴት ነዎት?', 'ደህና ነኝ፣ እርስዎስ?', 'ሰላም 👋'],
      en: ['Hello! How are you?', 'I am well, and you?', 'Hello 👋'],
      om: ['Akkam! Nagaa dha?', 'Nagaa dha, ati hoo?', 'Akkam 👋'],
      ti: ['ሰላም! ከመይ ኣለኹም?', 'ጽቡቕ ኣለኹ፣ ንስኹምከ?', 'ሰላም 👋'],
    },
  },
  {
    said: /(?:)/,
    replies: {
      am: ['እሺ 👍', 'በጣም ጥሩ! 👏', 'በኋላ እደውላለሁ'],
      en: ['Okay 👍', 'Very good! 👏', 'I will call you later'],
      om: ['Tole 👍', "Baay'ee gaarii! 👏", 'Booda nan bilbila'],
      ti: ['ሕራይ 👍', 'ብጣዕሚ ጽቡቕ! 👏', 'ደሓር ክድውል እየ'],
    },
  },
];

post('/v1/messenger/ai.php?action=replies', given, {
  limit,
  async prepare({ body }) {
    const text = textToWorkOn(body);
    const language = oneOfIn(body, 'lang', languages, 'am');
    const byRules = usual.find(({ said }) => said.test(text))?.replies[language] ?? [];
    const answer = await written(
      {
        instructions:
          'Suggest three different short replies to a chat message, as its reader would write them. Answer as {"replies": ["…", "…", "…"]}.',
        facts: text,
        language,
        read({ replies }) {
          const usable = Array.isArray(replies)
            ? replies.filter((reply) => typeof reply === 'string' && reply.trim())
            : [];
          return usable.length ? usable.slice(0, 3).map((reply) => cut(reply.trim(), 200)) : undefined;
        },
      },
      byRules,
    );
    return { success: true, replies: answer.text, is_ai: answer.is_ai };
  },
});
