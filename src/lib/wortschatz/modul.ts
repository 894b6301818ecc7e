import { KURZ_UNTER, WORTSCHATZ_START, wortschatzMischen } from './eintraege.ts';
import { abstand, aehnlich, koeln, normal } from './klang.ts';
import {
  FENSTER_MAX,
  korrekturenFinden,
  nichtTrennen,
  passt,
  SCHREIB_AB,
  transkriptKorrigieren,
  wortschatzBefund,
} from './korrektur.ts';

/** All that can be done with the vocabulary, for scripts outside the editor. */
export const wortschatzModul = {
  FENSTER_MAX,
  KURZ_UNTER,
  SCHREIB_AB,
  WORTSCHATZ_START,
  abstand,
  aehnlich,
  koeln,
  korrekturenFinden,
  nichtTrennen,
  normal,
  passt,
  transkriptKorrigieren,
  wortschatzBefund,
  wortschatzMischen,
};
