import { autorun } from 'mobx';
import { render } from 'preact';
import { MediaRoom, MediaVideo } from '../app/platform/mediaRoom';

/** A page for media.test.ts that shows everybody else in a room. */
const told: string[] = [];
const room = new MediaRoom({ onAlone: () => told.push('alone'), onEnd: (why) => told.push(why) });
const stage = document.body.appendChild(document.createElement('div'));
autorun(() => {
  const pictures = room.others.map(({ camera }) => camera && <MediaVideo key={camera.sid} picture={camera} />);
  render(pictures, stage);
});

const works = (task: Promise<unknown>) =>
  task.then(
    () => true,
    () => false,
  );

const media = { room, told, works, MediaRoom };
export type Media = typeof media;
Object.assign(globalThis, { media });
