import css from './ChatPatternPainter.module.css';

/** The quiet pattern behind a conversation: dots, and here and there a star. */
export const ChatPatternPainter = () => <div class={css.pattern} />;
