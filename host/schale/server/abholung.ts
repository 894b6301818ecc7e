import { randomUUID } from 'node:crypto';
import type { ServerResponse } from 'node:http';
import { ablehnen } from './senden.ts';

/** Begins the address of every reply that waits. */
export const ABHOL_ROUTE = '/abholen/';

/** Big replies that wait for the one page that knows their address. Each can be picked up once. */
export class Abholung {
  private readonly wartend = new Map<string, { inhalt: Uint8Array | string; fuer: object }>();

  /** Puts a reply up for the owner of a line and gives its address. */
  bereitlegen(inhalt: Uint8Array | string, fuer: object): string {
    const adresse = `${ABHOL_ROUTE}${randomUUID()}`;
    this.wartend.set(adresse, { inhalt, fuer });
    return adresse;
  }

  /** The owner has gone and picks nothing up any more. */
  verwerfen(fuer: object): void {
    for (const [adresse, eintrag] of this.wartend) if (eintrag.fuer === fuer) this.wartend.delete(adresse);
  }

  ausgeben(adresse: string, antwort: ServerResponse): void {
    const inhalt = this.wartend.get(adresse)?.inhalt;
    this.wartend.delete(adresse);
    if (inhalt === undefined) {
      ablehnen(antwort, 404);
      return;
    }
    antwort.setHeader(
      'Content-Type',
      typeof inhalt === 'string' ? 'application/json' : 'application/octet-stream',
    );
    antwort.setHeader('Content-Length', Buffer.byteLength(inhalt));
    antwort.end(inhalt);
  }
}
