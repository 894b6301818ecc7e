import { aufnahmenAngleichen } from '../../../lib/farbe/analyse/aufnahmen.ts';
import { eigenerSchritt, kiKnotenBauen, kiKnotenEinsetzen } from '../../../lib/farbe/analyse/kiknoten.ts';
import {
  type Absichtsname,
  type Lookvorschlag,
  looksVorschlagen,
} from '../../../lib/farbe/analyse/lookvorschlag.ts';
import { type Korrekturvorschlag, korrekturVorschlagen } from '../../../lib/farbe/analyse/vorschlag.ts';
import type { Farbe } from '../../../lib/farbe/farbe.ts';
import type { Farbknoten } from '../../../lib/projekt/farbtypen.ts';
import type { Clip, Medium } from '../../../lib/projekt/typen.ts';
import { editorStore } from '../../store/store.ts';
import { type Spaeteres, spaeterBeginnen, spaeterSchreiben } from '../schreiben.ts';
import { clipMessen } from './messen.ts';

/** What a tool has found out about a clip, and what it proposes. */
export interface Werkzeugbefund {
  vorschlag: Korrekturvorschlag;
  /** Pictures that were measured. */
  proben: number;
  hinweise: string[];
}

const mediumVon = ({ assetId }: Clip): Medium | undefined =>
  editorStore.getState().project.assets[assetId ?? ''];

const melden = (text: string) => editorStore.getState().setStatus(text);
const warnen = (text: string) => editorStore.getState().setFehler(text);

/** Runs a tool; what goes wrong is told, and gives null. */
async function versuchen<T>(anfang: string, tun: () => Promise<T>): Promise<T | null> {
  try {
    return await tun();
  } catch (fehler) {
    warnen(`${anfang}: ${fehler instanceof Error ? fehler.message : fehler}`);
    return null;
  }
}

/** The grade of a clip with only some of its further steps. */
function mitSchritten(clip: Clip, bleibt: (knoten: Farbknoten) => boolean) {
  const ohne = <T extends Pick<Clip, 'gradeKnoten'>>(stand: T) => ({
    ...stand,
    gradeKnoten: stand.gradeKnoten?.filter(bleibt) ?? [],
  });
  return {
    ...ohne({ grade: clip.grade, gradeKnoten: clip.gradeKnoten }),
    farbKf: clip.farbKf?.map(ohne),
  };
}

/** Lays a proposal into the clip as it stands by now. */
function einsetzen(ziel: Spaeteres, rechnung: Omit<Parameters<typeof kiKnotenBauen>[0], 'revision'>): void {
  const revision = editorStore.getState().project.version ?? 1;
  const knoten = kiKnotenBauen({ ...rechnung, revision });
  let gemeldet = '';
  spaeterSchreiben(ziel, (clip, zeit) => {
    const { felder, text } = kiKnotenEinsetzen(clip, zeit, knoten);
    gemeldet ||= text;
    return felder;
  });
  if (gemeldet) melden(gemeldet);
}

const MEHRERE =
  'In diesem Clip stecken offenbar mehrere Aufnahmen. Der Vorschlag mittelt darüber. Für ein genaues Ergebnis den Clip im Auto-Schnitt an den Szenenwechseln trennen und dann je Aufnahme vorschlagen lassen.';

/** Measures a clip and gives it the correction that makes it look natural. */
export function natuerlichVerbessern(clip: Clip, schutz: readonly Farbe[]): Promise<Werkzeugbefund | null> {
  const werkzeug = 'natuerlich-verbessern';
  const ziel = spaeterBeginnen(clip);
  return versuchen('Der Vorschlag ließ sich nicht rechnen', async () => {
    melden('Das Bild wird vermessen…');
    const medium = mediumVon(clip);
    // A former correction that stays has done its part already.
    const eigener = eigenerSchritt(clip.gradeKnoten ?? [], werkzeug);
    const fruehere = mitSchritten(
      clip,
      ({ id, herkunft }) => herkunft?.werkzeug === werkzeug && id !== eigener?.id,
    );
    const davor = {
      ...fruehere,
      grade: null,
      farbKf: fruehere.farbKf?.map((kf) => ({ ...kf, grade: null })),
    };
    const messung = medium && (await clipMessen(clip, medium, davor));
    if (!messung) {
      warnen('Das Bild ließ sich nicht lesen.');
      return null;
    }
    const vorschlag = korrekturVorschlagen(messung.masse, { schutz });
    const konfiguration = { staerke: 1, proben: messung.proben.length, schutzFarben: schutz.length };
    if (vorschlag.wirkt)
      einsetzen(ziel, {
        vorschlag,
        werkzeug,
        name: 'Natürlich verbessert',
        konfiguration,
        quelle: messung.signatur,
      });
    else melden('Am Bild gibt es messbar nichts zu verbessern.');
    return {
      vorschlag,
      proben: messung.proben.length,
      hinweise: messung.mehrereAufnahmen ? [MEHRERE] : [],
    };
  });
}

/** Measures two clips and brings the colours of the first close to those of the other one, as both are seen. */
export function angleichen(clip: Clip, referenz: Clip): Promise<Werkzeugbefund | null> {
  const werkzeug = 'aufnahmen-angleichen';
  const ziel = spaeterBeginnen(clip);
  return versuchen('Das Angleichen ließ sich nicht rechnen', async () => {
    const [medium, anderes] = [clip, referenz].map(mediumVon);
    if (!medium || !anderes) return null;
    melden('Beide Aufnahmen werden verglichen…');
    const eigener = eigenerSchritt(clip.gradeKnoten ?? [], werkzeug);
    const [eigene, fremde] = await Promise.all([
      clipMessen(
        clip,
        medium,
        mitSchritten(clip, ({ id }) => id !== eigener?.id),
      ),
      clipMessen(
        referenz,
        anderes,
        mitSchritten(referenz, () => true),
      ),
    ]);
    if (!eigene || !fremde) {
      warnen('Eine der beiden Aufnahmen ließ sich nicht lesen.');
      return null;
    }
    const vorschlag = aufnahmenAngleichen(eigene.masse, fremde.masse);
    if (vorschlag.wirkt)
      einsetzen(ziel, {
        vorschlag,
        werkzeug,
        name: `Angeglichen an ${anderes.name || 'Referenz'}`,
        konfiguration: { referenz: referenz.id, staerke: 1 },
        quelle: eigene.signatur,
      });
    else melden('Die Aufnahmen liegen bereits zusammen.');
    return {
      vorschlag,
      proben: eigene.proben.length,
      hinweise: vorschlag.wirkt
        ? []
        : ['Die beiden Aufnahmen liegen bereits zusammen — es gibt nichts anzugleichen.'],
    };
  });
}

/** Film looks that suit a clip; null when it can't be read. */
export function looksFuer(clip: Clip, absicht: Absichtsname): Promise<Lookvorschlag[] | null> {
  return versuchen('Der Look-Vorschlag ließ sich nicht rechnen', async () => {
    const medium = mediumVon(clip);
    const messung = medium && (await clipMessen(clip, medium));
    if (!messung) {
      warnen('Das Bild ließ sich nicht lesen.');
      return null;
    }
    const looks = looksVorschlagen(messung.masse, absicht);
    melden(`${looks.length} Look(s) vorgeschlagen.`);
    return looks;
  });
}
