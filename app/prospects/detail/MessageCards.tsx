/*
 * Offers ready-made messages for a prospect and advice on the next step, all drawn from the state
 * of the detail screen. TemplatesCard loads the templates by language and shows the chosen one,
 * the sheet lists the ready ones together, and AdviceCard asks for advice that may bring a message
 * of its own. The messages are shown by MessageBox, and sending ends in `state.contact` with the
 * channel and the text.
 */
import AutoAwesome from '~icons/ic/round-auto-awesome';
import Edit from '~icons/ic/round-edit';
import Refresh from '~icons/ic/round-refresh';
import { toText } from '../../../common/json';
import * as shared from '../../../common/sharedWords';
import { languages } from '../../../common/words';
import { appLanguage } from '../../core/language';
import { navigator } from '../../core/navigator';
import { observer } from '../../core/observer';
import { showFloatingSnack } from '../../core/snack';
import { Button } from '../../ui/Button';
import { Loaded } from '../../ui/Loaded';
import look from '../../ui/look.module.css';
import { Pills } from '../../ui/Pills';
import { MessageBox } from './MessageBox';
import css from './ProspectDetailScreen.module.css';
import type { ProspectDetailScreenState } from './ProspectDetailScreen.state';
import { detailText } from './ProspectDetailScreen.texts';

interface Props {
  state: ProspectDetailScreenState;
}

/** "the dream, the challenge and the need" */
function inOneSentence(words: string[]): string {
  // Amharic and Tigrinya separate the items of a list with their own comma.
  const comma = ['am', 'ti'].includes(appLanguage.code) ? '፣ ' : ', ';
  // With "the dream", "the challenge" and "the need", `before` is "the dream, the challenge" and
  // `last` is "the need"; the text `and` joins the two. A single word leaves `before` empty and is
  // returned as it is, and an empty list gives an empty string.
  const before = words.slice(0, -1).join(comma);
  const last = words.at(-1) ?? '';
  return before ? detailText('and', { before, last }) : last;
}

const Personal = observer(({ state }: Props) => {
  const { personalTemplates, selectedTemplate, missingFields } = state;
  // Undefined when there are no personal templates or the selected place lies past the end of the
  // list. Then a hint stands here, with a button to fill in the details if the prospect is
  // `listed`.
  const shown = personalTemplates[selectedTemplate];
  if (!shown)
    return (
      <div class={css.hint}>
        <p>{detailText('messages_hint', { name: state.firstName })}</p>
        {state.listed && (
          <Button icon={<Edit />} onClick={() => void state.editInfo()}>
            {detailText('edit')}
          </Button>
        )}
      </div>
    );
  // The key is put together at run time, hence `any`. Should the key itself come back, the prefix
  // is cut off, so "missing_dream" would still read "dream".
  const missing = missingFields.map((field) => detailText.any(`missing_${field}`).replace(/^missing_/, ''));
  return (
    <>
      <Pills
        options={personalTemplates.map(({ title }, place) => [place, title] as const)}
        value={selectedTemplate}
        onValue={(place) => (state.selectedTemplate = place)}
      />
      <MessageBox
        text={shown.text}
        language={state.templateLanguage}
        send={(channel) => state.contact(channel, shown.text)}
      />
      {missing.length > 0 && <p class={look.soft}>{detailText('missing', { fields: inOneSentence(missing) })}</p>}
    </>
  );
});

/** Messages that speak of what the prospect has told. */
export const TemplatesCard = observer(({ state }: Props) => (
  <section class={css.card}>
    <header>
      <h2>{detailText('messages_title')}</h2>
      <div class={css.languages}>
        {languages.map((code) => (
          <button
            key={code}
            type="button"
            aria-pressed={code === state.templateLanguage}
            onClick={() => void (code === state.templateLanguage || state.loadMessageTemplates(code))}
          >
            {shared.languageMarks[code]}
          </button>
        ))}
      </div>
    </header>
    <Loaded of={state.templatesLoading} retry={() => state.loadMessageTemplates()}>
      <Personal state={state} />
    </Loaded>
  </section>
));

/** All ready messages; one that is sent closes the sheet. */
export async function showReadyMessagesSheet(state: ProspectDetailScreenState): Promise<void> {
  const { busy, error } = state.templatesLoading;
  // Loads when a load is under way, when the last one failed or when nothing is there; otherwise
  // the sheet opens at once with the templates at hand.
  if (busy || error || !state.templates.length) await state.loadMessageTemplates();
  // The error is read from the state again, because the copy taken above dates from before the
  // load.
  if (state.templatesLoading.error || !state.templates.length) return showFloatingSnack(detailText('ready_failed'));
  const title = detailText('ready_title');
  // The sheet hands back a function instead of sending from within: a click closes it with the
  // action to run. Closing without a choice gives undefined.
  const send = await navigator.sheet<() => unknown>(title, (close) => (
    <div class={look.dialog}>
      <h2>{title}</h2>
      <p class={look.soft}>{detailText('ready_sub')}</p>
      {state.templates.map((template) => (
        <MessageBox
          key={template.title}
          {...template}
          language={state.templateLanguage}
          send={(channel) => close(() => state.contact(channel, template.text))}
        />
      ))}
    </div>
  ));
  // Runs once the sheet has given its result, so the contact starts after the choice is made and
  // does not hold the sheet open.
  await send?.();
}

/**
 * Without advice there is one button to ask for it; with advice, the button below asks again.
 * Advice that isn't from the AI is marked as simple. The section is a polite live region, so a
 * screen reader announces the answer when it arrives.
 */
export const AdviceCard = observer(({ state }: Props) => {
  const { advice, adviceIsAi, advising } = state;
  const ask = () => void state.requestAiAdvice();
  // Advice may come without a message; the box to send one is then left out.
  const message = toText(advice?.message);
  return (
    <section class={css.advice} aria-live="polite">
      <header>
        <h2>{detailText('advice')}</h2>
        {advice && !adviceIsAi && <span class={look.state}>{detailText('simple')}</span>}
      </header>
      {advice ? (
        <>
          {toText(advice.summary) && <p>{toText(advice.summary)}</p>}
          <p class={css.step}>👉 {toText(advice.next_step)}</p>
          {message && (
            <MessageBox
              title={detailText('to_send')}
              text={message}
              send={(channel) => state.contact(channel, message)}
            />
          )}
          <Button kind="link" icon={<Refresh />} busy={advising.busy} onClick={ask}>
            {detailText('again')}
          </Button>
        </>
      ) : (
        <Button icon={<AutoAwesome />} busy={advising.busy} onClick={ask}>
          {detailText(advising.busy ? 'thinking' : 'ask')}
        </Button>
      )}
    </section>
  );
});
