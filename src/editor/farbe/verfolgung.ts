import { mitWort } from '../../lib/anzeige/zahlen.ts';
import { standBei } from '../../lib/farbe/farbkeyframes.ts';
import { clipZeit } from '../../lib/farbe/farbziel.ts';
import { fensterVoll } from '../../lib/farbe/fenster.ts';
import { gradeVoll } from '../../lib/farbe/gradewerte.ts';
import type { Fensterpfad } from '../../lib/farbe/pfad.ts';
import { schrittwerte } from '../../lib/farbe/schritte.ts';
import {
  fensterBei,
  fensterFolgt,
  istStueckVon,
  type Verfolgungsfund,
} from '../../lib/farbe/verfolgungsfund.ts';
import { unsichereStellen } from '../../lib/farbe/verfolgungsweg.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import { clipDauer } from '../../lib/tempo/dauer.ts';
import { zeitMinSek } from '../../lib/zeitachse/zeittext.ts';
import { cliplaufBeginnen } from '../lauf/cliplauf.ts';
import { laufplatz } from '../lauf/lauf.ts';
import { editorStore } from '../store/store.ts';
import { fensterVerfolgen } from '../wiedergabe/verfolgen.ts';

/** The tracker that runs, whatever tab is open meanwhile. */
export const verfolgung = laufplatz<Fensterpfad>();

let genug = new AbortController();

/** Ends the tracker where it is; what it has followed so far stays. */
export const verfolgungStoppen = (): void => genug.abort();

/** Seconds before a clip's end at which a tracker can still begin. */
const ENDE = 0.1;

/** Seconds before a clip's end up to which a path counts as one to the end. */
const BIS_ZULETZT = 0.3;

/** Lets a window follow what it shows, from the playhead to the end of the clip. What it has followed before stays. */
export async function motivVerfolgen(clip: Clip, nummer: number): Promise<void> {
  const { project, playhead } = editorStore.getState();
  const medium = project.assets[clip.assetId ?? ''];
  if (!medium || verfolgung.getState().phase === 'laeuft') return;
  const von = Math.max(0, Math.min(clipDauer(clip) - ENDE, clipZeit(clip, playhead)));
  const stand = standBei(clip, von);
  const knotenId = stand.gradeKnoten[nummer - 1]?.id ?? null;
  const lauf = cliplaufBeginnen(clip, {
    was: 'Die Verfolgung',
    stelle: knotenId,
    // What is covered must stay so in a copy, too.
    istStueck: (neu, alter) => istStueckVon(neu, alter, knotenId),
    imFilm: true,
    platz: verfolgung,
  });
  genug = new AbortController();
  const fenster = fensterVoll(gradeVoll(schrittwerte(stand, nummer)).fenster);
  const weg = await lauf.tun(({ signal, melden }) =>
    fensterVerfolgen(clip, medium, fenster, {
      von,
      melden,
      signal: AbortSignal.any([signal, genug.signal]),
    }),
  );
  if (!weg) return;
  const fund = { damals: clip, knotenId, weg };
  const gesetzt = lauf.anpassen(
    (jetzt) => fensterFolgt(jetzt, fund),
    'Der Knoten, für den gerechnet wurde, ist nicht mehr da.',
  );
  if (gesetzt.ok) berichten(fund, gesetzt.geaendert, gesetzt.gesperrte);
}

/** Says what was followed. Who blurs a face must know where it stays bare. */
function berichten(
  { damals, knotenId, weg }: Verfolgungsfund,
  geaendert: readonly Clip[],
  gesperrte: number,
): void {
  const { project, setStatus, setFehler } = editorStore.getState();
  const offene = geaendert
    .filter((clip) => project.clips.includes(clip))
    .toSorted((a, b) => a.start - b.start);
  const wege = offene.map((clip) => ({
    clip,
    verlauf: fensterBei(clip, knotenId, clipDauer(clip))!.verlauf,
  }));
  const [erster, letzter] = [wege[0], wege.at(-1)];
  const beginn = erster?.verlauf[0]?.t ?? 0;
  const ende = letzter ? letzter.verlauf.at(-1)!.t : 0;
  // Whoever has stopped the tracker may think that it is through.
  const still = [
    erster && beginn > 0 && `vor ${zeitMinSek(erster.clip.start + beginn)}`,
    letzter &&
      ende < clipDauer(letzter.clip) - BIS_ZULETZT &&
      `ab ${zeitMinSek(letzter.clip.start + Math.max(0, ende))}`,
  ].filter(Boolean);
  const stellen = wege.flatMap(({ clip, verlauf }) =>
    unsichereStellen(verlauf, clipDauer(clip)).map((t) => zeitMinSek(clip.start + t)),
  );
  const anders = geaendert.some(({ assetId }) => assetId !== damals.assetId);
  const saetze = [
    `Tracker: ${mitWort(weg.length, 'Position', 'Positionen')} verfolgt.`,
    still.length && `Das Fenster steht still ${still.join(' und ')}.`,
    stellen.length &&
      `Das Motiv war nicht immer sicher zu finden. Sieh nach bei ${stellen.slice(0, 5).join(' · ')}${stellen.length > 5 ? ' …' : ''}`,
    gesperrte && 'Auf gesperrten Spuren folgt es dem Motiv nicht.',
    anders && 'Das Bild liegt inzwischen anders. Sieh nach, ob das Fenster noch deckt.',
  ];
  (gesperrte || anders ? setFehler : setStatus)(saetze.filter(Boolean).join(' '));
}
