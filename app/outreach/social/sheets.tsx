/*
 * Asks the member three things about a social platform: how many minutes a day it may take,
 * whether to end a session whose time is up, and what to do with a written post. Each function
 * opens its form, dialog or list and hands back a promise. Only the limit form writes by itself,
 * through `socialUsage`; the other two leave acting on the answer to the caller.
 */
import { observable } from 'mobx';
import Copy from '~icons/ic/round-content-copy';
import Delete from '~icons/ic/round-delete-outline';
import { navigator } from '../../core/navigator';
import { Button } from '../../ui/Button';
import { showActions } from '../../ui/ChoiceRows';
import look from '../../ui/look.module.css';
import { openForm } from '../../ui/openForm';
import css from './SocialMediaScreen.module.css';
import { socialText as text } from './social.texts';
import { type SocialPlatform, socialUsage } from './usage';

const least = 5;
const most = 120;

/** How long the member wants to spend on a platform in a day. */
export function openDailyLimitEditor(platform: SocialPlatform): Promise<unknown> {
  // A draft apart from `socialUsage`, so that moving the slider changes no limit until the form
  // saves. The clamp keeps the text and the slider in agreement: a stored limit of 200 starts at
  // 120, one of 3 at 5.
  const fields = observable({ minutes: Math.min(most, Math.max(least, socialUsage.limitOf(platform))) });
  return openForm({
    title: `${platform.label} · ${text('limit')}`,
    isSmall: true,
    content: () => (
      <label class={css.choice} style={{ '--c': platform.color }}>
        <b>
          {fields.minutes} {text('min')}
        </b>
        <input
          type="range"
          min={least}
          max={most}
          step={5}
          value={fields.minutes}
          onInput={({ currentTarget }) => (fields.minutes = Number(currentTarget.value))}
        />
      </label>
    ),
    label: text('save'),
    save: () => socialUsage.setSocialDailyLimit(platform, fields.minutes),
  });
}

/** True when the member ends the session there. */
export const showTimeUp = ({ label }: SocialPlatform, minutes: number): Promise<true | undefined> =>
  navigator.dialog<true>(text('time_up'), (close) => (
    <div class={look.dialog}>
      <h2>{text('time_up')}</h2>
      <p>{text('time_up_b', { n: minutes, platform: label })}</p>
      <Button kind="primary" onClick={() => close(true)}>
        {text('end')}
      </Button>
    </div>
  ));

/** What is to be done with a post that was written for a platform. */
export const choosePostAction = ({ label }: SocialPlatform): Promise<'copy' | 'del' | undefined> =>
  showActions(label, [
    { key: 'copy', icon: Copy, label: text('copy') },
    { key: 'del', icon: Delete, label: text('del'), danger: true },
  ]);
