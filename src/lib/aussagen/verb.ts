import { VERBFORMEN } from './merkmale.ts';
import { menge } from './muster.ts';
import { FLICKWOERTER, FUNKTIONSWOERTER, wortKern } from './wortarten.ts';

/** With one of them comes a verb. */
const SUBJEKTE = menge('ich du er es wir ihr man');
/** Behind the first word they make it a request: "Heize die Pfanne vor." */
const NACH_BITTE = menge('den die das dem einen eine ein dein deine deinen deinem dir dich mal');
/** Words on -t that are no verbs, and verbs that look like a participle. */
const KEIN_VERB = menge(`
  acht alt bekannt bereit beliebt berühmt breit bunt dicht direkt erst fast fest fett glatt gut hart insgesamt interessant
  kalt komplett konkret laut leicht letzt mit nett perfekt recht rot samt satt schlecht seit selbst sofort sonst spät
  statt tot überhaupt unbekannt vielleicht weit wert zart zuerst zuletzt
`);
const GE_VERBEN = menge('gefällt gehört gelingt genießt genügt gerät geschieht gewinnt');

/** Whether a sentence has a verb, as far as the forms of its words tell. */
export function hatVerb(satz: string): boolean {
  const worte = satz.split(/\s+/).filter((wort) => wortKern(wort));
  return worte.some((wort, i) => {
    const kern = wortKern(wort);
    if (VERBFORMEN.has(kern) || SUBJEKTE.has(kern)) return true;
    if (FUNKTIONSWOERTER.has(kern) || FLICKWOERTER.has(kern) || KEIN_VERB.has(kern)) return false;
    if (i === 0) return NACH_BITTE.has(wortKern(worte[1] ?? ''));
    // Nouns begin with a capital.
    return kern.endsWith('t') && wort === wort.toLowerCase() && (!/^ge/.test(kern) || GE_VERBEN.has(kern));
  });
}
