/*
 * Builds the form sheet in which an info center entry is written or changed. The inputs write
 * straight into the fields of the form they are given, and the caller's `save` reads them from
 * there, so nothing is passed back through the sheet.
 */
import { type InfoFields, infoTexts } from '../../common/library/infoCenter';
import type { Form } from '../core/Form';
import { Field } from '../ui/Field';
import { chosenIn } from '../ui/fieldsIn';
import { openForm } from '../ui/openForm';
import { Segments } from '../ui/Segments';
import { infoCenterText as text } from './InfoCenterScreen.texts';

/** What is known of an entry; its sheet stays open until the server has taken it. */
export function showInfoEditor(title: string, form: Form<InfoFields>, save: () => Promise<unknown>): Promise<unknown> {
  const { fields } = form;
  // Makes one text input bound to `fields[name]`, with the length limit from the shared table
  // `infoTexts`. `more` is spread last, so it can add to the settings above or replace them.
  const field = (name: keyof typeof infoTexts, label: string, more: object = {}) => (
    <Field
      label={label}
      autocomplete="off"
      maxLength={infoTexts[name].longest}
      value={fields[name]}
      onText={(typed) => (fields[name] = typed)}
      {...more}
    />
  );
  return openForm({
    title,
    // A function rather than finished markup, so the inputs take the fields' present values
    // whenever the sheet is drawn.
    content: () => (
      <>
        <Segments
          label={text('kind')}
          options={[
            ['branch', text('branch')],
            ['support', text('support')],
            ['link', text('link')],
          ]}
          {...chosenIn(fields, 'kind')}
        />
        {field('title', text('f_title'))}
        {field('subtitle', text('f_sub'), { lines: 2 })}
        {field('phone', text('f_phone'), { inputMode: 'tel' })}
        {field('email', text('f_email'), { inputMode: 'email' })}
        {field('hours', text('f_hours'))}
        {field('url', text('f_url'), { inputMode: 'url' })}
        {field('map_url', text('f_map'), { inputMode: 'url' })}
      </>
    ),
    label: text('save'),
    form,
    save,
  });
}
