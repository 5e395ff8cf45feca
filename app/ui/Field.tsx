import type { ComponentChildren, InputHTMLAttributes, TargetedEvent } from 'preact';
import { useId } from 'preact/hooks';
import css from './Field.module.css';

interface Props extends Omit<InputHTMLAttributes<HTMLInputElement>, 'value' | 'onInput' | 'icon' | 'label'> {
  label: ComponentChildren;
  value: string;
  /** The field itself comes too, for texts that are cleaned while they are typed. */
  onText: (text: string, field: HTMLInputElement | HTMLTextAreaElement) => void;
  /** What is wrong with the text; the field turns red. */
  error?: string | undefined;
  /** What the text must be, for as long as nothing is wrong with it. */
  hint?: string | undefined;
  icon?: ComponentChildren;
  /** A button at the field's end. */
  end?: ComponentChildren;
  /** More than one line makes it a text area that grows. */
  lines?: number;
}

/** Ties what is wrong with a field to it. */
export const errorBy = (id: string, error: string | undefined) =>
  error ? { 'aria-invalid': true, 'aria-describedby': `${id}-error` } : {};

export function Field({ label, value, onText, error, hint, icon, end, lines = 1, class: more, ...rest }: Props) {
  const id = useId();
  const shared = {
    ...rest,
    id,
    value,
    ...(hint && { 'aria-describedby': `${id}-hint` }),
    ...errorBy(id, error),
    onInput: (event: TargetedEvent<HTMLInputElement | HTMLTextAreaElement>) =>
      onText(event.currentTarget.value, event.currentTarget),
  };
  return (
    <div class={`${css.field} ${more ?? ''}`}>
      <label for={id}>{label}</label>
      <div class={error ? css.boxWrong : css.box}>
        {icon}
        {lines > 1 ? (
          <textarea {...(shared as object)} style={{ minHeight: `calc(${lines} * 1.45em + 24px)` }} />
        ) : (
          <input {...(shared as object)} />
        )}
        {end}
      </div>
      {error && <em id={`${id}-error`}>{error}</em>}
      {hint && !error && <small id={`${id}-hint`}>{hint}</small>}
    </div>
  );
}
