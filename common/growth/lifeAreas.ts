/*
 * A fixed table of life areas, each with its key, sign, colour and name in four languages.
 */
import * as shared from '../sharedWords';
import type { Words } from '../words';

/** The seven parts of a life that goals and affirmations speak of. */
export interface LifeArea {
  /**
   * Life goals store this as their `area`; after a renaming, parseLifeGoal would no longer find
   * the area of goals stored under the old key.
   */
  key: string;
  emoji: string;
  color: string;
  words: Words;
}

/**
 * Must not be empty, and its order matters: parseLifeGoal takes the first entry for an unknown
 * key.
 */
export const lifeAreas: LifeArea[] = [
  { key: 'health', emoji: '💪', color: '#10b981', words: shared.health },
  { key: 'family', emoji: '🏡', color: '#3b82f6', words: shared.family },
  { key: 'business', emoji: '💼', color: '#d4af37', words: shared.business },
  {
    key: 'social',
    emoji: '🤝',
    color: '#fb923c',
    words: { am: 'ማህበራዊ', en: 'Social', om: 'Hawaasummaa', ti: 'ማሕበራዊ' },
  },
  { key: 'vision', emoji: '🔭', color: '#8b5cf6', words: { am: 'ራዕይ', en: 'Vision', om: "Mul'ata", ti: 'ራእይ' } },
  {
    key: 'knowledge',
    emoji: '📚',
    color: '#0ea5e9',
    words: { am: 'እውቀት', en: 'Knowledge', om: 'Beekumsa', ti: 'ፍልጠት' },
  },
  {
    key: 'spiritual',
    emoji: '🕊️',
    color: '#a78bfa',
    words: { am: 'መንፈሳዊ', en: 'Spiritual', om: 'Hafuura', ti: 'መንፈሳዊ' },
  },
];
