import * as shared from '../../../common/sharedWords';
import { textTable } from '../../core/language';
import { screen } from '../../core/page';
import look from '../../ui/look.module.css';
import { GuestForm, GuestPage } from '../GuestPage';
import css from '../GuestPage.module.css';
import { VoiceWebPageState } from './VoiceWebPage.state';
import { voiceChat } from './voice';

const text = textTable({
  title: voiceChat,
  invited: {
    am: 'ወደ ቮይስ ቻት ተጋብዘዋል',
    en: 'You are invited to a voice chat',
    om: 'Haasaa sagaleetti affeeramteetta',
    ti: 'ናብ ድምጺ ዕላል ተዓዲምኩም ኣለኹም',
  },
  seen: {
    am: 'በቮይስ ቻቱ ያሉ ሁሉ ስምዎን ያያሉ።',
    en: 'Everyone in the voice chat sees your name.',
    om: 'Warri haasaa sagalee keessa jiran hundi maqaa kee argu.',
    ti: 'ኣብ ድምጺ ዕላል ዘለዉ ኩሎም ስምኩም ይርእዩ።',
  },
  join: shared.join,
});

export default screen(VoiceWebPageState, ({ state }) => {
  const { invitation, refusal } = state;
  return (
    <GuestPage title={`🎙️ ${text('title')}`} state={state}>
      {invitation ? (
        <>
          <section class={css.session}>
            <p class={look.soft}>{text('invited')}</p>
            <h2>{invitation.groupTitle}</h2>
            {invitation.title && <p>📌 {invitation.title}</p>}
          </section>
          <GuestForm state={state} isIn={invitation.isIn} enter={state.enter} join={text('join')}>
            <p class={look.soft}>{text('seen')}</p>
          </GuestForm>
        </>
      ) : (
        <p class={css.over}>🙏 {refusal}</p>
      )}
    </GuestPage>
  );
});
