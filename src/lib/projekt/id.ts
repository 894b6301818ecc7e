const ZEICHEN = '0123456789abcdefghijklmnopqrstuvwxyz';

/** A new record id: the prefix, an underscore and eight random characters. */
export function neueId(vorsatz = 'id'): string {
  let zufall = '';
  for (let i = 0; i < 8; i++) zufall += ZEICHEN[Math.floor(Math.random() * ZEICHEN.length)];
  return `${vorsatz}_${zufall}`;
}
