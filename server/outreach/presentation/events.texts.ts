/** What a prospect's timeline says of the presentation page. */
export const events = {
  registered: {
    am: '🎬 ወደ ገለፃው ገባ',
    en: '🎬 Came to the presentation',
    om: '🎬 Gara dhiyeessaa dhufe',
    ti: '🎬 ናብቲ መግለጺ ኣትዩ',
  },
  watched: {
    am: '👀 ገለፃውን አየ፦ {progress}%',
    en: '👀 Watched the presentation: {progress}%',
    om: '👀 Dhiyeessa ilaale: {progress}%',
    ti: '👀 መግለጺ ርእዩ፦ {progress}%',
  },
  asked: { am: '❓ ጥያቄ', en: '❓ Question', om: '❓ Gaaffii', ti: '❓ ሕቶ' },
  booked: {
    am: '📅 ቀጠሮ ያዘ፦ {time}',
    en: '📅 Made an appointment: {time}',
    om: '📅 Beellama qabate: {time}',
    ti: '📅 ቆጸራ ሒዙ፦ {time}',
  },
  ordered: {
    am: '💳 ከፍያለሁ ብሏል፦ {item}፣ {price}',
    en: '💳 Says they have paid: {item}, {price}',
    om: '💳 Kaffaleera jedhe: {item}, {price}',
    ti: '💳 ከፊለ ኢሉ፦ {item}፣ {price}',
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
};

export const decisions = {
  buy: { am: 'መግዛት ይፈልጋል', en: 'Wants to buy', om: 'Bituu barbaada', ti: 'ክገዝእ ይደሊ' },
  later: { am: 'በኋላ፣ በቀጠሮ', en: 'Later, by appointment', om: 'Booda, beellamaan', ti: 'ደሓር፣ ብቆጸራ' },
};
