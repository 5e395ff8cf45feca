/** What a prospect's timeline says of the presentation page. */
export const events = {
  registered: {
    am: '🎬 ወደ ገለፃው ገብተዋል',
    en: '🎬 Came to the presentation',
    om: '🎬 Gara dhiyeessaa dhufan',
    ti: '🎬 ናብቲ መግለጺ ኣትዮም',
  },
  watched: {
    am: '👀 ገለፃውን አይተዋል፦ {progress}%',
    en: '👀 Watched the presentation: {progress}%',
    om: '👀 Dhiyeessa ilaalan: {progress}%',
    ti: '👀 መግለጺ ርእዮም፦ {progress}%',
  },
  asked: { am: '❓ ጥያቄ', en: '❓ Question', om: '❓ Gaaffii', ti: '❓ ሕቶ' },
  booked: {
    am: '📅 ቀጠሮ ይዘዋል',
    en: '📅 Made an appointment',
    om: '📅 Beellama qabatan',
    ti: '📅 ቆጸራ ሒዞም',
  },
  ordered: {
    am: '💳 ከፍያለሁ ብለዋል፦ {item}፣ {price}',
    en: '💳 Says they have paid: {item}, {price}',
    om: '💳 Kaffaleera jedhan: {item}, {price}',
    ti: '💳 ከፊለ ኢሎም፦ {item}፣ {price}',
  },
  forwarded: {
    am: '📤 ትዕዛዙ ተልኳል፦ {branch}',
    en: '📤 Order sent to {branch}',
    om: '📤 Ajajni ergameera: {branch}',
    ti: '📤 እቲ ትእዛዝ ተሰዲዱ፦ {branch}',
  },
  paid: {
    am: '💰 ክፍያው ተረጋግጧል፦ {price}',
    en: '💰 Payment confirmed: {price}',
    om: "💰 Kaffaltiin mirkanaa'eera: {price}",
    ti: '💰 ክፍሊት ተረጋጊጹ፦ {price}',
  },
  undone: {
    am: '↩️ የክፍያው ማረጋገጫ ተመልሷል',
    en: '↩️ Payment confirmation taken back',
    om: "↩️ Mirkaneessi kaffaltii deebi'eera",
    ti: '↩️ መረጋገጺ ክፍሊት ተመሊሱ',
  },
  unpaid: {
    am: '❌ ክፍያው አልተረጋገጠም',
    en: '❌ Payment not confirmed',
    om: '❌ Kaffaltiin hin mirkanoofne',
    ti: '❌ ክፍሊት ኣይተረጋገጸን',
  },
  withdrawn: {
    am: '↩️ ትዕዛዙን ሰርዘዋል',
    en: '↩️ Withdrew their order',
    om: '↩️ Ajaja isaanii haqaniiru',
    ti: '↩️ ትእዛዞም ሰሪዞም',
  },
};

/**
 * The keys are values of a visitor's `decision`, which `showProgress` also copies into the
 * prospect's presentation data, so renaming one would leave stored rows without words. The demo
 * data stores an empty string for visitors who have not decided, and that has no entry here: a
 * lookup must allow for it. The texts speak of the visitor in the third person, and unlike some of
 * the events they have no placeholders to fill.
 */
export const decisions = {
  buy: { am: 'መግዛት ይፈልጋሉ', en: 'Wants to buy', om: 'Bituu barbaadu', ti: 'ክገዝኡ ይደልዩ' },
  later: { am: 'በኋላ፣ በቀጠሮ', en: 'Later, by appointment', om: 'Booda, beellamaan', ti: 'ደሓር፣ ብቆጸራ' },
};
