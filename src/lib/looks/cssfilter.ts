import type { Einfachlook } from '../projekt/farbtypen.ts';

/** CSS filter with which a thumbnail shows a simple look; sharpness, vignette and grain have no CSS form. */
export function cssFilterFuer(werte: Einfachlook): string {
  const helligkeit = werte.helligkeit + 0.12 * werte.lichter + 0.1 * werte.tiefen;
  const teile = [
    helligkeit !== 0 && `brightness(${(1 + helligkeit).toFixed(3)})`,
    werte.kontrast !== 1 && `contrast(${werte.kontrast.toFixed(3)})`,
    werte.saettigung !== 1 && `saturate(${werte.saettigung.toFixed(3)})`,
    werte.waerme > 0 && `sepia(${Math.min(0.75, werte.waerme / 130).toFixed(3)})`,
    werte.waerme < 0 && `hue-rotate(${Math.round(werte.waerme / 6)}deg)`,
    werte.tint !== 0 && `hue-rotate(${Math.round(werte.tint / 8)}deg)`,
    werte.weich !== 0 && `blur(${(werte.weich * 3).toFixed(2)}px)`,
  ];
  return teile.filter(Boolean).join(' ') || 'none';
}
