import 'react';

declare module 'react' {
  /** Styles may also set the properties that a component's own style sheet reads. */
  interface CSSProperties {
    [eigene: `--${string}`]: string | number | undefined;
  }
}
