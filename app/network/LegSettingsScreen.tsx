import AddPhoto from '~icons/ic/round-add-photo-alternate';
import Check from '~icons/ic/round-check';
import CheckCircle from '~icons/ic/round-check-circle';
import Delete from '~icons/ic/round-delete';
import Edit from '~icons/ic/round-edit';
import Info from '~icons/ic/round-info';
import Refresh from '~icons/ic/round-refresh';
import SwapHoriz from '~icons/ic/round-swap-horiz';
import { legFields } from '../../common/network/leg';
import { smallPictureUrl } from '../core/media';
import { observer } from '../core/observer';
import { screen } from '../core/page';
import { Button } from '../ui/Button';
import { colourName } from '../ui/colourName';
import { Field } from '../ui/Field';
import { Loaded } from '../ui/Loaded';
import look from '../ui/look.module.css';
import { PageFrame } from '../ui/PageFrame';
import { Picture } from '../ui/Picture';
import { Spinner } from '../ui/Spinner';
import { Tabs } from '../ui/Tabs';
import { LegFace } from './LegBadge';
import css from './LegSettingsScreen.module.css';
import { LegSettingsScreenState } from './LegSettingsScreen.state';
import { legSettingsText as text } from './LegSettingsScreen.texts';
import { legNumbers } from './legConfigs';
import { legLabel, myLegs } from './myLegs';

interface Props {
  state: LegSettingsScreenState;
}

const palette = [
  '#8B5CF6',
  '#10B981',
  '#34D399',
  '#FACC15',
  '#60A5FA',
  '#22D3EE',
  '#EF4444',
  '#F87171',
  '#D4AF37',
  '#FFD966',
  '#B8902A',
  '#131C30',
  '#0F1424',
  '#020617',
  '#06B6D4',
];

/** Whether the server has everything. */
const Mark = observer(({ state }: Props) => {
  if (myLegs.isSending)
    return (
      <span class={`${look.state} ${css.saving}`} role="status">
        <Spinner size={12} /> {text('saving')}
      </span>
    );
  return state.isUnsaved ? (
    <span class={look.state} style={{ '--c': 'var(--red)' }} role="status">
      {text('unsaved')}
    </span>
  ) : null;
});

/** The leg as other screens show it. */
const Preview = observer(({ state: { leg, config } }: Props) => (
  <section class={css.preview} aria-label={text('preview')}>
    <LegFace leg={leg} size={76} />
    <div class={look.grow}>
      <h2 class={look.lines}>{config.name.trim() || legLabel(leg)}</h2>
      <span class={look.state} style={{ '--c': myLegs.accentOf(leg) }}>
        {legLabel(leg)}
      </span>
    </div>
  </section>
));

const ColorChoice = observer(({ state }: Props) => (
  <fieldset class={css.colors}>
    <legend>
      {text('color')} <code>{state.config.color}</code>
    </legend>
    {palette.map((color, place) => (
      <button
        key={color}
        type="button"
        aria-label={colourName(color, place)}
        aria-pressed={color === state.config.color}
        style={{ '--c': color }}
        onClick={() => state.chooseColor(color)}
      >
        <Check />
      </button>
    ))}
  </fieldset>
));

const Photo = observer(({ state }: Props) => {
  const { photo } = state.config;
  return (
    <section class={css.photo}>
      <h3>{text('photo')}</h3>
      {photo ? (
        <>
          <div class={css.picture}>
            <Picture src={smallPictureUrl(photo, 320)} />
          </div>
          <div class={look.answers}>
            <Button icon={<SwapHoriz />} onClick={() => void state.choosePhoto()}>
              {text('changePhoto')}
            </Button>
            <Button kind="danger" icon={<Delete />} onClick={() => void state.removePhoto()}>
              {text('removePhoto')}
            </Button>
          </div>
        </>
      ) : (
        <button type="button" class={css.add} onClick={() => void state.choosePhoto()}>
          <AddPhoto />
          <b>{text('uploadPhoto')}</b>
          <small>JPG · PNG · {text('noPhoto')}</small>
        </button>
      )}
    </section>
  );
});

const Leg = observer(({ state }: Props) => {
  const isHub = state.leg === 5;
  return (
    <div class={css.leg} style={{ '--c': myLegs.accentOf(state.leg) }}>
      {isHub && (
        <p class={css.note}>
          <Info /> {text('traineeNote')}
        </p>
      )}
      <Preview state={state} />
      <Field
        label={text(isHub ? 'traineeName' : 'teamName')}
        placeholder={text(isHub ? 'traineeNameHint' : 'teamNameHint')}
        icon={<Edit />}
        maxLength={legFields.team_name.longest}
        autocomplete="off"
        value={state.config.name}
        onText={state.typeName}
      />
      <ColorChoice state={state} />
      <Photo state={state} />
    </div>
  );
});

const SaveBar = observer(({ state }: Props) => (
  <div class={css.foot}>
    <Button class={css.reset} icon={<Refresh />} onClick={() => void state.reset()}>
      {text('resetDefaults')}
    </Button>
    <Button kind="primary" icon={<CheckCircle />} onClick={() => void state.save()}>
      {text('save')}
    </Button>
  </div>
));

export default screen(LegSettingsScreenState, ({ state }) => {
  const { loading, load } = myLegs.server;
  return (
    <PageFrame
      title={text('title')}
      subtitle={text('subtitle')}
      actions={<Mark state={state} />}
      foot={loading.done && <SaveBar state={state} />}
    >
      <Loaded of={loading} retry={load}>
        <Tabs
          tabs={legNumbers.map((leg) => [
            leg,
            leg === 5 ? text('trainee') : legLabel(leg),
            <LegFace key={leg} leg={leg} size={28} />,
          ])}
          value={state.leg}
          onValue={state.showLeg}
        />
        <Leg key={state.leg} state={state} />
      </Loaded>
    </PageFrame>
  );
});
