/*
 * Delivers the handbook wording for everything laid over or arranged within the picture: titles,
 * stickers, shapes, clip placement, fonts and subtitles, as one constant group. The entries run
 * from using a template through styling and layout to subtitles that are loaded, typed or
 * exported. They depend on one another through shared names for tabs and views, not through code.
 * The type import only checks the shape of the object and is gone at run time, so a missing title
 * or text shows up when types are checked and not when the handbook opens.
 */
import type { Anleitungsgruppe } from '../anleitungen.ts';

/**
 * The views "Einfach" and "Profi" are explained in one entry, and others then send the reader to
 * the Profi view for contrast, line breaks and fonts, so moving a control between the views
 * touches several texts. Subtitles are treated per track: a style applied to all of them reaches
 * one track, because another often holds another language, and the export writes one file per
 * language track. With German and English on tracks of their own, that makes two .srt files.
 * Hiding a track before the export keeps its lines out of the picture while the separate file is
 * still written.
 */
export const TITEL: Anleitungsgruppe = {
  gruppe: 'Titel & Untertitel',
  eintraege: [
    {
      titel: 'Textvorlagen',
      text: 'Klick im Reiter „Text" auf eine Vorlage, dann steht der Titel am Abspielkopf. Ist schon ein Titel ausgewählt, tauscht der Klick nur die Gestaltung; dein Text bleibt.',
    },
    {
      titel: 'Titel passen zu jedem Format',
      text: 'Eine Vorlage wird in jedem Format so groß, dass man sie lesen kann. Beim KI-Formatwechsel sagt Velmo, welche Texte im Hochformat nicht gut sitzen.',
    },
    {
      titel: 'Titel ändern',
      text: 'Ein Doppelklick auf einen Titel, im Monitor oder auf der Timeline, wählt seinen Text im Inspektor aus: Schreib einfach darüber. Schrift, Farbe, Kontur, Schatten und Balken stellst du darunter ein.',
    },
    {
      titel: 'Text: Einfach und Profi',
      text: '„Einfach" zeigt Text, Größe, Lage und Farbe. „Profi" bringt Schriftschnitt, Kontur, Schatten, Balken und Umbruch dazu.',
    },
    {
      titel: 'Ist das lesbar?',
      text: 'Die Profi-Ansicht des Textes sagt dir, ob man ihn auf deinem Video gut lesen kann. Fehlt Kontrast, hilft meist ein Balken oder eine Kontur.',
    },
    {
      titel: 'Nichts wird abgeschnitten',
      text: 'Lange Titel brechen von selbst um und werden notfalls kleiner. Willst du die Zeilen selbst bestimmen, schalte in der Profi-Ansicht „Automatisch umbrechen" aus.',
    },
    {
      titel: 'Eigene Textvorlagen',
      text: '„Als Vorlage sichern" merkt sich die Gestaltung eines Titels für alle Projekte. Der Text selbst wird nicht mitgespeichert.',
    },
    {
      titel: 'Zwei Ansichten der Vorlagen',
      text: 'Zwei kleine Knöpfe über den Textvorlagen schalten zwischen „Kacheln" und „Im Bild" um. „Im Bild" zeigt, wie sie in deinem Format umbrechen und auf hellem und dunklem Grund aussehen.',
    },
    {
      titel: 'Text, der sich aufbaut',
      text: 'Unter „Aufbau Zeichen für Zeichen" erscheint ein Titel nach und nach. Wie lange das dauert, stellst du darunter ein.',
    },
    {
      titel: 'Aufkleber',
      text: 'Emojis und Hinweise stehen im Reiter „Sticker". Ein Klick setzt sie am Abspielkopf ein; im Monitor ziehst du sie an ihren Platz.',
    },
    {
      titel: 'Formen, Linien und Pfeile',
      text: 'Auch sie findest du im Reiter „Sticker". Farbe, Größe und Drehung änderst du im Inspektor, Formen gibt es auch nur als Umriss.',
    },
    {
      titel: 'Einpassen und ausfüllen',
      text: 'Wähle einen Clip aus: „Lage" über dem Monitor zeigt ihn ganz oder lässt ihn das Bild füllen. Beim Füllen fällt am Rand etwas weg.',
    },
    {
      titel: 'Zwei Videos nebeneinander',
      text: 'Unter „Lage" legst du einen Clip auf die linke, rechte, obere oder untere Hälfte. Der zweite kommt auf eine andere Spur und in die andere Hälfte.',
    },
    {
      titel: 'Eigene Schriften',
      text: 'Wähle in der Profi-Ansicht des Textes einen Ordner mit deinen Schriftdateien. Sie stehen dann in jedem Projekt bereit und sind auch im Export zu sehen.',
    },
    {
      titel: 'Untertitel aus einer Datei',
      text: 'Zieh eine SRT- oder VTT-Datei in das Fenster, oder lad sie im Reiter „Untertitel". Jede Zeile wird ein Clip, den du wie jeden anderen verschieben und kürzen kannst. Gestalte einen davon im Inspektor und klick dort auf „Aussehen für alle Untertitel": Das gilt für seine Spur, denn auf einer anderen steht oft eine andere Sprache.',
    },
    {
      titel: 'Untertitel selbst tippen',
      text: 'Schreib eine Zeile je Untertitel und klick auf „Untertitel erzeugen".',
    },
    {
      titel: 'Untertitel mitgeben',
      text: 'Unter „Erweitert" im Export schreibt Velmo die Untertitel zusätzlich als .srt-Datei. YouTube und andere können sie dann ein- und ausblenden. Sollen sie nicht auch fest im Bild stehen, blende vorher ihre Spur aus. Liegen mehrere Sprachen auf eigenen Spuren, bekommt jede ihre Datei.',
    },
  ],
};
