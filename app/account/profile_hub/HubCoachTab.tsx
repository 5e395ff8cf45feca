import { CoachingDashboard } from '../../academy/coaching/CoachingDashboard';
import { CoachingDashboardState } from '../../academy/coaching/CoachingDashboard.state';
import type { Loading } from '../../core/loading';
import type { Page } from '../../core/page';
import { HubTabFrame } from './HubTabFrame';
import type { ProfileHubRecord } from './profileHub';

/** The coaching in the hub: what it has read stays while the member looks at other tabs. */
export function coachingTab(
  page: Page<{ bookingId?: number | undefined }>,
  loadProfileHub: () => unknown,
  reading: Loading,
) {
  const state = new CoachingDashboardState(page, loadProfileHub);
  void state.start();
  const View = ({ record }: { record: ProfileHubRecord }) => (
    <HubTabFrame>
      <CoachingDashboard state={state} hub={record.json} reading={reading} />
    </HubTabFrame>
  );
  return { View, refresh: state.loadCoachingBookings };
}
