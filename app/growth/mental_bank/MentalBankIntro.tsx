import AutoAwesome from '~icons/ic/round-auto-awesome';
import Shield from '~icons/ic/round-shield';
import { observer } from '../../core/observer';
import { Button } from '../../ui/Button';
import look from '../../ui/look.module.css';
import { PageFrame } from '../../ui/PageFrame';
import type { MentalBankScreenState } from './MentalBankScreen.state';
import css from './mentalBank.module.css';
import { mentalBankText as text } from './mentalBank.texts';

export const MentalBankIntro = observer(({ state }: { state: MentalBankScreenState }) => (
  <PageFrame
    title={text('title')}
    foot={
      <Button kind="primary" onClick={() => (state.view = 'goalSetup')}>
        {text('to_setup')}
      </Button>
    }
  >
    <div class={css.view}>
      <h2 class={css.question}>{text('intro_title')}</h2>
      <figure class={css.emblem}>
        <AutoAwesome />
        <figcaption class={look.soft}>{text('emblem')}</figcaption>
      </figure>
      {(['intro_1', 'intro_2', 'intro_3', 'intro_4'] as const).map((paragraph) => (
        <p key={paragraph} class={`${look.card} ${paragraph === 'intro_4' ? css.highlight : ''}`}>
          {text(paragraph)}
        </p>
      ))}
      <aside class={css.alert}>
        <Shield />
        <div>
          <b>{text('alert')}</b>
          <p>{text('alert_text')}</p>
        </div>
      </aside>
    </div>
  </PageFrame>
));
