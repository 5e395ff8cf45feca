/*
 * Puts a life area's emoji in front of its words.
 */
import type { LifeArea } from '../../common/growth/lifeAreas';
import { textOf } from '../core/language';

export const lifeAreaLabel = (area: LifeArea): string => `${area.emoji} ${textOf(area.words)}`;
