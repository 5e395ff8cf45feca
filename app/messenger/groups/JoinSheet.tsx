import Paste from '~icons/ic/round-content-paste';
import { type Json, toIntOrZero, toText } from '../../../common/json';
import { Saving } from '../../core/loading';
import { block, type Page } from '../../core/page';
import { Button } from '../../ui/Button';
import { Field } from '../../ui/Field';
import look from '../../ui/look.module.css';
import rows from '../../ui/rows.module.css';
import type { ChatRoom } from '../chatRecords';
import { joinGroupByCode, previewGroupByCode } from '../messengerApi';
import { GroupAvatar } from '../RoomAvatar';
import css from './groups.module.css';
import { groupText } from './groups.texts';
import { extractInviteCode } from './inviteCode';

interface Props {
  /** From an invitation that the member has tapped. */
  code: string;
  joined: (room?: ChatRoom) => void;
}

export class JoinSheetState {
  text: string;
  /** The group that the code leads to. */
  preview: Json | undefined = undefined;
  readonly saving = new Saving();

  constructor(readonly page: Page<Props>) {
    this.text = page.props.code;
  }
  start(): unknown {
    return this.code && this.check();
  }
  get code(): string {
    return extractInviteCode(this.text);
  }
  write(text: string): void {
    this.text = text;
    this.preview = undefined;
    this.saving.error = '';
  }
  async paste(): Promise<void> {
    const text = await navigator.clipboard.readText().catch(() => '');
    if (!text) return;
    this.write(text);
    await this.check();
  }

  async check(): Promise<void> {
    const { code } = this;
    if (!code) return;
    await this.saving.run(async () => {
      const preview = await previewGroupByCode(code);
      if (code === this.code) this.preview = preview;
    });
    // Who belongs to it already only wants to go there.
    if (this.preview?.is_member === true && this.page.props.code) await this.join();
  }
  async join(): Promise<void> {
    let room: ChatRoom | undefined;
    const isIn = await this.saving.run(async () => {
      room = await joinGroupByCode(this.code);
    });
    if (isIn && this.page.shown) this.page.props.joined(room);
  }
  get mayJoin(): boolean {
    return this.preview?.is_member === true || this.preview?.can_join === true;
  }
}

/** Leads from an invitation's link or code into its group. */
export const JoinSheet = block(JoinSheetState, ({ state }) => {
  const { preview, saving, mayJoin } = state;
  const label = !preview ? 'check' : preview.is_member === true ? 'already' : mayJoin ? 'join_btn' : 'not_team';
  return (
    <form
      class={rows.sheet}
      onSubmit={(event) => {
        event.preventDefault();
        void (preview ? state.join() : state.check());
      }}
    >
      <h2 tabIndex={-1} autofocus={!!state.page.props.code}>
        🔗 {groupText('join')}
      </h2>
      <Field
        label={groupText('join_hint')}
        value={state.text}
        onText={state.write}
        maxLength={300}
        autocomplete="off"
        autocapitalize="off"
        error={saving.error && `⚠️ ${saving.error}`}
        end={
          <button type="button" class={look.tool} aria-label={groupText('paste')} onClick={() => void state.paste()}>
            <Paste />
          </button>
        }
      />
      {preview && (
        <div class={`${look.card} ${look.row}`}>
          <GroupAvatar title={toText(preview.title)} size={50} />
          <span class={`${look.grow} ${css.about}`}>
            <b>{toText(preview.title)}</b>
            <small>{groupText('members', { n: toIntOrZero(preview.member_count) })}</small>
            <small class={look.oneLine}>{toText(preview.description)}</small>
          </span>
        </div>
      )}
      <Button kind="primary" type="submit" busy={saving.busy} disabled={preview ? !mayJoin : !state.code}>
        {groupText(label)}
      </Button>
    </form>
  );
});
