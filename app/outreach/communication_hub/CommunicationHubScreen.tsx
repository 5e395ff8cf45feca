/*
 * Builds the page on which a member writes one message to many people in four numbered steps, and
 * looks at earlier campaigns on a second tab. The components share one CommunicationHubState: they
 * read from it and write to it, by its methods or by assigning fields such as audience, message
 * and schedule. Choices flow downwards: the channel decides who can be reached, the chosen people
 * who can be reached fill the preview and the number on the send button, and
 * confirmAndSendCampaign takes over from there. The history tab draws state.history, and a tap on
 * a campaign opens it.
 */
import type { ComponentChildren } from 'preact';
import { useRef } from 'preact/hooks';
import Campaign from '~icons/ic/round-campaign';
import CheckBox from '~icons/ic/round-check-box';
import Unchecked from '~icons/ic/round-check-box-outline-blank';
import CheckCircle from '~icons/ic/round-check-circle';
import Circle from '~icons/ic/round-radio-button-unchecked';
import ScheduleSend from '~icons/ic/round-schedule-send';
import { longestOf } from '../../../common/fields';
import { formatThousands } from '../../../common/money';
import {
  campaignFields,
  fillNames,
  type HubRecipient,
  hubChannels,
  obstacleTo,
} from '../../../common/outreach/campaigns';
import { formatShortDateTime } from '../../core/dates';
import { textOf } from '../../core/language';
import { observer } from '../../core/observer';
import { screen } from '../../core/page';
import { Avatar } from '../../ui/Avatar';
import { Button } from '../../ui/Button';
import { Card } from '../../ui/Card';
import { Field } from '../../ui/Field';
import { chosenIn, typedIn } from '../../ui/fieldsIn';
import { Empty, Loaded } from '../../ui/Loaded';
import look from '../../ui/look.module.css';
import { NewOnItsWay } from '../../ui/OnItsWay';
import { PageFrame } from '../../ui/PageFrame';
import { PersonLine } from '../../ui/PersonLine';
import { Pills } from '../../ui/Pills';
import { SearchBox } from '../../ui/SearchBox';
import { Tabs } from '../../ui/Tabs';
import { VirtualRows } from '../../ui/VirtualRows';
import { ChannelLabel, channelColours, channelIcons } from './ChannelLabel';
import { CommunicationHubState } from './CommunicationHubScreen.state';
import { type HubHistoryEntry, hubEndpoint } from './campaigns';
import { DeliveryStatusChip } from './DeliveryStatusChip';
import css from './hub.module.css';
import { hubReadyMessages, hubLabel as text } from './hub.texts';

interface Props {
  state: CommunicationHubState;
}

interface ChoiceProps {
  /**
   * Left out for a pill that does something instead of being chosen, such as the one inserting a
   * name: aria-pressed is then not rendered, and the button is not announced as a toggle.
   */
  selected?: boolean;
  colour?: string;
  enabled?: boolean;
  /**
   * Whatever comes back is dropped, be it a promise or the value of an assignment, so an action
   * has to deal with its own failures.
   */
  action: () => unknown;
  children: ComponentChildren;
}

const ChoicePill = ({ selected, colour = 'var(--gold)', enabled = true, action, children }: ChoiceProps) => (
  <button
    type="button"
    class={css.choice}
    style={{ '--c': colour }}
    aria-pressed={selected}
    disabled={!enabled}
    onClick={() => void action()}
  >
    {children}
  </button>
);

/**
 * The pills call chooseChannel instead of assigning the field, because a change of channel can
 * move the audience, too: going to inapp while prospects are shown leads back to the members.
 */
const ChannelStep = observer(({ state }: Props) => {
  const Icon = channelIcons[state.channel];
  return (
    <Card title={`1 · ${text('channel')}`}>
      <div class={css.choices}>
        {hubChannels.map((channel) => (
          <ChoicePill
            key={channel}
            colour={channelColours[channel]}
            selected={channel === state.channel}
            action={() => state.chooseChannel(channel)}
          >
            {channel === 'inapp' && '📱 '}
            {text(channel)}
          </ChoicePill>
        ))}
      </div>
      <p class={css.hint} style={{ '--c': channelColours[state.channel] }}>
        <Icon />
        {text(state.channel === 'inapp' ? 'ch_inapp_sub' : 'ch_assist_sub')}
      </p>
    </Card>
  );
});

/**
 * Each row looks up its own person in the selection. Somebody who cannot be reached on the channel
 * stays in the list, greyed by the unreachable class and without a click handler, with the reason
 * in place of the details.
 */
const RecipientRow = observer(({ state, person }: Props & { person: HubRecipient }) => {
  const { channel } = state;
  const { key, type, name, phone, email, photo, leg } = person;
  // Either undefined or the key of a text, such as no_phone, which is why it serves both as a
  // condition and as the words shown.
  const obstacle = obstacleTo(person, channel);
  // Parts that do not apply are false or empty and are filtered out before joining. A trainee in
  // leg A gets the trainee label, the leg with its A and the phone number on whatsapp, but only
  // the first two on inapp, which needs no address.
  const about = [
    type === 'ibo' && 'IBO',
    type === 'trainee' && text('trainee'),
    leg && `${text('leg')} ${leg}`,
    channel === 'email' ? email : channel !== 'inapp' && phone,
  ];
  // The selection keeps people across channels, so the key alone is not enough: without the check
  // for an obstacle, somebody left out of this sending would still look chosen.
  const selected = !obstacle && state.selection.has(key);
  return (
    <div class={obstacle ? css.unreachable : undefined}>
      <PersonLine
        avatar={<Avatar name={name} photo={photo} size={38} />}
        name={name}
        about={obstacle ? text(obstacle) : about.filter(Boolean).join(' · ')}
        pressed={selected}
        end={selected ? <CheckCircle /> : <Circle />}
        onClick={obstacle ? undefined : () => state.toggle(person)}
      />
    </div>
  );
});

/**
 * The button for all works on the people listed now who can be reached. With a search typed in, it
 * adds just those found, and a second press takes just those out again, leaving people chosen
 * under another search or audience. While the prospects are lacking, their loading state stands in
 * place of the rows, so that the words for an empty list do not appear too early.
 */
const RecipientsStep = observer(({ state }: Props) => {
  const { members, prospects, audience, channel, listedPeople, reachableListed, allSelected } = state;
  // Counted apart, so that the pill does not promise more active people than there are: 12 members
  // of whom 3 are inactive show as (9) + 3.
  const inactive = members.filter((member) => member.inactive).length;
  return (
    <Card
      title={`2 · ${text('to')}`}
      end={<span class={css.count}>{text('selected', { n: formatThousands(state.selectedRecipients.length) })}</span>}
    >
      <div class={css.choices}>
        <ChoicePill
          colour="var(--violet)"
          selected={audience === 'members'}
          action={() => (state.audience = 'members')}
        >
          👥 {text('my_team')} ({formatThousands(members.length - inactive)})
          {inactive > 0 && ` + ${formatThousands(inactive)} ${text('inactive')}`}
        </ChoicePill>
        <ChoicePill
          colour="var(--violet)"
          selected={audience === 'prospects'}
          enabled={channel !== 'inapp'}
          action={() => (state.audience = 'prospects')}
        >
          🎯 {text('my_prospects')}
          {state.loading.prospects.done && ` (${formatThousands(prospects.length)})`}
        </ChoicePill>
      </div>
      {channel === 'inapp' && prospects.length > 0 && <p class={look.soft}>ℹ️ {text('prospects_no_app')}</p>}
      {audience === 'members' && (
        <Pills
          options={[
            ['all', text('all')],
            ['ibo', text('ibo')],
            ['trainee', text('trainee')],
            ...state.legs.map((leg) => [leg, `${text('leg')} ${leg}`] as const),
          ]}
          {...chosenIn(state, 'filter')}
        />
      )}
      <SearchBox label={text('search')} {...typedIn(state, 'search')} />
      <Button
        kind="link"
        class={css.all}
        icon={allSelected ? <CheckBox /> : <Unchecked />}
        disabled={!reachableListed.length}
        onClick={state.selectAll}
      >
        {allSelected ? text('clear_sel') : `${text('select_all')} (${formatThousands(reachableListed.length)})`}
      </Button>
      {state.lacksProspects ? (
        <Loaded of={state.loading.prospects} retry={state.loadHubPeople}>
          {null}
        </Loaded>
      ) : listedPeople.length ? (
        <div class={css.people}>
          <VirtualRows
            data={listedPeople}
            row={(person) => <RecipientRow key={person.key} state={state} person={person} />}
          />
        </div>
      ) : (
        <p class={css.nobody}>{text('no_people')}</p>
      )}
    </Card>
  );
});

/**
 * Shows the message as the first chosen person will read it: 'Hi {{name}}' becomes 'Hi Sara' for
 * Sara Tola. Nothing appears with nobody chosen, with an empty message, or where filling in the
 * name changes nothing, since it would only repeat the box above.
 */
const Preview = observer(({ state }: Props) => {
  const [first] = state.selectedRecipients;
  const preview = first ? fillNames(state.message, first.name) : '';
  return preview && preview !== state.message ? <p class={css.preview}>👁 {preview}</p> : null;
});

/**
 * A ready message replaces the whole text, in the language of the app. Its English words are the
 * key of its button, so no two ready messages may have the same ones.
 */
const MessageStep = observer(({ state }: Props) => {
  // Field renders the textarea itself, so the ref sits on the div around it and the textarea is
  // looked up inside when it is needed.
  const box = useRef<HTMLDivElement>(null);
  const insertNamePlaceholder = () => {
    const field = box.current?.querySelector('textarea');
    if (!field) return;
    // Replaces what is selected, or inserts at the cursor, and leaves the cursor behind the new
    // text: 'Hi !' with the cursor at 3 becomes 'Hi {{name}}!' with the cursor at 11.
    field.setRangeText('{{name}}', field.selectionStart, field.selectionEnd, 'end');
    // setRangeText fires no input event, so the state would not learn of the change without this
    // line.
    state.message = field.value;
    // The tap on the pill took the focus away; with it back, the member can go on typing behind
    // the placeholder.
    field.focus();
  };
  return (
    <Card title={`3 · ${text('message')}`}>
      <div ref={box}>
        <Field
          label={text('name_tip')}
          lines={4}
          maxLength={longestOf(campaignFields.text)}
          placeholder={text('hint')}
          {...typedIn(state, 'message')}
        />
      </div>
      <div class={css.choices}>
        <ChoicePill action={insertNamePlaceholder}>{text('insert_name')}</ChoicePill>
      </div>
      <Preview state={state} />
      <h3 class={css.heading}>{text('templates')}</h3>
      <div class={css.templates}>
        {hubReadyMessages.map((words) => (
          <button key={words.en} type="button" onClick={() => (state.message = textOf(words))}>
            <span class={look.lines}>{textOf(words)}</span>
          </button>
        ))}
      </div>
    </Card>
  );
});

/**
 * No schedule means now. The second pill opens the time picker also when a time is set, which is
 * how that time is changed. pickScheduleTime is handed over without its object, so it has to stay
 * bound to the state.
 */
const TimeStep = observer(({ state }: Props) => (
  <Card title={`4 · ${text('schedule')}`}>
    <div class={css.choices}>
      <ChoicePill selected={!state.schedule} action={() => (state.schedule = undefined)}>
        ⚡ {text('now')}
      </ChoicePill>
      <ChoicePill selected={!!state.schedule} action={state.pickScheduleTime}>
        ⏰ {state.schedule ? formatShortDateTime(state.schedule) : text('later')}
      </ChoicePill>
    </div>
  </Card>
));

const SendButton = observer(({ state }: Props) => {
  // A planned time goes before the channel: the icon of the channel shows only for what is sent
  // now.
  const Icon = state.schedule ? ScheduleSend : channelIcons[state.channel];
  // Counts the chosen people who can be reached on the present channel, so another channel may
  // change the number or disable the button though nobody was deselected.
  const { length } = state.selectedRecipients;
  return (
    <Button
      kind="primary"
      icon={<Icon />}
      busy={state.sending.busy}
      disabled={!length || !state.message.trim()}
      onClick={() => void state.confirmAndSendCampaign()}
    >
      {text('send_n', { n: formatThousands(length) })}
    </Button>
  );
});

/**
 * Reading and replying are counted for inapp only. Pending is left out at zero, and for a
 * scheduled campaign, where the status already says that it waits. The parts are spans because a
 * button may hold no block elements.
 */
const CampaignStats = ({ state, campaign }: Props & { campaign: HubHistoryEntry }) => {
  const { channel, status, counts, total } = campaign;
  // A scheduled campaign shows when it is due, any other when it was created. Either may be
  // undefined, and then no time is drawn.
  const at = status === 'scheduled' ? campaign.scheduled_at : campaign.created_at;
  // The count also goes to the label as n, so that a text can differ between one and many.
  const figure = (sign: string, count: number, label: string) => (
    <span>
      {sign} {formatThousands(count)} {text(label, { n: count })}
    </span>
  );
  return (
    <button type="button" class={`${look.card} ${css.campaign}`} onClick={() => void state.openCampaign(campaign.id)}>
      <span class={css.head}>
        <ChannelLabel channel={channel} />
        <DeliveryStatusChip status={status} />
      </span>
      <span class={look.lines}>{campaign.text}</span>
      <span class={css.figures}>
        {figure('👥', total, 'total')}
        {figure('✅', counts.sent, 'st_sent')}
        {channel === 'inapp' && figure('👁', counts.read, 'read')}
        {channel === 'inapp' && figure('💬', counts.replied, 'replied')}
        {counts.pending > 0 && status !== 'scheduled' && figure('⏳', counts.pending, 'pending')}
        {at && (
          <span>
            {status === 'scheduled' ? '⏰' : '🕘'} {formatShortDateTime(at)}
          </span>
        )}
      </span>
    </button>
  );
};

/**
 * The words for an empty history wait until loading is done, as an empty list before that only
 * means that no answer has come.
 */
const History = observer(({ state }: Props) => (
  <>
    <NewOnItsWay
      path={hubEndpoint}
      about={{ action: 'create' }}
      text={(campaign) => campaign.text}
      there={state.history}
      nothing={
        state.historyLoading.done && !state.history.length && <Empty icon={<Campaign />} title={text('empty_hist')} />
      }
    />
    <Loaded of={state.historyLoading} retry={state.loadHubHistory}>
      {state.history.map((campaign) => (
        <CampaignStats key={campaign.id} state={state} campaign={campaign} />
      ))}
    </Loaded>
  </>
));

/**
 * Waits for the members only. Prospects load separately inside the second step, so writing to
 * members need not wait for them; both retries call loadHubPeople.
 */
const Compose = observer(({ state }: Props) => (
  <Loaded of={state.loading.members} retry={state.loadHubPeople}>
    <ChannelStep state={state} />
    <RecipientsStep state={state} />
    <MessageStep state={state} />
    <TimeStep state={state} />
  </Loaded>
));

/** Writes one message to many people of the member's own circle, and shows what became of it. */
export default screen(CommunicationHubState, ({ state }) => {
  // Decides the body, what a refresh loads and whether there is a foot. The send button stands
  // outside Compose, so the foot repeats the conditions on loading: without them it would show
  // beside a list that has not come.
  const isComposing = state.tab === 'compose';
  return (
    // Each tab begins at its top.
    <PageFrame
      key={state.tab}
      title={`📣 ${text('title')}`}
      refresh={isComposing ? state.loadHubPeople : state.loadHubHistory}
      foot={isComposing && state.loading.members.done && !state.lacksProspects && <SendButton state={state} />}
    >
      <Tabs
        tabs={[
          ['compose', `✉️ ${text('compose')}`],
          ['history', `🕘 ${text('history')}`],
        ]}
        value={state.tab}
        onValue={state.show}
      />
      {isComposing ? <Compose state={state} /> : <History state={state} />}
    </PageFrame>
  );
});
