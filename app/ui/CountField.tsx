import type { ComponentProps } from 'preact';
import { Field } from './Field';

/** A whole number: of what is typed, only its digits are taken. */
export const CountField = ({ onText, ...rest }: ComponentProps<typeof Field>) => (
  <Field
    inputMode="numeric"
    autocomplete="off"
    {...rest}
    onText={(typed, field) => {
      field.value = typed.replace(/\D/g, '');
      onText(field.value, field);
    }}
  />
);
