import { type Ansicht, ARBEITSBEREICHE, type Bereichsansichten } from '../projekt/typen.ts';

const ueberNull = (wert: unknown): number | undefined =>
  typeof wert === 'number' && wert > 0 ? wert : undefined;

/** A stored view with a value of the right kind in every field that it must have. */
export function ansichtLesen(wert: Partial<Record<keyof Ansicht, unknown>>): Ansicht {
  const zoom = ueberNull(wert.zoom);
  const scrollX = ueberNull(wert.scrollX);
  return {
    playhead: Number(wert.playhead) || 0,
    auswahl: Array.isArray(wert.auswahl) ? wert.auswahl.filter((id) => typeof id === 'string') : [],
    ...(zoom && { zoom }),
    ...(scrollX && { scrollX }),
  };
}

/** The views of the work areas as a project file holds them, completed and without foreign ones. */
export function bereichStandLesen(wert: unknown): Bereichsansichten {
  const gespeicherte = (wert ?? {}) as Record<string, Record<string, unknown> | null | undefined>;
  const ansichten: Bereichsansichten = {};
  for (const bereich of ARBEITSBEREICHE) {
    const ansicht = gespeicherte[bereich];
    if (!ansicht || typeof ansicht !== 'object') continue;
    ansichten[bereich] = {
      zoom: 25,
      scrollX: 0,
      ...ansichtLesen(ansicht),
      seqId: typeof ansicht.seqId === 'string' ? ansicht.seqId : null,
      leftTab: typeof ansicht.leftTab === 'string' ? ansicht.leftTab : 'medien',
    };
  }
  return ansichten;
}
