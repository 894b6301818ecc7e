import type { Anleitungsgruppe } from './anleitungen.ts';
import { EXPORT, PROJEKTE } from './texte/ausgabe.ts';
import { ANIMATION, CLIP, TEMPO, TON } from './texte/clip.ts';
import { FARBE } from './texte/farbe.ts';
import { BIBLIOTHEK, ERSTE_SCHRITTE, MEDIEN } from './texte/medien.ts';
import { OBERFLAECHE } from './texte/oberflaeche.ts';
import { BAUSTEINE, SCHNITTPLAN, WERKZEUGE_TEXTE } from './texte/regie.ts';
import { AUTOMATIK, SCHNEIDEN } from './texte/schnitt.ts';
import { SHORTS } from './texte/shorts.ts';
import { HILFE, PROGRAMMTEMPO, UPDATES } from './texte/technik.ts';
import { TITEL } from './texte/titel.ts';

/** Everything that the program can do, in the order of the page. A function that comes brings its explanation along. */
export const ANLEITUNGEN: readonly Anleitungsgruppe[] = [
  ERSTE_SCHRITTE,
  MEDIEN,
  BIBLIOTHEK,
  SCHNEIDEN,
  AUTOMATIK,
  SHORTS,
  ANIMATION,
  UPDATES,
  CLIP,
  BAUSTEINE,
  SCHNITTPLAN,
  WERKZEUGE_TEXTE,
  PROGRAMMTEMPO,
  TEMPO,
  TON,
  FARBE,
  TITEL,
  EXPORT,
  PROJEKTE,
  OBERFLAECHE,
  HILFE,
];
