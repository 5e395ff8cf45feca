import type { ComponentProps } from 'preact';
import { useState } from 'preact/hooks';
import { askForSum, readSum } from '../../common/sums';
import { textOf } from '../core/language';
import { Field } from './Field';

interface Props extends ComponentProps<typeof Field> {
  /** Where the sum is not one in birr. */
  read?: (typed: string) => number | undefined;
}

/** A sum, typed as people write it. One that can't be read is marked as soon as the member has left the field. */
export function SumField({ read = readSum, error, ...rest }: Props) {
  const [isTyping, setTyping] = useState(false);
  const isWrong = !isTyping && read(rest.value) === undefined;
  return (
    <Field
      inputMode="decimal"
      autocomplete="off"
      maxLength={40}
      {...rest}
      error={error ?? (isWrong ? textOf(askForSum(rest.value)) : undefined)}
      onFocus={() => setTyping(true)}
      onBlur={() => setTyping(false)}
    />
  );
}
