import type { ComponentChildren } from 'preact';
import type { Form } from '../core/Form';
import { Field } from './Field';
import { typedIn } from './fieldsIn';
import { type FormSheet, openForm, type Saved } from './openForm';

interface TextSheet extends Pick<FormSheet<unknown>, 'title' | 'kind' | 'isSmall'> {
  /** What the text answers. */
  about?: string;
  label: string;
  placeholder?: string;
  /** On the button. */
  send: string;
  longest: number;
  /** 0 where it may be empty. */
  shortest?: number;
  lines?: number;
  /** What stands behind it. */
  end?: ComponentChildren;
}

/** One text that is written over a page. The sheet stays open until the server has taken it; `save` gives the answer. */
export function showTextSheet<Answer>(
  { about, label, placeholder, send, longest, shortest = 1, lines = 4, end, ...sheet }: TextSheet,
  form: Form<{ text: string }>,
  save: () => Promise<Answer>,
): Promise<Saved<Answer> | undefined> {
  const { fields } = form;
  return openForm({
    ...sheet,
    label: send,
    form,
    isReady: () => fields.text.trim().length >= shortest,
    save,
    content: () => (
      <>
        {about && (
          <p>
            <i>{about}</i>
          </p>
        )}
        <Field
          label={label}
          aria-label={label ? undefined : sheet.title}
          placeholder={placeholder}
          lines={lines}
          maxLength={longest}
          {...typedIn(fields, 'text')}
          end={end}
          autocomplete="off"
          autofocus
        />
      </>
    ),
  });
}
