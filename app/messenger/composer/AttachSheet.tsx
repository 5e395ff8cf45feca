/*
 * Offers the ways to attach something to a conversation and carries out the one that is tapped.
 * The sheet answers with the function of that choice, and only then is it run, with the composer
 * for which the sheet was opened. Pictures, videos and documents go out through `composer.send`,
 * which also attaches the message being answered, while a poll gets a form of its own. Whoever
 * picks nothing sends nothing.
 */
import type { FunctionComponent } from 'preact';
import FileIcon from '~icons/ic/round-insert-drive-file';
import Photo from '~icons/ic/round-photo';
import Camera from '~icons/ic/round-photo-camera';
import Poll from '~icons/ic/round-poll';
import Film from '~icons/ic/round-videocam';
import { mostMegabytes } from '../../../common/fileLimits';
import { chooseFilm } from '../../core/chooseFilm';
import { choosePicture, forReading } from '../../core/choosePicture';
import { navigator } from '../../core/navigator';
import { showFailure } from '../../core/snack';
import { pickFile } from '../../platform/pictures';
import { chatText } from '../conversation/ChatRoomScreen.texts';
import css from './AttachSheet.module.css';
import type { ComposerState } from './Composer.state';
import { composerText } from './Composer.texts';
import { openPollComposer } from './PollSheet';

const documents = 'pdf doc docx xls xlsx ppt pptx txt csv zip rar mp3 m4a mp4 jpg jpeg png';

async function pickPhoto(composer: ComposerState, camera: boolean) {
  const photo = await choosePicture({ ...forReading, camera });
  if (photo) composer.send({ type: 'image', file: new File([photo], `IMG_${Date.now()}.jpg`, { type: photo.type }) });
}

async function pickVideo(composer: ComposerState) {
  const file = await chooseFilm(10, mostMegabytes.video);
  if (file) composer.send({ type: 'video', file });
}

async function pickDocument(composer: ComposerState) {
  // Turns the list of endings into a filter with dots and commas: `pdf doc` becomes `.pdf,.doc`.
  // Each space becomes one comma, so the endings must stay parted by single spaces.
  const file = await pickFile(documents.replace(/\w+/g, '.$&').replaceAll(' ', ','));
  if (!file) return;
  // A file of exactly the limit still goes out: with a limit of 10 that is 10,485,760 bytes, and
  // one byte more is refused.
  if (file.size > mostMegabytes.file * 1024 * 1024) showFailure(`> ${mostMegabytes.file}MB`);
  else composer.send({ type: 'file', file });
}

/**
 * The key also picks the label from `chatText`, so a new choice needs a text under the same key.
 */
type Choice = [
  key: 'photo' | 'camera' | 'video' | 'file' | 'poll',
  Icon: FunctionComponent,
  colour: string,
  run: (composer: ComposerState) => unknown,
];
const choices: Choice[] = [
  ['photo', Photo, '#3b82f6', (composer) => pickPhoto(composer, false)],
  ['camera', Camera, '#ec4899', (composer) => pickPhoto(composer, true)],
  ['video', Film, '#f97316', pickVideo],
  ['file', FileIcon, '#10b981', pickDocument],
  ['poll', Poll, '#8b5cf6', ({ chat }) => openPollComposer(chat)],
];

export async function openAttachMenu(composer: ComposerState): Promise<void> {
  const run = await navigator.sheet<Choice[3]>(composerText('attach'), (close) => (
    <div class={css.choices}>
      {choices.map(([key, Icon, colour, run]) => (
        <button key={key} type="button" style={{ '--c': colour }} onClick={() => close(run)}>
          <Icon />
          {chatText(key)}
        </button>
      ))}
    </div>
  ));
  await run?.(composer);
}
