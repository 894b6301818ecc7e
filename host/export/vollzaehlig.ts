import { Lauffehler, type Laufoptionen, runMitFortschritt } from '../medien/lauf.ts';

/** Lets FFmpeg write a film of so many pictures. It may report success for one that lacks some; here that is a failure. */
export async function vollzaehligSchreiben(
  argumente: readonly string[],
  bilder: number,
  onFortschritt: (sekunden: number, bilder: number) => void,
  optionen?: Laufoptionen,
): Promise<void> {
  const { bilder: geschrieben } = await runMitFortschritt(
    ['-y', '-v', 'error', ...argumente],
    onFortschritt,
    optionen,
  );
  if (geschrieben !== bilder)
    throw new Lauffehler(`FFmpeg hat ${geschrieben} statt ${bilder} Bilder geschrieben`);
}
