import { buildHere } from '../core/pdf/document';
import { buildProspectsPdf } from './prospectsPdf';

buildHere(buildProspectsPdf);
