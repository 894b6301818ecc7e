import { quellSignatur } from '../../../lib/clip/signatur.ts';
import { aufnahmenAngleichen } from '../../../lib/farbe/analyse/aufnahmen.ts';
import {
  eigenerSchritt,
  type Farbwerkzeug,
  kiKnotenBauen,
  kiKnotenEinsetzen,
} from '../../../lib/farbe/analyse/kiknoten.ts';
import {
  type Absichtsname,
  type Lookvorschlag,
  looksVorschlagen,
} from '../../../lib/farbe/analyse/lookvorschlag.ts';
import { type Korrekturvorschlag, korrekturVorschlagen } from '../../../lib/farbe/analyse/vorschlag.ts';
import type { Farbe } from '../../../lib/farbe/farbe.ts';
import { gradeVoll } from '../../../lib/farbe/gradewerte.ts';
import { fehlerworte } from '../../../lib/fehlerworte.ts';
import type { Farbknoten } from '../../../lib/projekt/farbtypen.ts';
import type { Clip, Medium } from '../../../lib/projekt/typen.ts';
import { type Cliplauf, cliplaufBeginnen } from '../../lauf/cliplauf.ts';
import { laufBeginnen, laufplatz } from '../../lauf/lauf.ts';
import { editorStore } from '../../store/store.ts';
import { ergebnisSchreiben, type Schrittziel, schrittziel } from '../schreiben.ts';
import { abgleichRechnen } from './farbabgleich.ts';
import { clipMessen } from './messen.ts';

/** What a tool has found out about a clip, and what it proposes. */
export interface Werkzeugbefund {
  vorschlag: Pick<Korrekturvorschlag, 'werte' | 'schritte' | 'wirkt'>;
  werkzeug: Farbwerkzeug;
  /** Pictures that were measured. */
  proben: number;
  hinweise: string[];
}

const mediumVon = ({ assetId }: Clip): Medium | undefined =>
  editorStore.getState().project.assets[assetId ?? ''];

const melden = (text: string) => editorStore.getState().setStatus(text);

/** The correction that is being computed, or what the last one has found out. */
export const korrektur = laufplatz<Werkzeugbefund>();

/** The looks that are being chosen for a clip, or were. */
export const lookvorschlaege = laufplatz<Lookvorschlag[]>();

/** Says what was being done when a measurement fails. */
const beim = (anfang: string) => (fehler: unknown) => {
  throw new Error(`${anfang}: ${fehlerworte(fehler)}`);
};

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
function einsetzen(
  lauf: Cliplauf,
  ziel: Schrittziel,
  rechnung: Omit<Parameters<typeof kiKnotenBauen>[0], 'revision'>,
): void {
  const revision = editorStore.getState().project.version ?? 1;
  const knoten = kiKnotenBauen({ ...rechnung, revision });
  let gemeldet = '';
  const geschrieben = ergebnisSchreiben(lauf, ziel, (clip, zeit) => {
    const { felder, text } = kiKnotenEinsetzen(clip, zeit, knoten);
    gemeldet ||= text;
    return felder;
  });
  if (geschrieben) melden(gemeldet);
}

const MEHRERE =
  'In diesem Clip stecken offenbar mehrere Aufnahmen. Der Vorschlag mittelt darüber. Für ein genaues Ergebnis den Clip im Auto-Schnitt an den Szenenwechseln trennen und dann je Aufnahme vorschlagen lassen.';

/** Measures a clip and gives it the correction that makes it look natural. */
export async function natuerlichVerbessern(clip: Clip, schutz: readonly Farbe[]): Promise<void> {
  const werkzeug = 'natuerlich-verbessern';
  const medium = mediumVon(clip);
  if (!medium) return;
  const ziel = schrittziel(clip);
  const lauf = cliplaufBeginnen(clip, { was: 'Der Vorschlag', imFilm: true, platz: korrektur });
  melden('Das Bild wird vermessen…');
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
  const uebrige = mitSchritten(clip, ({ id }) => id !== eigener?.id);
  let quelle = '';
  const befund = await lauf.tun(async () => {
    const [messung, gesehen] = await Promise.all([
      clipMessen(clip, medium, davor),
      clipMessen(clip, medium, uebrige, clip),
    ]).catch(beim('Der Vorschlag ließ sich nicht rechnen'));
    if (!messung || !gesehen) throw new Error('Das Bild ließ sich nicht lesen.');
    quelle = messung.signatur;
    // The correction acts on what the other steps have left, but the cast of a chosen look is no fault.
    const { stich, stichBasis } = messung.masse;
    return {
      vorschlag: korrekturVorschlagen({ ...gesehen.masse, stich, stichBasis }, { schutz }),
      werkzeug,
      proben: messung.proben.length,
      hinweise: messung.mehrereAufnahmen ? [MEHRERE] : [],
    };
  });
  if (!befund) return;
  const { vorschlag, proben } = befund;
  if (!vorschlag.wirkt) return melden('Am Bild gibt es messbar nichts zu verbessern.');
  const konfiguration = { staerke: 1, proben, schutzFarben: schutz.length };
  einsetzen(lauf, ziel, { vorschlag, werkzeug, name: 'Natürlich verbessert', konfiguration, quelle });
}

/** What Color Match makes of a clip, with words for the report. */
async function ganzeAngleichung(clip: Clip, davor: Pick<Clip, 'grade' | 'gradeKnoten'>, referenz: Clip) {
  const werte = { ...gradeVoll(), ...(await abgleichRechnen(clip, davor, referenz)) };
  const text = 'Helligkeit, Kontrast und Grundton folgen der Referenz.';
  return { werte, schritte: [{ was: 'Color Match', getan: true, text }], wirkt: true };
}

/**
 * Measures two clips and brings the colours of the first close to those of the other one, as both are seen; `ganz`: all
 * the way, however far they are apart.
 */
export async function angleichen(clip: Clip, referenz: Clip, ganz = false): Promise<void> {
  const werkzeug = 'aufnahmen-angleichen';
  const [medium, anderes] = [clip, referenz].map(mediumVon);
  if (!medium || !anderes) return;
  const ziel = schrittziel(clip);
  const lauf = cliplaufBeginnen(clip, { was: 'Die Angleichung', imFilm: true, platz: korrektur });
  melden('Beide Aufnahmen werden verglichen…');
  const eigener = eigenerSchritt(clip.gradeKnoten ?? [], werkzeug);
  const davor = mitSchritten(clip, ({ id }) => id !== eigener?.id);
  let quelle = quellSignatur(clip);
  const befund = await lauf.tun(async () => {
    if (ganz)
      return { vorschlag: await ganzeAngleichung(clip, davor, referenz), werkzeug, proben: 1, hinweise: [] };
    const [eigene, fremde] = await Promise.all([
      clipMessen(clip, medium, davor, clip),
      clipMessen(
        referenz,
        anderes,
        mitSchritten(referenz, () => true),
        referenz,
      ),
    ]).catch(beim('Das Angleichen ließ sich nicht rechnen'));
    if (!eigene || !fremde) throw new Error('Eine der beiden Aufnahmen ließ sich nicht lesen.');
    quelle = eigene.signatur;
    const vorschlag = aufnahmenAngleichen(eigene.masse, fremde.masse);
    const gleich = 'Die beiden Aufnahmen liegen bereits zusammen — es gibt nichts anzugleichen.';
    return { vorschlag, werkzeug, proben: eigene.proben.length, hinweise: vorschlag.wirkt ? [] : [gleich] };
  });
  if (!befund) return;
  const { vorschlag } = befund;
  if (!vorschlag.wirkt) return melden('Die Aufnahmen liegen bereits zusammen.');
  const name = `Angeglichen an ${anderes.name || 'Referenz'}`;
  const konfiguration = { referenz: referenz.id, staerke: 1 };
  einsetzen(lauf, ziel, { vorschlag, werkzeug, name, konfiguration, quelle });
}

/** Looks for film looks that suit a clip. */
export async function looksSuchen(clip: Clip, absicht: Absichtsname): Promise<void> {
  const medium = mediumVon(clip);
  if (!medium) return;
  const lauf = laufBeginnen({ was: 'Der Look-Vorschlag', clipIds: [clip.id], platz: lookvorschlaege });
  const looks = await lauf.tun(async () => {
    const messung = await clipMessen(clip, medium).catch(beim('Der Look-Vorschlag ließ sich nicht rechnen'));
    if (!messung) throw new Error('Das Bild ließ sich nicht lesen.');
    return looksVorschlagen(messung.masse, absicht);
  });
  if (looks) melden(`${looks.length} Look(s) vorgeschlagen.`);
}
