import type { Arbeit } from '../../src/lib/arbeit.ts';
import { begrenzt } from '../../src/lib/begrenzt.ts';
import type { ExportErgebnis, ExportFortschritt, ExportNutzlast } from '../../src/lib/export/nutzlast.ts';
import { type Exportplaneintrag, stehtAus } from '../../src/lib/export/plan.ts';
import { nameAusPfad } from '../../src/lib/medien/pfad.ts';
import { fehlertext } from '../ablage/fehlertext.ts';
import { Auftrag } from '../auftraege/auftrag.ts';
import { beilagenEntfernen } from './beilagen.ts';
import { filmMitRueckfall } from './rueckfall.ts';
import { vorgaenger } from './ziel.ts';

/** An export of the list with the job that does it. */
interface Eintrag extends Omit<Exportplaneintrag, 'stand'> {
  /** What was drawn for it. */
  ordner: string;
  auftrag: Auftrag<ExportErgebnis, ExportFortschritt>;
}

let nummer = 0;
let eintraege: Eintrag[] = [];
const hoerer = new Set<(liste: Exportplaneintrag[]) => void>();

/** All exports since the start of the program that nobody has cleared away, in the order in which they came. */
export const exportliste = (): Exportplaneintrag[] =>
  eintraege.map(({ auftrag, ordner: _, ...eintrag }) => ({ ...eintrag, stand: auftrag.stand }));

function melden(): void {
  const stand = exportliste();
  for (const einer of hoerer) {
    try {
      einer(stand);
    } catch {
      // Whoever can't listen must not end an export.
    }
  }
}

/** Tells a listener the list now and after every change; gives the way to stop that. */
export function abonnieren(einer: (liste: Exportplaneintrag[]) => void): () => void {
  hoerer.add(einer);
  einer(exportliste());
  return () => {
    hoerer.delete(einer);
  };
}

function anlegen(
  nutzlast: ExportNutzlast,
  name: string,
  direkt: boolean,
  hinweis: (grund: string) => string,
): Eintrag {
  const { output, ordner } = nutzlast;
  const vorher = vorgaenger(nutzlast);
  return eintragen({ name, pfad: output.path, direkt, ordner }, (arbeit) =>
    filmMitRueckfall(nutzlast, arbeit, vorher, hinweis),
  );
}

function eintragen(
  { name, pfad, direkt, ordner }: Pick<Eintrag, 'name' | 'pfad' | 'direkt' | 'ordner'>,
  tun: (arbeit: Arbeit<ExportFortschritt>) => Promise<ExportErgebnis>,
): Eintrag {
  const auftrag = new Auftrag(tun);
  const zeit = Date.now();
  nummer += 1;
  const eintrag: Eintrag = {
    id: `a${nummer}_${zeit.toString(36)}`,
    name: name || nameAusPfad(pfad) || 'Export',
    pfad,
    prozent: 0,
    fehler: '',
    hinweis: '',
    zeit,
    direkt,
    ordner,
    auftrag,
  };
  void auftrag
    .ergebnis({
      melden: ({ percent }) => {
        const prozent = begrenzt(Math.round(percent), 0, 100);
        if (prozent === eintrag.prozent) return;
        eintrag.prozent = prozent;
        melden();
      },
    })
    .then(
      ({ path, hinweis = '' }) => Object.assign(eintrag, { pfad: path, prozent: 100, hinweis }),
      (fehler) => {
        if (auftrag.stand === 'fehler') eintrag.fehler = fehlertext(fehler);
      },
    )
    .finally(() => {
      melden();
      void beilagenEntfernen(ordner).catch(() => {});
    });
  eintraege.push(eintrag);
  melden();
  return eintrag;
}

let arbeitet = false;

/** Works through the list: one export after another, since two at once are slower together. */
async function abarbeiten(): Promise<void> {
  if (arbeitet) return;
  arbeitet = true;
  for (;;) {
    const naechster = eintraege.find(({ auftrag, direkt }) => !direkt && auftrag.stand === 'wartet');
    if (!naechster) break;
    void naechster.auftrag.beginnen();
    melden();
    // Then its entry tells how it has ended, before the next one is reported.
    await naechster.auftrag.ergebnis().catch(() => {});
  }
  arbeitet = false;
}

/** Puts an export at the end of the list and gives its id. It runs as soon as those before it have ended. */
export function einreihen(nutzlast: ExportNutzlast, name: string): string {
  const hinweis = () => 'Die Grafikkarte hat abgebrochen - auf dem Prozessor fertiggestellt.';
  const { id } = anlegen(nutzlast, name, false, hinweis);
  void abarbeiten();
  return id;
}

/** Exports at once, beside the list, for somebody who waits for it. */
export async function sofort(
  nutzlast: ExportNutzlast,
  onFortschritt: (stand: ExportFortschritt) => void,
): Promise<ExportErgebnis> {
  const hinweis = (grund: string) =>
    `Die Grafikkarte hat abgebrochen (${grund}). Der Export lief auf dem Prozessor.`;
  const { auftrag } = anlegen(nutzlast, '', true, hinweis);
  void auftrag.beginnen();
  // It runs by now, and no longer waits.
  melden();
  return auftrag.ergebnis({ melden: onFortschritt });
}

/** Puts an export into the list that an earlier run of the program never got to. */
export function alsVerlorenEintragen({ name, pfad }: Pick<Eintrag, 'name' | 'pfad'>): void {
  const { auftrag } = eintragen({ name, pfad, direkt: false, ordner: '' }, async () => {
    throw new Error('Velmo wurde vorher beendet. Starte den Export noch einmal.');
  });
  void auftrag.beginnen();
}

/** Ends one export; false when it is over already or unknown. */
export const abbrechen = (id: string): boolean =>
  eintraege.find((eintrag) => eintrag.id === id)?.auftrag.abbrechen() ?? false;

/** Ends the export that has this folder, also one that a page is still preparing; without a name the one that runs. */
export async function abbrechenMitOrdner(ordner: string): Promise<boolean> {
  const eintrag = eintraege.find((einer) =>
    ordner ? einer.ordner === ordner : einer.auftrag.stand === 'laeuft',
  );
  if (eintrag) return eintrag.auftrag.abbrechen();
  if (!ordner) return false;
  await beilagenEntfernen(ordner);
  return true;
}

/** Takes all exports off the list that have ended. */
export function aufraeumen(): void {
  eintraege = eintraege.filter(({ auftrag }) => stehtAus(auftrag));
  melden();
}
