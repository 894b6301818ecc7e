import { bildspuren } from '../bild/bildspuren.ts';
import type { Zeitraum } from '../projekt/plantypen.ts';
import type { Clip, Projekt } from '../projekt/typen.ts';
import { clipEnde } from '../tempo/dauer.ts';
import { jeSpur } from '../zeitachse/jespur.ts';

/** Share of the words of a text that another one has, too: those of one language share their little words. */
const GEMEINSAM = 0.2;

/** Words; of scripts without blanks between them each sign. */
const WORTE = /[\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}\p{Script=Thai}]|[\p{L}\p{M}]+/gu;
const worte = (zeilen: readonly string[]): string[] => zeilen.join('\n').toLowerCase().match(WORTE) ?? [];

/** Little words of German, English, French, Spanish, Italian and Turkish, without which hardly any sentence does. */
const KLEINE_WORTE = [
  'der die das den dem des ein eine einen einem einer und oder aber ich du er sie es wir ihr ist sind war hat habe haben wird werden kann nicht kein keine auch nur noch schon mit von zu zum zur auf für im in an am bei aus nach wie was wenn dann dass so mich mir dich dir uns euch sich mein dein sein jetzt hier meine dieser dieses diese sehr',
  'the a an and or but i you he she it we they is are was were has have had will would can not no also only with of to on for in at by from as what when then that so me my your his her our their this these there do does did be been just if',
  'le la les un une des et ou mais je tu il elle nous vous ils elles est sont a ont pas ne que qui dans sur pour avec de du au aux ce cette mon ton son se en y plus si ma très c j',
  'el la los las un una y o pero yo tú él ella nosotros es son está no que en con por para de del al se me te lo su mi más si como esto este muy hay',
  'il lo la i gli le un una e o ma io tu lui lei noi è sono non che di del della in con per da al si mi ti più se come questo questa anche nel mio ho ci',
  'bir ve bu şu da de için ne ben sen o biz siz onlar var yok çok gibi daha ama ile mi mı mu mü ki ya şey değil sonra kadar her hiç nasıl neden çünkü evet hayır burada şimdi bana sana beni seni',
].map((liste) => new Set(liste.split(' ')));

/** By how much its words must outnumber those of the next language: some have the same. */
const VORSPRUNG = 1.3;

/** The language whose little words a text clearly has most of; -1 when that is open. */
function spracheVon(liste: readonly string[]): number {
  const treffer = KLEINE_WORTE.map((kleine) => liste.filter((wort) => kleine.has(wort)).length);
  const [meiste = 0, danach = 0] = treffer.toSorted((a, b) => b - a);
  return meiste > VORSPRUNG * danach ? treffer.indexOf(meiste) : -1;
}

/** Whether two texts are in one language. They may say the same or not. */
function gleicheSprache(eine: readonly string[], andere: readonly string[]): boolean {
  const [a, b] = [worte(eine), worte(andere)];
  if (!a.length || !b.length) return true;
  const [links, rechts] = [spracheVon(a), spracheVon(b)];
  if (links >= 0 && rechts >= 0) return links === rechts;
  const anteil = (liste: readonly string[], bekannte: ReadonlySet<string>) =>
    liste.filter((wort) => bekannte.has(wort)).length / liste.length;
  return Math.max(anteil(a, new Set(b)), anteil(b, new Set(a))) >= GEMEINSAM;
}

export const untertiteltexte = (clips: readonly Clip[]): string[] =>
  clips.map(({ text }) => text?.content ?? '');

/** The subtitles in sight. A hidden track holds a language for later. */
export function sichtbareUntertitel({ clips, tracks }: Pick<Projekt, 'clips' | 'tracks'>): Clip[] {
  const spuren = new Set(bildspuren({ tracks }).map(({ id }) => id));
  return clips.filter(({ istUntertitel, trackId }) => istUntertitel && spuren.has(trackId));
}

/** The subtitles most of which is seen in some stretches of a film. */
export const inZeiten = (untertitel: readonly Clip[], zeiten: readonly Zeitraum<'film'>[]): Clip[] =>
  untertitel.filter((clip) => {
    const mitte = (clip.start + clipEnde(clip)) / 2;
    return zeiten.some(({ von, bis }) => von <= mitte && mitte < bis);
  });

/** The subtitles in sight that are in the language of a text. Each track has one; only what nobody has told is guessed. */
export function untertitelInSprache(
  projekt: Pick<Projekt, 'clips' | 'tracks'>,
  zeilen: readonly string[],
  sprache?: string,
): Clip[] {
  const spuren = jeSpur(sichtbareUntertitel(projekt), ({ trackId }) => trackId);
  return [...spuren.values()]
    .filter((clips) => {
      const ihre = clips.find((clip) => clip.sprache)?.sprache;
      return ihre && sprache ? ihre === sprache : gleicheSprache(untertiteltexte(clips), zeilen);
    })
    .flat();
}
