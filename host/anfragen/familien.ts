import type { Antworten } from '../bruecke.ts';
import type { Programm } from '../programm.ts';
import { afterEffectsAnfragen } from './aftereffects.ts';
import { aktenAnfragen } from './akte.ts';
import { berichtAnfragen } from './berichte.ts';
import { bibliothekAnfragen } from './bibliothek.ts';
import { dateiAnfragen } from './dateien.ts';
import { einstellungsAnfragen } from './einstellungen.ts';
import { exportAnfragen } from './export.ts';
import { kiAnfragen } from './ki.ts';
import { linkAnfragen } from './link.ts';
import { medienAnfragen } from './medien.ts';
import { modellAnfragen } from './modelle.ts';
import { netzupdateAnfragen } from './netzupdates.ts';
import { programmAnfragen } from './programm.ts';
import { projektAnfragen } from './projekte.ts';
import { rechnerAnfragen } from './rechner.ts';
import { schriftAnfragen } from './schriften.ts';
import { updateAnfragen } from './updates.ts';

/** Every family of requests; a new subsystem adds its own here. */
export const FAMILIEN: readonly ((programm: Programm) => Partial<Antworten>)[] = [
  projektAnfragen,
  einstellungsAnfragen,
  dateiAnfragen,
  medienAnfragen,
  aktenAnfragen,
  exportAnfragen,
  afterEffectsAnfragen,
  schriftAnfragen,
  bibliothekAnfragen,
  linkAnfragen,
  netzupdateAnfragen,
  rechnerAnfragen,
  modellAnfragen,
  kiAnfragen,
  programmAnfragen,
  berichtAnfragen,
  updateAnfragen,
];
