/*
 * Gathers the handbook wording on keeping the program current, on its speed and on getting help,
 * as three constant groups. They share no code but touch the same places in the interface: the
 * settings path "Einstellungen › Leistung" turns up in the first two, and the notice of a new
 * version in the first and the last. Renaming such a place therefore means searching all three
 * groups.
 */
import type { Anleitungsgruppe } from '../anleitungen.ts';

/**
 * Two ways of updating run through these entries: a copy started from its folder gets a ZIP that
 * the user picks with "Aus Datei", while an installed one downloads the update itself. The sources
 * have an order too, with the program's own page asked first and the GitHub repository only when
 * nothing is found there. The remaining entries deal with the system check, the choice between
 * graphics card and processor, and where the models are kept.
 */
export const UPDATES: Anleitungsgruppe = {
  gruppe: 'Updates & Technik',
  eintraege: [
    {
      titel: 'Updates aus dem Netz',
      text: 'Klick auf der Startseite auf „Updates" oder auf die Glocke oben. Velmo sieht nach, ob es eine neuere Fassung gibt. Läuft es aus seinem Ordner, lädst du sie als ZIP und wählst sie mit „Aus Datei"; ein installiertes Velmo lädt sie selbst. Deine Projekte und Einstellungen bleiben.',
    },
    {
      titel: 'Wo die Update-Datei liegt',
      text: 'Geladene Updates liegen in deinem Downloads-Ordner unter „Velmo-Updates". Sie bleiben dort auch nach dem Einspielen; läuft die neue Fassung, kannst du sie löschen.',
    },
    {
      titel: 'Prüfsumme',
      text: 'Velmo vergleicht jede geladene Datei mit der Größe und der Prüfsumme, die ihre Quelle nennt. Stimmt etwas nicht, wird die Datei verworfen, und deine Fassung bleibt, wie sie ist.',
    },
    {
      titel: 'Update aus einer Datei',
      text: 'Strg+U sucht in deinen Downloads nach einer neueren Fassung. Liegt sie woanders, wähl den Ordner oder die Datei selbst aus. Bevor etwas ausgetauscht wird, speichert Velmo dein Projekt.',
    },
    {
      titel: 'Systemprüfung',
      text: '„Prüfen" unten im Fenster „Updates aus dem Netz" zeigt, ob FFmpeg startet und der Zwischenspeicher beschreibbar ist. Genauer misst der Selbsttest unter „Einstellungen › Leistung"; sein Ergebnis kannst du als Textdatei sichern und einem Bericht beilegen.',
    },
    {
      titel: 'Updates aus einem GitHub-Release',
      text: 'Findet Velmo auf seiner eigenen Seite nichts, sieht es im GitHub-Repository nach, das du im Fenster „Updates aus dem Netz" eingetragen hast.',
    },
    {
      titel: 'Grafikkarte oder Prozessor',
      text: 'Unter „Einstellungen › Leistung" legst du fest, worauf die Farben der Vorschau und worauf die KI-Modelle rechnen. „Automatisch" nimmt, was auf deinem Rechner schneller ist. Macht deine Grafikkarte Ärger, stell auf „Immer Prozessor"; das gilt sofort.',
    },
    {
      titel: 'Wenn die Grafikkarte mittendrin ausfällt',
      text: 'Antwortet sie während einer Berechnung nicht mehr, macht Velmo auf dem Prozessor weiter. Das dauert länger, aber nichts geht verloren.',
    },
    {
      titel: 'Wo die KI-Modelle liegen',
      text: 'Spracherkennung und Freistellen rechnen auf deinem Rechner, jedes mit einem eigenen Modell. Was fehlt, holt Velmo beim ersten Gebrauch einmal aus dem Netz; danach geht es ohne Internet. Den Ordner siehst und änderst du unter „Einstellungen › Leistung".',
    },
  ],
};

/**
 * Most of the advice here comes down to reading less. If 10 minutes of a 60 minute recording lie
 * on the timeline, Auto-Schnitt and subtitles listen to those 10 minutes, which is why trimming
 * first saves time. Two entries also reassure the user that a reduced preview doesn't lower the
 * quality of the finished film, so that promise has to hold whenever the preview changes.
 */
export const PROGRAMMTEMPO: Anleitungsgruppe = {
  gruppe: 'Tempo des Programms',
  eintraege: [
    {
      titel: 'Pausen finden ohne Bild',
      text: 'Sucht der Auto-Schnitt nur Pausen, liest Velmo allein den Ton. Schalte „Szenenwechsel trennen" nur ein, wenn du es brauchst: Dafür muss das ganze Bild gelesen werden.',
    },
    {
      titel: 'Nur der Ausschnitt zählt',
      text: 'Auto-Schnitt und Untertitel hören nur den Teil einer Aufnahme, der auf der Timeline liegt. Kürz einen langen Clip also zuerst, dann geht es schneller.',
    },
    {
      titel: 'Abspielen geht vor',
      text: 'Während ein Film läuft, warten Arbeitskopien und andere große Aufgaben. Sie machen weiter, sobald du anhältst; wie weit sie sind, steht unten rechts.',
    },
    {
      titel: 'Freigestelltes beim Abspielen',
      text: 'Beim Abspielen zeigt der Monitor so viele freigestellte Bilder, wie dein Rechner schafft, und lässt die übrigen aus. Halt an, dann siehst du das genaue Bild. Im Film fehlt keines.',
    },
    {
      titel: 'Wenn doch etwas abstürzt',
      text: 'Velmo merkt sich die letzten Fehlermeldungen und legt sie einem Bericht bei. Bleibt ein Bereich hängen, arbeiten die anderen weiter, und dein Projekt wird weiter gespeichert.',
    },
    {
      titel: 'Es ruckelt?',
      text: 'Warte, bis die Arbeitskopien fertig sind, und stell unter „Einstellungen › Leistung" die Auflösung der Vorschau niedriger. Der Film wird davon nicht schlechter.',
    },
  ],
};

/**
 * Answers questions about the program itself and not about editing. The entry on reports promises
 * that nothing is sent by itself, a statement users rely on, so any change to how reports leave
 * the computer must be reflected here. The label "nur Neues" has to match the checkbox above the
 * handbook.
 */
export const HILFE: Anleitungsgruppe = {
  gruppe: 'Hilfe',
  eintraege: [
    {
      titel: 'Bericht senden',
      text: 'Etwas geht nicht oder fehlt dir? Unter „Bericht" beschreibst du es. Velmo legt einen Ordner mit allem an, was bei der Suche nach dem Fehler hilft; verschickt wird nichts von selbst.',
    },
    {
      titel: 'Was ist neu?',
      text: 'Setz über dem Handbuch den Haken bei „nur Neues", dann siehst du, was mit der letzten Fassung dazugekommen ist.',
    },
    {
      titel: 'Neue Fassungen',
      text: 'Steht eine neue Fassung bereit, sagt es dir die Startseite, und die Glocke oben bekommt einen Punkt. Mit „Später" hast du Ruhe, bis die nächste kommt.',
    },
    {
      titel: 'Was macht dieser Knopf?',
      text: 'Bleib mit der Maus kurz darauf stehen, dann sagt er es dir, oft mit der Taste dazu.',
    },
  ],
};
