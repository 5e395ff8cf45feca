/*
 * Lets the member fill in, agree to and sign the covenant. The name, the agreement and the strokes
 * go straight into the shared state, and the paper in the middle of the page is drawn from that
 * same state, so it shows the name and signature as they are entered. Confirming saves the state;
 * downloading hands over the paper's element to be made into an image.
 */
import { useRef } from 'preact/hooks';
import CalendarMonth from '~icons/ic/round-calendar-month';
import Download from '~icons/ic/round-download';
import { covenantFields } from '../../../common/growth/mentalBank';
import { observer } from '../../core/observer';
import { showMissing } from '../../core/showMissing';
import { Button } from '../../ui/Button';
import { Card } from '../../ui/Card';
import { Field } from '../../ui/Field';
import look from '../../ui/look.module.css';
import { PageFrame } from '../../ui/PageFrame';
import { SectionCard } from '../../ui/SectionCard';
import { CovenantPaper } from './CovenantPaper';
import type { MentalBankScreenState } from './MentalBankScreen.state';
import css from './mentalBank.module.css';
import { mentalBankText as text } from './mentalBank.texts';
import { SignaturePad } from './SignaturePad';

export const CovenantContract = observer(({ state }: { state: MentalBankScreenState }) => {
  // Points at the div around the paper, so the image holds the paper without the form. It is
  // filled once the page is drawn, thus before anyone can click the download button, which appears
  // only when there are strokes.
  const paper = useRef<HTMLDivElement>(null);
  return (
    <PageFrame
      title={text('covenant_title')}
      foot={
        <Button
          kind="primary"
          busy={state.saving.busy}
          onClick={() => {
            // Looks for the fields marked required, the name and the agreement. Its result isn't
            // used here: the save is called either way.
            showMissing();
            // Not awaited; the button shows the wait through the state's busy flag.
            void state.saveCovenant();
          }}
        >
          {text('confirm_covenant')}
        </Button>
      }
    >
      <div class={css.view}>
        <Card icon={<CalendarMonth />} title={text('covenant_year')}>
          <p>{text('covenant_intro')}</p>
        </Card>
        <Field
          label={text('name')}
          placeholder={text('name_hint')}
          value={state.covenant.full_name}
          maxLength={covenantFields.full_name.longest}
          autocomplete="name"
          required
          onText={(typed) => state.writeCovenant({ full_name: typed })}
        />
        <div ref={paper}>
          <CovenantPaper state={state} />
        </div>
        <label class={state.isAgreed ? css.agreed : css.agree}>
          <input
            type="checkbox"
            required
            checked={state.isAgreed}
            onChange={(event) => (state.isAgreed = event.currentTarget.checked)}
          />
          <span class={look.grow}>{text('agree')}</span>
        </label>
        <SectionCard title={`✍️ ${text('sign')}`}>
          <SignaturePad onSigned={(strokes) => (state.signatureStrokes = strokes)} />
          {state.signatureStrokes.length > 0 && (
            <Button
              kind="outline"
              icon={<Download />}
              busy={state.exporting.busy}
              onClick={() => void state.downloadCovenantImage(paper.current as HTMLElement)}
            >
              {text('download')}
            </Button>
          )}
        </SectionCard>
      </div>
    </PageFrame>
  );
});
