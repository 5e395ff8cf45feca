import { apiGet } from '../../core/api';
import { type Json, toIntOrZero, toObjects, toText } from '../../core/json';
import { Loading } from '../../core/loading';
import type { Page } from '../../core/page';
import type { TeamMember } from './members';

const parseFigures = (json: Json) => ({
  email: toText(json.email),
  country: toText(json.country),
  sponsor: toText(json.sponsor_name),
  direct: toIntOrZero(json.sub_members),
  ibo: toIntOrZero(json.ibo),
  trainees: toIntOrZero(json.trainees),
  /** The member's own, and the whole team's. */
  sales: [toIntOrZero(json.personal_sales), toIntOrZero(json.team_sales)],
  prospects: [toIntOrZero(json.personal_prospects), toIntOrZero(json.team_prospects)],
  performance: [toIntOrZero(json.personal_performance), toIntOrZero(json.team_performance)],
  reports: [toIntOrZero(json.personal_reports), toIntOrZero(json.team_reports)],
});

export class MemberSheetState {
  figures = parseFigures({});
  readonly loading: Loading;

  constructor(readonly page: Page<{ member: TeamMember }>) {
    this.loading = new Loading(page);
  }

  start() {
    const { user_id } = this.page.props.member;
    return this.loading.run(
      () => apiGet('/v1/network/members.php', { user_id }),
      ({ data }) => (this.figures = parseFigures(toObjects(data)[0] ?? {})),
    );
  }
}
