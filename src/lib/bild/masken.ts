import type { ClipMaske, Maskenpunkt } from '../projekt/stile.ts';
import type { Sekunden } from '../sekunden.ts';

/** Shapes closer in time than this are one. */
const FORM_NAH = 0.02;

/** Handle length, as a share of the radius, with which four bezier curves make a circle. */
const KREISGRIFF = 0.5523;

type Form = ClipMaske['formen'][number];
type Griff = Maskenpunkt['rein'];

/** The outlines with which a new mask can begin. */
const VORGABEN = {
  rechteck: [
    { x: 0.25, y: 0.25 },
    { x: 0.75, y: 0.25 },
    { x: 0.75, y: 0.75 },
    { x: 0.25, y: 0.75 },
  ],
  ellipse: kreis(0.25),
  frei: [
    { x: 0.35, y: 0.3 },
    { x: 0.65, y: 0.32 },
    { x: 0.7, y: 0.7 },
    { x: 0.3, y: 0.68 },
  ],
} satisfies Record<string, Maskenpunkt[]>;

export type Maskenvorgabe = keyof typeof VORGABEN;

function kreis(r: number): Maskenpunkt[] {
  const g = KREISGRIFF * r;
  return [
    { x: 0.5, y: 0.5 - r, raus: [g, 0], rein: [-g, 0] },
    { x: 0.5 + r, y: 0.5, raus: [0, g], rein: [0, -g] },
    { x: 0.5, y: 0.5 + r, raus: [-g, 0], rein: [g, 0] },
    { x: 0.5 - r, y: 0.5, raus: [0, -g], rein: [0, g] },
  ];
}

/** A new mask with one of the ready outlines. */
export function maskeNeu(id: string, art: Maskenvorgabe = 'rechteck'): ClipMaske {
  return {
    id,
    an: true,
    modus: 'addieren',
    weich: 0.02,
    erweitern: 0,
    deckkraft: 1,
    invert: false,
    formen: [{ t: 0, punkte: structuredClone(VORGABEN[art]) }],
  };
}

/** Whether any mask of a clip cuts; without one the clip shows whole. */
export function maskenAktiv(masken: readonly ClipMaske[] | undefined): boolean {
  return masken?.some(({ an, formen }) => an && (formen[0]?.punkte.length ?? 0) >= 3) ?? false;
}

/** Whether a mask's outline moves. */
export function maskeAnimiert({ formen }: ClipMaske): boolean {
  return formen.length > 1;
}

/** Whether any mask that cuts moves. */
export function maskenAnimiert(masken: readonly ClipMaske[] | undefined): boolean {
  return masken?.some((maske) => maske.an && maskeAnimiert(maske)) ?? false;
}

const nachZeit = (formen: readonly Form[]) => formen.toSorted((a, b) => a.t - b.t);

/** A mask's outline at a clip time. */
export function punkteBei({ formen }: ClipMaske, zeit: Sekunden<'clip'>): Maskenpunkt[] {
  if (formen.length < 2) return formen[0]?.punkte ?? [];
  const sortiert = nachZeit(formen);
  const naechste = sortiert.findIndex(({ t }) => t >= zeit);
  const b = sortiert.at(naechste)!;
  const a = sortiert[naechste - 1];
  if (!a || naechste < 0) return b.punkte;
  const spanne = b.t - a.t;
  return mische(a.punkte, b.punkte, spanne < 1e-6 ? 1 : (zeit - a.t) / spanne);
}

const zwischen = (a: number, b: number, anteil: number) => a + (b - a) * anteil;

function griffZwischen(a: Griff, b: Griff, anteil: number): Griff {
  if (!a && !b) return undefined;
  const [ax, ay] = a ?? [0, 0];
  const [bx, by] = b ?? [0, 0];
  return [zwischen(ax, bx, anteil), zwischen(ay, by, anteil)];
}

/** The outline between two others; points that only the longer one has stay as they are. */
export function mische(a: readonly Maskenpunkt[], b: readonly Maskenpunkt[], anteil: number): Maskenpunkt[] {
  const laenger = a.length > b.length ? a : b;
  return laenger.map((punkt, i) => {
    const von = a[i];
    const bis = b[i];
    if (!von || !bis) return punkt;
    const gemischt: Maskenpunkt = { x: zwischen(von.x, bis.x, anteil), y: zwischen(von.y, bis.y, anteil) };
    const rein = griffZwischen(von.rein, bis.rein, anteil);
    const raus = griffZwischen(von.raus, bis.raus, anteil);
    if (rein) gemischt.rein = rein;
    if (raus) gemischt.raus = raus;
    return gemischt;
  });
}

/** Which of some shapes stands at a clip time; -1 for none. */
const formBei = (formen: readonly Form[], zeit: Sekunden<'clip'>) =>
  formen.findIndex(({ t }) => Math.abs(t - zeit) < FORM_NAH);

/** The mask with a shape of its own at a clip time, from which on its outline moves; the same mask where it has one. */
export function formFesthalten(maske: ClipMaske, zeit: Sekunden<'clip'>): ClipMaske {
  if (formBei(maske.formen, zeit) >= 0) return maske;
  const neu: Form = { t: Math.max(0, Math.round(zeit * 1000) / 1000), punkte: punkteBei(maske, zeit) };
  return { ...maske, formen: nachZeit([...maske.formen, neu]) };
}

/**
 * The mask with one point moved at a clip time. A still outline changes for all times; a moving one gets a new shape
 * there if none is near.
 */
export function punktSetzen(
  maske: ClipMaske,
  zeit: Sekunden<'clip'>,
  index: number,
  x: number,
  y: number,
  raster = 0.001,
): ClipMaske {
  // Dividing by the whole number keeps 0.123 free of a tail of digits.
  const gerastet = (wert: number) => Math.round(wert / raster) / Math.round(1 / raster);
  const bewegt = (punkte: readonly Maskenpunkt[]) =>
    punkte.map((punkt, i) => (i === index ? { ...punkt, x: gerastet(x), y: gerastet(y) } : punkt));

  const { formen } = maskeAnimiert(maske) ? formFesthalten(maske, zeit) : maske;
  const hier = Math.max(0, formBei(formen, zeit));
  return {
    ...maske,
    formen: formen.map((form, i) => (i === hier ? { ...form, punkte: bewegt(form.punkte) } : form)),
  };
}

const halb = (a: Maskenpunkt, b: Maskenpunkt): Maskenpunkt => ({ x: (a.x + b.x) / 2, y: (a.y + b.y) / 2 });
const griffVon = (a: Maskenpunkt, b: Maskenpunkt): [number, number] => [b.x - a.x, b.y - a.y];
const griffende = ({ x, y }: Maskenpunkt, [dx, dy]: [number, number] = [0, 0]): Maskenpunkt => ({
  x: x + dx,
  y: y + dy,
});

/** An edge with a point in its middle; a bent one keeps its way. */
function kanteGeteilt(a: Maskenpunkt, b: Maskenpunkt): [Maskenpunkt, Maskenpunkt, Maskenpunkt] {
  if (!a.raus && !b.rein) return [a, halb(a, b), b];
  const [c, d] = [griffende(a, a.raus), griffende(b, b.rein)];
  const [ac, cd, db] = [halb(a, c), halb(c, d), halb(d, b)];
  const [davor, danach] = [halb(ac, cd), halb(cd, db)];
  const mitte = halb(davor, danach);
  return [
    { ...a, raus: griffVon(a, ac) },
    { ...mitte, rein: griffVon(mitte, davor), raus: griffVon(mitte, danach) },
    { ...b, rein: griffVon(b, db) },
  ];
}

/** The mask with a point more, halfway between the given one and its successor. */
export function punktHinzu(maske: ClipMaske, index: number): ClipMaske {
  const formen = maske.formen.map((form) => {
    const a = form.punkte[index];
    const naechster = index + 1 < form.punkte.length ? index + 1 : 0;
    const b = form.punkte[naechster];
    if (!a || !b) return form;
    const [davor, mitte, danach] = kanteGeteilt(a, b);
    const punkte = form.punkte
      .with(index, davor)
      .with(naechster, danach)
      .toSpliced(index + 1, 0, mitte);
    return { ...form, punkte };
  });
  return { ...maske, formen };
}

/** The mask without a point; an outline keeps at least three. */
export function punktWeg(maske: ClipMaske, index: number): ClipMaske {
  if ((maske.formen[0]?.punkte.length ?? 0) <= 3) return maske;
  return {
    ...maske,
    formen: maske.formen.map((form) => ({ ...form, punkte: form.punkte.filter((_, i) => i !== index) })),
  };
}
