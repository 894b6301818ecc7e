import styles from './ExportDialog.module.css';

/** Why the last export failed; what the tools said about it can be unfolded. */
export function Fehler({ text }: { text: string }) {
  const [satz, ...rest] = text.split('\n\n');
  return (
    <div className={styles.fehler} role="alert">
      <p>{satz}</p>
      {rest.length > 0 && (
        <details>
          <summary>Einzelheiten</summary>
          <pre>{rest.join('\n\n')}</pre>
        </details>
      )}
    </div>
  );
}
