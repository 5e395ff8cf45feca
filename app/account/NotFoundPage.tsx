/*
 * Shows one line saying that the page does not exist, in the language `textOf` picks, under an
 * empty title.
 */
import { textOf } from '../core/language';
import { observer } from '../core/observer';
import { PageFrame } from '../ui/PageFrame';

const notFound = {
  am: '404 — ይህ ገጽ የለም',
  en: '404 - Page Not Found',
  om: '404 — Fuulli kun hin jiru',
  ti: '404 — እዚ ገጽ የለን',
};

export default observer(() => (
  <PageFrame title="">
    <p style={{ margin: 'auto', color: '#fff' }}>{textOf(notFound)}</p>
  </PageFrame>
));
