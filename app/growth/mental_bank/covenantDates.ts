import { gregorianToEthiopianJdn, toEthiopianDate } from '../../core/ethiopianDates';
import { appLanguage } from '../../core/language';
import { mentalBankText } from './mentalBank.texts';

/** A date in the Ethiopian calendar, as it stands on papers in the member's language. */
export const covenantDateText = (date: Date): string =>
  appLanguage.code === 'am'
    ? gregorianToEthiopianJdn(date).text
    : mentalBankText('date', { date: toEthiopianDate(date).text });
