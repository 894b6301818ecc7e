/*
 * Turns one excerpt of a recording into what the store needs to create a short, and later puts the
 * spoken lines into it. Planning only reads the store, for a free name, and leaves the writing to
 * the caller, who gets the wish for the new timeline and the plan together. The subtitle step
 * needs that plan again for the frame size and the height of the text, and works on a timeline
 * that is already stored. The check for covered texts reads the store too, so it sees subtitles
 * only after they are written.
 */
import { textSicherheitPruefen } from '../../lib/bild/textlage.ts';
import { clipStueck } from '../../lib/clip/stuecke.ts';
import { neueId } from '../../lib/projekt/id.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import { type ShortBauplan, shortBauplanBauen } from '../../lib/shorts/bauplan.ts';
import { toeneZum } from '../../lib/shorts/begleitton.ts';
import { gruppeStuecke } from '../../lib/shorts/gruppe.ts';
import { layoutVon } from '../../lib/shorts/layouts.ts';
import type { Laufeinstellung, Laufquelle, Textwarnung } from '../../lib/shorts/typen.ts';
import type { Shortwunsch } from '../../lib/shorts/zeitachse.ts';
import { shortsClips } from '../../lib/shorts/zonenclips.ts';
import type { Sprachzeile } from '../../lib/sprache/zeilen.ts';
import { quelleZuClipZeit } from '../../lib/tempo/zeiten.ts';
import { gruppeVorlagen } from '../../lib/textvorlagen/tabelle.ts';
import { vorlageStil } from '../../lib/textvorlagen/vorlage.ts';
import { alsUntertitel, zeilenImFilm } from '../../lib/untertitel/gesprochen.ts';
import { zeitachseMit } from '../../lib/zeitachse/sequenzen.ts';
import { editorStore } from '../store/store.ts';
import { fensterBahnenRechnen } from './bahnen.ts';
import { type Studioquelle, studiokacheln } from './quelle.ts';
import type { Abschnitt } from './stellenwahl.ts';
import { wechselMessen } from './wechsel.ts';

/** Builds one short of a run, and gives it its subtitles. */

export interface Bauwunsch {
  quelle: Studioquelle;
  fest: Laufquelle;
  /** What is heard beside the recording. */
  toene: readonly Clip[];
  einstellung: Laufeinstellung;
  abschnitt: Abschnitt;
  /** From 1. */
  nummer: number;
  herkunft: Shortwunsch['quelle'];
}

/** The excerpt of the recording, with what it was at that time. */
function ausschnitt({ ganze }: Studioquelle, { von, bis }: Abschnitt): Clip {
  // The excerpt counts in seconds of the source file, while the cut is made in clip time, so both
  // ends are converted first.
  const stueck = clipStueck(ganze, quelleZuClipZeit(ganze, von), quelleZuClipZeit(ganze, bis));
  return { ...stueck, id: neueId('clip'), start: 0 };
}

/** The shorts of a later run count on. */
function freierName(nummer: number): string {
  const namen = new Set(editorStore.getState().project.sequenzen?.map(({ name }) => name));
  let frei = nummer;
  // With Short 1 to Short 3 in the project, number 1 becomes Short 4; once that is stored, number
  // 2 becomes Short 5.
  while (namen.has(`Short ${frei}`)) frei++;
  return `Short ${frei}`;
}

/** What a short consists of, and its plan. Null when nothing of the excerpt is left. */
export async function shortPlanen(
  { quelle, fest, toene, einstellung, abschnitt, nummer, herkunft }: Bauwunsch,
  signal: AbortSignal,
): Promise<{ wunsch: Shortwunsch; plan: ShortBauplan } | null> {
  const { layout, zonen, ziel, rahmenArt, abstand, fuellen } = einstellung;
  const kacheln = studiokacheln(einstellung, { groesse: quelle.groesse, rahmen: ziel });
  const stueck = ausschnitt(quelle, abschnitt);
  const wechsel = layout === 'wechsel';
  // Switching shows one zone after the other and goes without window tracks; the plan then gets
  // null for each zone.
  const bahnen = wechsel ? [] : await fensterBahnenRechnen(quelle.medium.path, stueck, zonen, signal);
  const plan = shortBauplanBauen({
    von: abschnitt.von,
    bis: abschnitt.bis,
    quelle: fest,
    ziel,
    layout,
    rahmenArt,
    abstand,
    zonen,
    bahnen: zonen.map((_, i) => bahnen[i] ?? null),
    kacheln,
    herkunft: abschnitt.warum ?? '',
    textAnNaht: true,
  });
  // A failed measurement of the switching becomes null here instead of ending the short, whereas a
  // failure of the window tracks above is passed on.
  const clips = shortsClips(stueck, {
    layout,
    zonen,
    abstand,
    fuellen,
    rahmenArt,
    bahnen,
    abschnitte: wechsel ? await wechselMessen(quelle.medium.path, stueck, zonen).catch(() => null) : null,
    kacheln,
  });
  const format = { width: ziel.b, height: ziel.h };
  const wunsch = {
    name: freierName(nummer),
    rahmen: format,
    clips,
    toene: toeneZum(stueck, quelle, toene),
    zonen: wechsel ? 1 : layoutVon(layout).zonen,
    quelle: herkunft,
  };
  return clips.length ? { wunsch, plan } : null;
}

/** Writes the lines into a short, where its own clips say them now; gives their number. */
export function shortUntertiteln(
  seqId: string,
  zeilen: readonly Sprachzeile[],
  { ziel, untertitelY }: ShortBauplan,
): number {
  const gesagt = (clips: readonly Clip[]) => {
    const sprechende = gruppeStuecke(clips.filter(({ shortsGruppe }) => shortsGruppe));
    // Clips without a file drop out, and a file that is cut into several clips counts once, so
    // each line names it once.
    const dateien = [...new Set(sprechende.flatMap(({ assetId }) => assetId ?? []))];
    const reden = zeilen.map(({ text, von, bis }) => ({
      text,
      teile: dateien.map((assetId) => ({ assetId, von, bis })),
    }));
    // At normal tempo a line heard at 51 in an excerpt from 50 lands at second 1 of the short; at
    // tempo 2 it lands at 0.5.
    return alsUntertitel(zeilenImFilm(reden, sprechende));
  };
  const [vorlage] = gruppeVorlagen('Untertitel', []);
  const stil = vorlage && vorlageStil(vorlage, ziel.b, ziel.h, '');
  // The height from the plan comes last and so wins over one in the template; without a template
  // it is the only style given.
  return editorStore.getState().shortUntertiteln(seqId, gesagt, { ...stil, y: untertitelY });
}

/** The texts of a short that a phone would cover. */
export function textWarnungen(seqId: string): Textwarnung[] {
  const { project } = editorStore.getState();
  const settings = zeitachseMit(project, seqId)?.settings;
  return settings
    ? textSicherheitPruefen(project, seqId, settings).map(({ id, text, vorschlag }) => ({
        clipId: id,
        text,
        vorschlag,
      }))
    : [];
}
