import { makeAutoObservable, observableRef, reaction, when } from 'mobx';
import { render } from 'preact';
import { useEffect } from 'preact/hooks';
import { apiClient } from '../core/api';
import { ErrorBoundary } from '../core/ErrorBoundary';
import { stayOpen } from '../core/loadPart';
import { navigator } from '../core/navigator';
import look from '../core/navigator.module.css';
import { observer } from '../core/observer';
import { Page, type PageView } from '../core/page';
import type { ScreenName } from '../core/screens';
import { onBeforeLogout } from '../core/session';
import { phoneCall } from '../platform/phoneCall';
import { LiveBadge } from './LiveBadge';
import { startRoomKeepAlive, stopRoomKeepAlive } from './roomKeepAlive';

const wasUpdated = {
  am: 'አፑ ታድሷል። ከላይቩ ወይም ከቮይስ ቻቱ ሲወጡ ይህ ገጽ ይከፈታል።',
  en: 'The app was updated. This page opens once you have left the live or voice chat.',
  om: 'Appichi haaromfameera. Fuulli kun yeroo live yookaan haasaa sagalee keessaa baatu banama.',
  ti: 'እቲ ኣፕ ተሓዲሱ። ካብ ላይቭ ወይ ድምጺ ዕላል ምስ ወጻእኩም እዚ ገጽ ይኽፈት።',
};

interface About {
  /** "voice:12", "live:5": equal keys mean the same room. */
  key: string;
  title?: string | undefined;
  isLive?: boolean;
}
interface HostedRoom extends About {
  View: PageView<any, void>;
  /** The room's own page. It lives until the room is left, however often it is shown. */
  page: Page<any>;
}

/**
 * A voice or live room goes on while the member looks at other pages, so no page of the navigator holds it. It lies over
 * them in an element of its own, in view while a place for it is the top page; otherwise a badge leads back to it.
 */
class ActiveRoomHost {
  room: HostedRoom | undefined = undefined;
  private places: Page<any>[] = [];

  constructor() {
    makeAutoObservable<this, 'places'>(this, { room: observableRef, places: observableRef });
  }

  get roomMinimised(): boolean {
    return !!this.room && !this.places.some((place) => !place.covered);
  }

  /** Shows the room on a page that has just opened for it; a room that goes on is shown as it is. */
  open(place: Page<any>, View: PageView<any, void>, about: About): void {
    const beneath = navigator.layers.filter(({ kind }) => kind === 'page').at(-2)?.page;
    if (!isActiveRoomKey(about.key)) {
      closeActiveRoom();
      this.room = { ...about, View, page: new Page(place.props, closeActiveRoom) };
      phoneCall.inRoom = true;
      stayOpen(wasUpdated);
    } else if (beneath && this.places.includes(beneath)) {
      place.close(); // it is in view already
      return;
    }
    const { room } = this;
    this.places = [...this.places, place];
    place.beforeBack = () => room?.page.beforeBack?.() ?? false;
    place.onClose(() => (this.places = this.places.filter((each) => each !== place)));
    // Once the room is over, its place goes as soon as nothing lies over it.
    place.onClose(when(() => this.room !== room && !place.covered, place.close));
    void startRoomKeepAlive(about);
  }

  /** Takes the room off the screen: the same as the phone's back button. */
  minimise(): void {
    this.places.find((place) => !place.covered)?.close();
  }
}
export const activeRoom = new ActiveRoomHost();

export const isActiveRoomKey = (key: string): boolean => activeRoom.room?.key === key;
export const minimiseRoom = (): void => activeRoom.minimise();

export function restoreRoom(): void {
  const { screen, ...props } = activeRoom.room?.page.props ?? {};
  if (activeRoom.roomMinimised) void navigator.push(screen as ScreenName, props as never);
}

/** Leaves the room; its page is told that it closes. */
export function closeActiveRoom(): void {
  const { room } = activeRoom;
  if (!room) return;
  activeRoom.room = undefined;
  phoneCall.inRoom = false;
  stayOpen();
  room.page.closed();
  void stopRoomKeepAlive();
}

/**
 * Makes a screen one that the host keeps: `export default openInRoomHost(screen(State, View), ({ id }) => ({ key: … }))`.
 * It opens like every other, with `navigator.push`. Left with the back button it is minimised and the page's `covered` is
 * true; `page.close` leaves the room.
 */
export function openInRoomHost<Props extends object>(
  View: PageView<Props, void>,
  about: (props: Props) => About,
): PageView<Props, void> {
  return function RoomPlace({ page }) {
    useEffect(() => {
      drawHost();
      activeRoom.open(page, View, about(page.props));
    }, []);
    return null;
  };
}

const RoomHostView = observer(() => {
  const { room, roomMinimised } = activeRoom;
  useEffect(() => {
    if (room) room.page.covered = roomMinimised;
  }, [room, roomMinimised]);
  if (!room) return null;
  const { View, page, isLive = false } = room;
  // The badge would lie beside the buttons of a call, which one answers in a hurry.
  const inCall = navigator.top?.name === 'calls/CallScreen';
  return (
    <>
      <main key={page} class={look.page} inert={roomMinimised}>
        <ErrorBoundary>
          <View page={page} />
        </ErrorBoundary>
      </main>
      {roomMinimised && !inCall && <LiveBadge isLive={isLive} restore={restoreRoom} />}
    </>
  );
});

let isDrawn = false;
function drawHost() {
  if (isDrawn) return;
  isDrawn = true;
  render(<RoomHostView />, document.body.appendChild(document.createElement('div')));
  // What a room says when it closes still carries the session that ends.
  onBeforeLogout(async () => closeActiveRoom());
  reaction(() => apiClient.currentUser?.id, closeActiveRoom);
}
