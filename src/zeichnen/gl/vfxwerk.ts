import type { Pixelmass } from '../../lib/bild/zelle.ts';
import { alsAnteil, umschliessend } from '../../lib/bild/zuschnitt.ts';
import { VFX } from '../../lib/effekte/vfx.ts';
import { type VfxSchritt, vfxBlickfeld, vfxDef, vfxStandard } from '../../lib/effekte/vfxkette.ts';
import { VFX_KOPF } from '../../lib/effekte/vfxkopf.ts';
import type { Rechteck } from '../../lib/projekt/typen.ts';
import { arbeitsflaeche } from '../flaeche.ts';
import { type Bildrechner, bildrechner } from './bildrechner.ts';

/** Pixels of a picture. */
export interface Bildteile {
  /** What is there of it: all that the effects look at. */
  da: Rechteck;
  /** What is wanted. */
  gesucht: Rechteck;
}

/** Runs chains of effects on the graphics card. */
export interface VfxRechner {
  /**
   * A picture after a chain of effects at a clip time, computed at a size; null when there is nothing to do or the card
   * fails. Lengths in pixels count in a picture of size `mass`. With `teile` it gets and gives only some of the pixels.
   * The next run draws on the same surface.
   */
  rechne(
    quelle: TexImageSource,
    liste: readonly VfxSchritt[],
    breite: number,
    hoehe: number,
    zeit: number,
    mass?: Pixelmass,
    teile?: Bildteile,
  ): OffscreenCanvas | null;
  /** The passes that the driver refuses, as "effect#pass", with what it says about them. */
  alleUebersetzen(): { id: string; fehler: string }[];
}

/** Whether effects can be computed here, and how fast. */
export interface VfxStand {
  da: boolean;
  /** Milliseconds for a frame of the test; 0 when it wasn't measured. */
  ms: number;
  /** Why there are none. */
  grund: string | null;
  /** There was a graphics card, but its driver gave up too often: the browser only asks it again after a new start. */
  verloren: boolean;
  /** By this factor the monitor computes effects smaller. */
  teiler: number;
}

/** Most sliders of an effect; one that has fewer gets the number of the pass in the last place. */
const PLAETZE = 6;

/** From this reach on, in pixels, nobody sees that a blur was computed at half the size. */
const HALB_AB = 8;
const KOPIE = `${VFX_KOPF}void main() { ausgabe = texture(quelle, ort); }`;

/** One run of a program for an effect. */
interface Durchgang {
  programm: string;
  /** It is the first one of its effect. */
  erster: boolean;
  reglerwerte: Record<string, number>;
  /** By how much smaller it is computed. */
  teiler: 1 | 2;
  /** The effects whose passes are still to come, its own one among them unless it ends here. */
  offen: readonly VfxSchritt[];
}

function vfxRechnerFuer(rechner: Bildrechner): VfxRechner {
  const alleDurchgaenge = (liste: readonly VfxSchritt[], breite: number, hoehe: number) =>
    liste.flatMap(({ art, werte }, stelle): Durchgang[] => {
      const { regler = [], paesse = [], verwischt, umkreis } = vfxDef(art) ?? {};
      const alle = { ...vfxStandard(art), ...werte };
      const p = Array.from({ length: PLAETZE }, (_, k) => alle[regler[k]?.key ?? ''] ?? 0);
      const halb = verwischt && umkreis!(alle, breite / hoehe) * hoehe >= HALB_AB;
      const durchgaenge = paesse.map((pass, nr) => {
        const plaetze = regler.length < PLAETZE ? p.with(-1, Math.min(1, nr)) : p;
        return {
          programm: VFX_KOPF + pass,
          erster: nr === 0,
          reglerwerte: Object.fromEntries(plaetze.map((wert, k) => [`p${k}`, wert])),
          teiler: halb ? (2 as const) : (1 as const),
          offen: liste.slice(nr < paesse.length - 1 ? stelle : stelle + 1),
        };
      });
      const gross = {
        programm: KOPIE,
        erster: false,
        reglerwerte: {},
        teiler: 1,
        offen: liste.slice(stelle + 1),
      } as const;
      return halb ? [...durchgaenge, gross] : durchgaenge;
    });

  return {
    rechne(bild, liste, breite, hoehe, zeit, mass = { b: breite, h: hoehe }, teile) {
      const schritte = alleDurchgaenge(liste, breite, hoehe);
      if (schritte.length === 0) return null;
      const anteil = teile && alsAnteil(teile.gesucht, { b: breite, h: hoehe });
      const fest = { aufl: [mass.b, mass.h], zeit };
      let quelle = rechner.textur('vfx', bild, { b: breite, h: hoehe }, teile?.da);
      let original = quelle;
      // Three textures of a size take turns: a pass reads one and the picture before its effect, and writes the third.
      const ziele = new Map<WebGLTexture, string>();
      for (const [i, { programm, erster, reglerwerte, teiler, offen }] of schritte.entries()) {
        if (erster) original = quelle;
        const werte = { quelle, original, ...fest, ...reglerwerte };
        if (i === schritte.length - 1) return rechner.rechne(programm, breite, hoehe, werte, teile?.gesucht);
        const besetzt = [ziele.get(quelle), ziele.get(original)];
        const ziel = ['a', 'b', 'c']
          .map((name) => `vfx ${name} ${teiler}`)
          .find((name) => !besetzt.includes(name))!;
        const [b, h] = [Math.ceil(breite / teiler), Math.ceil(hoehe / teiler)];
        const gebraucht = anteil && vfxBlickfeld(offen, anteil, breite / hoehe);
        const teil = gebraucht && umschliessend([gebraucht], { b, h });
        const ergebnis = rechner.schritt(ziel, programm, b, h, werte, teil);
        if (!ergebnis) return null;
        ziele.set(ergebnis, ziel);
        quelle = ergebnis;
      }
      return null;
    },

    alleUebersetzen() {
      const namen = new Map(
        VFX.flatMap(({ id, paesse }) => paesse.map((pass, nr) => [VFX_KOPF + pass, `${id}#${nr}`] as const)),
      );
      const abgelehnt = rechner.uebersetzen([...namen.keys()]);
      return Array.from(abgelehnt, ([programm, fehler]) => ({ id: namen.get(programm)!, fehler }));
    },
  };
}

const flaeche = arbeitsflaeche();
const ergebnisflaeche = arbeitsflaeche();

/** One red pixel in the corner must have melted into the one block that covers the whole picture. */
function vfxSelbstpruefung(werk: VfxRechner): boolean {
  const stift = flaeche(4, 4);
  stift.fillRect(0, 0, 4, 4);
  stift.fillStyle = '#f00';
  stift.fillRect(0, 0, 1, 1);
  const bild = werk.rechne(stift.canvas, [{ art: 'pixeln', werte: { groesse: 1 } }], 4, 4, 0);
  if (!bild) return false;
  const ergebnis = ergebnisflaeche(4, 4);
  ergebnis.drawImage(bild, 0, 0);
  const { data } = ergebnis.getImageData(0, 0, 4, 4);
  const [erster, letzter] = [data.slice(0, 3), data.slice(-4, -1)];
  const gleich = erster.every((wert, i) => Math.abs(wert - letzter[i]!) <= 2);
  return gleich && erster[0]! < 200;
}

const PROBEKETTE: readonly VfxSchritt[] = [
  { art: 'weich', werte: { staerke: 0.3 } },
  { art: 'vignette', werte: { staerke: 0.5, weite: 0.8, kante: 0.4 } },
  { art: 'stoerung', werte: { staerke: 0.2, groesse: 1.4, bewegt: 1 } },
];
const PROBELAEUFE = 2;
/** A card that takes longer for the first frame is slow for sure, though that frame takes longer than the others. */
const LANGSAM_MS = 250;

/** Milliseconds that the card takes for a frame with three effects. */
function vfxZeitMessen(werk: VfxRechner): number {
  const stift = flaeche(960, 540);
  stift.fillStyle = '#345';
  stift.fillRect(0, 0, 960, 540);
  stift.fillStyle = '#fff';
  stift.fillRect(100, 80, 300, 200);
  const lauf = () => {
    const bild = werk.rechne(stift.canvas, PROBEKETTE, 960, 540, 0);
    const ergebnis = ergebnisflaeche(960, 540);
    if (bild) ergebnis.drawImage(bild, 0, 0);
    // The card works on its own; only what is read is finished.
    ergebnis.getImageData(0, 0, 1, 1);
  };
  const anlauf = performance.now();
  lauf();
  const start = performance.now();
  if (start - anlauf > LANGSAM_MS) return start - anlauf;
  for (let i = 0; i < PROBELAEUFE; i++) lauf();
  return (performance.now() - start) / PROBELAEUFE;
}

interface Zustand {
  rechner: Bildrechner | null;
  werk: VfxRechner | null;
  grund: string | null;
  verloren: boolean;
  ms: number;
}

let zustand: Zustand | null = null;

function bauen(rechner: Bildrechner | null, verloren: boolean): Zustand {
  const ohne = (grund: string) => ({ rechner, werk: null, grund, verloren, ms: 0 });
  if (localStorage.getItem('velmo.vfx') === 'aus') return ohne('in den Einstellungen abgeschaltet');
  if (!rechner) return ohne(verloren ? 'ihr Treiber ist ausgestiegen' : 'WebGL2 steht nicht zur Verfügung');
  const werk = vfxRechnerFuer(rechner);
  const abgelehnt = werk.alleUebersetzen();
  if (abgelehnt.length > 0)
    return ohne(`Effekte lassen sich nicht übersetzen: ${abgelehnt.map(({ id }) => id).join(', ')}`);
  if (!vfxSelbstpruefung(werk)) return ohne('die Selbstprüfung ging daneben');
  return { rechner, werk, grund: null, verloren, ms: vfxZeitMessen(werk) };
}

function aktuell(): Zustand {
  // After the system took the graphics card away there is a new computer, which may know less than the old one.
  const rechner = bildrechner();
  if (zustand?.rechner !== rechner) zustand = bauen(rechner, !rechner && Boolean(zustand?.rechner));
  return zustand;
}

/** What computes effects in this window; null where that is impossible. The first call takes a moment. */
export const vfxWerk = (): VfxRechner | null => aktuell().werk;

/** By this factor the monitor computes effects smaller, so that a slow graphics card keeps up. */
export function vorschauTeiler(): 1 | 2 | 4 {
  const { ms } = aktuell();
  if (ms > 60) return 4;
  return ms > 16 ? 2 : 1;
}

/** Whether effects can be computed in this window, how fast, and why not. */
export function vfxStand(): VfxStand {
  const { werk, ms, grund, verloren } = aktuell();
  return { da: werk !== null, ms, grund, verloren, teiler: vorschauTeiler() };
}

/** The next use looks anew at what the graphics card can do. */
export function vfxZuruecksetzen(): void {
  zustand = null;
}
