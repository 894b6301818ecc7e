import { fehlerworte } from '../../src/lib/fehlerworte.ts';
import { datei, fehlerNotieren } from '../bericht/absturz.ts';
import { ohneSchale } from '../schale/starten.ts';

/** A start that fails stands in the crash log and in the terminal, and the system tells the user. Ends the program. */
export async function startfehler(fehler: unknown): Promise<never> {
  const schale = ohneSchale();
  const text = fehlerworte(fehler);
  fehlerNotieren(schale, fehler);
  console.error(text);
  await schale
    .melden({
      art: 'fehler',
      titel: 'Velmo',
      text: 'Velmo kann nicht starten.',
      detail: `${text}\n\nVersuch es noch einmal. Bleibt es dabei, steht mehr in:\n${datei(schale)}`,
      knoepfe: ['Schließen'],
      vorgabe: 0,
      abbruch: 0,
    })
    .catch(() => {});
  process.exit(1);
}
