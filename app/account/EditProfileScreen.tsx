/*
 * Draws the page on which members change their photo, name, phone and country, and see their
 * e-mail and role without being able to change them. Typing goes into the state's form, and
 * submitting calls its save, whose errors come back to the fields. The e-mail and the role are
 * read from the session's user at each drawing.
 */
import Lock from '~icons/ic/round-lock';
import Save from '~icons/ic/round-save';
import { profileFields } from '../../common/account/profile';
import { longestOf } from '../../common/fields';
import { wordsOfRole } from '../../common/roles';
import { apiClient } from '../core/api';
import { textOf } from '../core/language';
import { observer } from '../core/observer';
import { screen } from '../core/page';
import { saveOrShow } from '../core/showMissing';
import { Button } from '../ui/Button';
import { Field } from '../ui/Field';
import { Loaded } from '../ui/Loaded';
import look from '../ui/look.module.css';
import { PageFrame } from '../ui/PageFrame';
import { SavingNote } from '../ui/SavingNote';
import css from './EditProfileScreen.module.css';
import { EditProfileScreenState, type ProfileField } from './EditProfileScreen.state';
import { editProfileText as text } from './EditProfileScreen.texts';
import { ProfilePhoto } from './ProfilePhoto';

/** What only the organisation changes. */
const Fixed = ({ label, value }: { label: string; value: string | undefined }) =>
  value ? (
    <div class={look.row}>
      <div class={look.grow}>
        <small class={look.soft}>{label}</small>
        <b class={look.oneLine}>{value}</b>
      </div>
      <Lock />
    </div>
  ) : null;

/**
 * The autocomplete values are the standard names by which a browser offers the member's own
 * details.
 */
interface TypedProps {
  state: EditProfileScreenState;
  field: ProfileField;
  autocomplete: 'name' | 'tel' | 'country-name';
}

/**
 * One field name picks the label, the longest length, the value and the error, so the three inputs
 * cannot mix them up. For phone the type becomes tel, which brings up the number keys on a phone.
 * Each input enters its own field and leaves the other two as they are.
 */
const Typed = observer(({ state, field, autocomplete }: TypedProps) => (
  <Field
    label={text(field)}
    type={field === 'phone' ? 'tel' : 'text'}
    autocomplete={autocomplete}
    maxLength={longestOf(profileFields[field])}
    value={state.form.fields[field]}
    onText={(typed) => state.form.enter({ [field]: typed })}
    error={state.form.saving.errors[field]}
  />
));

/**
 * The frame's refresh and the retry after a failed load are the same call, so both bring the
 * session's user up to date.
 */
export default screen(EditProfileScreenState, ({ state }) => {
  // There may be no user yet when this is first drawn. Both values are then undefined, and their
  // rows are left out instead of standing there empty.
  const { email, role } = apiClient.currentUser ?? {};
  return (
    <PageFrame title={text('title')} subtitle={text('subtitle')} refresh={state.loadEditProfile}>
      <Loaded of={state.profile} retry={state.loadEditProfile}>
        <div class={css.photo}>
          <ProfilePhoto size={140} uploading={state.photoUploading} onClick={state.pickProfilePhoto} />
          <small class={look.soft}>{text('photoHint')}</small>
        </div>
        <section class={`${look.card} ${css.fixed}`}>
          <Fixed label={text('email')} value={email} />
          <Fixed label={text('role')} value={role && textOf(wordsOfRole(role))} />
        </section>
        <form
          class={look.column}
          onSubmit={(event) => {
            // Without this the browser would submit the form itself and load the page anew, losing
            // the state. Saving hangs on the submit and not on a click, so the Enter key in a
            // field works as well as the button.
            event.preventDefault();
            void saveOrShow(state.saveEditedProfile);
          }}
        >
          <Typed state={state} field="full_name" autocomplete="name" />
          <Typed state={state} field="phone" autocomplete="tel" />
          <Typed state={state} field="country" autocomplete="country-name" />
          <SavingNote saving={state.form.saving} />
          <Button kind="primary" type="submit" icon={<Save />} busy={state.form.saving.busy}>
            {text('save')}
          </Button>
        </form>
      </Loaded>
    </PageFrame>
  );
});
