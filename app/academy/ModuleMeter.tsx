import look from '../ui/look.module.css';
import { parseHexColor } from '../ui/parseHexColor';
import type { TrainingModule } from './journey';

/** How much of a training is done, in its own colour, and in green when it is finished. */
export const ModuleMeter = ({ module }: { module: TrainingModule }) => {
  const { completed_count, lessons_count, is_complete, color } = module;
  const part = lessons_count ? completed_count / lessons_count : 0;
  const colour = is_complete ? 'var(--green)' : parseHexColor(color);
  return <span class={look.meter} style={{ '--v': `${part * 100}%`, '--c': colour }} />;
};
