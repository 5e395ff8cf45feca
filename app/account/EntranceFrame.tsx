import type { ComponentChildren, FunctionComponent } from 'preact';
import { useEffect, useState } from 'preact/hooks';
import type { Language } from '../../common/words';
import type { Page } from '../core/page';
import css from './EntranceFrame.module.css';
import { LanguageChips } from './LanguageChips';

interface Props {
  page: Page;
  language: Language;
  onLanguage: (code: Language) => void;
  children: ComponentChildren;
}

/**
 * What the pages before sign-in share: the language chips, one scrolling column, and the world behind them, which comes
 * when the page can already be used.
 */
export function EntranceFrame({ page, language, onLanguage, children }: Props) {
  const [World, setWorld] = useState<FunctionComponent<{ page: Page }>>();
  useEffect(() => {
    setTimeout(async () => {
      const part = await import('../ui/WorldBackdrop').catch(() => undefined);
      if (part) setWorld(() => part.WorldBackdrop);
    }, 100);
  }, []);
  return (
    <div class={css.page}>
      {World && <World page={page} />}
      <div class={css.column}>
        <LanguageChips language={language} onLanguage={onLanguage} />
        {children}
      </div>
    </div>
  );
}
