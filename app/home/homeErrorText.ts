import { ApiException } from '../core/api';

const couldNotLoad = 'ዳታ መጫን አልተቻለም';

/** The few words in which the home's cards tell why they could not load: the same in every language. */
export function homeErrorText(error: unknown, otherwise = couldNotLoad): string {
  if (!(error instanceof ApiException)) return otherwise;
  const { statusCode = 0 } = error;
  const message = error.message.toLowerCase();
  if (statusCode === 401 || statusCode === 403) return 'እንደገና ይግቡ';
  if (/timeout|connection|socket|network|internet/.test(message)) return 'የኢንተርኔት ግንኙነት ተቋርጧል';
  if ([500, 502, 503].includes(statusCode) || message.includes('server error')) return 'የሰርቨር ስህተት';
  return couldNotLoad;
}
