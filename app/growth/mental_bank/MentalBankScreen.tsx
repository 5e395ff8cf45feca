import { screen } from '../../core/page';
import { Loaded } from '../../ui/Loaded';
import { PageFrame } from '../../ui/PageFrame';
import { CovenantContract } from './CovenantContract';
import { DailyRecord } from './DailyRecord';
import { EveningRecord } from './EveningRecord';
import { MentalBankGoalSetup } from './MentalBankGoalSetup';
import { MentalBankIntro } from './MentalBankIntro';
import { MentalBankScreenState } from './MentalBankScreen.state';
import { mentalBankText } from './mentalBank.texts';

const views = {
  onboarding: MentalBankIntro,
  goalSetup: MentalBankGoalSetup,
  covenant: CovenantContract,
  ledger: DailyRecord,
  eveningReflection: EveningRecord,
};

/** From the introduction over goals and covenant to the record of each day. */
export default screen(MentalBankScreenState, ({ state }) => {
  const View = views[state.view];
  if (state.loading.done) return <View key={state.view} state={state} />;
  return (
    <PageFrame title={mentalBankText('title')}>
      <Loaded of={state.loading} retry={state.loadMentalBank}>
        {null}
      </Loaded>
    </PageFrame>
  );
});
