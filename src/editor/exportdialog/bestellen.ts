import { velmo } from '../../bruecke/zugang.ts';
import type { Arbeit } from '../../lib/arbeit.ts';
import type { Beschleunigerstand } from '../../lib/export/beschleuniger.ts';
import { type Exportwahl, exportausgabe, untertitelNeben } from '../../lib/export/wahl.ts';
import { fehlerworte } from '../../lib/fehlerworte.ts';
import { nameAusPfad } from '../../lib/medien/pfad.ts';
import { nebenherEinreihen } from '../export/einreihen.ts';
import type { Filmstand } from '../export/filmstand.ts';
import { fertigMelden } from '../export/plan.ts';
import type { Exportauftrag } from '../export/schritt.ts';
import { type Exportverlauf, exportStarten } from '../export/starten.ts';
import { editorStore } from '../store/store.ts';
import type { Exportende } from './useExportlauf.ts';

/** What the user has ordered. */
export interface Bestellung {
  projekt: Filmstand;
  wahl: Exportwahl;
  beschleuniger: Beschleunigerstand | null;
  pfad: string;
}

const melden = (text: string) => editorStore.getState().setStatus(text);

/** The order for the host. */
function auftragFuer({ projekt, wahl, beschleuniger, pfad }: Bestellung): Exportauftrag {
  const karte = beschleuniger?.nutzbar.find(
    ({ name, codec }) => name === wahl.beschleunigung && codec === wahl.codec,
  );
  const output = exportausgabe({ ...wahl, beschleunigung: karte?.name ?? '' }, projekt.settings, pfad);
  return { projekt, output };
}

/** Writes the subtitles beside a film if they were asked for; gives what went wrong. */
async function untertitelDaneben({ projekt, wahl }: Bestellung, film: string): Promise<string> {
  const fehlende: string[] = [];
  const gruende = new Set<string>();
  for (const { pfad, text } of untertitelNeben(film, wahl, projekt)) {
    const gut = await velmo?.textDatei(pfad, text).catch((grund) => void gruende.add(fehlerworte(grund)));
    if (!gut) fehlende.push(`„${nameAusPfad(pfad)}"`);
  }
  return fehlende.length ? [`Nicht gespeichert: ${fehlende.join(', ')}.`, ...gruende].join(' ') : '';
}

/** Exports at once, with the subtitles beside the film if they were asked for. */
export async function jetztExportieren(
  bestellung: Bestellung,
  begleitung: Arbeit<Exportverlauf>,
): Promise<Exportende> {
  const { path, zeiten, hinweis } = await exportStarten(auftragFuer(bestellung), begleitung);
  fertigMelden({ pfad: path, hinweis });
  const untertitel = await untertitelDaneben(bestellung, path);
  return { pfad: path, text: [hinweis, untertitel].filter(Boolean).join('\n'), zeiten };
}

/** Puts the film at the end of the list; it needs nobody who waits for it. */
export async function inWarteschlange(bestellung: Bestellung): Promise<null> {
  const name = nameAusPfad(bestellung.pfad);
  void nebenherEinreihen(auftragFuer(bestellung));
  // The film may take hours to come; the timeline that it shows is this one.
  const untertitel = await untertitelDaneben(bestellung, bestellung.pfad);
  melden([`In die Warteschlange gestellt: ${name}`, untertitel].filter(Boolean).join(' · '));
  return null;
}
