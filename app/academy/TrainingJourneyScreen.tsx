/*
 * Puts the training journey into a page frame that carries its translated title.
 */
import { observer } from '../core/observer';
import { PageFrame } from '../ui/PageFrame';
import { JourneyScreen } from './JourneyScreen';
import { academyText } from './journey.texts';

export default observer(() => (
  <PageFrame fills title={`🎓 ${academyText('title')}`}>
    <JourneyScreen />
  </PageFrame>
));
