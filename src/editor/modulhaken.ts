import { animStand } from '../lib/animation/stand.ts';
import { ANIMATIONEN } from '../lib/animation/tabelle.ts';
import * as masken from '../lib/bild/masken.ts';
import * as spurmatte from '../lib/bild/spurmatte.ts';
import * as spurmatten from '../lib/effekte/spurmatten.ts';
import { VFX, VFX_GRUPPEN } from '../lib/effekte/vfx.ts';
import { vfxDef, vfxStandard } from '../lib/effekte/vfxkette.ts';
import { VFX_KOPF } from '../lib/effekte/vfxkopf.ts';
import { farbKfModul, gradingModul } from '../lib/farbe/module.ts';
import * as mgVorlagen from '../lib/mgvorlagen/tabelle.ts';
import { MG_GRUPPEN } from '../lib/mgvorlagen/typen.ts';
import { STICKER } from '../lib/sticker/tabelle.ts';
import { STICKER_GRUPPEN } from '../lib/sticker/vorlage.ts';
import * as textkatalog from '../lib/textvorlagen/tabelle.ts';
import { TITEL_STILE } from '../lib/textvorlagen/titelstile.ts';
import { taugtAlsUntertitel } from '../lib/textvorlagen/untertitel.ts';
import * as textvorlage from '../lib/textvorlagen/vorlage.ts';
import { wortschatzModul } from '../lib/wortschatz/modul.ts';
import * as einbettung from '../modelle/einbettung.ts';
import * as hintergrund from '../modelle/hintergrund.ts';
import { sprachModul } from '../modelle/sprache.ts';
import * as bildfolge from '../zeichnen/clip/bildfolge.ts';
import * as farbrechner from '../zeichnen/farbe/farbrechner.ts';
import * as vfxwerk from '../zeichnen/gl/vfxwerk.ts';
import * as maskenbild from '../zeichnen/masken/masken.ts';
import * as mattenbild from '../zeichnen/masken/spurmatte.ts';
import { stickerZuPng, zeichneSticker } from '../zeichnen/sticker/sticker.ts';
import * as anleitungen from './handbuch/anleitungen.ts';
import * as messModul from './wiedergabe/messung.ts';
import { fensterVerfolgen } from './wiedergabe/verfolgen.ts';

/**
 * What scripts outside the editor work with, by the window's property that gives it. Whole modules come by a promise:
 * some are only loaded when somebody asks for them.
 */
const HAKEN = {
  __velmoAnim: { ANIMATIONEN, animStand },
  __velmo: {
    lib: {
      anleitungen,
      einbettung,
      farbKf: farbKfModul,
      fuellStellenFinden: sprachModul.lautKandidaten,
      sprache: sprachModul,
      verfolgen: fensterVerfolgen,
    },
  },
  __velmoGrading: gradingModul,
  __velmoAe: async () => (await import('./aftereffects/modul.ts')).aeModul,
  __velmoModelle: async () => ({
    ...(await import('../modelle/werk.ts')),
    ...(await import('../modelle/bereitstellen.ts')),
  }),
  __velmoSprache: async () => sprachModul,
  __velmoWortschatz: async () => wortschatzModul,
  __velmoHintergrund: async () => hintergrund,
  __velmoMaskePerson: hintergrund.maskeFuer,
  __velmoMaskeObjekt: hintergrund.objektMaskeFuer,
  __velmoSelbsttest: () => import('./selbsttest/selbsttest.ts'),
  __velmoBildGl: async () => farbrechner,
  __velmoStickerPng: stickerZuPng,
  __velmoSticker: async () => ({ STICKER, STICKER_GRUPPEN, stickerZuPng, zeichneSticker }),
  __velmoTextVorlagen: TITEL_STILE,
  __velmoTextVorlagenNeu: async () => ({
    ...textvorlage,
    ...textkatalog,
    taugtAlsUntertitel,
    vorlageAufText: textvorlage.vorlageStil,
  }),
  __velmoMgVorlagen: async () => ({ ...mgVorlagen, MG_GRUPPEN }),
  __velmoMasken: async () => ({ ...masken, ...maskenbild }),
  __velmoSpurmatte: async () => ({ ...spurmatten, ...spurmatte, ...mattenbild }),
  __velmoMessung: async () => messModul,
  __velmoVfx: async () => vfxwerk,
  __velmoVfxExport: async () => bildfolge,
  __velmoVfxDefs: async () => ({ VFX, VFX_GRUPPEN, VFX_KOPF, vfxDef, vfxStandard }),
};

/** Puts them within reach; called once, when the editor loads. */
export function modulhakenSetzen(): void {
  Object.assign(window, HAKEN);
}
