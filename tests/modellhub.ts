import { createHash } from 'node:crypto';
import type { IncomingMessage, ServerResponse } from 'node:http';
import { lokalerServer } from './netzserver.ts';

/** Answers a request for a file of a model in its own way. */
export type Hubantwort = (antwort: ServerResponse, anfrage: IncomingMessage) => void;

/** A model hub on this machine that has every file of every model; `anders` names those that it answers in another way. */
export async function modellhub(anders: Record<string, Hubantwort> = {}) {
  const gefragt: string[] = [];
  const { adresse, schliessen } = await lokalerServer((anfrage, antwort) => {
    const [modell = '', datei = ''] = anfrage.url!.slice(1).split('/resolve/main/');
    gefragt.push(datei);
    const tun = anders[datei] ?? ((wie) => wie.end(hubinhalt(modell, datei)));
    tun(antwort, anfrage);
  });
  return {
    basis: adresse,
    /** Files that were asked for, in order. */
    gefragt,
    anders,
    schliessen,
  };
}

export const hubinhalt = (modell: string, datei: string) => `${modell}/${datei}`;

export const sha256 = (inhalt: string) => createHash('sha256').update(inhalt).digest('hex');
