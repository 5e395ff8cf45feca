import { textTable } from '../core/language';

export const contentAccessAdminText = textTable({
  title: { am: '🔐 የፈቃድ ጥያቄዎች', en: '🔐 Access requests', om: '🔐 Gaaffii hayyamaa', ti: '🔐 ሕቶታት ፍቓድ' },
  pending: { am: 'የሚጠብቁ', en: 'Pending', om: 'Eeggataa', ti: 'ዝጸንሑ' },
  all: { am: 'ሁሉም', en: 'All', om: 'Hunda', ti: 'ኩሉ' },
  none: {
    am: '✅ የሚጠብቅ ጥያቄ የለም',
    en: '✅ No pending requests',
    om: '✅ Gaaffiin eeggatu hin jiru',
    ti: '✅ ዝጽበ ሕቶ የለን',
  },
  approve: { am: 'አፅድቅ', en: 'Approve', om: 'Mirkaneessi', ti: 'ኣጽድቕ' },
  reject: { am: 'ውድቅ አድርግ', en: 'Decline', om: 'Didi', ti: 'ንጸግ' },
  revoke: { am: 'ፈቃዱን አንሳ', en: 'Revoke', om: 'Hayyama kaasi', ti: 'ፍቓድ ኣልዕል' },
  approved: { am: 'ፀድቋል', en: 'Approved', om: "Mirkanaa'eera", ti: 'ጸዲቑ' },
  requested: { am: 'በመጠባበቅ ላይ', en: 'Waiting', om: 'Eegaa jira', ti: 'ይጽበ ኣሎ' },
  rejected: { am: 'ውድቅ ተደርጓል', en: 'Declined', om: 'Didameera', ti: 'ተነጺጉ' },
  revoked: { am: 'ተነስቷል', en: 'Revoked', om: 'Kaafameera', ti: 'ተላዒሉ' },
  done: { am: '✓ ተከናውኗል', en: '✓ Done', om: '✓ Xumurameera', ti: '✓ ተወዲኡ' },
  docs: { am: '📚 ዶኩመንቶች', en: '📚 Documents', om: '📚 Sanadoota', ti: '📚 ሰነዳት' },
  presentation: { am: '🎬 ገለፃ', en: '🎬 Presentation', om: '🎬 Dhiyeessa', ti: '🎬 መግለጺ' },
  academy: { am: '🎓 አካዳሚ', en: '🎓 Academy', om: '🎓 Akkaadaamii', ti: '🎓 ኣካዳሚ' },
  hint: {
    am: 'ሲፀድቅ ዋናው ይዘት ለሊደሩ ቡድን በሙሉ ይከፈታል፤ ካልሆነ የራሳቸውን ብቻ ያያሉ።',
    en: "When approved, the main content opens for the leader's whole team; otherwise they see only their own.",
    om: "Yeroo mirkanaa'u qabiyyeen ijoon garee hogganaa sanaa hundaaf banama; yoo kana hin taane kan ofii qofa argu.",
    ti: 'ምስ ጸደቐ እቲ ቀንዲ ትሕዝቶ ንምሉእ ጉጅለ እቲ መራሒ ይኽፈት፤ እንተዘየሎ ናይ ገዛእ ርእሶም ጥራይ ይርእዩ።',
  },
});
