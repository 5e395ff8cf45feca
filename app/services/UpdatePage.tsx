import { useEffect } from 'preact/hooks';
import SystemUpdate from '~icons/ic/round-system-update';
import { observer } from '../core/observer';
import { Button } from '../ui/Button';
import { PageFrame } from '../ui/PageFrame';
import { appUpdateChecker } from './appUpdate';
import { updateText } from './appUpdate.texts';
import css from './UpdatePage.module.css';

/** The version that runs, and whether there is a newer one. */
export default observer(function UpdatePage() {
  const { installedVersion, installedBuild } = appUpdateChecker;
  const check = () => void appUpdateChecker.checkForUpdate(true);
  useEffect(check, []);
  return (
    <PageFrame title={updateText('check')}>
      <div class={css.page}>
        <SystemUpdate />
        <p>{`${updateText('current')}: v${installedVersion} (${installedBuild})`}</p>
        <Button kind="primary" onClick={check}>
          {updateText('check')}
        </Button>
      </div>
    </PageFrame>
  );
});
