import { textTable } from '../core/language';

/** What the signs beside a ranked member's figures stand for. */
export const achievementText = textTable({
  new_prospects: { am: 'አዲስ ፕሮስፔክት', en: 'new prospects', om: 'prospect haaraa', ti: 'ሓድሽ ፕሮስፔክት' },
  new_ibos: { am: 'አዲስ IBO', en: 'new IBOs', om: 'IBO haaraa', ti: 'ሓድሽ IBO' },
  reports: { am: 'ሪፖርት', en: 'reports', om: 'gabaasa', ti: 'ሪፖርት' },
  presentations: { am: 'ገለፃ', en: 'presentations', om: 'dhiyeessa', ti: 'መግለጺ' },
  invitations: { am: 'ግብዣ', en: 'invitations', om: 'affeerraa', ti: 'ዕድመ' },
  followups: { am: 'ክትትል', en: 'follow-ups', om: 'hordoffii', ti: 'ክትትል' },
  events: { am: 'ዝግጅት', en: 'events', om: 'sagantaa', ti: 'መደብ' },
  todos: { am: 'ተግባር', en: 'tasks', om: 'hojii', ti: 'ዕማም' },
  habits: { am: 'ልማድ', en: 'habits', om: 'amala', ti: 'ልምዲ' },
  sales: { am: 'ሽያጭ', en: 'sales', om: 'gurgurtaa', ti: 'መሸጣ' },
  penalty: { am: 'የተቀነሰ ነጥብ', en: 'points taken off', om: "qabxii hir'ate", ti: 'ዝተቐነሰ ነጥቢ' },
});
