import type { TextStil } from '../../lib/projekt/stile.ts';
import { animatorVon, type TextAnimator } from '../../lib/text/animatoren.ts';
import { einheitStand, zerlege } from '../../lib/text/einheiten.ts';
import { hervorBrauchbar, hervorIndex } from '../../lib/text/hervorhebung.ts';
import type { Stift } from '../stift.ts';
import { Textmaler } from './maler.ts';

/** Opacity under which a part isn't worth drawing. */
const UNSICHTBAR = 0.002;

/**
 * Draws a title where its style puts it in a frame. `zeit`, in seconds from the clip's start, is only needed for
 * the word that is being spoken.
 */
export function drawText(
  stift: Stift,
  stil: Partial<TextStil>,
  breite: number,
  hoehe: number,
  zeit?: number,
): void {
  if (!stil.content?.trim()) return;
  stift.save();
  const maler = new Textmaler(stift, stil, breite, hoehe);
  maler.balken(maler.stil.boxOpacity);
  if (zeit !== undefined && hervorBrauchbar(stil)) woerterZeichnen(maler, hervorIndex(stil, zeit));
  else zeilenZeichnen(maler);
  stift.restore();
}

function zeilenZeichnen(maler: Textmaler): void {
  maler.satz.zeilen.forEach((zeile, i) => {
    const [stueck] = maler.stuecke(i, [zeile]);
    maler.leuchten(stueck!);
    maler.einzeln(1, () => {
      maler.schatten();
      maler.kontur(stueck!);
      maler.fuellen(stueck!);
    });
  });
}

function woerterZeichnen(maler: Textmaler, hervorgehoben: number): void {
  const { hervorArt, hervorFarbe, hervorSkala } = maler.stil;
  let nr = 0;
  maler.satz.zeilen.forEach((zeile, i) => {
    for (const stueck of maler.stuecke(i, zeile.match(/\s+|\S+/g) ?? [])) {
      if (!stueck.text.trim()) continue;
      const art = nr++ === hervorgehoben ? hervorArt : null;
      maler.einzeln(1, () => {
        if (art === 'kasten') maler.wortkasten(stueck);
        if (art === 'wachsen') maler.umMitte(stueck, { skal: hervorSkala });
        maler.schatten();
        maler.kontur(stueck);
        maler.fuellen(stueck, art === 'farbe' ? hervorFarbe : undefined);
      });
    }
  });
}

/** Draws a title as its animator has built it up at a clip time; without an animator as `drawText` does. */
export function drawTextAnimiert(
  stift: Stift,
  stil: Partial<TextStil>,
  breite: number,
  hoehe: number,
  zeit: number,
): void {
  const animator = animatorVon(stil);
  if (!animator) {
    drawText(stift, stil, breite, hoehe, zeit);
    return;
  }
  if (!stil.content?.trim()) return;
  stift.save();
  einheitenZeichnen(new Textmaler(stift, stil, breite, hoehe), animator, zeit);
  stift.restore();
}

/** Draws the units of a title where they are at a time. */
function einheitenZeichnen(maler: Textmaler, animator: TextAnimator, zeit: number): void {
  const einheiten = zerlege(maler.satz.zeilen, animator.einheit);
  const anzahl = einheiten.flat().length;
  const staende = Array.from({ length: anzahl }, (_, nr) =>
    einheitStand(animator, nr, anzahl, zeit, maler.satz.groesse),
  );

  // The bar comes with the unit that comes first.
  const erste = staende.reduce((hoechste, { alpha }) => Math.max(hoechste, alpha), 0);
  maler.balken(maler.stil.boxOpacity * Math.min(1, 1.5 * erste));
  einheiten.forEach((zeile, i) => {
    const stuecke = maler.stuecke(
      i,
      zeile.map(({ text }) => text),
    );
    zeile.forEach(({ text, nr }, k) => {
      const lage = staende[nr]!;
      if (!lage.sichtbar || lage.alpha <= UNSICHTBAR || !text.trim()) return;
      const stueck = stuecke[k]!;
      maler.einzeln(lage.alpha, () => {
        maler.umMitte(stueck, lage);
        maler.schatten();
        maler.kontur(stueck);
        maler.leuchten(stueck);
        maler.fuellen(stueck);
      });
    });
  });
}
