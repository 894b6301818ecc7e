import { rolleAusOrdner } from '../regie/bausteine.ts';
import { elternOrdner, ohneEndung, pfadteile } from './pfad.ts';

/** What cameras and phones call their files, and where files lie by themselves. None of it says what a film is about. */
const NICHTSSAGEND = new Set(
  [
    'img vid mov mvi dsc dscn dscf gopr gx gh gp dji pxl clip rec untitled unbenannt',
    'whatsappvideo whatsappvideoat whatsappvideoum screenrecording bildschirmaufnahme',
    'dcim apple canon msdcf camera kamera download downloads video videos movies filme bilder pictures',
    'desktop schreibtisch documents dokumente tmp temp',
  ].flatMap((zeile) => zeile.split(' ')),
);

const sagtNichts = (name: string): boolean => {
  const worte = name.toLowerCase().replace(/[^\p{L}]/gu, '');
  return !worte || NICHTSSAGEND.has(worte) || rolleAusOrdner(worte) !== null;
};

/**
 * A name for a project that begins with this file: the file's, that of its folder, or the day. The folders for the parts of
 * an ad lie in one that says what it is for.
 */
export function projektname(pfad: string, heute = new Date()): string {
  const teile = pfadteile(pfad);
  const datei = ohneEndung(teile.pop() ?? '').trim();
  while (rolleAusOrdner(teile.at(-1) ?? '')) teile.pop();
  const genannt = [datei, elternOrdner([...teile, datei].join('/'))].find((name) => !sagtNichts(name));
  return genannt ?? `Video vom ${heute.toLocaleDateString('de', { day: 'numeric', month: 'long' })}`;
}
