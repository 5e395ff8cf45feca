import type { LiveFields } from '../../../common/calls/liveSession';
import { wallClock } from '../../../common/clock';
import { dateText, timeText } from '../../../common/dates';
import { type Json, toIntOrZero } from '../../../common/json';
import { apiPost } from '../../core/api';
import { Edit } from '../../core/Edit';
import { keepForm } from '../../core/keepForm';
import { textOf } from '../../core/language';
import { Saving } from '../../core/loading';
import type { Page } from '../../core/page';
import { showFloatingSnack } from '../../core/snack';
import { type Moment, stillAhead } from '../../ui/MomentChoice';
import { liveText } from './live.texts';
import { postSessionCancel, postSessionStart } from './liveSessions';
import { type Invitee, InviteeList, pickLiveMember } from './MemberPicker';

/** Creates a session; resolves to its id. */
const createLiveSession = async (values: Json): Promise<number> =>
  toIntOrZero((await apiPost('/v1/live/sessions.php', { action: 'create', ...values })).session?.id);

const tooShort = {
  am: 'ቢያንስ 3 ፊደል',
  en: 'at least 3 letters',
  om: 'yoo xiqqaate qubee 3',
  ti: 'እንተወሓደ 3 ፊደል',
};

interface Props {
  /** The server has media rooms of its own. */
  livekitAvailable: boolean;
  /** "Leg_3" proposes the meeting of that leg. */
  leg?: string | undefined;
}

/** Closes with the id of a session that has started, and with nothing when it was planned for later. */
export class LiveSessionFormState {
  sessionType: LiveFields['session_type'] = 'Broadcast';
  videoMode: LiveFields['video_mode'] = 'qvl';
  /** 1 to 4 */
  targetLeg = 1;
  now = true;
  startTime: Moment;
  member: Invitee | undefined = undefined;
  topic = '';
  description = '';
  videoLink = '';
  topicError = '';
  readonly people: InviteeList;
  readonly saving = new Saving();
  /** The session that was made, and of what: when it didn't begin, trying again goes on with that one. */
  made: { values: string; id: number } | undefined = undefined;
  private readonly edit = new Edit(() => ({ ...this.values, now: this.now, ...this.startTime }));

  constructor(readonly page: Page<Props, number>) {
    const { livekitAvailable, leg = '' } = page.props;
    if (!livekitAvailable) this.videoMode = 'youtube';
    const known = /^Leg ([1-4])$/.exec(leg.replaceAll('_', ' '));
    if (known) {
      this.targetLeg = Number(known[1]);
      this.sessionType = 'Leg Call';
    }
    const inAnHour = new Date(Date.now() + 3_600_000);
    this.startTime = { date: dateText(inAnHour), time: timeText(inAnHour) };
    this.people = new InviteeList(page);
  }

  start(): void {
    keepForm(this.page, {
      name: 'live_session',
      edit: this.edit,
      saving: this.saving,
      state: this,
      fields: [
        'sessionType',
        'videoMode',
        'targetLeg',
        'now',
        'startTime',
        'member',
        'topic',
        'description',
        'videoLink',
        'made',
      ],
    });
    void this.people.loadInvitees();
  }

  chooseType(type: LiveFields['session_type']): void {
    this.sessionType = type;
    if (type === '1-on-1' && !this.member) void this.pickMember();
  }

  async pickMember(): Promise<void> {
    if (!this.people.invited.done && !this.people.invited.busy) void this.people.loadInvitees();
    this.member = (await pickLiveMember(this.people)) ?? this.member;
  }

  private get values(): Json {
    const { sessionType, videoMode, member } = this;
    const fields: Record<Exclude<keyof LiveFields, 'target_user_id' | 'scheduled_at'>, string> = {
      session_type: sessionType,
      topic: this.topic.trim(),
      description: this.description.trim(),
      video_mode: videoMode,
      external_video_url: videoMode === 'youtube' ? this.videoLink.trim() : '',
      target_leg: sessionType === 'Leg Call' ? `Leg ${this.targetLeg}` : '',
    };
    const toOne = sessionType === '1-on-1' && member && { target_user_id: member.id };
    return { ...fields, target_audience: 'All', ...toOne };
  }

  async submitLiveSession(): Promise<void> {
    if (this.topic.trim().length < 3) {
      this.topicError = `⚠️ ${liveText('topic')} — ${textOf(tooShort)}`;
      return showFloatingSnack(this.topicError);
    }
    if (this.sessionType === '1-on-1' && !this.member) {
      showFloatingSnack(liveText('need_member'));
      return this.pickMember();
    }
    const { now } = this;
    const create = () => this.createAndStart(now ? new Date() : stillAhead(this.startTime));
    if (await this.saving.run(create)) this.page.close(now ? this.made?.id : undefined);
  }

  private async createAndStart(at: Date): Promise<void> {
    const { now } = this;
    const values = JSON.stringify([this.values, now || at]);
    if (this.made?.values !== values) {
      if (this.made) await postSessionCancel(this.made.id);
      this.made = undefined;
      const scheduled_at = `${wallClock(at).slice(0, 16).replace('T', ' ')}:00`;
      this.made = { values, id: await this.edit.add(createLiveSession, { ...this.values, scheduled_at }) };
    }
    if (now) await postSessionStart(this.made.id);
  }
}
