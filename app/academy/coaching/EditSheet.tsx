import type { ComponentChildren } from 'preact';
import { observer } from '../../core/observer';
import { saveOrShow } from '../../core/showMissing';
import { Button } from '../../ui/Button';
import { PageFrame } from '../../ui/PageFrame';
import { SavingNote } from '../../ui/SavingNote';
import { coachingText } from './coaching.texts';
import type { SectionEditing } from './SectionEditing';

interface Props {
  title: string;
  editing: SectionEditing;
  /** Where something is checked first. */
  save?: () => unknown;
  /** The fields. */
  children: ComponentChildren;
}

/** The frame of a page that edits one section of the hub; its owner keeps the fields. */
export const EditSheet = observer(({ title, editing, save = editing.postHubAction, children }: Props) => {
  const { busy } = editing.saving;
  return (
    <PageFrame
      title={title}
      foot={
        <>
          <SavingNote saving={editing.saving} />
          <Button kind="primary" busy={busy} onClick={() => void saveOrShow(save)}>
            {!busy && coachingText('save')}
          </Button>
        </>
      }
    >
      {children}
    </PageFrame>
  );
});
