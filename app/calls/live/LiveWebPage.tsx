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
import { liveDateText } from './LiveSessionsScreen.state';
import css from './LiveWebPage.module.css';
import { LiveWebPageState } from './LiveWebPage.state';
import { liveText } from './live.texts';

const text = textTable({
  invites: {
    am: '{name} ጋብዘውዎታል',
    en: '{name} invites you',
    om: '{name} si affeera',
    ti: '{name} ዓዲሞምኹም ኣለዉ',
  },
  name: { am: 'ሙሉ ስም', en: 'Full name', om: 'Maqaa guutuu', ti: 'ምሉእ ስም' },
  phone: { am: 'ስልክ ቁጥር', en: 'Phone number', om: 'Lakkoofsa bilbilaa', ti: 'ቁጽሪ ስልኪ' },
  shared: {
    am: 'ስምዎና ስልክ ቁጥርዎ ለጋበዘዎትና ለአዘጋጁ ይታያሉ።',
    en: 'The host and the person who invited you see your name and number.',
    om: 'Qopheessaa fi namni si affeere maqaa fi lakkoofsa kee argu.',
    ti: 'እቲ ኣዳላዊን እቲ ዝዓደመኩምን ስምኩምን ቁጽርኹምን ይርእዩ።',
  },
});

const Entrance = observer(({ state }: { state: LiveWebPageState }) => {
  const { saving, session, isOver, isIn } = state;
  if (!session || isOver) return <p class={css.over}>🙏 {liveText('ended')}</p>;
  if (apiClient.isLoggedIn || isIn)
    return (
      <Button
        kind="primary"
        busy={saving.busy}
        onClick={() => void (isIn ? state.openRoom(session.id) : state.enter())}
      >
        {liveText('join')}
      </Button>
    );
  return (
    <form
      class={look.column}
      onSubmit={(event) => {
        event.preventDefault();
        void state.enter();
      }}
    >
      <Field
        label={text('name')}
        value={state.name}
        onText={(name) => (state.name = name)}
        autocomplete="name"
        maxLength={100}
        required
      />
      <Field
        label={text('phone')}
        value={state.phone}
        onText={(phone) => (state.phone = phone)}
        type="tel"
        autocomplete="tel"
        placeholder="09…"
        required
      />
      <p class={look.soft}>{text('shared')}</p>
      <Button kind="primary" type="submit" busy={saving.busy}>
        {liveText('join')}
      </Button>
    </form>
  );
});

export default screen(LiveWebPageState, ({ state }) => {
  const { session, inviterName, saving } = state;
  return (
    <PageFrame title="🔴 Live">
      {!apiClient.isLoggedIn && <LanguageChips language={appLanguage.code} onLanguage={setAppLanguage} />}
      <Loaded of={state.loading} retry={state.start}>
        {session && (
          <section class={css.session}>
            <p class={look.soft}>{text('invites', { name: inviterName })}</p>
            <h2>{session.topic}</h2>
            <p>
              🎙 {session.hostName}
              {' · '}
              {session.status === 'live' ? <b class={css.live}>● LIVE</b> : `📅 ${liveDateText(session.scheduledAt)}`}
            </p>
            {session.description && <p class={css.about}>{session.description}</p>}
          </section>
        )}
        {saving.error && (
          <p class={look.note} role="alert">
            ⚠️ {saving.error}
          </p>
        )}
        <Entrance state={state} />
      </Loaded>
    </PageFrame>
  );
});
