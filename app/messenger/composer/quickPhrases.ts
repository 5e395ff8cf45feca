import type { Words } from '../../../common/words';

/** What teams tell each other every day, ready to send. */
export const quickPhrases: readonly Words[] = [
  {
    am: '🎉 እንኳን ወደ ቡድናችን በደህና መጡ!',
    en: '🎉 Welcome to the team!',
    om: '🎉 Garee keenyatti baga nagaan dhuftan!',
    ti: '🎉 ናብ ጉጅለና እንቋዕ ብደሓን መጻእኩም!',
  },
  {
    am: '🚀 ወደፊት — አብረን እናድጋለን!',
    en: '🚀 Onward — we grow together!',
    om: '🚀 Gara fuulduraatti — waliin guddanna!',
    ti: '🚀 ንቕድሚት — ብሓባር ንዓቢ!',
  },
  {
    am: '🏆 እንኳን ደስ አለህ — አዲስ ደረጃ!',
    en: '🏆 Congratulations on your new rank!',
    om: '🏆 Baga gammadde — sadarkaa haaraa!',
    ti: '🏆 እንቋዕ ሓጎሰካ — ሓድሽ ደረጃ!',
  },
  { am: '🔥 ዛሬ የኛ ቀን ነው!', en: '🔥 Today is our day!', om: "🔥 Har'a guyyaa keenya!", ti: '🔥 ሎሚ መዓልትና እያ!' },
  { am: '💎 የዳይመንድ አስተሳሰብ!', en: '💎 Diamond mindset!', om: '💎 Yaada daayimandii!', ti: '💎 ናይ ዳይመንድ ኣተሓሳስባ!' },
  {
    am: '💪 ትችላለህ — እናምንብሃለን!',
    en: '💪 You can do it — we believe in you!',
    om: '💪 Ni dandeessa — si amanna!',
    ti: '💪 ትኽእል ኢኻ — ንኣምነካ ኢና!',
  },
  { am: '🤝 አብረን እንሳካለን!', en: '🤝 Together we succeed!', om: '🤝 Waliin ni milkoofna!', ti: '🤝 ብሓባር ክንዕወት ኢና!' },
  {
    am: '🎯 ግብህ ላይ አተኩር!',
    en: '🎯 Stay focused on your goal!',
    om: '🎯 Kaayyoo kee irratti xiyyeeffadhu!',
    ti: '🎯 ኣብ ሸቶኻ ኣተኩር!',
  },
  { am: '👑 አንተ መሪ ነህ!', en: '👑 You are a leader!', om: '👑 Ati hogganaadha!', ti: '👑 ንስኻ መራሒ ኢኻ!' },
  { am: '🙏 በጣም አመሰግናለሁ!', en: '🙏 Thank you so much!', om: "🙏 Baay'ee galatoomi!", ti: '🙏 ብዙሕ የቐንየለይ!' },
  {
    am: '📞 ሲመችህ ደውልልኝ',
    en: '📞 Call me when you can',
    om: '📞 Yeroo siif mijatu naa bilbili',
    ti: '📞 ምስ ተመቸኣካ ደውለለይ',
  },
  {
    am: '📅 የዛሬው ገለፃ በሰዓቱ ይጀምራል — እንገናኝ!',
    en: "📅 Today's presentation starts on time — see you there!",
    om: "📅 Dhiyeessi har'aa yeroon jalqaba — wal arginaa!",
    ti: '📅 ናይ ሎሚ መግለጺ ብሰዓቱ ይጅምር — ክንራኸብ!',
  },
];
