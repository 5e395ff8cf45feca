import { ApiException, Unreached } from '../core/api';
import { homeText } from './home.texts';

/** The few words in which the home's cards tell why they could not load. */
export function homeErrorText(error: unknown): string {
  if (!(error instanceof ApiException)) return homeText('couldNotLoad');
  const { statusCode = 0 } = error;
  if (statusCode === 401 || statusCode === 403) return homeText('signInAgain');
  if (error instanceof Unreached) return homeText('noInternet');
  if ([500, 502, 503].includes(statusCode) || error.message.toLowerCase().includes('server error'))
    return homeText('serverError');
  return homeText('couldNotLoad');
}
