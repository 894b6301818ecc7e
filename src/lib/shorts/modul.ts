import { kurvenSignatur, quellSignatur } from '../clip/signatur.ts';
import * as abschnitte from './abschnitte.ts';
import * as gruppe from './gruppe.ts';
import * as layouts from './layouts.ts';
import * as zone from './zone.ts';
import * as zonenclips from './zonenclips.ts';

/** The layout of shorts, for scripts outside the editor. */
export const shortsModul = {
  ...layouts,
  ...zone,
  ...abschnitte,
  ...zonenclips,
  ...gruppe,
  kurvenSignatur,
  quellSignatur,
};
