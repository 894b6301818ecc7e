import type { WebSocket } from 'ws';
import { fehlerworte } from '../../../src/lib/fehlerworte.ts';
import {
  ABHOLEN_AB,
  type Ankuendigung,
  type VonSeite,
  type ZurSeite,
} from '../../../src/lib/leitung/nachrichten.ts';
import { auspacken } from '../../../src/lib/leitung/paket.ts';
import type { Abholung } from '../server/abholung.ts';
import type { Einwurf } from '../server/einwurf.ts';

/** Who answers a page. */
export interface Gegenstelle {
  anfrage(kanal: string, argumente: unknown[]): Promise<unknown>;
  notiz(kanal: string, argumente: unknown[]): void;
}

/** The host's end of one page's line. A reloaded page comes with a new one. */
export class Leitung {
  constructor(
    private readonly socket: WebSocket,
    private readonly abholung: Abholung,
    private readonly einwurf: Einwurf,
    private readonly gegenstelle: Gegenstelle,
  ) {
    socket.on('message', (daten) => {
      const nachricht = JSON.parse(String(daten)) as VonSeite | Ankuendigung;
      if (nachricht.art === 'paket') this.einwerfenLassen(nachricht);
      else void this.annehmen(nachricht);
    });
    socket.on('error', () => {});
    socket.on('close', () => {
      abholung.verwerfen(this);
      einwurf.verwerfen(this);
    });
  }

  melden(kanal: string, daten: unknown[]): void {
    this.senden({ art: 'ereignis', kanal, daten });
  }

  trennen(): void {
    this.socket.close();
  }

  private einwerfenLassen({ nr, marke, laengen }: Ankuendigung): void {
    try {
      const adresse = this.einwurf.oeffnen(laengen, this, ([text, ...bytes]) => {
        void this.annehmen(auspacken({ json: String(text), marke, bytes }) as VonSeite);
      });
      this.senden({ art: 'einwerfen', nr, adresse });
    } catch (fehler) {
      this.senden({ art: 'fehler', nr, text: fehlerworte(fehler) });
    }
  }

  private async annehmen(nachricht: VonSeite): Promise<void> {
    const { kanal, argumente } = nachricht;
    if (nachricht.art === 'notiz') return this.gegenstelle.notiz(kanal, argumente);
    const { nr } = nachricht;
    try {
      this.antworten(nr, await this.gegenstelle.anfrage(kanal, argumente));
    } catch (fehler) {
      this.senden({ art: 'fehler', nr, text: fehlerworte(fehler) });
    }
  }

  private antworten(nr: number, wert: unknown): void {
    const bytes = alsBytes(wert);
    const json = bytes ? undefined : JSON.stringify(wert);
    if (bytes) this.bereitlegen(nr, bytes, 'bytes');
    else if (json === undefined) this.senden({ art: 'antwort', nr });
    else if (json.length < ABHOLEN_AB) this.schreiben(`{"art":"antwort","nr":${nr},"wert":${json}}`);
    else this.bereitlegen(nr, json, 'json');
  }

  private bereitlegen(nr: number, inhalt: Uint8Array | string, form: 'bytes' | 'json'): void {
    if (this.socket.readyState !== this.socket.OPEN) return;
    this.senden({ art: 'abholen', nr, adresse: this.abholung.bereitlegen(inhalt, this), form });
  }

  private senden(nachricht: ZurSeite): void {
    this.schreiben(JSON.stringify(nachricht));
  }

  private schreiben(json: string): void {
    if (this.socket.readyState === this.socket.OPEN) this.socket.send(json);
  }
}

function alsBytes(wert: unknown): Uint8Array | null {
  if (wert instanceof ArrayBuffer) return new Uint8Array(wert);
  return ArrayBuffer.isView(wert) ? new Uint8Array(wert.buffer, wert.byteOffset, wert.byteLength) : null;
}
