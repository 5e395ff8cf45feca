import type { ComponentChildren } from 'preact';
import Article from '~icons/ic/round-article';
import AutoAwesome from '~icons/ic/round-auto-awesome';
import Check from '~icons/ic/round-check';
import CheckCircle from '~icons/ic/round-check-circle';
import Close from '~icons/ic/round-close';
import Edit from '~icons/ic/round-edit';
import Language from '~icons/ic/round-language';
import Link from '~icons/ic/round-link';
import Lock from '~icons/ic/round-lock';
import LockReset from '~icons/ic/round-lock-reset';
import Logout from '~icons/ic/round-logout';
import Notifications from '~icons/ic/round-notifications';
import Unchecked from '~icons/ic/round-radio-button-unchecked';
import Security from '~icons/ic/round-security';
import VolumeUp from '~icons/ic/round-volume-up';
import { passwordRules } from '../../common/account/accountRules';
import { profileFields } from '../../common/account/profile';
import { longestOf } from '../../common/fields';
import { confirmAndLogout } from '../core/confirmAndLogout';
import { appLanguage, textOf } from '../core/language';
import { observer } from '../core/observer';
import { screen } from '../core/page';
import { RankBadgeTile } from '../network/ranks/RankBadgeTile';
import { PermissionsSheet } from '../notifications/PermissionsSheet';
import { Button } from '../ui/Button';
import { Card } from '../ui/Card';
import { ErrorNote } from '../ui/ErrorNote';
import { Field } from '../ui/Field';
import { typedIn } from '../ui/fieldsIn';
import { GoldSwitchTile } from '../ui/GoldSwitchTile';
import { Loaded } from '../ui/Loaded';
import look from '../ui/look.module.css';
import { PageFrame } from '../ui/PageFrame';
import { showAgreements } from './AgreementSheet';
import { PasswordField } from './PasswordField';
import { ProfilePhoto } from './ProfilePhoto';
import css from './SettingsPage.module.css';
import { SettingsPageState } from './SettingsPage.state';
import { languageNames, settingsText as text } from './SettingsPage.texts';

interface Props {
  state: SettingsPageState;
}

const logoutFromSettings = () =>
  confirmAndLogout({
    title: text('logoutTitle'),
    question: text('logoutWhat'),
    no: text('cancel'),
    yes: text('logoutYes'),
  });

const ProfileCard = observer(({ state }: Props) => (
  <section class={`${look.card} ${look.row}`}>
    <ProfilePhoto size={72} uploading={state.photoUploading} onClick={state.uploadSettingsPhoto} />
    <div class={look.grow}>
      <div class={css.name}>
        <b class={look.oneLine}>{state.displayName}</b>
        <button type="button" class={look.tool} aria-label={text('nameTitle')} onClick={() => void state.editName()}>
          <Edit />
        </button>
      </div>
      <RankBadgeTile />
      <p class={`${look.soft} ${look.oneLine}`}>{state.email}</p>
    </div>
  </section>
));

interface LeadProps {
  lead: string;
  about: string;
}

const Lead = ({ lead, about }: LeadProps) => (
  <div>
    <b>{lead}</b>
    <p class={look.soft}>{about}</p>
  </div>
);

const languageOptions = [
  { code: 'am', english: 'Amharic', flag: '🇪🇹' },
  { code: 'en', english: 'English', flag: '🇬🇧' },
  { code: 'ti', english: 'Tigrinya', flag: '🇪🇹' },
  { code: 'om', english: 'Oromo', flag: '🇪🇹' },
] as const;

const LanguageCard = observer(({ state }: Props) => (
  <Card icon={<Language />} title={text('language')}>
    <Lead lead={text('languageChoose')} about={text('languageWhat')} />
    <div class={css.options}>
      {languageOptions.map(({ code, english, flag }) => {
        const chosen = code === appLanguage.code;
        return (
          <button key={code} type="button" aria-pressed={chosen} onClick={() => state.chooseLanguage(code)}>
            <span class={css.flag}>{flag}</span>
            <span class={look.grow}>
              <b lang={code}>{languageNames[code]}</b>
              <small>{english}</small>
            </span>
            {chosen ? <CheckCircle /> : <Unchecked />}
          </button>
        );
      })}
    </div>
  </Card>
));

const HandleCard = observer(({ state }: Props) => {
  const { busy, error } = state.handleSaving;
  return (
    <Card icon={<Link />} title={text('handle')}>
      <Lead lead={text('handleWhat')} about={text('handleWhy')} />
      {state.editingHandle ? (
        <form
          class={look.column}
          onSubmit={(event) => {
            event.preventDefault();
            void state.changeHandle();
          }}
        >
          <Field
            label={text('handleNow')}
            icon={<span class={css.before}>/p/</span>}
            autoCapitalize="none"
            autocomplete="off"
            spellcheck={false}
            maxLength={longestOf(profileFields.handle)}
            value={state.handleDraft}
            onText={(value, field) => {
              state.typeHandle(value);
              if (field.value !== state.handleDraft) field.value = state.handleDraft;
            }}
            error={error}
            end={
              <button
                type="button"
                class={look.tool}
                aria-label={text('cancel')}
                onClick={() => (state.editingHandle = false)}
              >
                <Close />
              </button>
            }
          />
          <Button kind="primary" type="submit" busy={busy} icon={<Check />}>
            {text('save')}
          </Button>
        </form>
      ) : (
        <div class={look.row}>
          <div class={look.grow}>
            <small class={look.soft}>{text('handleNow')}</small>
            <p class={css.handle}>{state.savedHandle || '—'}</p>
          </div>
          <Button icon={<Edit />} onClick={state.editHandle}>
            {text('handleChange')}
          </Button>
        </div>
      )}
    </Card>
  );
});

const PasswordCard = observer(({ state }: Props) => {
  const { busy, error } = state.passwordSaving;
  return (
    <Card icon={<Lock />} title={text('password')}>
      <Lead lead={text('passwordChange')} about={text('passwordWhat')} />
      <form
        class={look.column}
        onSubmit={(event) => {
          event.preventDefault();
          void state.changePassword();
        }}
      >
        <PasswordField
          label={text('passwordCurrent')}
          autocomplete="current-password"
          {...typedIn(state, 'currentPassword')}
        />
        <PasswordField
          label={text('passwordNew')}
          autocomplete="new-password"
          hint={textOf(passwordRules)}
          {...typedIn(state, 'newPassword')}
        />
        <Field
          label={text('passwordConfirm')}
          placeholder="••••••••"
          type="password"
          autocomplete="new-password"
          {...typedIn(state, 'confirmPassword')}
        />
        <Button kind="primary" type="submit" busy={busy} icon={<LockReset />}>
          {!busy && text('passwordSave')}
        </Button>
        <ErrorNote>{error}</ErrorNote>
        {state.passwordChanged && (
          <p class={css.done} role="status">
            {text('passwordDone')}
          </p>
        )}
      </form>
    </Card>
  );
});

const on = '#34D399';

const Sign = ({ colour, icon }: { colour: string; icon: ComponentChildren }) => (
  <span class={look.tile} style={{ '--c': colour }}>
    {icon}
  </span>
);

const NotificationCard = observer(({ state }: Props) => {
  const live = !state.liveAlertsDisabled;
  const voice = state.voiceEnabled;
  return (
    <section class={`${look.card} ${css.rows}`}>
      <GoldSwitchTile
        icon={<Sign colour={live ? on : '#F87171'} icon={<Notifications />} />}
        title={text('live')}
        text={text(live ? 'liveOn' : 'liveOff')}
        on={live}
        onSwitch={state.switchLiveAlerts}
      />
      <GoldSwitchTile
        icon={<Sign colour={voice ? on : '#ffffff8a'} icon={<VolumeUp />} />}
        title={text('voice')}
        text={text(voice ? 'voiceOn' : 'voiceOff')}
        on={voice}
        onSwitch={state.switchVoice}
      />
    </section>
  );
});

export default screen(SettingsPageState, ({ state }) => (
  <PageFrame
    title={text('title')}
    subtitle={text('subtitle')}
    actions={
      <span class={look.tile} style={{ '--c': 'var(--gold)' }}>
        <Security />
      </span>
    }
  >
    <Loaded of={state.profile} retry={state.loadSettingsProfile}>
      <ProfileCard state={state} />
    </Loaded>
    <PermissionsSheet />
    <LanguageCard state={state} />
    {state.profile.done && <HandleCard state={state} />}
    <PasswordCard state={state} />
    <h2 class={css.section}>
      <AutoAwesome /> {text('alerts')}
    </h2>
    <NotificationCard state={state} />
    <h2 class={css.section}>
      <Security /> {text('safety')}
    </h2>
    <section class={`${look.card} ${look.row}`} style={{ '--c': on }}>
      <span class={look.tile}>
        <Notifications />
      </span>
      <div class={look.grow}>
        <b>{text('important')}</b>
        <small class={css.state}>{text('always')}</small>
      </div>
    </section>
    <Button icon={<Article />} onClick={() => void showAgreements(text('agreements'))}>
      {text('agreements')}
    </Button>
    <Button kind="danger" class={css.logout} icon={<Logout />} onClick={() => void logoutFromSettings()}>
      {text('logout')}
    </Button>
    <small class={css.version}>QUORVELLA EXPLORER • VERSION 4.0.2</small>
  </PageFrame>
));
