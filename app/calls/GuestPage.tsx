import type { ComponentChildren } from 'preact';
import { guestFields } from '../../common/calls/guest';
import * as shared from '../../common/sharedWords';
import { LanguageChips } from '../account/LanguageChips';
import { apiClient } from '../core/api';
import { appLanguage, setAppLanguage, textOf } from '../core/language';
import type { Loading, Saving } from '../core/loading';
import { observer } from '../core/observer';
import { Button } from '../ui/Button';
import { Field } from '../ui/Field';
import { Loaded } from '../ui/Loaded';
import look from '../ui/look.module.css';
import { PageFrame } from '../ui/PageFrame';
import { SavingNote } from '../ui/SavingNote';

const nameLabel = shared.fullName;

interface PageProps {
  title: string;
  state: { readonly loading: Loading; start: () => unknown };
  children: ComponentChildren;
}

/** Where the link into a room leads, also without an account. */
export const GuestPage = observer(({ title, state, children }: PageProps) => (
  <PageFrame title={title}>
    {!apiClient.isLoggedIn && (
      <LanguageChips
        language={appLanguage.code}
        onLanguage={(code) => {
          setAppLanguage(code);
          if (state.loading.error) void state.start(); // the server's words follow
        }}
      />
    )}
    <Loaded of={state.loading} retry={state.start}>
      {children}
    </Loaded>
  </PageFrame>
));

interface FormProps {
  state: { name: string; readonly saving: Saving };
  /** Has come in before. */
  isIn: boolean;
  enter: () => unknown;
  join: string;
  /** What else strangers are asked and told. */
  children: ComponentChildren;
}

/** The way in: members and known guests only tap, others say who they are. */
export const GuestForm = observer(({ state, isIn, enter, join, children }: FormProps) => (
  <form
    class={look.column}
    noValidate // the browser would say what is missing in its own language
    onSubmit={(event) => {
      event.preventDefault();
      void enter();
    }}
  >
    {!isIn && !apiClient.isLoggedIn && (
      <>
        <Field
          label={textOf(nameLabel)}
          value={state.name}
          onText={(name) => (state.name = name)}
          autocomplete="name"
          maxLength={guestFields.name.longest}
          required
        />
        {children}
      </>
    )}
    <SavingNote saving={state.saving} />
    <Button kind="primary" type="submit" busy={state.saving.busy}>
      {join}
    </Button>
  </form>
));
