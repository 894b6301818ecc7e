import { rechnerNeuWaehlen } from '../../zeichnen/farbe/farbrechner.ts';
import { bildVeraltet } from './auffrischen.ts';

/** What computes the colours of the preview: whatever is faster, or always the processor. */
export type Vorschaurechner = 'auto' | 'aus';

const SCHLUESSEL = 'velmo.vorschauGl';

/** The user's choice on this machine. */
export function vorschaurechnerLesen(): Vorschaurechner {
  try {
    return localStorage.getItem(SCHLUESSEL) === 'aus' ? 'aus' : 'auto';
  } catch {
    return 'auto';
  }
}

/** Keeps the choice; the monitor's next picture follows it. */
export function vorschaurechnerSetzen(rechner: Vorschaurechner): void {
  try {
    if (rechner === 'aus') localStorage.setItem(SCHLUESSEL, 'aus');
    else localStorage.removeItem(SCHLUESSEL);
  } catch {
    // Without a storage it stays automatic.
  }
  rechnerNeuWaehlen();
  bildVeraltet();
}
