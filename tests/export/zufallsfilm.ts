/*
 * Builds fast-check arbitraries for random timelines. `spur` first draws independent records for
 * one track, then lays them out in order, because where a clip starts depends on where the one
 * before it ends. `zufallsfilm` draws three such tracks and joins their clips and transitions into
 * one project part. Only the upper two tracks can hold titles, and only the topmost can be hidden.
 */
import fc from 'fast-check';
import { ANIMATIONEN } from '../../src/lib/animation/tabelle.ts';
import { neuerClip } from '../../src/lib/clip/bauen.ts';
import { effektListe } from '../../src/lib/effekte/looks.ts';
import { MISCHMODI } from '../../src/lib/effekte/mischmodi.ts';
import { SPURMATTEN } from '../../src/lib/effekte/spurmatten.ts';
import { VFX } from '../../src/lib/effekte/vfx.ts';
import { vfxGliedNeu } from '../../src/lib/effekte/vfxkette.ts';
import { LOOKS } from '../../src/lib/farbe/filmlooks.ts';
import type { Clip, Projekt, Uebergang } from '../../src/lib/projekt/typen.ts';
import { clipEnde } from '../../src/lib/tempo/dauer.ts';
import { TEMPO_VORLAGEN } from '../../src/lib/tempo/kurve.ts';
import { EIGENER_UEBERGANG, UEBERGAENGE } from '../../src/lib/uebergaenge/tabelle.ts';
import { zufallszahl } from '../zufallszahl.ts';

/**
 * Gives undefined instead of the null that `fc.option` would use, because `spur` drops undefined
 * fields but would pass null on to the clip.
 */
const manchmal = <T>(wert: fc.Arbitrary<T>) => fc.option(wert, { nil: undefined, freq: 2 });
const eines = <T>(liste: readonly T[]) => fc.constantFrom(...liste);
/**
 * Position and size are drawn apart from each other, so a rectangle may end beyond 1: x 0.5 with b
 * 0.9 ends at 1.4. The ranges of `platz` below stop at 1.
 */
const rechteck = fc.record({
  x: zufallszahl(0, 0.5),
  y: zufallszahl(0, 0.5),
  b: zufallszahl(0.1, 0.9),
  h: zufallszahl(0.1, 0.9),
});
const kf = (von: number, bis: number) =>
  fc
    .uniqueArray(fc.record({ t: zufallszahl(0, 2), v: zufallszahl(von, bis) }), {
      minLength: 1,
      maxLength: 4,
      // Compares times alone: of { t: 1, v: 0 } and { t: 1, v: 2 } only one can stay, while equal
      // values at different times may both stay. After the sort the times therefore strictly rise.
      selector: ({ t }) => t,
    })
    .map((liste) => liste.sort((a, b) => a.t - b.t));
/**
 * `fc.constantFrom` refuses an empty list, so `seite` must match at least one row of ANIMATIONEN.
 */
const animation = (seite: string) =>
  eines(ANIMATIONEN.filter((zeile) => zeile.seite === seite)).map(({ id }) => id);

/**
 * `fc.constant` hands out this very array each time, so all clips that draw it share it. Code that
 * changed it in place would change the other clips too.
 */
const BAHN = [
  { t: 0, x: 0, y: 0 },
  { t: 1, x: 0.3, y: 0.2 },
];
/**
 * `look` and `fenster` can stay here as keys with undefined, since `spur` clears only the top
 * level of a clip's fields. A missing `verlauf` becomes an empty list instead.
 */
const grade = fc.record({
  look: manchmal(eines(LOOKS).map(({ id }) => id)),
  sat: zufallszahl(0, 2),
  md: fc.constantFrom(0, 0, 0.5),
  fenster: manchmal(
    fc.record({
      an: fc.constant(true),
      b: zufallszahl(0, 1),
      verlauf: manchmal(fc.constant(BAHN)).map((bahn) => bahn ?? []),
    }),
  ),
});

/** What can be set on a clip; most of it is missing on most clips. */
const felder: fc.Arbitrary<Partial<Clip>> = fc.record({
  speed: fc.constantFrom(1, 1, 1, 0.5, 2, 1.37),
  tempoKurve: manchmal(
    eines(TEMPO_VORLAGEN).map(({ werte }) => werte.map((wert, i): [number, number] => [i / 5, wert])),
  ),
  opacity: fc.constantFrom(1, 1, 0.6),
  scale: fc.constantFrom(1, 1, 1.5, 0.4, 0),
  posX: fc.constantFrom(0, 0, 0.2, -0.9),
  posY: fc.constantFrom(0, 0, 0.1),
  rotation: fc.constantFrom(0, 0, 12, 90),
  bildEin: manchmal(zufallszahl(0, 1)),
  bildAus: manchmal(zufallszahl(0, 1)),
  animation: manchmal(
    fc.record({
      ein: animation('ein'),
      aus: animation('aus'),
      kombo: animation('kombo'),
      dauerEin: zufallszahl(0, 1),
      dauerAus: zufallszahl(0, 1),
    }),
  ),
  kf: manchmal(
    fc.record(
      {
        scale: kf(0, 2),
        posX: kf(-0.5, 0.5),
        rotation: kf(-90, 90),
        opacity: kf(0, 1),
        ankerX: kf(-0.5, 0.5),
      },
      { requiredKeys: [] },
    ),
  ),
  farbe: manchmal(
    fc.record({
      helligkeit: zufallszahl(-0.3, 0.3),
      waerme: zufallszahl(-80, 80),
      vignette: zufallszahl(0, 1),
    }),
  ),
  effekte: manchmal(
    fc.subarray(
      effektListe.map(({ id }) => id),
      { minLength: 1, maxLength: 3 },
    ),
  ),
  // Rarely: they take more time than all else.
  vfx: fc.oneof(
    { weight: 3, arbitrary: fc.constant(undefined) },
    { weight: 1, arbitrary: eines(VFX).map(({ id }) => [vfxGliedNeu(id, id)]) },
  ),
  mischen: manchmal(eines(MISCHMODI).map(({ id }) => id)),
  spurmatte: manchmal(eines(SPURMATTEN).map(({ id }) => id)),
  platz: manchmal(
    fc.record({
      ...{
        x: zufallszahl(0, 0.5),
        y: zufallszahl(0, 0.5),
        b: zufallszahl(0.2, 0.5),
        h: zufallszahl(0.2, 0.5),
      },
      fuellen: fc.boolean(),
    }),
  ),
  zuschnitt: manchmal(rechteck),
  zuschnittKf: manchmal(fc.constant(BAHN)),
  grade: manchmal(grade),
  farbKf: manchmal(
    fc.tuple(grade, grade).map((grades) =>
      // Blurs that change would need the editor's window.
      grades.map(({ md: _, ...grade }, i) => ({ t: 0.2 + i, grade, gradeKnoten: [] })),
    ),
  ),
});

/**
 * The length is drawn without regard to the clips beside it, so a transition of 0.6 can meet a
 * clip that takes only 0.3 from its source.
 */
const uebergang = fc.record({
  type: eines(UEBERGAENGE).map(({ type }) => type),
  duration: zufallszahl(0.1, 0.6),
});
/** A video of the user's own that lies over the cut. */
const eigenerUebergang = (medien: readonly string[]) =>
  fc.record({
    type: fc.constant(EIGENER_UEBERGANG),
    duration: zufallszahl(0.1, 0.6),
    assetId: eines(medien.filter((medium) => medium !== 'titel')),
  });

/** Some clips of a track one after another, with cuts, gaps and transitions between them. */
const spur = (trackId: string, medien: readonly string[], laenge: number, eigene: boolean) =>
  fc
    .array(
      fc.record({
        luecke: fc.constantFrom(0, 0, 0, 0.313),
        medium: eines(medien),
        von: zufallszahl(0, 1),
        dauer: zufallszahl(0.3, 1.5),
        felder,
        uebergang: manchmal(
          eigene
            ? fc.oneof(
                { weight: 3, arbitrary: uebergang },
                { weight: 1, arbitrary: eigenerUebergang(medien) },
              )
            : uebergang,
        ),
      }),
      { minLength: 1, maxLength: laenge },
    )
    .map((liste) => {
      const clips: Clip[] = [];
      const transitions: Uebergang[] = [];
      for (const { luecke, medium, von, dauer, felder, uebergang } of liste) {
        const davor = clips.at(-1);
        // A key that holds undefined still counts in a spread and would overwrite what stands
        // there, so only the fields that were really drawn go into the clip.
        const gesetzt = Object.fromEntries(Object.entries(felder).filter(([, wert]) => wert !== undefined));
        // The start comes from the finished clip before it, with its speed and curve already set,
        // and not from `dauer`, which is a stretch of the source. If that clip ends at 2 and the
        // gap is 0.313, this one starts at 2.313. A first clip starts at its gap alone.
        const clip = neuerClip({
          type: medium === 'titel' ? 'text' : 'media',
          assetId: medium === 'titel' ? null : medium,
          trackId,
          label: medium,
          color: '',
          start: (davor ? clipEnde(davor) : 0) + luecke,
          in: von,
          out: von + dauer,
          ...(medium === 'titel' && { text: { content: 'Titel' } }),
          ...gesetzt,
        });
        // A transition needs two clips that touch, so one drawn for the first clip or after a gap
        // is dropped. The id counts those kept so far and ends with the track, as in u0v1 and
        // u1v1, which keeps ids distinct once the tracks are joined.
        if (davor && uebergang && !luecke)
          transitions.push({
            id: `u${transitions.length}${trackId}`,
            trackId,
            aClipId: davor.id,
            bClipId: clip.id,
            ...uebergang,
          });
        // Added only now, so that `davor` above was still the neighbour and not this clip itself.
        clips.push(clip);
      }
      return { clips, transitions };
    });

/** Timelines of three video tracks with everything on them that a clip can have, and with `eigene` own transitions. */
export const zufallsfilm = (
  medien: readonly string[],
  eigene = false,
): fc.Arbitrary<Pick<Projekt, 'clips' | 'transitions' | 'tracks'>> =>
  fc
    .tuple(
      spur('v0', medien, 4, eigene),
      spur('v1', [...medien, 'titel'], 3, eigene),
      spur('v2', ['titel', ...medien], 2, eigene),
      fc.boolean(),
    )
    .map(([unten, mitte, oben, versteckt]) => ({
      clips: [unten, mitte, oben].flatMap(({ clips }) => clips),
      transitions: [unten, mitte, oben].flatMap(({ transitions }) => transitions),
      tracks: ['v0', 'v1', 'v2'].map((id, index) => ({
        id,
        index,
        kind: 'video' as const,
        name: id,
        height: 60,
        muted: false,
        locked: false,
        hidden: versteckt && index === 2,
      })),
    }));
