import { textTable } from '../core/language';

export const menuText = textTable({
  main: { am: 'ዋና', en: 'MAIN', om: 'IJOO', ti: 'ቀንዲ' },
  premium: { am: 'ፕሪሚየም', en: 'PREMIUM', om: 'PIRIIMIYEEMII', ti: 'ፕሪሚየም' },
  other: { am: 'ሌላ', en: 'OTHER', om: 'KAN BIRAA', ti: 'ካልእ' },
  learning: { am: 'ትምህርትና እድገት', en: 'LEARNING & GROWTH', om: 'BARNOOTA FI GUDDINA', ti: 'ትምህርትን ዕቤትን' },
  network: { am: '📊 ኔትወርክ', en: '📊 NETWORK', om: '📊 NETWORK', ti: '📊 ኔትወርክ' },
  tools: { am: 'መሳሪያዎች', en: 'TOOLS', om: 'MEESHAALEE', ti: 'መሳርሒታት' },
  admin: { am: 'አስተዳደር', en: 'ADMIN', om: 'BULCHIINSA', ti: 'ምሕደራ' },
  documents: { am: 'ዶኩመንቶች', en: 'DOCUMENTS', om: 'SANADOOTA', ti: 'ሰነዳት' },
  profile: { am: 'የኔ ፕሮፋይል', en: 'My Profile', om: 'Piroofaayilii koo', ti: 'ፕሮፋይለይ' },
  tickets: { am: '🎟️ ትኬቶች', en: '🎟️ Tickets', om: '🎟️ Tikeetota', ti: '🎟️ ቲኬታት' },
});
