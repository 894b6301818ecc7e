/*
 * Holds the handbook texts on exporting and on keeping projects together, as plain data that the
 * page filters and prints. The type import vanishes at build time; that matters because
 * anleitungen.ts itself loads these texts through texte.ts, and a value import here would close a
 * circle. The order of the entries is the order on the page, as the filter keeps it.
 */
import type { Anleitungsgruppe } from '../anleitungen.ts';

/**
 * The group name is searched along with each entry, so "export" finds all nine, even those that
 * don't use the word. The title with "XML" answers one of the examples in the placeholder of the
 * search field. That the preview plays copies and the export takes the originals is also said
 * under "Arbeitskopien" in medien.ts; the two have to change together.
 */
export const EXPORT: Anleitungsgruppe = {
  gruppe: 'Export',
  eintraege: [
    {
      titel: 'Exportieren',
      text: 'Strg+E, Vorlage wählen, Namen und Ordner prüfen, los. Der Film sieht genauso aus wie im Monitor.',
    },
    {
      titel: 'Mehrere Exporte nacheinander',
      text: 'Leg Exporte in die Warteschlange. Sie laufen einer nach dem anderen, während du weiterarbeitest. Stürzt der Rechner dabei ab, nennt die Liste beim nächsten Start, welche Filme noch fehlen.',
    },
    {
      titel: 'Erweiterte Einstellungen',
      text: 'Unter „Erweitert" wählst du Format, Auflösung, Bildrate, Qualität und ob der Prozessor oder die Grafikkarte rechnet.',
    },
    {
      titel: 'Warnung vor zu kleiner Auflösung',
      text: 'Liegt schärferes Material auf der Timeline, als der Export zeigen würde, sagt Velmo das vorher. Ein Klick stellt die passende Auflösung ein.',
    },
    {
      titel: 'Der Film ist schärfer als die Vorschau',
      text: 'Die Vorschau spielt kleine Arbeitskopien ab. Der Export nimmt immer deine Originale und ist deshalb feiner als das, was du beim Schneiden siehst.',
    },
    {
      titel: 'Was beim Export Zeit kostet',
      text: 'Nach dem Export zeigt „Woran die Zeit ging", was lange gedauert hat. Masken, freigestellte Clips und Titel, die sich Zeichen für Zeichen aufbauen, werden Bild für Bild gerechnet.',
    },
    {
      titel: 'Nur der Ton',
      text: 'Die Vorlage „Nur Audio" schreibt den Ton ohne Bild.',
    },
    {
      titel: 'XML für andere Schnittprogramme',
      text: 'Unter „Für andere Programme" gibst du den Schnitt als XML weiter. Titel und Aufkleber kennen andere Programme nicht; sie fehlen darin.',
    },
    {
      titel: 'Tonspuren einzeln',
      text: '„Tonspuren einzeln (WAV)" unter „Für andere Programme" schreibt jede Spur mit Ton als eigene Datei. Alle sind gleich lang, damit sie im Tonprogramm zusammenpassen.',
    },
  ],
};

/**
 * "Sync" stands only in the group name and in none of the three entries. Whoever searches for it
 * still gets the whole group, and would get none of it if the name were shortened.
 */
export const PROJEKTE: Anleitungsgruppe = {
  gruppe: 'Projekte & Sync',
  eintraege: [
    {
      titel: 'Projekt sammeln',
      text: '„Projekt sammeln" im Menü „Datei" kopiert das Projekt mit allen Medien in einen Ordner — für einen anderen Rechner oder zum Aufheben.',
    },
    {
      titel: 'Verschobene Medien',
      text: 'Liegt eine Datei nicht mehr an ihrem Platz, sucht Velmo sie beim Öffnen neben dem Projekt. Was fehlt, ist im Medien-Pool markiert: Klick dort auf „Suchen…" und zeig Velmo die Datei. Was mit ihr umgezogen ist, findet es dann von selbst.',
    },
    {
      titel: 'Projektübersicht',
      text: 'Auf der Startseite stehen deine letzten Projekte. Ein Rechtsklick benennt sie um, verdoppelt sie oder legt sie in den Papierkorb; deine Videos bleiben dabei unangetastet.',
    },
  ],
};
