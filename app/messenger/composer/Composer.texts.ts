/*
 * Holds the composer's own wording in four languages, looked up by key through `composerText`.
 * Words that other parts use too come from the shared list, so they are changed there and not
 * here.
 */
import * as shared from '../../../common/sharedWords';
import { textTable } from '../../core/language';

/**
 * The `{n}` in `cut` is filled by the caller, which passes `n` already formatted; the placeholder
 * must keep that name in every language.
 */
export const composerText = textTable({
  emoji: { am: 'ኢሞጂ', en: 'Emoji', om: 'Imoojii', ti: 'ኢሞጂ' },
  keyboard: { am: 'ኪቦርድ', en: 'Keyboard', om: 'Kiiboordii', ti: 'ኪቦርድ' },
  attach: { am: 'ፎቶ ወይም ፋይል ላክ', en: 'Send a photo or file', om: 'Suuraa yookaan faayilii ergi', ti: 'ስእሊ ወይ ፋይል ስደድ' },
  send: shared.send,
  record: { am: 'ድምፅ ቅዳ', en: 'Record a voice message', om: 'Sagalee waraabi', ti: 'ድምጺ ቅዳሕ' },
  close: shared.close,
  erase: shared.delete,
  remove: shared.remove,
  discard: {
    am: 'የተቀዳው ድምፅ ይጥፋ?',
    en: 'Discard the recording?',
    om: 'Sagaleen waraabame haa haqamuu?',
    ti: 'እቲ ዝተቐድሐ ድምጺ ይደምሰስ?',
  },
  cut: {
    am: '⚠️ {n} ፊደል ብቻ ይገባል። የቀረው ተቆርጧል።',
    en: '⚠️ Only {n} characters fit. The rest was cut off.',
    om: '⚠️ Qubee {n} qofatu seena. Kan hafe murameera.',
    ti: '⚠️ {n} ፊደል ጥራይ ይኣቱ። ዝተረፈ ተቖሪጹ።',
  },
  rewritten: { am: '✨ ጽሑፉ ተቀይሯል', en: '✨ Text rewritten', om: '✨ Barreeffamni jijjiirameera', ti: '✨ ጽሑፍ ተቐይሩ' },
  undo: shared.undo,
});
