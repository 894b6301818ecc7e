/*
 * Puts functions on the window through which scripts outside the editor reach its modules. `HAKEN`
 * maps each property to a function that imports what it needs on the first call; some then hand
 * over the module or an object from it, others pass their arguments on and give the result.
 * `modulhakenSetzen` installs them all at once and adds the ready values later. The imports at the
 * top are types only and vanish when compiled, so they load nothing; a normal import there would
 * undo the late loading.
 */
import type { Bausteinrolle } from '../lib/projekt/typen.ts';
import type * as hintergrund from '../modelle/hintergrund.ts';
import type * as ablegen from './medien/ablegen.ts';
import type * as einlesen from './medien/einlesen.ts';
import type * as probe from './regie/bildgueteprobe.ts';

/** The members of several modules as one. */
async function vereint(...module: Promise<object>[]): Promise<object> {
  // Loads them side by side and copies their members into a new object. Where two modules export
  // the same name, the later argument wins. The copy holds the values of that moment: an export
  // that its module reassigns afterwards doesn't change in it.
  return Object.assign({}, ...(await Promise.all(module)));
}

/** Brings files into the open project; gives the ids of what came in. */
const importieren = async (...wie: Parameters<typeof einlesen.importPfade>) =>
  (await import('./medien/einlesen.ts')).importPfade(...wie);

/**
 * What scripts outside the editor work with, by the window's property that gives it. Each module is only loaded when
 * somebody asks for it, so that no start of the program waits for any of them.
 */
const HAKEN = {
  __velmoImport: importieren,
  __velmoImportPfade: importieren,
  // The parameters are taken from the type of the function itself, so a change to its signature
  // carries over to the hook.
  __velmoAblegen: async (...wie: Parameters<typeof ablegen.dateienAblegen>) =>
    (await import('./medien/ablegen.ts')).dateienAblegen(...wie),
  __velmoOrdnerImport: async (pfad?: string) => (await import('./medien/ablegen.ts')).ordnerImportieren(pfad),
  __velmoImportDialog: async () => (await import('./medien/importdialog.ts')).importDialog(),
  __velmoMedia: async () => (await import('./wiedergabe/modul.ts')).medienModul,
  // Spread into a new object, so a script gets the counts as they stand at the call and can
  // compare two of them. A later count needs another call.
  __velmoVorschauZaehler: async () => ({ ...(await import('./wiedergabe/freistellung.ts')).maskenZaehler }),
  // Calls the function right away instead of handing it over.
  __velmoVorschauZaehlerNull: async () => (await import('./wiedergabe/freistellung.ts')).zaehlerNull(),
  // Unlike the counters above, this gives the module's own export and not a copy.
  __velmoSprungZaehler: async () => (await import('./wiedergabe/sprung.ts')).sprungZaehler,
  // Gives the module itself, with all its exports. Asking again loads nothing anew, since the
  // runtime keeps a module once it is imported.
  __velmoSchriften: () => import('./schriften/schriften.ts'),
  __velmoAnker: () => import('../lib/clip/anker.ts'),
  __velmoBildlage: () => vereint(import('../lib/bild/zelle.ts'), import('../lib/bild/leerezelle.ts')),
  __velmoTextLayout: async () => (await import('../zeichnen/text/modul.ts')).textlayoutModul,
  __velmoTextAnim: () => vereint(import('../lib/text/animatoren.ts'), import('../lib/text/einheiten.ts')),
  // Text rendering is spread over six modules; a script sees them as one object and needn't know
  // which of them a function comes from.
  __velmoTextRender: () =>
    vereint(
      import('../zeichnen/text/zeichnen.ts'),
      import('../zeichnen/text/textsatz.ts'),
      import('../zeichnen/text/textbild.ts'),
      import('../lib/text/stil.ts'),
      import('../lib/text/einheiten.ts'),
      import('../lib/text/hervorhebung.ts'),
    ),
  // This hook and the next take different objects from one module, which is loaded only once for
  // both.
  __velmoAuftragModul: async () => (await import('./shorts/modul.ts')).auftragModul,
  __velmoAktionen: async () => (await import('./shorts/modul.ts')).aktionenModul,
  __velmoAe: async () => (await import('./aftereffects/modul.ts')).aeModul,
  __velmoKeyframes: async () => (await import('../lib/keyframes/modul.ts')).keyframeModul,
  __velmoKfKurve: async () => (await import('../lib/keyframes/modul.ts')).kfKurvenModul,
  __velmoModelle: async () => (await import('../modelle/modul.ts')).modelleModul,
  __velmoSprache: async () => (await import('../modelle/sprache.ts')).sprachModul,
  __velmoLangmaterial: () => import('../lib/regie/langmaterial.ts'),
  // From here to `__velmoZoomplan` the hooks share one module: whichever is asked first loads it,
  // and the others then find it there.
  __velmoSkript: async () => (await import('../lib/regie/module.ts')).skriptModul,
  __velmoTakewahl: async () => (await import('../lib/regie/module.ts')).takesModul,
  __velmoBroll: async () => (await import('../lib/regie/module.ts')).szenenModul,
  __velmoSchnittplan: async () => (await import('../lib/regie/module.ts')).schnittplanModul,
  __velmoVorgaben: async () => (await import('../lib/regie/module.ts')).vorgabenModul,
  __velmoZoomplan: async () => (await import('../lib/regie/module.ts')).zoomModul,
  __velmoShorts: async () => (await import('../lib/shorts/modul.ts')).shortsModul,
  __velmoBildstelle: async () => (await import('../lib/shorts/modul.ts')).bildstelleModul,
  __velmoBildGuete: async (...wie: Parameters<typeof probe.bildGuetePruefen>) =>
    (await import('./regie/bildgueteprobe.ts')).bildGuetePruefen(...wie),
  // The order is turned round on the way: scripts give the paths first and the role second,
  // `inRolleImportieren` wants the role first.
  __velmoRegieAblegen: async (pfade: readonly string[], art: Bausteinrolle) =>
    (await import('./regie/rollenimport.ts')).inRolleImportieren(art, pfade),
  __velmoWortschatz: async () => (await import('../lib/wortschatz/modul.ts')).wortschatzModul,
  __velmoWerkzeuge: async () => (await import('./handbuch/werkzeuge.ts')).werkzeugModul,
  __velmoHintergrund: async () => (await import('../modelle/modul.ts')).hintergrundModul,
  __velmoMaskePerson: async (...wie: Parameters<typeof hintergrund.maskeFuer>) =>
    (await import('../modelle/hintergrund.ts')).maskeFuer(...wie),
  __velmoMaskeObjekt: async (...wie: Parameters<typeof hintergrund.objektMaskeFuer>) =>
    (await import('../modelle/hintergrund.ts')).objektMaskeFuer(...wie),
  __velmoSelbsttest: () => import('./selbsttest/selbsttest.ts'),
  // Adds two functions to those of the module. Both ask for the state at each call and not when
  // the hook is loaded, so a script that keeps the object still gets the current answer.
  __velmoBildGl: async () => {
    const rechner = await import('../zeichnen/farbe/farbrechner.ts');
    const bildGlDa = () => rechner.bildGlStand().anAus === 'an';
    // Null unless the state is 'an'; `bildGlRoh` isn't even called otherwise.
    return { ...rechner, bildGlDa, bildGl: () => (bildGlDa() ? rechner.bildGlRoh() : null) };
  },
  __velmoSticker: async () => {
    const [{ STICKER }, { STICKER_GRUPPEN }, { stickerZuPng, zeichneSticker }] = await Promise.all([
      import('../lib/sticker/tabelle.ts'),
      import('../lib/sticker/vorlage.ts'),
      import('../zeichnen/sticker/sticker.ts'),
    ]);
    // Only these four names are handed out, not all that the three modules export.
    return { STICKER, STICKER_GRUPPEN, stickerZuPng, zeichneSticker };
  },
  __velmoTextVorlagenNeu: async () => {
    const [vorlage, katalog, { taugtAlsUntertitel }] = await Promise.all([
      import('../lib/textvorlagen/vorlage.ts'),
      import('../lib/textvorlagen/tabelle.ts'),
      import('../lib/textvorlagen/untertitel.ts'),
    ]);
    // `vorlageAufText` is a second name for `vorlageStil`. If both modules export the same name,
    // the one from `katalog` wins, because it is spread later.
    return { ...vorlage, ...katalog, taugtAlsUntertitel, vorlageAufText: vorlage.vorlageStil };
  },
  __velmoMgVorlagen: async () => {
    const [vorlagen, { MG_GRUPPEN }] = await Promise.all([
      import('../lib/mgvorlagen/tabelle.ts'),
      import('../lib/mgvorlagen/typen.ts'),
    ]);
    return { ...vorlagen, MG_GRUPPEN };
  },
  /** Until the monitor stands, which then tries it on a clip. */
  __velmoFreistellen: () =>
    vereint(
      import('../lib/freistellen/einfarbig.ts'),
      import('../lib/freistellen/urteil.ts'),
      import('../lib/freistellen/verfahren.ts'),
    ),
  // Puts two modules that are both called masken, one from the library and one that draws, into
  // one object.
  __velmoMasken: () => vereint(import('../lib/bild/masken.ts'), import('../zeichnen/masken/masken.ts')),
  __velmoSpurmatte: async () => {
    const [{ SPURMATTEN }, bild, zeichnen] = await Promise.all([
      import('../lib/effekte/spurmatten.ts'),
      import('../lib/bild/spurmatte.ts'),
      import('../zeichnen/masken/spurmatte.ts'),
    ]);
    // Makes a lookup by id from the list: an entry with the id 'a' becomes `a: { luma, um }`, and
    // its other fields are left out. Should an id occur twice, the last entry counts.
    const MATTE_FFMPEG = Object.fromEntries(SPURMATTEN.map(({ id, luma, um }) => [id, { luma, um }]));
    return { SPURMATTEN, MATTE_FFMPEG, ...bild, ...zeichnen };
  },
  __velmoMessung: () => import('./wiedergabe/messung.ts'),
  __velmoVfx: () => import('../zeichnen/gl/vfxwerk.ts'),
  __velmoVfxExport: () => import('../zeichnen/clip/bildfolge.ts'),
  __velmoVfxDefs: async () => {
    const [{ VFX, VFX_GRUPPEN }, { VFX_KOPF }, { vfxDef, vfxStandard }] = await Promise.all([
      import('../lib/effekte/vfx.ts'),
      import('../lib/effekte/vfxkopf.ts'),
      import('../lib/effekte/vfxkette.ts'),
    ]);
    return { VFX, VFX_GRUPPEN, VFX_KOPF, vfxDef, vfxStandard };
  },
};

/** Puts them within reach; called once, when the editor loads. */
export function modulhakenSetzen(): void {
  // The functions are in place as soon as this call returns, while the values come later and a
  // script has to wait for them. The timeout sees to it that a start which never falls idle delays
  // their loading by about five seconds and not without end.
  Object.assign(window, HAKEN);
  // Hooks that are a value can't be loaded by a call: they follow when the start has nothing left to do.
  requestIdleCallback(async () => Object.assign(window, (await import('./hakenwerte.ts')).HAKENWERTE), {
    timeout: 5000,
  });
}
