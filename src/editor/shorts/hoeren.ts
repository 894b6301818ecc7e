import { velmo } from '../../bruecke/zugang.ts';
import { begrenzt } from '../../lib/begrenzt.ts';
import type { Ergebnis } from '../../lib/ergebnis.ts';
import type { Tonprofilwerte } from '../../lib/medien/typen.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import type { Sekunden } from '../../lib/sekunden.ts';
import { begleittoene, hoerdatei } from '../../lib/shorts/begleitton.ts';
import { istHoerbar } from '../../lib/ton/stumm.ts';
import { editorStore } from '../store/store.ts';
import { pfadVon } from './auswertung.ts';
import type { Studioquelle } from './quelle.ts';

/** Listens to a recording where it is heard: in its own file, or in that of a recorder when it has no sound. */

export interface Hoerort {
  pfad: string;
  dauer: Sekunden<'datei'>;
  hatTon: boolean;
  /** Seconds by which its times are later than those of the recording. */
  versatz: number;
}

/**
 * A source as the film lets one hear it: with the clips beside it whose sound belongs to it, and silent itself where only
 * those speak. Asked for while its timeline is open.
 */
export function mitBegleitung(quelle: Studioquelle): { quelle: Studioquelle; toene: Clip[] } {
  const { project } = editorStore.getState();
  const toene = begleittoene(project, quelle);
  const schweigt = toene.length > 0 && !istHoerbar(project)(quelle.ganze);
  return { quelle: schweigt ? { ...quelle, ganze: { ...quelle.ganze, muted: true } } : quelle, toene };
}

export function hoerortVon(quelle: Studioquelle, { toene } = mitBegleitung(quelle)): Hoerort {
  const { project } = editorStore.getState();
  const { assetId, versatz } = hoerdatei(project, quelle, toene);
  const medium = project.assets[assetId]!;
  return { pfad: pfadVon({ medium }), dauer: medium.duration, hatTon: medium.hasAudio, versatz };
}

const dort = ({ versatz, dauer }: Hoerort, zeit: Sekunden<'datei'>): Sekunden<'datei'> =>
  begrenzt(zeit + versatz, 0, dauer);

/** What a recogniser hears from one time of the recording to another. */
export async function hoeren<T extends { von: Sekunden<'datei'>; bis: Sekunden<'datei'> }>(
  ort: Hoerort,
  von: Sekunden<'datei'>,
  bis: Sekunden<'datei'>,
  erkennen: (pfad: string, von: Sekunden<'datei'>, bis: Sekunden<'datei'>) => Promise<T[]>,
): Promise<T[]> {
  const gehoert = await erkennen(ort.pfad, dort(ort, von), dort(ort, bis));
  return gehoert.map((eines) => ({ ...eines, von: eines.von - ort.versatz, bis: eines.bis - ort.versatz }));
}

/** Measures the sound of a range, and tells which share of it is over. */
export async function tonProfilHoeren(
  ort: Hoerort,
  von: Sekunden<'datei'>,
  bis: Sekunden<'datei'>,
  melden?: (anteil: number) => void,
): Promise<Ergebnis<Tonprofilwerte> | undefined> {
  const abmelden = melden && velmo?.onTonProfilFortschritt(({ sek }) => melden(sek / Math.max(1, bis - von)));
  try {
    const profil = await velmo?.tonProfil(ort.pfad, dort(ort, von), dort(ort, bis), 0.25);
    return profil?.ok ? { ...profil, von: profil.von - ort.versatz } : profil;
  } finally {
    abmelden?.();
  }
}

/** Whether nothing is heard in a range. */
export async function istStill(
  ort: Hoerort,
  von: Sekunden<'datei'>,
  bis: Sekunden<'datei'>,
): Promise<boolean> {
  const antwort = await velmo?.akte(ort.pfad, dort(ort, von), dort(ort, bis), { teile: ['lautheit'] });
  const lautheit = antwort?.ok ? antwort.akte.lautheit : null;
  return lautheit !== null && 'stumm' in lautheit && lautheit.stumm;
}
