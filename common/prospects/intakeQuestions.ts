import type { Words } from '../words';

/** What the public questionnaire asks first; only who says yes to all goes on. */
export const intakeQuestions: readonly Words[] = [
  {
    en: 'Do you need a real change in your life?',
    am: 'በሕይወትህ እውነተኛ ለውጥ ያስፈልግሃል?',
    ti: 'ኣብ ህይወትኩም ናይ ሓቂ ለውጢ የድልየኩም ድዩ?',
    om: 'Jireenya kee keessatti jijjiirama dhugaa barbaaddaa?',
  },
  {
    en: 'Are you ready to grow and learn new things?',
    am: 'ራስህን ለማሳደግ እና አዳዲስ ነገሮችን ለመማር ዝግጁ ነህ?',
    ti: 'ርእስኹም ንምዕባይን ሓደስቲ ነገራት ንምምሃርን ድሉው ዲኹም?',
    om: 'Of guddifachuu fi waan haaraa baruuf qophiidhaa?',
  },
  {
    en: 'Are you open to new business opportunities?',
    am: 'ለአዲስ የቢዝነስ እድሎች ክፍት ነህ?',
    ti: 'ንሓደስቲ ናይ ቢዝነስ ዕድላት ክፍት ዲኹም?',
    om: 'Carraawwan daldalaa haaraaf qophiidhaa?',
  },
];
