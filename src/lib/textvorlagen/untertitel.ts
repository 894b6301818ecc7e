import { lesbarkeit } from '../text/lesbarkeit.ts';
import { kurzeKante, type Textvorlage, vorlageStil } from './vorlage.ts';

/** Whether a template suits running subtitles, and why. */
export interface Untertitelbefund {
  ok: boolean;
  grund: string;
  kontrast: number;
}

const GENUG_KONTRAST = 3;
/** Smallest size of running text as a share of the frame's shorter edge. */
const KLEINSTE_SCHRIFT = 0.035;

/** Judges a template as running subtitles in a frame. */
export function taugtAlsUntertitel(vorlage: Textvorlage, breite = 1080, hoehe = 1920): Untertitelbefund {
  const stil = vorlageStil(vorlage, breite, hoehe);
  const { wert, traeger } = lesbarkeit(stil);
  const schlecht = (grund: string) => ({ ok: false, grund, kontrast: wert });
  const verhaeltnis = `${wert.toFixed(1)}:1`;
  const anteil = (stil.size ?? 0) / kurzeKante(breite, hoehe);

  if (traeger === 'nichts')
    return schlecht('Weder Balken noch kräftige Kontur – geht auf hellem Video unter.');
  if (wert < GENUG_KONTRAST)
    return schlecht(`Kontrast nur ${verhaeltnis} – unter 3:1 wird es im Vorbeigehen anstrengend.`);
  if (anteil < KLEINSTE_SCHRIFT)
    return schlecht(`Zu klein für laufenden Text (${(100 * anteil).toFixed(1)} % der kurzen Kante).`);
  const halt = traeger === 'balken' ? 'einem Balken' : 'der Kontur';
  return { ok: true, grund: `Lesbar: ${verhaeltnis}, getragen von ${halt}.`, kontrast: wert };
}
