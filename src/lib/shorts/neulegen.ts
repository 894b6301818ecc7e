import { tabellenKfAusschnitt } from '../keyframes/stuetzpunkte.ts';
import { neueId } from '../projekt/id.ts';
import type { Clip } from '../projekt/typen.ts';
import { quelleZuClipZeit } from '../tempo/zeiten.ts';
import { abschnitteImStueck } from './abschnitte.ts';
import {
  gruppeAufloesen,
  gruppeQuelle,
  gruppeStuecke,
  layoutVonGruppe,
  zonennummer,
  zugleich,
} from './gruppe.ts';
import { layoutVon } from './layouts.ts';
import { shortsClips, type Zonenwunsch, zonenclip } from './zonenclips.ts';

/** Counts the pieces anew: what begins together is one. */
function stueckeZaehlen(clips: readonly Clip[]): Clip[] {
  const anfaenge = [...new Set(clips.map(({ start }) => start))].sort((a, b) => a - b);
  return clips.map((clip) => ({ ...clip, shortsStueck: anfaenge.indexOf(clip.start) }));
}

/**
 * Lays out anew what shows in zones already. Whatever a piece has of its own stays, and so does what only one of the
 * windows has. Sections and paths count from the start of the whole recording, as `gruppeQuelle` gives it.
 */
export function gruppeNeuLegen(gruppe: readonly Clip[], wunsch: Zonenwunsch): Clip[] {
  const ganze = gruppeQuelle(gruppe);
  if (!ganze) return [];
  const { layout, abschnitte, bahnen, gruppe: shortsGruppe = neueId('sg') } = wunsch;
  const stuecke = gruppeAufloesen(gruppe);
  if (layout === 'wechsel') {
    const gewechselt = stuecke.flatMap((stueck) =>
      shortsClips(stueck, {
        ...wunsch,
        gruppe: shortsGruppe,
        abschnitte: abschnitte && abschnitteImStueck(abschnitte, ganze, stueck),
      }),
    );
    return stueckeZaehlen(gewechselt);
  }

  const fenster = (stueck: Clip, nr: number): Clip => {
    const bahn = bahnen?.[nr];
    const [von, bis] = [quelleZuClipZeit(ganze, stueck.in), quelleZuClipZeit(ganze, stueck.out)];
    return {
      ...zonenclip(stueck, wunsch, nr, (bahn && tabellenKfAusschnitt(bahn, von, bis)) ?? null),
      shortsGruppe,
    };
  };
  const erste = stuecke.map((stueck) => fenster(stueck, 0));
  const vergeben = new Set(erste.map(({ id }) => id));
  // Clips that show one after another tell nothing about windows that show together.
  const bisherige = layoutVonGruppe(gruppe) === 'wechsel' ? [] : gruppe;
  const weitere = Array.from({ length: layoutVon(layout).zonen - 1 }, (_, i) => {
    const eigene = bisherige.filter((clip) => zonennummer(clip) === i + 1);
    // Where only the sound of the first one was cut, the others are one again.
    const verbundene = gruppeStuecke(
      (eigene.length ? eigene : stuecke).map((stueck) => fenster(stueck, i + 1)),
    );
    return verbundene.map((clip): Clip => {
      const teiltMit = erste.find((andere) => zugleich(andere, clip))?.id;
      return { ...clip, ...(vergeben.has(clip.id) && { id: neueId('clip') }), ...(teiltMit && { teiltMit }) };
    });
  });
  return stueckeZaehlen([...erste, ...weitere.flat()]);
}
