import { ask } from '../core/ask';
import { choosePicture } from '../core/choosePicture';
import type { Page } from '../core/page';
import { onSeenAgain } from '../core/seenAgain';
import { showFloatingSnack } from '../core/snack';
import { staysUnsaved } from '../core/staysUnsaved';
import { onLifeCycle } from '../platform/lifeCycle';
import { legSettingsText as text } from './LegSettingsScreen.texts';
import { defaultLegConfig, type LegConfig, legNumbers } from './legConfigs';
import { editLeg, hasRefused, sendLeg, sendPhoto, sendTyped } from './legEdits';
import { myLegs } from './myLegs';

/** After the last letter of a name. */
const typingPause = 800;

export class LegSettingsScreenState {
  leg: number;

  /** Opens at the first leg unless another is given. */
  constructor(readonly page: Page<{ leg?: number }>) {
    this.leg = page.props.leg ?? 1;
  }

  get config(): LegConfig {
    return myLegs().of(this.leg);
  }

  start() {
    void myLegs().load();
    onSeenAgain(this.page, () => myLegs().load());
    this.page.beforeBack = () => staysUnsaved(this.page, hasRefused());
    this.page.onClose(sendTyped);
    this.page.onClose(() => (myLegs().edits = {}));
    this.page.onClose(onLifeCycle((state) => state === 'paused' && sendTyped()));
  }

  showLeg(leg: number) {
    this.leg = leg;
  }
  typeName(team_name: string) {
    editLeg(this.leg, { team_name }, typingPause);
  }
  chooseColor(color: string) {
    editLeg(this.leg, { color });
  }

  async choosePhoto() {
    const { leg } = this;
    const photo = await choosePicture({ width: 800, height: 800, quality: 80 });
    if (photo && (await sendPhoto(leg, photo))) showFloatingSnack(text('saved'), { seconds: 2 });
  }

  async removePhoto() {
    const { leg } = this;
    const sure = await ask({
      title: text('confirmRemove'),
      text: text('confirmRemoveMsg'),
      no: text('cancel'),
      yes: text('removePhoto'),
    });
    if (sure) void sendPhoto(leg);
  }

  async reset() {
    const sure = await ask({
      title: text('resetDefaults'),
      text: text('resetConfirm'),
      no: text('cancel'),
      yes: text('reset'),
    });
    if (!sure) return;
    for (const leg of legNumbers) {
      const [now, { color }] = [myLegs().of(leg), defaultLegConfig(leg)];
      if (now.name || now.color !== color) editLeg(leg, { team_name: '', color });
      if (now.photo) void sendPhoto(leg);
    }
  }

  async save() {
    if ((await Promise.all(legNumbers.map(sendLeg))).every(Boolean)) showFloatingSnack(text('saved'), { seconds: 2 });
  }
}
