/*
 * Draws the tab where members edit what their public page says and shows. All cards work on one
 * ProfileHubEditor: they show the values in its form and enter each change there, and nothing
 * typed is sent until the save button in the foot is pressed. Voice and film go through the
 * editor's upload instead, and finishing one stores it without that button. The foot shows how the
 * upload and the saving are going, whichever card started them.
 */
import Pause from '~icons/ic/round-pause';
import { hubFields } from '../../../common/account/publicPage';
import { longestOf, namesOf } from '../../../common/fields';
import { socialSites } from '../../../common/socialLinks';
import { durationText } from '../../core/dates';
import { textOf } from '../../core/language';
import { resolveMediaUrl } from '../../core/media';
import { observer } from '../../core/observer';
import { saveOrShow } from '../../core/showMissing';
import { PlainFilm } from '../../platform/Video';
import { Button } from '../../ui/Button';
import { CountField } from '../../ui/CountField';
import { Field } from '../../ui/Field';
import { GoldSwitchTile } from '../../ui/GoldSwitchTile';
import { retry } from '../../ui/Loaded';
import look from '../../ui/look.module.css';
import { SavingNote } from '../../ui/SavingNote';
import { SectionCard } from '../../ui/SectionCard';
import { UploadLine } from '../../ui/UploadLine';
import css from './HubProfileTab.module.css';
import type { ProfileHubEditor } from './HubProfileTab.state';
import { HubTabFrame } from './HubTabFrame';
import type { HubText } from './profileHub';
import { profileHubLabel as text } from './profileHub.texts';

interface Props {
  editor: ProfileHubEditor;
}

/**
 * The optional parts from lines on are passed to Field as they are; label and type are treated on
 * their own.
 */
interface TypedProps extends Props {
  field: HubText;
  label?: string;
  lines?: number;
  type?: 'tel' | 'url';
  placeholder?: string;
  name?: string;
}

/**
 * Binds one text of the form by its field name, which also finds the caption, the length limit and
 * the error. A type only picks the keyboard through inputMode, so a field for links still takes a
 * bare handle such as selam_k.
 */
const Typed = observer(({ editor, field, label = text.any(field), type, ...rest }: TypedProps) => (
  <Field
    label={label}
    maxLength={longestOf(hubFields[field])}
    {...rest}
    {...(type && { inputMode: type })}
    value={editor.form.fields[field]}
    onText={(typed) => editor.form.enter({ [field]: typed })}
    error={editor.form.saving.errors[field]}
  />
));

/** With what can be written there; a link does as well. */
const social = [
  ['whatsapp', '0911 23 45 67'],
  ['telegram', '@selam_k'],
  ['tiktok', '@selam_k'],
  ['youtube', '@selam_k'],
  ['facebook', 'selam.k'],
  ['instagram', 'selam_k'],
  ['linkedin', 'selam-k'],
  ['website', 'example.org'],
] as const;
/**
 * These names are stored in profile_hidden and also find the captions, so stats is captioned by
 * sec_stats. Renaming one here would make a section hidden under the old name appear switched on.
 */
const sections = ['experience', 'works', 'family', 'gallery', 'testimonials', 'stats'];

/**
 * The phone number and the switch for showing it are separate values, so a number can be kept
 * without being shown. The caption of the handle contains the host that the app is running on.
 */
const Basics = observer(({ editor }: Props) => (
  <SectionCard title={`👤 ${text('basics')}`}>
    <Typed editor={editor} field="full_name" />
    <Typed editor={editor} field="profile_title" label={text('ptitle')} />
    <Typed editor={editor} field="tagline" />
    <Typed editor={editor} field="profession" />
    <div class={look.pair}>
      <Typed editor={editor} field="city" />
      <Typed editor={editor} field="country" />
    </div>
    <Typed editor={editor} field="phone" type="tel" />
    <GoldSwitchTile
      title={text('show_phone')}
      on={editor.form.fields.show_phone}
      onSwitch={(on) => editor.form.enter({ show_phone: on })}
    />
    <Typed editor={editor} field="bio" lines={6} />
    <Typed editor={editor} field="handle" label={text('handle', { site: location.host })} />
  </SectionCard>
));

/**
 * Shows what can be done with the voice at the moment. While recording there is a stop button with
 * the running time, and the unsent note, the play button and the remove button are hidden.
 * Otherwise a voice can be recorded or picked, a file that didn't arrive can be sent again or
 * dropped, and a stored voice can be played or removed.
 */
const Voice = observer(({ editor }: Props) => {
  // The upload is shared with the film, so a film on its way also blocks recording and picking,
  // and hides the note about an unsent voice.
  const { voice, upload, player, unsent } = editor;
  // Compared with undefined because that alone means that no recording is running.
  const isRecording = voice.recording !== undefined;
  return (
    <SectionCard title={text('voice')} hint={text('voice_hint')}>
      <div class={look.answers}>
        {isRecording ? (
          <Button class={css.stop} onClick={() => void voice.finish()}>
            {text('stop')} · {durationText(voice.seconds)}
          </Button>
        ) : (
          <Button
            kind="outline"
            busy={voice.starting}
            disabled={upload.busy}
            onClick={() => void editor.recordVoiceIntro()}
          >
            {text('record')}
          </Button>
        )}
        <Button disabled={upload.busy || isRecording} onClick={() => void editor.pickVoiceIntroFile()}>
          {text('pick_file')}
        </Button>
      </div>
      {unsent && !upload.busy && !isRecording && (
        <div class={`${look.note} ${css.unsent}`}>
          {text('unsent')}
          <Button kind="link" onClick={() => void editor.saveVoiceIntro(unsent)}>
            {textOf(retry)}
          </Button>
          <Button kind="link" onClick={() => (editor.unsent = undefined)}>
            {text('remove')}
          </Button>
        </div>
      )}
      {editor.form.fields.voice_intro_url.trim() && !isRecording && (
        <div class={css.voice}>
          <Button kind="link" onClick={() => void editor.playVoiceIntro()}>
            {player.playing ? (
              <>
                <Pause /> {durationText(player.position)}
              </>
            ) : (
              text('play')
            )}
          </Button>
          <Button kind="danger" busy={editor.form.saving.busy} onClick={() => void editor.removeVoiceIntro()}>
            {text('remove')}
          </Button>
        </div>
      )}
    </SectionCard>
  );
});

const Film = observer(({ editor }: Props) => {
  const film = editor.form.fields.intro_video_url;
  // A stored film has a path that starts with a slash, while a film elsewhere is a typed link.
  // Both live in intro_video_url, so the text field stays empty beside a stored film, and typing
  // into it replaces that film's path. Removing the film only enters an empty value that waits for
  // the save button, unlike the voice, whose removal is saved at once.
  const isOwn = film.startsWith('/');
  return (
    <SectionCard title={text('video')}>
      {isOwn && (
        <>
          <PlainFilm class={css.film} src={resolveMediaUrl(film)} />
          <Button kind="danger" onClick={() => editor.form.enter({ intro_video_url: '' })}>
            {text('remove')}
          </Button>
        </>
      )}
      <Field
        label={text('video_link')}
        inputMode="url"
        maxLength={longestOf(hubFields.intro_video_url)}
        value={isOwn ? '' : film}
        onText={(typed) => editor.form.enter({ intro_video_url: typed })}
        error={editor.form.saving.errors.intro_video_url}
      />
      <Button kind="outline" disabled={editor.upload.busy} onClick={() => void editor.uploadIntroVideo()}>
        {text('upload_video')}
      </Button>
    </SectionCard>
  );
});

const Highlights = observer(({ editor }: Props) => {
  // Both figures are one value in the form, so each change enters the whole object with the other
  // figure copied along. With years 3 and trainees 40, typing 4 for the years enters 4 and 40;
  // without the spread the trainees would be lost.
  const stats = editor.form.fields.profile_stats;
  return (
    <SectionCard title={text('stats')}>
      <div class={`${look.pair} ${css.figures}`}>
        {namesOf(hubFields.profile_stats.fields).map((field) => (
          <CountField
            key={field}
            label={text(field)}
            maxLength={longestOf(hubFields.profile_stats.fields[field])}
            value={stats[field]}
            onText={(typed) => editor.form.enter({ profile_stats: { ...stats, [field]: typed } })}
          />
        ))}
      </div>
    </SectionCard>
  );
});

const Shown = observer(({ editor, isLeader }: Props & { isLeader: boolean }) => {
  // The form lists what is hidden, not what is shown, so a switch is on when its section is
  // missing from the list, and an empty list shows everything. The switch for the public page is a
  // value of its own and leaves the list alone.
  const { profile_hidden: hidden, profile_public: isPublic } = editor.form.fields;
  // Only leaders get the switch for coaching, added after the sections that everyone has.
  return (
    <SectionCard title={text('sections')}>
      {[...sections, ...(isLeader ? ['coaching'] : [])].map((section) => (
        <GoldSwitchTile
          key={section}
          title={text.any(`sec_${section}`)}
          on={!hidden.includes(section)}
          onSwitch={(on) => editor.showSection(section, on)}
        />
      ))}
      <hr class={css.line} />
      <GoldSwitchTile
        title={text('public')}
        on={isPublic}
        onSwitch={(on) => editor.form.enter({ profile_public: on })}
      />
    </SectionCard>
  );
});

/** What the public page says of the member, and what it shows. */
export const HubProfileTab = observer(({ editor, isLeader }: Props & { isLeader: boolean }) => {
  // The method saveProfileHub is passed without its object, which works because the editor binds
  // its methods. The website gets a fixed caption, while the other social fields take the site's
  // name from socialSites. The example is only a placeholder and never becomes a value.
  return (
    <HubTabFrame
      foot={
        <>
          <UploadLine saving={editor.upload} />
          <SavingNote saving={editor.form.saving} />
          <Button kind="primary" busy={editor.form.saving.busy} onClick={() => void saveOrShow(editor.saveProfileHub)}>
            {text('save')}
          </Button>
        </>
      }
    >
      <div class={look.column}>
        <Basics editor={editor} />
        <Voice editor={editor} />
        <Film editor={editor} />
        <SectionCard title={text('social')}>
          {social.map(([field, example]) => (
            <Typed
              key={field}
              editor={editor}
              field={field}
              name={field}
              label={field === 'website' ? 'Website' : socialSites[field].name}
              placeholder={example}
              type="url"
            />
          ))}
        </SectionCard>
        <Highlights editor={editor} />
        <SectionCard title={text('lead')} hint={text('lead_hint')}>
          <GoldSwitchTile
            title={text('lead_on')}
            on={editor.form.fields.lead_form_enabled}
            onSwitch={(on) => editor.form.enter({ lead_form_enabled: on })}
          />
          <Typed editor={editor} field="lead_form_title" label={text('lead_title')} />
        </SectionCard>
        <Shown editor={editor} isLeader={isLeader} />
      </div>
    </HubTabFrame>
  );
});
