import { sichtbareClips } from '../../src/lib/bild/filmclips.ts';
import { istDatensatz } from '../../src/lib/datensatz.ts';
import type { Clip, Spur } from '../../src/lib/projekt/typen.ts';
import { alsDatensatz, alsListe } from '../eingang.ts';
import { thumbnail } from '../medien/vorschau.ts';
import { projektLesen } from './lesen.ts';
import { medienMitPfad, neuVerknuepfen } from './medienpfade.ts';

const HOEHE = 420;
const GENUG = 3;
const STELLEN = [0.2, 0.5, 0.8];

const zahl = (wert: unknown, vorgabe: number) => (typeof wert === 'number' ? wert : vorgabe);

/** A few pictures from the first clips of a project file, else from its media; whoever asks takes the brightest. */
export async function projektbilder(projektdatei: string): Promise<string[]> {
  const { projekt } = await projektLesen(projektdatei);
  await neuVerknuepfen(projekt, projektdatei);
  const assets = alsDatensatz(projekt.assets);
  const medien = medienMitPfad(projekt);
  const datensaetze = <T>(liste: unknown) => alsListe(liste).filter(istDatensatz) as T[];
  const clips = sichtbareClips({
    clips: datensaetze<Clip>(projekt.clips),
    tracks: datensaetze<Spur>(projekt.tracks),
  })
    .filter((clip) => clip.type === 'media' && clip.assetId)
    .sort((a, b) => zahl(a.start, 0) - zahl(b.start, 0))
    .slice(0, 3);
  // The ads and shorts of a project lie on timelines of their own, and the one that is open may be empty.
  const ganze = Object.entries(assets)
    .filter(([, medium]) => istDatensatz(medium) && medium.kind !== 'audio')
    .slice(0, 3)
    .map(([assetId, medium]) => ({ assetId, in: 0, out: (medium as Record<string, unknown>).duration }));

  const bilder: string[] = [];
  for (const clip of clips.length ? clips : ganze) {
    const medium = medien.find((eines) => eines === assets[String(clip.assetId)]);
    if (!medium || medium.kind === 'audio') continue;
    const anfang = zahl(clip.in, 0);
    const laenge = Math.max(0.2, zahl(clip.out, 1) - anfang);
    const zeiten = medium.kind === 'image' ? [0] : STELLEN.map((anteil) => anfang + anteil * laenge);
    for (const zeit of zeiten) {
      const bild = await thumbnail(medium.path, zeit, HOEHE).catch(() => null);
      if (bild) bilder.push(bild);
    }
    if (bilder.length >= GENUG) break;
  }
  return bilder;
}
