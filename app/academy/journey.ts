import { apiGet } from '../core/api';
import { isObject, toBoolLoose, toIntOrZero, toText } from '../core/json';
import { appLanguage } from '../core/language';

/** The lesson that a member should take next, as the server chooses it. */
export interface NextLessonRef {
  lesson_id: number;
  module_id: number;
  module_title: string;
  module_icon: string;
  title: string;
}

export interface TrainingJourney {
  next: NextLessonRef | undefined;
  is_manager: boolean;
}

export async function fetchJourney(): Promise<TrainingJourney> {
  const { next, is_manager } = await apiGet('/v1/academy/list.php', { lang: appLanguage.code });
  return {
    next: isObject(next)
      ? {
          lesson_id: toIntOrZero(next.lesson_id),
          module_id: toIntOrZero(next.module_id),
          module_title: toText(next.module_title),
          module_icon: toText(next.module_icon) || '🎓',
          title: toText(next.title),
        }
      : undefined,
    is_manager: toBoolLoose(is_manager),
  };
}
