/*
 * Draws the hub page: a bar of tabs that stays in place, and below it one scrolling box with the
 * header and the open tab. `ProfileHubPageState` owns the data and the choice of tab; the
 * components here only read it and pass parts of it down. Content appears through `Loaded`, which
 * is given the state's loading and a way to try again.
 */
import { useEffect, useRef } from 'preact/hooks';
import Share from '~icons/ic/round-share';
import Visibility from '~icons/ic/round-visibility';
import { observer } from '../../core/observer';
import { screen } from '../../core/page';
import { showMissing } from '../../core/showMissing';
import { Loaded } from '../../ui/Loaded';
import look from '../../ui/look.module.css';
import { PageFrame } from '../../ui/PageFrame';
import { Spinner } from '../../ui/Spinner';
import { Tabs } from '../../ui/Tabs';
import { HubHeader } from './HubHeader';
import { HubProfileTab } from './HubProfileTab';
import { HubReviewsTab } from './HubReviewsTab';
import { HubSectionsList } from './HubSectionsList';
import css from './ProfileHubPage.module.css';
import { ProfileHubPageState } from './ProfileHubPage.state';
import { profileHubLabel as text } from './profileHub.texts';

interface Props {
  state: ProfileHubPageState;
}

/** Each tab is given what it shows and `state.loadProfileHub`, which it calls after it has changed something. */
const Tab = observer(({ state }: Props) => {
  const { record } = state;
  switch (state.tab) {
    case 't_profile':
      return <HubProfileTab editor={state.editor} isLeader={record.is_leader} />;
    case 't_works':
      return <HubSectionsList items={record.items} reload={state.loadProfileHub} reading={state.loading} />;
    case 't_reviews':
      return <HubReviewsTab testimonials={record.testimonials} reload={state.loadProfileHub} />;
    case 't_coach':
      // The tab is already chosen while its part is still being loaded, so `coaching` can be
      // undefined here and a spinner fills the gap.
      return state.coaching ? <state.coaching.View record={record} /> : <Spinner />;
  }
});

const Content = observer(({ state }: Props) => {
  const { field } = state.page.props;
  const box = useRef<HTMLDivElement>(null);
  // Another tab begins at its top, and the header stays away when it was.
  useEffect(() => {
    const { current } = box;
    // The header is found by its place, so `HubHeader` has to stay the first child of the box and
    // keep a single outer element.
    const header = current?.firstElementChild as HTMLElement | undefined;
    // It never scrolls further down, only back to the header's lower edge. With a header of 200
    // pixels, a position of 900 becomes 200, so the new tab starts at its top with the header
    // still out of sight; a position of 50 stays 50.
    if (current && header) current.scrollTop = Math.min(current.scrollTop, header.offsetHeight);
  }, [state.tab]);
  // The empty list makes this run once, when the content first appears; a later reading of the hub
  // does not pull the member back to the field.
  useEffect(() => void (field && showMissing(`[name=${field}]`)), []);
  return (
    <>
      <div class={look.above}>
        <Tabs tabs={state.tabs.map((tab) => [tab, text(tab)] as const)} value={state.tab} onValue={state.openTab} />
      </div>
      <div ref={box} class={css.scroll}>
        <HubHeader state={state} />
        <Tab state={state} />
      </div>
    </>
  );
});

/**
 * Preview and share wait for `loading.done`, because the link and the name they use come from the
 * record, which is blank until then.
 */
export default screen(ProfileHubPageState, ({ state }) => (
  <PageFrame
    fills
    title={text('title')}
    refresh={state.refresh}
    actions={
      state.loading.done && (
        <>
          <button
            type="button"
            class={look.tool}
            aria-label={text('preview')}
            onClick={() => void state.openHubPreview()}
          >
            <Visibility />
          </button>
          <button
            type="button"
            class={look.tool}
            aria-label={text('share')}
            onClick={() => void state.sharePublicProfile()}
          >
            <Share />
          </button>
        </>
      )
    }
  >
    <Loaded of={state.loading} retry={state.loadProfileHub}>
      <Content state={state} />
    </Loaded>
  </PageFrame>
));
