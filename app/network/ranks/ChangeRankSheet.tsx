import { createState, Page } from '../../core/page';
import { showFloatingSnack } from '../../core/snack';
import { chosenIn } from '../../ui/fieldsIn';
import look from '../../ui/look.module.css';
import { openForm } from '../../ui/openForm';
import { SelectField } from '../../ui/SelectField';
import css from './ChangeRankSheet.module.css';
import { ChangeRankSheetState } from './ChangeRankSheet.state';
import { changeRankText as text } from './ChangeRankSheet.texts';
import { rankText } from './MyRankScreen.texts';
import { companyLabel, type MyRank } from './ranks';

/** Asks for another rank of the company, with its proof; true when a request was sent. */
export async function openChangeCompanyRankSheet(rank: MyRank): Promise<boolean> {
  const page = new Page({ rank });
  const state = createState(ChangeRankSheetState, page);
  const options = rank.company_options.map((each) => [String(each.id), companyLabel(each)] as const);
  const isPending = await openForm({
    title: `🏢 ${text('ch_title')}`,
    content: () => (
      <>
        <SelectField
          label={text('ch_rank')}
          options={options.some(([id]) => id === state.chosen) ? options : [['', rankText('none')], ...options]}
          {...chosenIn(state, 'chosen')}
        />
        <div class={css.proof}>
          <h3>{text('ch_proof')}</h3>
          <button type="button" onClick={() => void state.pickCompanyProofImage()}>
            {state.proof.address && <img src={state.proof.address} alt="" />}
            <span>{text('ch_pick')}</span>
          </button>
        </div>
        <p class={look.soft}>{text('ch_note')}</p>
      </>
    ),
    label: text('ch_send'),
    save: state.submitCompanyRankChange,
  });
  page.closed();
  if (isPending === undefined) return false;
  showFloatingSnack(text(isPending ? 'ch_sent' : 'ch_ok'));
  return true;
}
