/*
 * Holds the handbook texts on the window itself: monitor, timeline display, menus and use without
 * a mouse. It is one long group, which texte.ts places next to last, before the help. The strings
 * stand in single quotes, so the straight double quote that closes a quoted label needs no escape,
 * but an apostrophe would. Filtering builds new lists and leaves this object as it is, so the same
 * texts serve every search.
 */
import type { Anleitungsgruppe } from '../anleitungen.ts';

/**
 * The name contains "Bild" and "Tempo", so a search for either word returns all nineteen entries,
 * whatever their own texts say. The entry on changing the format continues the one before it,
 * which shows where to click; keep the two together. Several sentences repeat facts that are set
 * elsewhere in the program, such as the 80 steps of undo, the zoom levels of the monitor and the
 * colours of the timeline. They are plain text and don't follow a change there, so each has to be
 * adjusted here as well.
 */
export const OBERFLAECHE: Anleitungsgruppe = {
  gruppe: 'Bild & Tempo der Oberfläche',
  eintraege: [
    {
      titel: 'Kurven und Timeline zugleich',
      text: '„Kurven" über der Timeline öffnet den Kurven-Editor, und die Timeline bleibt darunter bedienbar. Zieh an der Kante oder klick auf „Groß", wenn du mehr Platz brauchst.',
    },
    {
      titel: 'Anhalten zeigt das genaue Bild',
      text: 'Steht der Abspielkopf, siehst du genau das Bild, das auch im Film an dieser Stelle ist.',
    },
    {
      titel: 'Näher heran',
      text: 'Über dem Monitor stellst du die Anzeige auf 50, 100 oder 200 %. Am Clip und am Film ändert das nichts.',
    },
    {
      titel: 'Vollbild',
      text: 'Der Knopf unter dem Monitor zeigt das Bild auf dem ganzen Bildschirm, mit Esc kommst du zurück. F11 macht das ganze Fenster groß.',
    },
    {
      titel: 'Das Format im Monitor',
      text: 'Unten rechts am Monitor steht das Format des Projekts. Ein Klick wechselt zum Beispiel von 16:9 auf 9:16.',
    },
    {
      titel: 'Ein neues Format passt Clips ein',
      text: 'Wechselst du das Format, legt Velmo deine Clips neu ins Bild. Was du selbst verschoben hast, bleibt; die Zeile unten sagt, was du prüfen solltest.',
    },
    {
      titel: 'Farben der Timeline',
      text: 'Titel sind orange, Untertitel grün, Aufkleber blau und Videos grau. So findest du auch in einem langen Film schnell, was du suchst.',
    },
    {
      titel: 'Ton sehen',
      text: 'Clips mit Ton zeigen ihre Wellenform: Hohe Ausschläge sind laut, flache Stellen still. Die Linie darin ist die Lautstärke, die du mit der Maus ziehst.',
    },
    {
      titel: 'Blenden mit der Maus',
      text: 'Zieh an den kleinen Griffen oben an einem Clip zur Mitte, und er blendet ein oder aus. Ein Doppelklick schaltet die Blende wieder ab.',
    },
    {
      titel: 'Magnet',
      text: 'Der Magnet lässt Clips an Schnitten, Markern und Beats einrasten. N schaltet ihn ab, wenn du frei schieben willst.',
    },
    {
      titel: 'Mehrere Zeitachsen',
      text: 'Ein Projekt kann mehrere Zeitachsen haben: Jeder Short, jede Anzeige und jede Formatvariante bekommt eine eigene. Über der Timeline blätterst du zwischen ihnen.',
    },
    {
      titel: 'Mehrere Clips auf einmal anpassen',
      text: 'Wähl die Clips aus und öffne links den Reiter „Anpassung". Helligkeit, Kontrast und Farben gelten dann für alle zusammen.',
    },
    {
      titel: 'Suchen in jedem Reiter',
      text: 'Das Suchfeld über dem Medien-Pool sucht in dem Reiter, der gerade offen ist: Dateien, Vorlagen, Effekte oder Übergänge.',
    },
    {
      titel: 'Clips unter dem Abspielkopf',
      text: 'Mit Tab erreichst du links neben dem Lineal „Clip auswählen": Jeder Druck auf Enter wählt den nächsten Clip oder Übergang am Abspielkopf, ohne dass du ihn mit der Maus treffen musst. Auch sonst geht vieles ohne Maus: Tab bringt dich von Leiste zu Leiste, die Pfeile gehen darin von Knopf zu Knopf.',
    },
    {
      titel: 'Die Zeile ganz unten',
      text: 'Links steht, was gerade passiert ist, rechts, was im Hintergrund noch läuft. Ob dein Projekt gespeichert ist, siehst du oben neben seinem Namen.',
    },
    {
      titel: 'Rückgängig',
      text: 'Strg+Z nimmt die letzten 80 Schritte zurück, Strg+Umschalt+Z holt sie wieder. Ein Zug am Regler zählt als ein Schritt.',
    },
    {
      titel: 'Die Leiste der Startseite',
      text: 'Links wechselst du zwischen Start, Projekten, Werkzeugen und Einstellungen. Darunter öffnest du Shorts-Studio und Regie.',
    },
    {
      titel: 'Das Menü',
      text: 'Der Knopf neben „VELMO" oben links öffnet das Menü mit den Befehlen. Daneben stehen ihre Tasten.',
    },
    {
      titel: 'Weniger Bewegung',
      text: 'Hast du in deinem System eingestellt, dass sich wenig bewegen soll, hält sich auch Velmo daran: Proben von Übergängen und Animationen stehen dann still.',
    },
  ],
};
