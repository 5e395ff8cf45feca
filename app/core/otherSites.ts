import { isVideoAddress } from '../platform/Video';
import { serverRootUrl } from './api';

/** Whether an address leads to another site than our own server. */
export const isElsewhere = (address: string): boolean => address !== '' && !address.startsWith(`${serverRootUrl()}/`);

/** Whether a film's address is a page of another site: only that site plays it. */
export const isFilmPage = (address: string): boolean =>
  isElsewhere(address) && !isVideoAddress(address.replace(/[?#].*/, ''));
