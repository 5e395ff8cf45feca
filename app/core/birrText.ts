import * as money from '../../common/money';
import { appLanguage } from './language';

/** "81,000 ETB" */
export const birrText = (amount: number): string => money.birrText(amount, appLanguage.code);
