import { browserorte } from '../../../skripte/browserorte.mjs';
import { startbar } from '../../startbar.ts';

/**
 * Path of the browser that shows our windows: the one of the settings while it is there. The variable
 * VELMO_BROWSER names another one.
 */
export function browserFinden(eingestellt = '', umgebung = process.env, system = process.platform): string {
  const gewuenscht = umgebung.VELMO_BROWSER;
  if (gewuenscht) {
    if (!startbar(gewuenscht))
      throw new Error(`VELMO_BROWSER nennt kein Programm, das sich starten lässt: ${gewuenscht}`);
    return gewuenscht;
  }
  const gefunden = [eingestellt, ...browserorte(umgebung, system)].find(startbar);
  if (!gefunden)
    throw new Error(
      'Velmo zeigt seine Fenster mit Chromium, Chrome oder Edge und findet keinen davon. Installiere einen, oder nenne sein Programm in der Umgebungsvariable VELMO_BROWSER.',
    );
  return gefunden;
}
