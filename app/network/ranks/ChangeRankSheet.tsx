import { navigator } from '../../core/navigator';
import { block } from '../../core/page';
import { showFloatingSnack } from '../../core/snack';
import look from '../../ui/look.module.css';
import { SaveRow } from '../../ui/SaveRow';
import { SelectField } from '../../ui/SelectField';
import css from './ChangeRankSheet.module.css';
import { ChangeRankSheetState } from './ChangeRankSheet.state';
import { changeRankText as text } from './ChangeRankSheet.texts';
import { rankText } from './MyRankScreen.texts';
import { companyLabel, type MyRank } from './ranks';

const ChangeForm = block(ChangeRankSheetState, ({ state }) => {
  const { rank, close } = state.page.props;
  const options = rank.company_options.map((each) => [String(each.id), companyLabel(each)] as const);
  return (
    <>
      <SelectField
        label={text('ch_rank')}
        options={options.some(([id]) => id === state.chosen) ? options : [['', rankText('none')], ...options]}
        value={state.chosen}
        onValue={(id) => (state.chosen = id)}
      />
      <div class={css.proof}>
        <h3>{text('ch_proof')}</h3>
        <button type="button" onClick={() => void state.pickCompanyProofImage()}>
          {state.proof.address && <img src={state.proof.address} alt="" />}
          <span>{text('ch_pick')}</span>
        </button>
      </div>
      <p class={look.soft}>{text('ch_note')}</p>
      <SaveRow label={text('ch_send')} save={state.submitCompanyRankChange} close={() => close(state.pending)} />
    </>
  );
});

/** Asks for another rank of the company, with its proof; true when a request was sent. */
export async function openChangeCompanyRankSheet(rank: MyRank): Promise<boolean> {
  const title = `🏢 ${text('ch_title')}`;
  const pending = await navigator.sheet<boolean>(title, (close) => (
    <div class={look.dialog}>
      <h2>{title}</h2>
      <ChangeForm rank={rank} close={close} />
    </div>
  ));
  if (pending === undefined) return false;
  showFloatingSnack(text(pending ? 'ch_sent' : 'ch_ok'));
  return true;
}
