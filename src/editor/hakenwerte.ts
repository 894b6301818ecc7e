import { animStand } from '../lib/animation/stand.ts';
import { ANIMATIONEN } from '../lib/animation/tabelle.ts';
import { ZEIT_SEKUNDEN, zeitspanne } from '../lib/aussagen/mengen.ts';
import { WIDERSPRUCH_GRENZEN, widersprechenSich } from '../lib/aussagen/widerspruch.ts';
import { farbKfModul, farbraumModul, gradingModul } from '../lib/farbe/modul.ts';
import { lageFuer } from '../lib/medien/lage.ts';
import { zumSpeichern } from '../lib/projektdatei/speichern.ts';
import { shortsModul } from '../lib/shorts/modul.ts';
import { TITEL_STILE } from '../lib/textvorlagen/titelstile.ts';
import { UEBERGAENGE } from '../lib/uebergaenge/tabelle.ts';
import { einbettungModul } from '../modelle/modul.ts';
import { sprachModul } from '../modelle/sprache.ts';
import { stickerZuPng } from '../zeichnen/sticker/sticker.ts';
import { textToPng } from '../zeichnen/text/textbild.ts';
import * as anleitungen from './handbuch/anleitungen.ts';
import { verfolgen } from './wiedergabe/modul.ts';

/** The window's properties that are a value themselves, for scripts outside the editor; `modulhaken.ts` has the others. */
export const HAKENWERTE = {
  __velmoAnim: { ANIMATIONEN, animStand },
  __velmo: {
    zumSpeichern,
    lib: {
      anleitungen,
      einbettung: einbettungModul,
      farbKf: farbKfModul,
      farbraum: farbraumModul,
      fuellStellenFinden: sprachModul.lautKandidaten,
      shorts: shortsModul,
      sprache: sprachModul,
      verfolgen,
      widerspruch: { WIDERSPRUCH_GRENZEN, ZEIT_SEKUNDEN, widersprechenSich, zeitspanne },
    },
  },
  __velmoGrading: gradingModul,
  __velmoReframe: { lageFuer },
  __velmoStickerPng: stickerZuPng,
  __velmoTextPng: textToPng,
  __velmoTextVorlagen: TITEL_STILE,
  __velmoTransitions: UEBERGAENGE,
};
