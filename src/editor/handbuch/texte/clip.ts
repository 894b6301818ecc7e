/*
 * Holds four groups of handbook texts about working on a single clip: movement and effects, the
 * basic controls, speed and sound. Their order in this file has no effect, since the list in
 * texte.ts decides where each group stands; other groups come between them there. Entries carry no
 * version here, so they get no "neu" mark and disappear when the page shows only what is new.
 */
import type { Anleitungsgruppe } from '../anleitungen.ts';

/**
 * On the page this group stands above the others of this file, so its first entry is where a
 * reader meets the explanation of a keyframe that the later groups build on. "VFX" occurs only in
 * the group name; through it a search for the word finds all seven entries. The entry on the pivot
 * point speaks of the "Profi" view, which is explained under "Einfach und Profi" in medien.ts.
 */
export const ANIMATION: Anleitungsgruppe = {
  gruppe: 'Animation & VFX (Kurven, Masken, Matten)',
  eintraege: [
    {
      titel: 'Keyframes und Kurven',
      text: 'Ein Keyframe hält einen Wert zu einer Zeit fest; dazwischen bewegt er sich. Den ersten setzt die Raute neben einem Regler, weitere Umschalt+K am Abspielkopf. Im Kurven-Editor über der Timeline formst du, wie schnell die Bewegung an- und ausläuft.',
    },
    {
      titel: 'Effektkette',
      text: 'Im Inspektor fügst du unter „Effektkette" mit „+" Effekte hinzu, etwa Glühen, Glitch oder Verpixeln. Sie wirken in der Reihenfolge der Liste. Dafür braucht dein Rechner eine Grafikkarte.',
    },
    {
      titel: 'Bewegte Vorlagen',
      text: 'Im Reiter „Vorlagen" findest du Bauchbinden und andere kleine Animationen. Schreib deine Texte hinein und setz sie am Abspielkopf ein. Danach sind es normale Clips, die du einzeln ändern kannst.',
    },
    {
      titel: 'Einen Clip in After Effects bearbeiten',
      text: 'Im Inspektor unter „Video › After Effects". Velmo legt den Clip in einen Ordner, dazu ein Skript, das in After Effects die passende Komposition baut. Was du dort in denselben Ordner renderst, holst du im selben Fenster zurück an seine Stelle.',
    },
    {
      titel: 'Drehpunkt',
      text: 'Ein Clip dreht und wächst um seinen Drehpunkt. In der Profi-Ansicht verschiebst du ihn im Monitor, genauer geht es unter „Mehr zur Lage".',
    },
    {
      titel: 'Masken',
      text: 'Eine Maske zeigt nur einen Teil des Clips. Leg sie im Inspektor unter „Masken" an und zieh im Monitor ihre Punkte zurecht. Fasst du sie in der Mitte an, verschiebst du sie ganz.',
    },
    {
      titel: 'Spurmatten',
      text: 'Mit einer Spurmatte ist ein Clip nur dort zu sehen, wo auf der Spur darüber etwas liegt — zum Beispiel ein Video in der Form eines Titels.',
    },
  ],
};

/**
 * The entry "Animation" shares its word with the name of the group above. That causes no clash, as
 * group names and titles are keys in separate lists; only a second "Animation" within this group
 * would. The term "Mischmodus" is put in brackets beside the plain description, which brings the
 * singular into the searched text as well as the plural in the title.
 */
export const CLIP: Anleitungsgruppe = {
  gruppe: 'Clip bearbeiten (Inspector)',
  eintraege: [
    {
      titel: 'Größe und Lage',
      text: 'Klick einen Clip an und fass ihn im Monitor an: verschieben, an den Ecken vergrößern, drehen. Hilfslinien fangen ihn in der Mitte und an den Rändern. Esc nimmt den Zug zurück.',
    },
    {
      titel: 'Werte mit Keyframes',
      text: 'Die Raute neben einem Regler setzt einen Keyframe. Danach schreibt jede Änderung an einer anderen Stelle einen weiteren.',
    },
    {
      titel: 'Regler',
      text: 'Zieh am Regler, dreh das Mausrad darüber oder tipp den Wert ein. Mit Umschalt geht es in größeren Schritten.',
    },
    {
      titel: 'Stabilisieren',
      text: 'Beruhigt verwackelte Aufnahmen. Es entsteht eine neue Datei, das Original bleibt unverändert; „Original nutzen" holt es zurück.',
    },
    {
      titel: 'Schnelle Effekte und Mischmodi',
      text: 'Schnelle Effekte ziehst du aus dem Reiter „Effekte" auf den Clip. Wie sich ein Clip mit dem Bild darunter mischt (Mischmodus), wählst du im Inspektor am Ende der „Effektkette".',
    },
    {
      titel: 'Animation',
      text: 'Im Reiter „Animation" links siehst du jede Bewegung in einer Probe. Ein Klick gibt sie dem gewählten Clip, zum Einblenden, Ausblenden oder für die ganze Dauer.',
    },
    {
      titel: 'Filter',
      text: 'Ein Filter gibt dem Bild eine fertige Stimmung. Zieh eine Kachel aus dem Reiter „Filter" auf einen Clip oder klick auf ihr „+", wenn er ausgewählt ist.',
    },
  ],
};

/**
 * Both entries are found by "tempo" through the group name. The same search also brings up the
 * whole group in oberflaeche.ts, whose name contains the word too, so the results show more than
 * the speed of clips.
 */
export const TEMPO: Anleitungsgruppe = {
  gruppe: 'Tempo',
  eintraege: [
    {
      titel: 'Schneller und langsamer',
      text: 'Im Reiter „Tempo" wird ein Clip schneller oder langsamer. Du kannst auch sagen, wie lange er dauern soll.',
    },
    {
      titel: 'Tempokurven',
      text: 'Mit einer Kurve wechselt das Tempo innerhalb des Clips — erst schnell, dann Zeitlupe. Keyframes bleiben dabei an ihrem Bild.',
    },
  ],
};

/**
 * Titles describe what someone wants to do, and the technical term follows in the text: "Ducking"
 * stands in brackets so that it belongs to the searched words. Two entries differ in what the
 * preview plays: equalizer and compressor are described as sounding the same there as in the film,
 * noise removal as working only in the export. Keep that difference when rewording, because
 * readers judge by ear what they have set.
 */
export const TON: Anleitungsgruppe = {
  gruppe: 'Ton',
  eintraege: [
    {
      titel: 'Lautstärke und Blenden',
      text: 'Im Reiter „Audio" des Inspektors stellst du Lautstärke, Einblenden und Ausblenden ein. Strg+Komma macht die Auswahl leiser, Strg+Punkt lauter.',
    },
    {
      titel: 'Equalizer und Kompressor',
      text: 'Der Equalizer hebt oder senkt Tiefen, Mitten und Höhen, der Kompressor gleicht laute und leise Stellen aus. „Stimme klar" stellt beides für Sprache ein. Im Film klingt es wie in der Vorschau.',
    },
    {
      titel: 'Ton vom Video trennen',
      text: 'Ein Rechtsklick auf den Clip und „Audio abtrennen" legt den Ton auf eine eigene Spur. Das Video darüber wird stumm.',
    },
    {
      titel: 'Musik leiser, wenn gesprochen wird',
      text: 'Schalte das beim Musikclip ein. Läuft auf einer anderen Spur ein Clip, den man deutlich hört, geht die Musik weich herunter und danach wieder hoch (Ducking). In Sprechpausen bleibt sie unten.',
    },
    {
      titel: 'Schimpfwörter stummschalten',
      text: 'Wähle die Clips aus und klick links im Reiter „Audio" auf „Stellen suchen". Eigene Wörter kommen mit Komma dazu, „blöd*" findet auch blöde und blöder. Ein zweiter Klick macht die Stellen stumm, mit Keyframes auf der Lautstärke, die du verschieben und löschen kannst.',
    },
    {
      titel: 'Im Takt schneiden',
      text: '„Beat-Erkennung" im Reiter „Audio" des Inspektors findet den Takt der Musik. Danach rasten Schnitte und Clips darauf ein: Zieh die Enden deiner Clips auf den Takt, mit „Nachrücken" bleibt dabei keine Lücke. Auf jeden Schlag kannst du auch einen Marker setzen.',
    },
    {
      titel: 'Rauschen entfernen',
      text: 'Nimmt gleichmäßiges Rauschen aus dem Ton. Das wirkt beim Export; in der Vorschau hörst du den Originalton.',
    },
  ],
};
