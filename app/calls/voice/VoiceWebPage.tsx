import { observer } from 'mobx-react-lite';
import { LanguageChips } from '../../account/LanguageChips';
import { apiClient } from '../../core/api';
import { Button } from '../../core/Button';
import { Field } from '../../core/Field';
import { Loaded } from '../../core/Loaded';
import { appLanguage, setAppLanguage, textTable } from '../../core/language';
import look from '../../core/look.module.css';
import { PageFrame } from '../../core/PageFrame';
import { screen } from '../../core/page';
import css from '../live/LiveWebPage.module.css';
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
  name: { am: 'ሙሉ ስም', en: 'Full name', om: 'Maqaa guutuu', ti: 'ምሉእ ስም' },
  seen: {
    am: 'በቮይስ ቻቱ ያሉ ሁሉ ስምዎን ያያሉ።',
    en: 'Everyone in the voice chat sees your name.',
    om: 'Warri haasaa sagalee keessa jiran hundi maqaa kee argu.',
    ti: 'ኣብ ድምጺ ዕላል ዘለዉ ኩሎም ስምኩም ይርእዩ።',
  },
  join: { am: 'ተቀላቀል', en: 'Join', om: 'Makami', ti: 'ተጸንበር' },
});

const Entrance = observer(({ state }: { state: VoiceWebPageState }) => (
  <form
    class={look.column}
    onSubmit={(event) => {
      event.preventDefault();
      void state.enter();
    }}
  >
    {!state.invitation?.isIn && !apiClient.isLoggedIn && (
      <>
        <Field
          label={text('name')}
          value={state.name}
          onText={(name) => (state.name = name)}
          autocomplete="name"
          maxLength={100}
          required
        />
        <p class={look.soft}>{text('seen')}</p>
      </>
    )}
    {state.saving.error && (
      <p class={look.note} role="alert">
        ⚠️ {state.saving.error}
      </p>
    )}
    <Button kind="primary" type="submit" busy={state.saving.busy}>
      {text('join')}
    </Button>
  </form>
));

export default screen(VoiceWebPageState, ({ state }) => {
  const { invitation, refusal } = state;
  return (
    <PageFrame title={`🎙️ ${text('title')}`}>
      {!apiClient.isLoggedIn && <LanguageChips language={appLanguage.code} onLanguage={setAppLanguage} />}
      <Loaded of={state.loading} retry={state.start}>
        {invitation ? (
          <>
            <section class={css.session}>
              <p class={look.soft}>{text('invited')}</p>
              <h2>{invitation.groupTitle}</h2>
              {invitation.title && <p>📌 {invitation.title}</p>}
            </section>
            <Entrance state={state} />
          </>
        ) : (
          <p class={css.over}>🙏 {refusal}</p>
        )}
      </Loaded>
    </PageFrame>
  );
});
