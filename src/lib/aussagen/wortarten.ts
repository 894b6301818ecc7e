import { menge } from './muster.ts';

/** Conjunctions: a sentence that begins with one needs the sentence before it. */
export const BINDEWOERTER = menge(`
  weil obwohl damit sodass wenn falls während nachdem bevor seit seitdem bis indem sofern aber denn
  sondern doch jedoch allerdings und oder also deswegen folglich somit
`);

/** Fillers and hesitations. */
export const FLICKWOERTER = menge(`
  ähm ähh äh ehm hm hmm öh mhm also halt eben ja ne nech gell quasi sozusagen irgendwie irgendwas
  eigentlich praktisch einfach mal so nun tja naja okay ok wirklich total voll echt schon eh
`);

/** Articles, pronouns, prepositions, auxiliary verbs and particles: they carry no content. */
export const FUNKTIONSWOERTER = menge(`
  der die das den dem des ein eine einen einem einer eines und oder aber denn sondern doch sowie bzw
  ich du er sie es wir ihr man mich dich sich uns euch mir dir ihm ihn ihnen mein dein sein unser
  euer in im an am auf aus bei beim mit nach von vom zu zum zur für über unter vor hinter neben
  zwischen durch gegen ohne um ist sind war waren bin bist seid sei wäre gewesen hat habe haben
  hatte hatten hast habt wird werden wurde wurden worden werde wirst kann können konnte konnten muss
  müssen musste soll sollen sollte will wollen wollte darf dürfen mag möchte nicht kein keine keinen
  nichts nie noch nur auch schon sehr wie was wer wo wann warum welche welcher welches dass weil
  wenn als da damit ob dann hier dort mehr viel viele alle alles jeder jede jedes etwas manche immer
  oft meist wieder jetzt heute gerade eben gleich ans ins aufs fürs
`);

/** A word in lower case without the marks around it; empty for marks alone. */
export const wortKern = (wort: string): string =>
  wort.toLowerCase().replace(/^[^\p{L}\p{N}]+|[^\p{L}\p{N}]+$/gu, '');

/** The first word of a text as it is written. */
export const erstesWort = (text: string): string => text.trim().split(/\s/, 1)[0]!;

/** "Also, ich baue …" only takes a run-up; "Also baue ich …" draws a conclusion. */
const ANLAUF =
  /^[Aa]lso(?:,|\s(?:ich|du|er|sie|es|wir|ihr|man|d(?:er|ie|as|e[mn])|dies(?:e[mnrs]?)?|jede[mnrs]?|(?:[mds]|k)?ein(?:e[mnrs]?)?|unsere?|hier|heute|a[mn]|i[mn]|auf|bei|mit|nach|für|wenn|was|wie|\p{Lu}\p{L}*)(?!\p{L}))/u;
export const istAnlauf = (text: string): boolean => ANLAUF.test(text.trim());

export const beginntMitBindewort = (text: string): boolean =>
  BINDEWOERTER.has(wortKern(erstesWort(text))) && !istAnlauf(text);

/** Whether a word's core says something by itself. */
export const traegtInhalt = (kern: string): boolean =>
  kern !== '' && !FLICKWOERTER.has(kern) && !FUNKTIONSWOERTER.has(kern);

/** The parts between all that is neither letter nor digit, in lower case. */
export const wortTeile = (text: string): string[] => text.toLowerCase().match(/[\p{L}\p{N}]+/gu) ?? [];

/** What a text speaks of, in its order; a term that comes again is there again. */
export const inhaltsBegriffe = (text: string): string[] =>
  wortTeile(text).filter((kern) => kern.length >= 4 && traegtInhalt(kern));

/** Articles, prepositions and conjunctions that end no sentence. */
const NIE_AM_ENDE = menge(`
  der den dem des ein eine einen einem einer eines mein meine meinen meinem meiner dein deine deinen deinem deiner unser
  unsere unseren unserem unserer jeder jede jedes jeden jedem kein und oder dass weil im am vom zum zur ins fürs für von mit aus bei
`);

/** Whether a text without an end breaks off before a word that has to come. */
export const verlangtMehr = (text: string): boolean => NIE_AM_ENDE.has(wortTeile(text).at(-1) ?? '');
