import type { TextStil } from '../../lib/projekt/stile.ts';
import type { Sekunden } from '../../lib/sekunden.ts';
import { animatorVon, type TextAnimator } from '../../lib/text/animatoren.ts';
import { einheitStand, NEUTRAL_EINHEIT, zerlege } from '../../lib/text/einheiten.ts';
import { hervorBrauchbar, hervorIndex } from '../../lib/text/hervorhebung.ts';
import type { Stift } from '../stift.ts';
import { Textmaler, type Textteil } from './maler.ts';

/**
 * Draws a title where its style puts it in a frame. `zeit`, in seconds from the clip's start, is only needed for
 * the word that is being spoken.
 */
export function drawText(
  stift: Stift,
  stil: Partial<TextStil>,
  breite: number,
  hoehe: number,
  zeit?: Sekunden<'clip'>,
): void {
  if (!stil.content?.trim()) return;
  stift.save();
  const maler = new Textmaler(stift, stil, breite, hoehe);
  maler.balken(maler.stil.boxOpacity);
  if (zeit !== undefined && hervorBrauchbar(stil))
    maler.malen(gesprocheneWorte(maler, hervorIndex(stil, zeit)), [
      'kasten',
      'schatten',
      'kontur',
      'fuellung',
    ]);
  else {
    const zeilen = maler.satz.zeilen.flatMap((zeile, i) => maler.teile(i, [zeile]));
    maler.malen(zeilen, ['leuchten', 'schatten', 'kontur', 'fuellung']);
  }
  stift.restore();
}

/** The words of a title, of which the one that is being spoken stands out. */
function gesprocheneWorte(maler: Textmaler, gesprochen: number): Textteil[] {
  const { hervorArt, hervorFarbe, hervorSkala } = maler.stil;
  const worte = maler.satz.zeilen
    .flatMap((zeile, i) => maler.teile(i, zeile.match(/\s+|\S+/g) ?? []))
    .filter(({ text }) => text.trim());
  const wort = worte[gesprochen];
  if (wort && hervorArt === 'farbe') wort.farbe = hervorFarbe;
  if (wort && hervorArt === 'kasten') wort.kasten = hervorFarbe;
  if (wort && hervorArt === 'wachsen') wort.lage = { ...NEUTRAL_EINHEIT, skal: hervorSkala };
  return worte;
}

/** Draws a title as its animator has built it up at a clip time; without an animator as `drawText` does. */
export function drawTextAnimiert(
  stift: Stift,
  stil: Partial<TextStil>,
  breite: number,
  hoehe: number,
  zeit: Sekunden<'clip'>,
): void {
  const animator = animatorVon(stil);
  if (!animator) {
    drawText(stift, stil, breite, hoehe, zeit);
    return;
  }
  if (!stil.content?.trim()) return;
  stift.save();
  const maler = new Textmaler(stift, stil, breite, hoehe);
  const einheiten = aufgebauteEinheiten(maler, animator, zeit + (stil.animatorAb ?? 0));
  // The bar comes with the unit that comes first.
  const erste = einheiten.reduce((hoechste, { lage }) => Math.max(hoechste, lage.alpha), 0);
  maler.balken(maler.stil.boxOpacity * Math.min(1, 1.5 * erste));
  const sichtbar = einheiten.filter(({ text, lage }) => lage.sichtbar && lage.alpha > 0 && text.trim());
  maler.malen(sichtbar, ['schatten', 'kontur', 'leuchten', 'fuellung']);
  stift.restore();
}

/** The units of a title, each where it is at a time. */
function aufgebauteEinheiten(maler: Textmaler, animator: TextAnimator, zeit: number): Textteil[] {
  const { zeilen, groesse } = maler.satz;
  const teile = zerlege(zeilen, animator.einheit).flatMap((zeile, i) =>
    maler.teile(
      i,
      zeile.map(({ text }) => text),
    ),
  );
  return teile.map((teil, nr) => ({
    ...teil,
    lage: einheitStand(animator, nr, teile.length, zeit, groesse),
  }));
}
