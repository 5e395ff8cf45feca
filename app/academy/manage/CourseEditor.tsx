/*
 * Lets the cover picture and the description of one training be changed in a sheet. A picture is
 * sent as soon as it is chosen, while the description waits for its button; both go through
 * `saveModuleMedia` and share one `saving`, so one note and one busy state serve them. Only a
 * saved description closes the sheet.
 */
import { courseFields } from '../../../common/academy/course';
import { longestOf } from '../../../common/fields';
import { choosePicture } from '../../core/choosePicture';
import { Edit, fieldEdit } from '../../core/Edit';
import { keepForm } from '../../core/keepForm';
import type { Saving } from '../../core/loading';
import { navigator } from '../../core/navigator';
import { block, type Page } from '../../core/page';
import { Button } from '../../ui/Button';
import { Field } from '../../ui/Field';
import look from '../../ui/look.module.css';
import { SavingNote } from '../../ui/SavingNote';
import { moduleDisplayTitle, type TrainingModule } from '../journey';
import { academyText as text } from '../journey.texts';
import { saveModuleMedia } from './calls';
import { saveHere, savingOn, sendHere } from './saving';

class CourseEditorState {
  description: string;
  readonly saving: Saving;
  private readonly edit: Edit;
  private readonly putCover: (address: string) => Promise<unknown>;

  constructor(readonly page: Page<{ module: TrainingModule; sheet: Page }>) {
    const { id, description, cover } = page.props.module;
    this.description = description;
    // Begins with `cover`, the address as it is stored; `cover_url` has already been turned into
    // that of a small picture and would not match it.
    this.putCover = fieldEdit('cover_url', cover, (changes) => saveModuleMedia(id, changes));
    this.edit = new Edit(() => ({ description: this.description.trim() }));
    // Asked anew each time, as a function. The picture has no part in it, since it never waits in
    // the sheet.
    this.saving = savingOn(page, () => this.edit.isChanged);
  }

  start() {
    const { id } = this.page.props.module;
    // The id keeps the drafts of two trainings apart: training 7 has `course_7`.
    keepForm(this.page, { name: `course_${id}`, edit: this.edit, state: this, fields: ['description'] });
  }

  async choosePicture() {
    const picture = await choosePicture({ width: 1600, quality: 85 });
    await sendHere(this, text('m_photo_done'), picture, this.putCover);
  }

  async saveDescription() {
    const { module, sheet } = this.page.props;
    const save = () => this.edit.send((changes) => saveModuleMedia(module.id, changes));
    // After a failure the sheet stays open with the typed text, and the module keeps its old
    // description.
    if (!(await saveHere(this, text('m_desc_done'), save))) return;
    module.description = this.description.trim(); // the sheet may open again before the journey has been read
    sheet.close();
  }
}

/**
 * The text goes into the state just as it is typed and is trimmed only for sending; trimming at
 * each key would swallow the space before the next word.
 */
const CourseEditor = block(CourseEditorState, ({ state }) => {
  const { saving, description, page } = state;
  const { module } = page.props;
  return (
    <div class={look.dialog}>
      <h2>{text('m_series')}</h2>
      <p class={look.soft}>
        {module.icon} {moduleDisplayTitle(module)}
      </p>
      <Button kind="outline" disabled={saving.busy} onClick={() => void state.choosePicture()}>
        {text('m_photo_pick')}
      </Button>
      <Field
        label={text('m_desc')}
        lines={3}
        maxLength={longestOf(courseFields.description)}
        value={description}
        onText={(typed) => (state.description = typed)}
      />
      <SavingNote saving={saving} />
      <Button kind="primary" busy={saving.busy} onClick={() => void state.saveDescription()}>
        {text('m_desc_save')}
      </Button>
    </div>
  );
});

/** The picture and the description of a training. */
export const openCourseEditor = (module: TrainingModule): Promise<void> =>
  navigator.open('sheet', text('m_series'), (_, sheet) => <CourseEditor module={module} sheet={sheet} />);
