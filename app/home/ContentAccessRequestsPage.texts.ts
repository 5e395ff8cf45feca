import * as shared from '../../common/sharedWords';
import { textTable } from '../core/language';

export const contentAccessAdminText = textTable({
  title: shared.accessRequests,
  pending: shared.pending,
  all: shared.all,
  none: shared.noRequests,
  approve: shared.approve,
  reject: shared.decline,
  revoke: { am: 'ፈቃዱን አንሳ', en: 'Revoke', om: 'Hayyama kaasi', ti: 'ፍቓድ ኣልዕል' },
  approved: { am: 'ፀድቋል', en: 'Approved', om: "Mirkanaa'eera", ti: 'ጸዲቑ' },
  requested: shared.waiting,
  rejected: { am: 'ውድቅ ተደርጓል', en: 'Declined', om: 'Didameera', ti: 'ተነጺጉ' },
  revoked: { am: 'ተነስቷል', en: 'Revoked', om: 'Kaafameera', ti: 'ተላዒሉ' },
  done: shared.signedDone,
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
