/*
 * Hands buildLegPdf to buildHere once, as the module loads; nothing is exported.
 */
import { buildHere } from '../../core/pdf/document';
import { buildLegPdf } from './legPdf';

buildHere(buildLegPdf);
