/*
 * Holds the handbook wording for cutting by hand and for the automatic helpers, as two constant
 * groups of titled entries. The first introduces timeline, playhead, tracks and gaps, and the
 * second builds on those words, for instance where the automatic cut explains what happens to
 * other tracks. Creating the two objects is all that runs here, and neither refers to the other.
 * Shortcuts, menu paths and labels are literal text, so a changed key binding leaves the sentence
 * as it is until someone edits it by hand.
 */
import type { Anleitungsgruppe } from '../anleitungen.ts';

/**
 * Several entries describe one behaviour from different sides and have to agree. "Nachrücken"
 * appears under trimming, deleting and the track header, and the promise that locked tracks don't
 * move is made under both deleting and the track header. The deleting entry separates two results:
 * removing 2 seconds with Entf leaves a gap of 2 seconds, while Umschalt+Entf makes the whole film
 * 2 seconds shorter, with titles staying at their words and music running on. Anyone changing how
 * gaps close should reread all three texts. The array order leads from placing clips to splitting,
 * trimming and deleting, and ends with moving around the timeline.
 */
export const SCHNEIDEN: Anleitungsgruppe = {
  gruppe: 'Schneiden',
  eintraege: [
    {
      titel: 'Clips auf die Timeline legen',
      text: 'Zieh eine Datei aus dem Medien-Pool auf eine Spur. Beim Ziehen siehst du, wo der Clip landet; er rastet an anderen Clips und am Abspielkopf ein. N schaltet das Einrasten ab.',
    },
    {
      titel: 'Teilen',
      text: 'Strg+B teilt am Abspielkopf, Strg+Umschalt+B auf allen Spuren. Mit B nimmst du die Rasierklinge und schneidest dort, wo du klickst; A bringt die Auswahl zurück.',
    },
    {
      titel: 'Kürzen und verlängern',
      text: 'Zieh am Anfang oder Ende eines Clips; der Monitor zeigt dabei sein Bild an dieser Kante. Nach außen geht es bis zum nächsten Clip; ist „Nachrücken" an, macht der ganze Film dahinter Platz. Q schneidet alles links vom Abspielkopf weg, W alles rechts davon.',
    },
    {
      titel: 'Löschen und Lücken schließen',
      text: 'Entf löscht die Auswahl und lässt eine Lücke; Umschalt+Entf gleich danach schließt sie. Löschst du sofort mit Umschalt+Entf, wird der ganze Film kürzer: Zweite Kameras, Rekorder und Mikrofone verlieren dieselbe Stelle, Titel und Untertitel bleiben bei ihren Worten, und nur Musik läuft weiter. Gesperrte Spuren bleiben stehen und werden genannt. Löschst du ein Bild über dem Film, rücken nur die Bilder dahinter nach. Soll das immer so sein, auch wenn du eine Kante ziehst oder ein Clip langsamer oder schneller läuft, schalte in der Leiste über der Timeline „Nachrücken" ein.',
    },
    {
      titel: 'Das Kontextmenü',
      text: 'Ein Rechtsklick auf einen Clip zeigt, was mit ihm geht: teilen, duplizieren, den Ton vom Video trennen, Tempo, ausschalten. Bilder lassen sich dort bis zum Ende des Videos verlängern.',
    },
    {
      titel: 'Spuren',
      text: 'Leg Clips übereinander: Was oben liegt, verdeckt, was darunter ist. Neue Spuren kommen mit „Spuren" über der Timeline dazu.',
    },
    {
      titel: 'Spuren entfernen',
      text: 'Ein Rechtsklick auf den Spurkopf und „Spur entfernen" nimmt sie samt ihren Clips heraus; liegt etwas darauf, fragt Velmo vorher. Die letzte Video- und die letzte Audiospur bleiben.',
    },
    {
      titel: 'Der Spurkopf',
      text: 'Links an jeder Spur schaltest du sie stumm, blendest sie aus oder sperrst sie. Auf einer gesperrten Spur ändert sich nichts, auch nicht beim Nachrücken. Im Menü des Rechtsklicks wählst du alle ihre Clips aus.',
    },
    {
      titel: 'Übergänge',
      text: 'Zieh im Reiter „Übergänge" eine Kachel auf den Schnitt zwischen zwei Clips. Sind mehrere Clips ausgewählt, bekommen alle Schnitte zwischen ihnen einen. Ein Klick auf die Marke, die dort entsteht, zeigt rechts Art und Länge; Entf nimmt ihn wieder weg.',
    },
    {
      titel: 'Marker',
      text: 'M setzt einen Marker am Abspielkopf — für Stellen, die du wiederfinden willst.',
    },
    {
      titel: 'Zoomen',
      text: 'Strg und das Mausrad zoomen dort, wo der Zeiger steht. Umschalt+Z passt den ganzen Film ein, Alt+Z nur die Auswahl.',
    },
    {
      titel: 'Am Abspielkopf ziehen',
      text: 'Zieh im Lineal über der Timeline, und der Monitor zeigt das Bild unter dem Abspielkopf. Mit den Pfeiltasten gehst du Bild für Bild, mit Pfeil hoch und runter von Schnitt zu Schnitt.',
    },
  ],
};

/**
 * The pause rule in the Auto-Schnitt entry counts all microphones together: if one falls silent
 * from second 10 to 14 while another is heard until 12, the pause runs from 12 to 14 only. The
 * entries on filler words and scene changes describe options of that same tool, so they lean on
 * its entry standing before them. Four neighbouring entries on removing a background form a
 * sequence as well: what to keep, which way to choose, a trial on one frame, then checking the
 * edges. The label "Szenenwechsel trennen" is used again in PROGRAMMTEMPO, where its cost in time
 * is explained, so both need the same spelling.
 */
export const AUTOMATIK: Anleitungsgruppe = {
  gruppe: 'Automatik & KI',
  eintraege: [
    {
      titel: 'Gemessen wird nur einmal',
      text: 'Solange das Programm läuft, merkt sich Velmo, was es an einer Aufnahme gemessen hat. Suchst du im Shorts-Studio noch einmal im selben Video, geht es deshalb schneller.',
    },
    {
      titel: 'Szenenwechsel nebenbei',
      text: 'Misst das Shorts-Studio die Bewegung im Bild, liest es daran auch die Szenenwechsel ab. Die Aufnahme muss dafür nicht noch einmal gelesen werden.',
    },
    {
      titel: 'Auto-Schnitt',
      text: 'Strg+Umschalt+A sucht in den gewählten Clips die Sprechpausen. Eine Pause ist nur, wo auf keinem Mikrofon jemand spricht. Du siehst vorher, was wegfällt und was mit den anderen Spuren geschieht; ein „Rückgängig" holt alles zurück. Zweite Kameras, Rekorder und abgetrennter Ton werden mitgeschnitten. Kurze Bilder über dem Gespräch bleiben ganz und beginnen beim selben Wort.',
    },
    {
      titel: 'Füllwörter entfernen',
      text: 'Schalte es im Auto-Schnitt dazu, dann fallen auch „äh" und „ähm" weg. Bleiben kurze „äh" stehen, stell die Empfindlichkeit höher und sieh dir die Vorschau an.',
    },
    {
      titel: 'Szenen trennen',
      text: '„Szenenwechsel trennen" im Auto-Schnitt teilt einen Clip dort, wo sich das Bild stark ändert. Gelöscht wird dabei nichts.',
    },
    {
      titel: 'Untertitel aus dem Gesprochenen',
      text: 'Klick oben auf „Untertitel". Velmo schreibt mit, du verbesserst die Zeilen, wählst den Stil und setzt sie ein. Sie ersetzen die vorhandenen in derselben Sprache; andere Sprachen und ausgeblendete Spuren bleiben.',
    },
    {
      titel: 'Aus Quer wird Hochkant',
      text: '„Format" unter dem Monitor macht aus einem fertigen Schnitt ein anderes Format. Auf Wunsch sucht Velmo in jedem Clip das Motiv und legt den Ausschnitt darauf. Der bisherige Schnitt kann als eigene Zeitachse stehen bleiben.',
    },
    {
      titel: 'Hintergrund entfernen',
      text: 'Im Inspektor unter „Video › Hintergrund" wählst du, was stehen bleibt: eine Person, ein Gegenstand oder alles vor einem einfarbigen Grund. Steht der Abspielkopf auf dem Clip, sieht Velmo sich den Rand des Bildes an und schlägt etwas vor.',
    },
    {
      titel: 'Freistellen: welcher Weg?',
      text: 'Für Menschen nimm „Person", das ist auch bei Videos schnell. „Produkt oder Gegenstand" rechnet deutlich länger. Vor einer grünen Wand ist der Greenscreen darunter am besten; seine Farbe nimmst du mit der Pipette auf.',
    },
    {
      titel: 'Freistellen: erst probieren',
      text: '„Freistellen" rechnet nur das Bild unter dem Abspielkopf und sagt, wie viel davon stehen bleibt. Taugt es nichts, erfährst du es, bevor der ganze Film gerechnet wird.',
    },
    {
      titel: 'Fertig heißt nicht sauber',
      text: 'Sieh dir das Ergebnis unter „Prüfen" auf hellem und dunklem Grund an. Ein heller Saum geht mit „Kante verkleinern" weg, eine ausgefranste Kante mit „Kante weich".',
    },
    {
      titel: 'KI-Befehl',
      text: 'Schreib in einem Satz, was passieren soll, etwa „Entferne alle Pausen und mach es 9:16". Velmo zeigt, was es verstanden hat, und arbeitet es Schritt für Schritt ab. Gemeint sind die ausgewählten Clips, sonst alle.',
    },
  ],
};
