import { klassen } from './klassen.ts';
import styles from './Titelleiste.module.css';

interface LogoProps {
  /** Length of an edge in pixels. */
  groesse?: number;
  /** Lets it glow. */
  schein?: boolean;
}

/** The program's sign: a play triangle on the accent colour. */
export function Logo({ groesse = 22, schein = true }: LogoProps) {
  const rand = groesse * 0.26;
  const ecken = [
    [rand, rand * 0.78],
    [groesse - rand * 0.85, groesse / 2],
    [rand, groesse - rand * 0.78],
  ];
  return (
    <svg
      width={groesse}
      height={groesse}
      role="img"
      aria-label="Velmo"
      className={klassen(styles.logo, schein && styles.schein)}
    >
      <rect
        width={groesse}
        height={groesse}
        rx={Math.max(4, Math.round(groesse * 0.27))}
        fill="var(--akzent)"
      />
      <polygon
        points={ecken.join(' ')}
        fill="var(--auf-akzent)"
        stroke="var(--auf-akzent)"
        strokeWidth={groesse * 0.07}
        strokeLinejoin="round"
      />
    </svg>
  );
}
