/** A number as German users read it, with a fixed count of decimals and a true minus sign. */
export function zahlText(wert: number, stellen: number, mitPlus = false): string {
  const betrag = Math.abs(wert).toFixed(stellen).replace('.', ',');
  if (!/[1-9]/.test(betrag)) return betrag;
  return (wert < 0 ? '−' : mitPlus ? '+' : '') + betrag;
}

/** The number in a typed text, with comma or point and whatever unit stands behind it; null when there is none. */
export function zahlLesen(text: string): number | null {
  const treffer = text.replace(/[\s\u00a0\u202f]/g, '').match(/^([+\-−–]?)(\d[\d.,]*|[.,]\d+)/);
  if (!treffer) return null;
  const [, zeichen, ziffern = ''] = treffer;
  const zahl = Number(ohneGruppen(ziffern).replace(',', '.'));
  if (!Number.isFinite(zahl)) return null;
  return zeichen && zeichen !== '+' ? -zahl : zahl;
}

/** "1.920" and "1.920,5" carry a point between thousands, "1.92" a decimal one. */
function ohneGruppen(ziffern: string): string {
  return /^[1-9]\d{0,2}(\.\d{3})+(,\d*)?$/.test(ziffern) ? ziffern.replaceAll('.', '') : ziffern;
}
