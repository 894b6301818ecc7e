import { TriangleAlert } from 'lucide-react';
import { Component, type ReactNode } from 'react';
import type { Arbeitsbereich } from '../../lib/projekt/typen.ts';
import { Knopf } from '../../ui/Knopf.tsx';
import { Leerzustand } from '../../ui/Leerzustand.tsx';
import { dialogZeigen } from '../dialoge.ts';

interface AuffangProps {
  bereich: Arbeitsbereich;
  children: ReactNode;
}

/** Keeps a failure in one work area from taking the whole window along: the project and the way out stay. */
export class Auffang extends Component<AuffangProps, { gescheitert: boolean }> {
  override state = { gescheitert: false };

  static getDerivedStateFromError(): { gescheitert: boolean } {
    return { gescheitert: true };
  }

  override componentDidUpdate({ bereich }: AuffangProps): void {
    if (this.state.gescheitert && bereich !== this.props.bereich) this.setState({ gescheitert: false });
  }

  override render(): ReactNode {
    if (!this.state.gescheitert) return this.props.children;
    return (
      <Leerzustand
        icon={TriangleAlert}
        titel="Dieser Bereich ist hängen geblieben."
        text="Dein Projekt ist noch da und wird weiter gespeichert. Die anderen Bereiche oben funktionieren."
      >
        <Knopf art="haupt" onClick={() => this.setState({ gescheitert: false })}>
          Noch einmal versuchen
        </Knopf>
        <Knopf onClick={() => dialogZeigen('bericht')}>Bericht senden…</Knopf>
      </Leerzustand>
    );
  }
}
