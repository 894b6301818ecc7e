/*
 * Carries messages between the host and one page over a WebSocket. Incoming text is read, handed
 * to the `Gegenstelle` and, for a request, answered under the same `nr`. Short replies go straight
 * back; long ones and bytes are put up in the `Abholung`, and the page only gets their addresses.
 * The line itself is the owner of what it puts up, so its closing discards whatever still waits.
 */
import { randomUUID } from 'node:crypto';
import type { WebSocket } from 'ws';
import { istDatensatz } from '../../../src/lib/datensatz.ts';
import { fehlerworte } from '../../../src/lib/fehlerworte.ts';
import { ABHOLEN_AB, type VonSeite, type ZurSeite } from '../../../src/lib/leitung/nachrichten.ts';
import {
  auspacken,
  type Bytes,
  einpacken,
  hatBytes,
  istBytes,
  Jsontext,
} from '../../../src/lib/leitung/paket.ts';
import type { Abholung } from '../server/abholung.ts';

/** Who answers a page. */
export interface Gegenstelle {
  anfrage(kanal: string, argumente: unknown[]): Promise<unknown>;
  notiz(kanal: string, argumente: unknown[]): void;
}

/** The host's end of one page's line. A reloaded page comes with a new one. */
export class Seitenleitung {
  /** What has come of the bytes for the next message. */
  private paket: { marke: string; bytes: Buffer[] } | null = null;

  constructor(
    private readonly socket: WebSocket,
    private readonly abholung: Abholung,
    private readonly gegenstelle: Gegenstelle,
  ) {
    // In memory of their own, so that a handler may see the bytes as numbers of any kind.
    socket.binaryType = 'arraybuffer';
    // Binary frames count only after a "bytes" message has opened a packet; without one they are
    // dropped.
    socket.on('message', (daten, binaer) => {
      if (binaer) this.paket?.bytes.push(Buffer.from(daten as ArrayBuffer));
      else this.lesen(String(daten));
    });
    // Without a listener, Node throws an "error" event as an exception; the cleanup hangs on
    // "close".
    socket.on('error', () => {});
    socket.on('close', () => abholung.verwerfen(this));
  }

  melden(kanal: string, daten: unknown[]): void {
    const nachricht = { art: 'ereignis', kanal, daten } as const;
    if (daten.some(hatBytes)) this.verpacken(nachricht);
    else this.senden(nachricht);
  }

  trennen(): void {
    this.socket.close();
  }

  /**
   * A "bytes" message opens a packet, binary frames fill it, and the next text is unpacked with
   * them. With mark m and two frames that is `auspacken(text, m, [b1, b2])`; afterwards the packet
   * is empty again.
   */
  private lesen(text: string): void {
    const { paket } = this;
    const nachricht = (paket ? auspacken(text, paket.marke, paket.bytes) : JSON.parse(text)) as VonSeite;
    this.paket = nachricht.art === 'bytes' ? { marke: nachricht.marke, bytes: [] } : null;
    if (nachricht.art !== 'bytes') void this.annehmen(nachricht);
  }

  private async annehmen(nachricht: Exclude<VonSeite, { art: 'bytes' }>): Promise<void> {
    const { kanal, argumente } = nachricht;
    if (nachricht.art === 'notiz') return this.gegenstelle.notiz(kanal, argumente);
    const { nr } = nachricht;
    // Also covers `antworten`, so a value that can't become JSON reaches the page as an error
    // instead of leaving it waiting.
    try {
      this.antworten(nr, await this.gegenstelle.anfrage(kanal, argumente));
    } catch (fehler) {
      this.senden({ art: 'fehler', nr, text: fehlerworte(fehler) });
    }
  }

  private antworten(nr: number, wert: unknown): void {
    // Null means that the value holds bytes, undefined that JSON has no form for it. A buffer from
    // `mitLangemText` is at least `ABHOLEN_AB` long, so it never lands in the template string
    // below.
    const json = mitLangemText(wert) ?? (hatBytes(wert) ? null : JSON.stringify(wert));
    if (json === null) this.verpacken({ art: 'antwort', nr, wert });
    else if (json === undefined) this.senden({ art: 'antwort', nr });
    else if (json.length < ABHOLEN_AB) this.schreiben(`{"art":"antwort","nr":${nr},"wert":${json}}`);
    else if (this.offen) this.senden({ art: 'abholen', nr, adresse: this.abholung.bereitlegen(json, this) });
  }

  private verpacken(nachricht: ZurSeite): void {
    // Checked before anything is put up: after "close" nobody would discard it.
    if (!this.offen) return;
    const { json, marke, bytes } = einpacken(nachricht);
    const adressen = bytes.map((stueck) => this.abholung.bereitlegen(alsFeld(stueck), this));
    this.senden({ art: 'paket', json, marke, adressen });
  }

  private senden(nachricht: ZurSeite): void {
    this.schreiben(JSON.stringify(nachricht));
  }

  private schreiben(json: string): void {
    if (this.offen) this.socket.send(json);
  }

  private get offen(): boolean {
    return this.socket.readyState === this.socket.OPEN;
  }
}

/** The JSON of a reply in which a long text stands as it is; null for any other. */
function mitLangemText(wert: unknown): Buffer | null {
  if (!istDatensatz(wert) || istBytes(wert)) return null;
  for (const [name, feld] of Object.entries(wert)) {
    if (!(feld instanceof Jsontext) || feld.text.length < ABHOLEN_AB) continue;
    const marke = randomUUID();
    // For `{ path: '/a', data, daneben: null }` this leaves `{"path":"/a","data":` and
    // `,"daneben":null}`, and the finished text goes between them without being parsed.
    const [davor = '', danach = ''] = JSON.stringify({ ...wert, [name]: marke }).split(`"${marke}"`);
    return Buffer.concat([Buffer.from(davor), feld.text, Buffer.from(danach)]);
  }
  return null;
}

function alsFeld(bytes: Bytes): Uint8Array {
  // A view may cover only part of its buffer: two 32-bit floats from offset 4 become the 8 bytes
  // from there, uncopied.
  if (ArrayBuffer.isView(bytes)) return new Uint8Array(bytes.buffer, bytes.byteOffset, bytes.byteLength);
  return new Uint8Array(bytes as ArrayBuffer);
}
