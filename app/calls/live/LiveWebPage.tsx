/*
 * Shows who invites, the topic, the host and the time of a session, and beneath it either the form
 * for guests or the line that the live has ended. The page's state makes that choice and holds
 * what is typed. The form's button opens the room directly for a guest who is in already, and
 * posts name and phone for one who is not.
 */
import { guestFields } from '../../../common/calls/guest';
import * as shared from '../../../common/sharedWords';
import { textTable } from '../../core/language';
import { screen } from '../../core/page';
import { Field } from '../../ui/Field';
import look from '../../ui/look.module.css';
import { GuestForm, GuestPage } from '../GuestPage';
import css from '../GuestPage.module.css';
import { liveDateText } from './LiveSessionsScreen.state';
import { LiveWebPageState } from './LiveWebPage.state';
import { liveText } from './live.texts';

const text = textTable({
  invites: shared.invitesYou,
  phone: shared.phoneNumber,
  shared: {
    am: 'በላይቩ ያሉ ሁሉ ስምዎን ያያሉ። ስልክ ቁጥርዎን የሚያዩት አዘጋጁ፣ የጋበዘዎትና ከእነሱ ጋር የሚሰሩ ሊደሮች ናቸው።',
    en: 'Everyone in the live sees your name. The host, the person who invited you and the leaders they work with see your number.',
    om: 'Warri live kana keessa jiran hundi maqaa kee argu. Lakkoofsa kee qopheessaa, nama si affeeree fi hoggantoota isaan waliin hojjetantu arga.',
    ti: 'ኣብቲ ላይቭ ዘለዉ ኩሎም ስምኩም ይርእዩ። ቁጽሪ ስልክኹም ድማ እቲ ኣዳላዊ፣ እቲ ዝዓደመኩምን ምስኦም ዝሰርሑ መራሕትን ይርእይዎ።',
  },
});

/**
 * Having no session is shown like one that is over, while an ended session still keeps its heading
 * above that line. Only the status "live" gets the red mark; with any other the planned time
 * stands there, so an ended live shows when it was due. An empty description leaves no paragraph
 * behind.
 */
export default screen(LiveWebPageState, ({ state }) => {
  // Taken out at each drawing, so the button's choice between openRoom and enter rests on the same
  // isIn that the form is drawn with.
  const { session, inviterName, isOver, isIn } = state;
  return (
    <GuestPage title="🔴 Live" state={state}>
      {session && (
        <section class={css.session}>
          <p class={look.soft}>{text('invites', { name: inviterName })}</p>
          <h2>{session.topic}</h2>
          <p>
            🎙 {session.hostName}
            {' · '}
            {session.status === 'live' ? <b class={css.live}>● LIVE</b> : `📅 ${liveDateText(session.scheduledAt)}`}
          </p>
          {session.description && <p class={css.about}>{session.description}</p>}
        </section>
      )}
      {!session || isOver ? (
        <p class={css.over}>🙏 {liveText('ended')}</p>
      ) : (
        <GuestForm
          state={state}
          isIn={isIn}
          enter={() => (isIn ? state.openRoom(session.id) : state.enter())}
          join={liveText('join')}
        >
          <Field
            label={text('phone')}
            value={state.phone}
            onText={(phone) => (state.phone = phone)}
            type="tel"
            maxLength={guestFields.phone.longest}
            autocomplete="tel"
            placeholder="09…"
            required
          />
          <p class={look.soft}>{text('shared')}</p>
        </GuestForm>
      )}
    </GuestPage>
  );
});
