/*
 * Supplies German handbook wording as three constant groups, two about making ads from sorted
 * footage and one about the page that lists the automatic tools. A group pairs a heading with an
 * ordered array of titled entries. Nothing is computed and the groups hold no reference to one
 * another; what ties them together is vocabulary, since the roles explained in the first group are
 * taken as known in the second. The import is type only and disappears at run time, so loading
 * these texts pulls in no other module.
 */
import type { Anleitungsgruppe } from '../anleitungen.ts';

/**
 * Covers the work on the footage itself: sorting, naming, checking and scripting. The first entry
 * sets the four roles Hook, Mainpart, CTA and Anwendungsszenen, with B-Rolls as a second name for
 * the last, and later entries use these words without explaining them again. The folder names in
 * the second entry are quoted as the user should type them, so they must stay in step with what
 * the import recognises.
 */
export const BAUSTEINE: Anleitungsgruppe = {
  gruppe: 'VELMO Regie (Bausteine)',
  eintraege: [
    {
      titel: 'Vier Ordner für eine Anzeige',
      text: 'Sortier deine Aufnahmen in Hook (der Einstieg), Mainpart (die Erklärung), CTA (was der Zuschauer tun soll) und Anwendungsszenen, auch B-Rolls genannt. Kopiert wird nichts. Was schon im Medien-Pool liegt, legst du mit der rechten Maustaste hinein.',
    },
    {
      titel: 'Ordner mit den richtigen Namen',
      text: 'Heißt ein Ordner auf deiner Festplatte „Hook", „Mainpart", „CTA" oder „B-Roll", liegen seine Dateien nach dem Import schon in der passenden Rolle.',
    },
    {
      titel: 'Mehrere Fassungen',
      text: 'Mit mehreren Hooks oder mehreren CTAs entstehen Anzeigen, die sich unterscheiden. Je mehr Material im Mainpart liegt, desto verschiedener werden sie.',
    },
    {
      titel: 'Erst das Material prüfen',
      text: '„Material prüfen" hört und sieht sich alles an, ohne etwas zu bauen. Danach weißt du, welcher Versuch der sauberste ist und welcher einen Mangel hat.',
    },
    {
      titel: 'Ein Skript hilft',
      text: 'Schreib, was gesagt werden sollte, eine Zeile je Satz. Velmo ordnet die Aufnahmen den Zeilen zu und rechnet mit deinem Text weiter statt mit dem, was es gehört hat. Es geht auch ohne.',
    },
    {
      titel: 'Sprecher oder Szene',
      text: 'Die Prüfung zeigt, bei welchem Satz welche deiner B-Rolls ins Bild käme. Passt keine deutlich, bleibt der Sprecher zu sehen.',
    },
    {
      titel: 'Passt die Naht?',
      text: 'Die Prüfung nennt auch Unterschiede in Lautstärke und Farbe, die beim Schnitt auffallen würden. Ändern musst du sie selbst.',
    },
    {
      titel: 'Sprache der Aufnahmen',
      text: 'Stell bei der Prüfung ein, welche Sprache gesprochen wird. Mit der falschen versteht die Spracherkennung nur Unsinn.',
    },
  ],
};

/**
 * Starts at the start page, goes through generating, previewing and taking over, and then turns to
 * changes and extras. Its "vier Rollen" relies on the four named in BAUSTEINE, so a fifth role
 * would mean editing both groups. Button labels are copied by hand and don't follow a renamed
 * button. Quoted labels close with a straight double quote, which works because the strings use
 * single quotes; an apostrophe in a sentence would need escaping.
 */
export const SCHNITTPLAN: Anleitungsgruppe = {
  gruppe: 'VELMO Regie (Schnittplan)',
  eintraege: [
    {
      titel: 'Der Bereich Regie',
      text: 'Klick auf der Startseite auf „Video erstellen", zieh deine Aufnahmen hinein, sortier ihre Bilder in die vier Rollen und drück „Mit Velmi generieren". Heraus kommen fertige Anzeigen für deine Werbung.',
    },
    {
      titel: 'Erst ansehen, dann übernehmen',
      text: 'Jede Anzeige spielst du gleich auf ihrer Karte ab. Erst „In Schnitt übernehmen" macht Zeitachsen daraus; „Ausgewählte exportieren" schreibt sie als Videos in einen Ordner, mit allem, was du im Schnitt daran geändert hast.',
    },
    {
      titel: 'Dein Auftrag in einem Satz',
      text: 'Unter „Auftrag und Skript" sagst du, für wen die Anzeigen sind und was nicht fehlen darf. Auf Wunsch misst Velmi auch den Schnitt einer Anzeige, die dir gefällt.',
    },
    {
      titel: 'Verschiedene Anzeigen oder Hook-Test',
      text: '„Verschiedene Anzeigen" gibt jeder einen eigenen Schwerpunkt. Ein „Hook-Test" behält den Hauptteil und tauscht nur den Einstieg.',
    },
    {
      titel: 'Mit einem Satz ändern',
      text: 'Schreib neben die Anzeigen, was anders werden soll: „andere Szene", „Szene weg" oder „hier zu früh geschnitten". „Rückgängig" nimmt es zurück. Für alles andere sagt Velmi, wo du es selbst änderst.',
    },
    {
      titel: 'Aus langem Material',
      text: 'Macht aus einer langen Aufnahme ein kurzes Video aus ihren vollständigen, dicht gesprochenen Sätzen. Bei jedem steht, warum er dabei ist; schalte ab, was nicht passt.',
    },
    {
      titel: 'Zooms sind Keyframes',
      text: 'Die Regie zoomt sanft auf betonte Sätze. Im Schnitt sind das gewöhnliche Keyframes, die du verschieben oder löschen kannst.',
    },
    {
      titel: 'Untertitel Wort für Wort',
      text: 'In den Untertiteln einer Anzeige leuchtet das Wort, das gerade gesprochen wird. Auch sie sind Clips, die du ändern kannst.',
    },
    {
      titel: 'Wörterbuch für Eigennamen',
      text: 'Trag unter „Einstellungen › Wörterbuch" ein, wie dein Produkt geschrieben wird. Hört die Spracherkennung etwas Ähnliches, setzt Velmo den richtigen Namen ein.',
    },
    {
      titel: 'Kapitel für YouTube',
      text: '„Aus langem Material" schlägt auch Kapitel für die ganze Aufnahme vor. Ändere die Titel und kopier den Text in die Beschreibung deines Videos.',
    },
  ],
};

/**
 * The second entry gives the user the reason for the weissNicht text that every WerkzeugEintrag
 * must have. The first invites a free search, which werkzeugeSuchen answers by looking through
 * name, kann, weissNicht and wo together, so a word that stands only in a tool's limits can still
 * find that tool.
 */
export const WERKZEUGE_TEXTE: Anleitungsgruppe = {
  gruppe: 'Werkzeuge',
  eintraege: [
    {
      titel: 'Alle Werkzeuge an einem Ort',
      text: 'Ganz oben auf dieser Seite stehen alle Automatiken mit dem Ort, an dem du sie findest. Such einfach nach dem, was du vorhast. Beim Schneiden öffnest du die Seite im Menü unter „Ansicht › Was kann das Programm?".',
    },
    {
      titel: 'Warum dort steht, was ein Werkzeug nicht weiß',
      text: 'Jede Automatik rät irgendwo. Steht vorher da, wobei, weißt du, was du dir noch einmal ansehen solltest.',
    },
  ],
};
