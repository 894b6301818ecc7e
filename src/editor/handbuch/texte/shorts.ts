/*
 * Provides the handbook chapter on turning a long landscape video into short portrait ones, as one
 * constant group. Its entries follow the work: choosing the source, picking a layout, setting
 * windows and tiles, finding passages, building, and finally editing or reusing the result. Later
 * entries assume terms from earlier ones, above all the difference between a window, which is cut
 * out of the recording, and a tile, which is its place in the portrait picture. The data is plain
 * text with no logic, so moving an entry alters the reading order and nothing else in this module.
 */
import type { Anleitungsgruppe } from '../anleitungen.ts';

/**
 * Figures in these sentences are written by hand and need checking when the studio changes. "Die
 * sieben Schritte" lists exactly seven names, from Quelle to Fertig, so a further step means
 * changing the title as well as the list. Tiles move by 1 % with an arrow key and by 5 % with
 * Umschalt, so a shift of 7 % takes one large step and two small ones. Two entries carry neu with
 * a version string while the rest leave it out, so the field must stay optional in the type. That
 * motion is measured, and not faces or speakers, is said in more than one entry.
 */
export const SHORTS: Anleitungsgruppe = {
  gruppe: 'Shorts Studio (Querformat → Hochformat)',
  eintraege: [
    {
      titel: 'Das Shorts-Studio',
      text: 'Macht aus einem langen Video im Querformat mehrere kurze im Hochformat. Klick auf der Startseite auf „Shorts machen" oder drück Strg+Umschalt+H.',
    },
    {
      titel: 'Die sieben Schritte',
      text: 'Oben siehst du, was für einen Short schon da ist: Quelle, Layout, Ausschnitt, Kachel, Wechsel, Untertitel, Fertig. Du musst sie nicht der Reihe nach abarbeiten.',
    },
    {
      titel: 'Woraus Shorts entstehen',
      text: 'Zieh dein Video in das Studio oder drück links „Video wählen…". Ohne Auswahl nimmt Velmo den Clip am Abspielkopf; unter „Quelle" legst du einen fest. Shorts kommen immer aus einem Clip: Ist dein Gespräch schon in viele geschnitten, beginn besser ein neues Projekt mit der ganzen Aufnahme.',
    },
    {
      titel: 'Nur einen Teil nehmen',
      text: 'Unter dem Bild setzt du mit „Anfang" und „Ende", woraus der Short wird. „Ganz" nimmt wieder den ganzen Clip.',
    },
    {
      titel: 'Die Layout-Palette',
      text: 'Ein Layout sagt, wie das Hochformat aufgeteilt ist. Du wählst es rechts; unter „Weitere Einstellungen" siehst du gleich, wie der Short aussieht.',
    },
    {
      titel: 'Ein Ausschnitt oder das ganze Bild',
      text: '„Eine Zone (Fill)" füllt das Hochformat mit einem Ausschnitt. „Ganzes Bild (Fit)" schneidet nichts ab und lässt oben und unten Platz für Text.',
    },
    {
      titel: 'Zwei Sprecher',
      text: '„Übereinander (Split)" zeigt einen oben und einen unten, „Nebeneinander" in zwei hohen Streifen.',
    },
    {
      titel: 'Drei und vier Personen',
      text: 'Für größere Runden gibt es Layouts mit drei und vier Kacheln. Jede zeigt ihr eigenes Fenster aus der Aufnahme.',
    },
    {
      titel: 'Geteilter Bildschirm und Gameplay',
      text: 'Beide zeigen den Sprecher klein oben und groß darunter, worum es geht. Der Bildschirm ist ganz zu sehen, und darunter bleibt Platz für Untertitel; das Spiel füllt den Rest des Bildes.',
    },
    {
      titel: 'Automatisch umschalten',
      text: 'Dieses Layout zeigt immer nur eine Person und wechselt, wenn sich die andere mehr bewegt. Es entstehen echte Schnitte, die du verschieben kannst.',
    },
    {
      titel: 'Zu viele oder zu wenige Wechsel',
      text: 'Stell unter „Bildwechsel nach Bewegung" die Empfindlichkeit und die kürzeste Einstellung ein und such neu. Gold ist Fenster 1, blau Fenster 2.',
    },
    {
      titel: 'Fenster setzen',
      text: 'Unter „Quelle" liegt im Monitor das Original mit den Fenstern. Zieh sie an ihren Platz und an der Ecke größer.',
    },
    {
      titel: 'Fenster automatisch setzen',
      text: '„Bewegte Stellen finden" legt die Fenster dorthin, wo sich etwas bewegt. Gesichter erkennt es nicht: Wer still sitzt, braucht ein Fenster von Hand.',
      neu: '4.5.1',
    },
    {
      titel: 'Der Ausschnitt wandert mit',
      text: 'Mit „Fenster folgen der Bewegung" geht der Ausschnitt sanft mit. Das hilft, wenn jemand beim Reden durch das Bild läuft.',
      neu: '4.5.1',
    },
    {
      titel: 'Kacheln formen',
      text: 'Wo die Fenster im Hochformat liegen, änderst du unter „Kacheln formen": ziehen verschiebt, die acht Griffe ändern die Größe. „Zurück zum Layout" verwirft deine Form.',
    },
    {
      titel: 'Kacheln genau einstellen',
      text: 'Neben den Kacheln stehen ihre Lage, Größe und ihr Seitenverhältnis als Zahl. Mit den Pfeiltasten schiebst du eine Kachel um 1 %, mit Umschalt um 5 %.',
    },
    {
      titel: 'Abstand und Rahmen',
      text: 'Unter „Einstellungen" wählst du, wie viel Platz zwischen den Kacheln bleibt und ob ein Fenster seinen Rahmen ganz füllt.',
    },
    {
      titel: 'Reicht die Schärfe?',
      text: 'Unter „Einstellungen" steht, wie viele Pixel dein Ausschnitt hat und ob er vergrößert werden muss. Ein größeres Fenster macht das Bild schärfer.',
    },
    {
      titel: 'Sichere Fläche',
      text: 'Bei Hochformat zeigt der Monitor auf Wunsch, wo TikTok und Reels ihre Knöpfe über das Bild legen. Halte Titel und Gesichter davon frei.',
    },
    {
      titel: 'Vorschläge suchen',
      text: 'Links unter „Vorschläge" hört Velmo den Ton durch und nennt die lebhaftesten Stellen. Hak an, was dir gefällt: Aus jedem Haken wird ein Short.',
    },
    {
      titel: 'Die ersten Worte',
      text: '„Erste Worte" schreibt dir zu jedem Vorschlag auf, womit er beginnt. So findest du die richtige Stelle, ohne alle anzuhören.',
    },
    {
      titel: 'Was die Vorschläge nicht wissen',
      text: 'Gemessen werden Lautstärke und Dynamik. Die Zahl daneben ist ein Rang unter den Funden und keine Vorhersage, ob ein Short gut läuft.',
    },
    {
      titel: 'Inhalt statt Lautstärke',
      text: '„Inhalt verstehen statt nur Lautstärke" sucht ganze Gedanken, die man ohne das Davor versteht. Das dauert länger und holt beim ersten Mal ein Sprachmodell. Ohne den Haken zählt nur, wo es laut und lebhaft ist.',
    },
    {
      titel: 'Sag, was herauskommen soll',
      text: 'Unter „Sprache und Inhalt" beschreibst du es in einem Satz. Velmo misst dann bei jeder Stelle, wie nah sie daran ist. Länge, Anzahl und Format ändert der Satz nicht.',
    },
    {
      titel: 'Warum diese Stelle?',
      text: 'Bei jedem Short, der nach Inhalt gewählt wurde, klappst du seine Bewertung auf: die Aussage, ob sie allein steht und was sie verkürzen könnte.',
    },
    {
      titel: 'Länge, Anzahl und Format',
      text: 'Du sagst, wie lang ein Short höchstens wird, wie viele es werden und welches Format sie haben. Hast du Stellen selbst angehakt, entstehen genau diese.',
    },
    {
      titel: 'Untertitel gleich mitschreiben',
      text: 'Ist der Haken gesetzt, bekommt jeder Short seine Untertitel. „Genau" dauert länger als „Schnell", versteht undeutliche Sprache aber besser.',
    },
    {
      titel: 'Während Shorts entstehen',
      text: 'Du siehst, welcher Short gerade an der Reihe ist. Lass die Aufnahme, aus der sie entstehen, solange unverändert. Brichst du ab, bleiben die fertigen.',
    },
    {
      titel: 'Wenn eine Auswertung scheitert',
      text: 'Velmo sagt, was gefehlt hat. Du versuchst es noch einmal, nimmst einfachere Vorschläge oder setzt die Stellen von Hand.',
    },
    {
      titel: 'Was du von Hand einstellst, gilt',
      text: 'Eigene Fenster, Kacheln und angehakte Stellen bleiben, wenn Shorts gebaut werden. Die Automatik ändert sie nur, wenn du sie neu suchen lässt.',
    },
    {
      titel: 'Fertige Shorts',
      text: 'Jeder Short ist eine eigene Zeitachse, und dein langes Video bleibt, wie es ist. Links unter „Gespeicherte Shorts" öffnest, benennst und löschst du sie.',
    },
    {
      titel: 'Alles bleibt änderbar',
      text: '„Bearbeiten" öffnet einen Short mit Ausschnitt, Untertiteln, Gestaltung und Ton. Es sind gewöhnliche Clips, die du auch im Schnitt weiter bearbeiten kannst.',
    },
    {
      titel: 'Das Transkript eines Shorts',
      text: 'Unter „Untertitel" stehen alle Zeilen eines Shorts. Ein Klick springt zur Stelle, und den Text änderst du gleich dort.',
    },
    {
      titel: 'Die Aufteilung nachträglich ändern',
      text: '„Aufteilung ändern…" baut einen fertigen Short mit einem anderen Layout neu. Was du an Größe und Lage von Hand eingestellt hast, geht dabei verloren; was stumm, leiser oder durchsichtig ist, bleibt es.',
    },
    {
      titel: 'Shorts in den Schnitt holen',
      text: '„Übernehmen…" legt einen Short ans Ende deiner Zeitachse, an den Abspielkopf oder auf neue Spuren. In einem breiten Film steht er hochkant in der Mitte. Ein „Rückgängig" nimmt ihn wieder heraus.',
    },
    {
      titel: 'Einen Short als Projekt',
      text: '„Als neues Projekt öffnen" unter „Übernehmen…" macht aus einem Short ein eigenes Projekt. Speichere es danach unter einem Namen.',
    },
    {
      titel: 'Was das Studio nicht tut',
      text: 'Es lädt nichts hoch, veröffentlicht nichts und sagt keine Aufrufe voraus. Es erkennt auch nicht, wer spricht, sondern nur, wo sich etwas bewegt.',
    },
  ],
};
