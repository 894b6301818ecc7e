import type { EditorStore } from '../store/store.ts';

/** One line on the open project for a report: its size and where the user was, no contents. */
export function projektzeile({ view, project, bereich, playhead, duration }: EditorStore): string {
  if (view !== 'editor') return '(Startseite)';
  const { name, settings, clips, assets } = project;
  return [
    name,
    `${settings.width}×${settings.height} @ ${settings.fps} fps`,
    `${clips.length} Clips`,
    `${Object.keys(assets).length} Medien`,
    `Länge ${duration().toFixed(1)} s`,
    `Bereich: ${bereich || '-'}`,
    `Abspielkopf ${playhead.toFixed(2)} s`,
  ].join(' · ');
}
