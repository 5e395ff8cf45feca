import { ApiException, Unreached } from '../core/api';

const couldNotLoad = 'ዳታ መጫን አልተቻለም';

/** The few words in which the home's cards tell why they could not load: the same in every language. */
export function homeErrorText(error: unknown, otherwise = couldNotLoad): string {
  if (!(error instanceof ApiException)) return otherwise;
  const { statusCode = 0 } = error;
  if (statusCode === 401 || statusCode === 403) return 'እንደገና ይግቡ';
  if (error instanceof Unreached) return 'የኢንተርኔት ግንኙነት ተቋርጧል';
  if ([500, 502, 503].includes(statusCode) || error.message.toLowerCase().includes('server error')) return 'የሰርቨር ስህተት';
  return couldNotLoad;
}
