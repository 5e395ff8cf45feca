/*
 * Lets the member choose a style or a language for a text and answers with a function that does
 * the rewriting. Nothing is requested while the sheet is open: the request starts when the caller
 * runs that function, which lets it show its waiting sign first. The text is the one passed in at
 * opening.
 */
import { languageNames } from '../../core/languageNames';
import { navigator } from '../../core/navigator';
import { chatText } from '../conversation/ChatRoomScreen.texts';
import { improveText, translateText } from '../messengerApi';
import css from './RewriteSheet.module.css';

/**
 * Each name is sent to `improveText` and also forms the key of its label, as `polish` gives
 * `ai_polish`. `as const` keeps the names as literal types, so that both uses can be checked.
 */
const styles = [
  ['polish', '✍️'],
  ['shorter', '✂️'],
  ['warmer', '🤗'],
  ['invite', '💌'],
  ['motivate', '🔥'],
] as const;

/** How the assistant is to write a text anew; nothing when the member leaves it as it is. */
export const chooseRewriting = (text: string): Promise<(() => Promise<string>) | undefined> =>
  navigator.sheet<() => Promise<string>>(chatText('ai'), (close) => (
    <div class={css.menu}>
      <h2>{chatText('ai')}</h2>
      {styles.map(([style, emoji]) => (
        <button key={style} type="button" class={css.style} onClick={() => close(() => improveText(text, style))}>
          <span>{emoji}</span>
          {chatText(`ai_${style}`)}
        </button>
      ))}
      <p>🌐 {chatText('ai_tr')}</p>
      <div class={css.targets}>
        {languageNames.map(([language, name]) => (
          <button
            key={language}
            type="button"
            lang={language}
            onClick={() => close(() => translateText(text, language))}
          >
            {name}
          </button>
        ))}
      </div>
    </div>
  ));
