import { openLink } from '../platform/links';

/** The site of the outside training platform, where trainees take the package that they bought. */
const zentrovaSiteUrl: string = import.meta.env.VITE_ZENTROVA_URL || 'https://zentrova.example.org';

/** False when the phone did not open it. */
export const openZentrova = (): boolean => openLink(zentrovaSiteUrl);
