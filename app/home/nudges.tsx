import { when } from 'mobx';
import type { ComponentChildren } from 'preact';
import OpenInNew from '~icons/ic/round-open-in-new';
import PlayArrow from '~icons/ic/round-play-arrow';
import Rocket from '~icons/ic/round-rocket-launch';
import { journeyStore, type NextLessonRef } from '../academy/journey';
import { academyText } from '../academy/journey.texts';
import { apiClient } from '../core/api';
import { loadPart } from '../core/loadPart';
import { navigator } from '../core/navigator';
import { observer } from '../core/observer';
import type { Page } from '../core/page';
import { today } from '../core/today';
import { isBannerRecent } from '../notifications/InAppBanner';
import { PermissionsSheet } from '../notifications/PermissionsSheet';
import { permissionsText } from '../notifications/PermissionsSheet.texts';
import { permissionStatusMap } from '../platform/permissions';
import { preferences } from '../platform/preferences';
import { Button } from '../ui/Button';
import { ignoreFirstTaps } from '../ui/ignoreFirstTaps';
import css from './nudges.module.css';
import { zentrovaNudgeText } from './nudges.texts';
import { hasZentrova, openZentrova } from './zentrova';

type HomePage = Page<{ role: string }>;

/**
 * One thing comes up by itself at an opening of the app: true when news or an update have. What stood back for them comes
 * at the next opening, whatever else there is.
 */
function standsBack(): boolean {
  const isTaken = isBannerRecent() || navigator.layers.at(-1)?.kind === 'dialog';
  const back = isTaken && !preferences.flag('nudge_stood_back');
  preferences.set('nudge_stood_back', back);
  return back;
}

/** Nobody is asked for something in the midst of other work: true once nothing lies over the home any more. */
async function isFree(page: HomePage): Promise<boolean> {
  if (standsBack()) return false;
  await when(() => !page.shown || navigator.layers.at(-1)?.page === page);
  return page.shown;
}

const threeDays = 72 * 3_600_000;

/** What reminders need goes first, for it comes seldom; then what the member has to agree to, and what is offered. */
export async function showNudge(page: HomePage, isTrainee: boolean): Promise<void> {
  if (await arePermissionsDue()) await showPermissionNudge(page);
  else if (apiClient.currentUser?.has_to_agree) await showAgreement(page);
  else await (isTrainee && hasZentrova() ? showZentrovaNudge(page) : showAcademyNudge(page));
}

async function showAgreement(page: HomePage): Promise<void> {
  const sheet = await loadPart(
    () => import('../account/AgreementSheet'),
    () => {}, // nobody has asked for it
  );
  if (sheet && (await isFree(page))) await sheet.askToAgree();
}

/** At most once in three days on this phone, and only while one is missing. */
const arePermissionsDue = async (): Promise<boolean> =>
  Date.now() - preferences.number('qvl_perm_asked') >= threeDays &&
  Object.values(await permissionStatusMap()).includes(false);

async function showPermissionNudge(page: HomePage): Promise<void> {
  if (!(await isFree(page))) return;
  preferences.set('qvl_perm_asked', Date.now());
  await navigator.sheet(permissionsText('title'), (close) => (
    <div ref={ignoreFirstTaps} class={css.permissions}>
      <p>{permissionsText('prompt')}</p>
      <PermissionsSheet compact />
      <Button kind="link" onClick={() => close()}>
        {permissionsText('later')}
      </Button>
    </div>
  ));
}

/** The two below come once a day for each member, and once in a run of the app. */
const started = { academy: false, zentrova: false };
const dayKey = (name: string) => `${name}_nudge_${apiClient.currentUser?.id ?? 0}`;

async function showAcademyNudge(page: HomePage): Promise<void> {
  const key = dayKey('academy');
  if (started.academy || preferences.text(key) === today()) return;
  started.academy = true;
  started.academy = await journeyStore.server.load(); // else the next home tries again
  const { next, is_manager } = journeyStore.journey ?? {};
  if (!next || is_manager || !(await isFree(page))) return;
  preferences.set(key, today());
  const start = await navigator.sheet<boolean>(academyText('nudge_title'), (close) => (
    <AcademyNudge next={next} close={close} />
  ));
  if (start) void navigator.push('academy/LessonPlayerScreen', { moduleId: next.module_id, lessonId: next.lesson_id });
}

async function showZentrovaNudge(page: HomePage): Promise<void> {
  const key = dayKey('ztv');
  if (started.zentrova || preferences.text(key) === today()) return;
  started.zentrova = true;
  if (!(await isFree(page))) return;
  preferences.set(key, today());
  await navigator.sheet(zentrovaNudgeText('title'), (close) => <ZentrovaNudge close={() => close()} />);
}

const Nudge = ({ mark, children }: { mark: ComponentChildren; children: ComponentChildren }) => (
  <div ref={ignoreFirstTaps} class={css.nudge}>
    {mark}
    {children}
  </div>
);

const AcademyNudge = observer(({ next, close }: { next: NextLessonRef; close: (start?: boolean) => void }) => (
  <Nudge mark={<span class={css.icon}>{next.module_icon}</span>}>
    <h2 class={css.gold}>{academyText('nudge_title')}</h2>
    <b>{next.title}</b>
    <p>{next.module_title}</p>
    <Button kind="primary" icon={<PlayArrow />} onClick={() => close(true)}>
      {academyText('start')}
    </Button>
    <Button kind="link" onClick={() => close()}>
      {zentrovaNudgeText('later')}
    </Button>
  </Nudge>
));

const ZentrovaNudge = observer(({ close }: { close: () => void }) => (
  <Nudge
    mark={
      <span class={css.rocket}>
        <Rocket />
      </span>
    }
  >
    <h2>{zentrovaNudgeText('title')}</h2>
    <p>{zentrovaNudgeText('body')}</p>
    <Button
      kind="primary"
      icon={<OpenInNew />}
      onClick={() => {
        close();
        openZentrova();
      }}
    >
      {zentrovaNudgeText('go')}
    </Button>
    <Button kind="link" onClick={close}>
      {zentrovaNudgeText('later')}
    </Button>
  </Nudge>
));
