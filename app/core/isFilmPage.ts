import { isVideoAddress } from '../platform/Video';
import { serverRootUrl } from './api';

/** Whether a film's address is a page of another site: only that site plays it. */
export const isFilmPage = (address: string): boolean =>
  address !== '' && !address.startsWith(`${serverRootUrl()}/`) && !isVideoAddress(address.replace(/[?#].*/, ''));
