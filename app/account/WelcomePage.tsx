import AutoAwesome from '~icons/ic/round-auto-awesome';
import Hub from '~icons/ic/round-hub';
import Psychology from '~icons/ic/round-psychology';
import type { Language } from '../../common/words';
import { appLanguage, setAppLanguage } from '../core/language';
import { navigator } from '../core/navigator';
import { type Page, screen } from '../core/page';
import { Button } from '../ui/Button';
import look from '../ui/look.module.css';
import { EntranceFrame } from './EntranceFrame';
import css from './WelcomePage.module.css';
import { welcomeText } from './WelcomePage.texts';

export class WelcomePageState {
  lang: Language = appLanguage.code;

  constructor(readonly page: Page) {}

  applyWelcomeLanguage(code: Language) {
    this.lang = code;
    setAppLanguage(code);
  }
}

const features = [
  { icon: <Hub />, colour: '#FFD86B', title: 'feature1Title', body: 'feature1Body' },
  { icon: <AutoAwesome />, colour: '#FFB547', title: 'feature2Title', body: 'feature2Body' },
  { icon: <Psychology />, colour: '#D4AF37', title: 'feature3Title', body: 'feature3Body' },
] as const;

export default screen(WelcomePageState, ({ state }) => {
  const text = (key: keyof typeof welcomeText.words) => welcomeText.in(state.lang, key);
  return (
    <EntranceFrame page={state.page} language={state.lang} onLanguage={state.applyWelcomeLanguage}>
      <p class={css.eyebrow}>{text('eyebrow')}</p>
      <h1 class={css.title}>{text('title')}</h1>
      <p class={css.subtitle}>{text('subtitle')}</p>
      <p class={css.description}>{text('description')}</p>
      <Button kind="primary" onClick={() => void navigator.push('account/SignUpPage')}>
        {text('becomeMember')}
      </Button>
      <Button kind="outline" class={css.signIn} onClick={() => void navigator.push('account/LoginPage')}>
        {text('signIn')}
      </Button>
      {features.map(({ icon, colour, title, body }) => (
        <section key={title} class={`${look.card} ${css.feature}`} style={{ '--c': colour }}>
          <span class={look.tile}>{icon}</span>
          <div>
            <h2>{text(title)}</h2>
            <p>{text(body)}</p>
          </div>
        </section>
      ))}
    </EntranceFrame>
  );
});
