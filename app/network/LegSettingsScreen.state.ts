import { ask } from '../core/ask';
import { choosePicture } from '../core/choosePicture';
import type { Page } from '../core/page';
import { onSeenAgain } from '../core/seenAgain';
import { showFloatingSnack } from '../core/snack';
import { onLifeCycle } from '../platform/lifeCycle';
import { legSettingsText as text } from './LegSettingsScreen.texts';
import { defaultLegConfig, type LegConfig, legNumbers } from './legConfigs';
import { legEdits } from './legEdits';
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
    this.page.beforeBack = () => {
      if (!legEdits().hasFailed) return false;
      void this.askToDiscard();
      return true;
    };
    const send = () => legEdits().sendUnasked();
    this.page.onClose(send);
    this.page.onClose(onLifeCycle((state) => state === 'paused' && send()));
  }

  private async askToDiscard() {
    const leave = await ask({
      title: text('unsavedTitle'),
      text: text('unsavedMsg'),
      no: text('cancel'),
      yes: text('discard'),
    });
    if (!leave) return;
    legEdits().discard();
    this.page.close();
  }

  showLeg(leg: number) {
    this.leg = leg;
  }
  typeName(name: string) {
    legEdits().edit(this.leg, { name }, typingPause);
  }
  chooseColor(color: string) {
    legEdits().edit(this.leg, { color });
  }

  async choosePhoto() {
    const { leg } = this;
    const photo = await choosePicture({ width: 800, height: 800, quality: 80 });
    if (photo && (await legEdits().editPhoto(leg, photo))) showFloatingSnack(text('saved'), { seconds: 2 });
  }

  async removePhoto() {
    const { leg } = this;
    const sure = await ask({
      title: text('confirmRemove'),
      text: text('confirmRemoveMsg'),
      no: text('cancel'),
      yes: text('removePhoto'),
    });
    if (sure) legEdits().edit(leg, { photo: '' });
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
      const [now, then] = [myLegs().of(leg), defaultLegConfig(leg)];
      if (now.name || now.photo || now.color !== then.color) legEdits().edit(leg, then);
    }
  }

  async save() {
    if (await legEdits().sendAll()) showFloatingSnack(text('saved'), { seconds: 2 });
  }
}
