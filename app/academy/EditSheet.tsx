import type { ComponentChildren } from 'preact';
import { Button } from '../core/Button';
import { PageFrame } from '../core/PageFrame';
import { coachingText } from './coaching.texts';

interface Props {
  title: string;
  busy: boolean;
  save: () => unknown;
  /** The fields. */
  children: ComponentChildren;
}

/** The frame of a page on which something is edited; its owner keeps the fields and does the saving. */
export const EditSheet = ({ title, busy, save, children }: Props) => (
  <PageFrame
    title={title}
    foot={
      <Button kind="primary" busy={busy} onClick={() => void save()}>
        {!busy && coachingText('save')}
      </Button>
    }
  >
    {children}
  </PageFrame>
);
