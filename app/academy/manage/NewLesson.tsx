import { useState } from 'preact/hooks';
import { lessonFields } from '../../../common/academy/course';
import { longestOf } from '../../../common/fields';
import { Edit } from '../../core/Edit';
import { navigator } from '../../core/navigator';
import { observer } from '../../core/observer';
import { Field } from '../../ui/Field';
import look from '../../ui/look.module.css';
import { SaveRow } from '../../ui/SaveRow';
import type { TrainingLesson } from '../journey';
import { academyText as text } from '../journey.texts';
import { saveNewLesson } from './calls';

type NewLesson = Pick<TrainingLesson, 'id' | 'title' | 'descriptions'>;

const NewLessonForm = observer(({ moduleId, close }: { moduleId: number; close: (lesson: NewLesson) => void }) => {
  const [title, setTitle] = useState('');
  const [edit] = useState(() => new Edit());
  const [lesson] = useState<NewLesson>({ id: 0, title: '', descriptions: {} });
  return (
    <div class={look.dialog}>
      <h2>{text('v_new')}</h2>
      <Field
        label={text('v_new_title')}
        value={title}
        onText={setTitle}
        maxLength={longestOf(lessonFields.title)}
        autocomplete="off"
      />
      <SaveRow
        label={text('v_save')}
        disabled={!title.trim()}
        draft={{ title }}
        save={async () => {
          lesson.title = title.trim();
          lesson.id = await edit.add((fields) => saveNewLesson(moduleId, fields), { title: lesson.title });
        }}
        close={() => close(lesson)}
      />
    </div>
  );
});

/** Asks for a title and makes the lesson; it still has to be filled. */
export const openNewLesson = (moduleId: number): Promise<NewLesson | undefined> =>
  navigator.dialog<NewLesson>(text('v_new'), (close) => <NewLessonForm moduleId={moduleId} close={close} />);
