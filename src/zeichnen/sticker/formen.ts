/** A shape about the origin: `c` is half the size, `strich` the width of the line. */
type Form = (c: number, strich: number, umriss: boolean) => Path2D;

/**
 * Offset from the sticker's centre; y grows downwards as on a canvas, so a negative y lies above
 * it.
 */
type Punkt = readonly [x: number, y: number];

/**
 * Shapes that can be filled or drawn as an outline. `OBEN` is declared further down, so entries
 * may read it only inside their functions: read while this map is being built, it would throw.
 */
const FLAECHEN = new Map<string, Form>(
  Object.entries<Form>({
    kreis,
    ring: kreis,
    rechteck,
    rahmen: rechteck,
    dreieck: (c) =>
      zug([
        [0, -c],
        [0.92 * c, 0.7 * c],
        [-0.92 * c, 0.7 * c],
      ]),
    pfeil: (c) => {
      // Tip, half the shaft and half the head, which is also the head's length. With c = 100 the
      // shaft runs from -125 to 63 and the head from there to 125.
      const [f, m, p] = [1.25 * c, 0.34 * c, 0.62 * c];
      return zug([
        [-f, -m],
        [f - p, -m],
        [f - p, -p],
        [f, 0],
        [f - p, p],
        [f - p, m],
        [-f, m],
      ]);
    },
    // Ten corners, alternately outside and inside, make five points.
    stern: (c) => zacken(10, c, 0.44 * c),
    herz: (c) => {
      const f = 0.95 * c;
      const pfad = new Path2D();
      // Starts at the lower tip, climbs the left half to the notch at -0.42 f and comes back down
      // the mirrored right half.
      pfad.moveTo(0, 0.85 * f);
      pfad.bezierCurveTo(-1.6 * f, -0.25 * f, -0.7 * f, -1.25 * f, 0, -0.42 * f);
      pfad.bezierCurveTo(0.7 * f, -1.25 * f, 1.6 * f, -0.25 * f, 0, 0.85 * f);
      pfad.closePath();
      return pfad;
    },
    blase: (c) => {
      const [f, m] = [1.5 * c, 0.95 * c];
      // The tail's two base corners lie one unit inside the body, so that no gap opens between
      // them.
      return sprechblase(f, m, 0.5 * m, [
        [0.2 * f, m - 1],
        [-0.05 * f, m + 0.55 * c],
        [-0.25 * f, m - 1],
      ]);
    },
    quadrat: (c) => rund(-c, -c, 2 * c, 2 * c, 0.18 * c),
    raute: (c) =>
      zug([
        [0, -c],
        [c, 0],
        [0, c],
        [-c, 0],
      ]),
    fuenfeck: (c) => vieleck(5, c, OBEN),
    sechseck,
    sechseckRahmen: sechseck,
    // An eighth of π is half the step between corners, which puts flat sides at the top, bottom,
    // left and right instead of corners.
    achteck: (c) => vieleck(8, c, Math.PI / 8),
    wolke: (c) => {
      const f = 1.35 * c;
      // The strip ends at 0.58 c, lower than each of the circles (the lowest reaches 0.56 c),
      // which gives the cloud a flat underside.
      const pfad = rund(-f, 0.02 * c, 2 * f, 0.56 * c, 0.28 * c);
      rundum(pfad, -0.52 * f, 0.08 * c, 0.46 * c);
      rundum(pfad, -0.1 * f, -0.3 * c, 0.6 * c);
      rundum(pfad, 0.42 * f, -0.1 * c, 0.5 * c);
      rundum(pfad, 0.78 * f, 0.2 * c, 0.36 * c);
      return pfad;
    },
    gedankenblase: (c) => {
      const [f, m] = [1.4 * c, 0.85 * c];
      const pfad = new Path2D();
      rundum(pfad, 0, -0.1 * c, f, m);
      rundum(pfad, -0.35 * f, m + 0.18 * c, 0.2 * c);
      rundum(pfad, -0.58 * f, m + 0.55 * c, 0.11 * c);
      return pfad;
    },
    blaseEckig: (c) => {
      const [f, m] = [1.5 * c, 0.9 * c];
      return sprechblase(f, m, 0.16 * m, [
        [0.25 * f, m - 1],
        [0.2 * f, m + 0.6 * c],
        [-0.05 * f, m - 1],
      ]);
    },
    knall: (c) => zacken(24, c, 0.66 * c),
    kreuz: (c) => {
      const f = 0.3 * c;
      return zug([
        [-f, -c],
        [f, -c],
        [f, -f],
        [c, -f],
        [c, f],
        [f, f],
        [f, c],
        [-f, c],
        [-f, f],
        [-c, f],
        [-c, -f],
        [-f, -f],
      ]);
    },
    banner: (c) => {
      const [f, m, p] = [1.6 * c, 0.6 * c, 0.34 * c];
      return zug([
        [-f, -m],
        [f, -m],
        [f - p, 0],
        [f, m],
        [-f, m],
        [-f + p, 0],
      ]);
    },
  }),
);

/** Shapes that are always drawn as lines. */
const STRICHE = new Map<string, Form>(
  Object.entries<Form>({
    linie: (c) =>
      striche([
        [-c, 0],
        [c, 0],
      ]),
    plus: (c) =>
      striche(
        [
          [-c, 0],
          [c, 0],
        ],
        [
          [0, -c],
          [0, c],
        ],
      ),
    haken: (c) =>
      striche([
        [-0.85 * c, 0],
        [-0.18 * c, 0.62 * c],
        [0.88 * c, -0.7 * c],
      ]),
  }),
);

/** The outline of a sticker's shape; a name that none has gives a circle. */
export function stickerForm(
  name: string,
  c: number,
  strich: number,
  umriss: boolean,
): { pfad: Path2D; nurStrich: boolean } {
  const linien = STRICHE.get(name);
  // Line shapes are looked up first; for these `nurStrich` tells the caller to stroke even when no
  // outline is asked for, as an open line has no area to fill.
  const form = linien ?? FLAECHEN.get(name) ?? kreis;
  return { pfad: form(c, strich, umriss), nurStrich: linien !== undefined };
}

/** Angle that points up. */
const OBEN = -Math.PI / 2;

function kreis(c: number, strich: number, umriss: boolean): Path2D {
  const pfad = new Path2D();
  // A stroke lies half on either side of its path. With c = 50 and a line of 10 the radius is 45,
  // so the line covers 40 to 50 and the outline is as big as the filled circle.
  rundum(pfad, 0, 0, umriss ? c - strich / 2 : c);
  return pfad;
}

function rechteck(c: number): Path2D {
  return rund(-1.6 * c, -c, 3.2 * c, 2 * c, 0.22 * c);
}

function sechseck(c: number, strich: number, umriss: boolean): Path2D {
  return vieleck(6, umriss ? c - strich / 2 : c, OBEN);
}

function rund(x: number, y: number, b: number, h: number, radius: number): Path2D {
  const pfad = new Path2D();
  pfad.roundRect(x, y, b, h, radius);
  return pfad;
}

/** Adds a circle or an ellipse. */
function rundum(pfad: Path2D, x: number, y: number, rx: number, ry = rx): void {
  // Starts a subpath at the ellipse's own first point; otherwise a line would join it to whatever
  // the path held before.
  pfad.moveTo(x + rx, y);
  pfad.ellipse(x, y, Math.max(0, rx), Math.max(0, ry), 0, 0, 2 * Math.PI);
}

function zug(punkte: readonly Punkt[]): Path2D {
  const pfad = striche(punkte);
  pfad.closePath();
  return pfad;
}

function striche(...zuege: (readonly Punkt[])[]): Path2D {
  const pfad = new Path2D();
  // Each list becomes a subpath of its own, which keeps the two bars of the plus apart; an empty
  // list adds nothing.
  for (const [anfang, ...weiter] of zuege) {
    if (anfang) pfad.moveTo(...anfang);
    for (const punkt of weiter) pfad.lineTo(...punkt);
  }
  return pfad;
}

function vieleck(ecken: number, radius: number, start: number): Path2D {
  return zug(Array.from({ length: ecken }, (_, k) => aufKreis(radius, start + (2 * Math.PI * k) / ecken)));
}

function zacken(ecken: number, aussen: number, innen: number): Path2D {
  // Even corners lie outside, odd ones inside, so `ecken` has to be even: with an odd number the
  // last and the first would both be outer ones.
  return zug(
    Array.from({ length: ecken }, (_, k) =>
      aufKreis(k % 2 ? innen : aussen, OBEN + (2 * Math.PI * k) / ecken),
    ),
  );
}

function aufKreis(radius: number, winkel: number): Punkt {
  return [radius * Math.cos(winkel), radius * Math.sin(winkel)];
}

/** A bubble and its tail as one path that runs the same way round: painted twice, a seam would show through. */
function sprechblase(f: number, m: number, radius: number, zipfel: readonly Punkt[]): Path2D {
  const pfad = rund(-f, -m, 2 * f, 2 * m, radius);
  // `zipfel` has to run clockwise on the screen, as `roundRect` does. Under the default fill rule
  // the overlap then counts 2 and stays filled; run the other way, it would count 0 and leave a
  // hole.
  pfad.addPath(zug(zipfel));
  return pfad;
}
