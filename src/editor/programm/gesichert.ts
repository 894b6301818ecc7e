import { fehlerworte } from '../../lib/fehlerworte.ts';
import { editorStore } from '../store/store.ts';

/** Waits for the host to keep something of the user's; when it can't, the status line says so and undefined comes back. */
export async function gesichert<T>(anfrage: Promise<T>): Promise<T | undefined> {
  try {
    return await anfrage;
  } catch (fehler) {
    editorStore.getState().setFehler(`Das ließ sich nicht speichern: ${fehlerworte(fehler)}`);
    return undefined;
  }
}
