import { Component, type ReactNode } from 'react';

interface AuffangProps {
  /** With another one the content gets another try. */
  inhalt?: string;
  /** What shows in the place of something that has failed. */
  ersatz?: (nochmal: () => void) => ReactNode;
  onFehler?: () => void;
  children: ReactNode;
}

/** Keeps a failure in what it holds from taking the whole window along. */
export class Auffang extends Component<AuffangProps, { gescheitert: boolean }> {
  override state = { gescheitert: false };

  static getDerivedStateFromError(): { gescheitert: boolean } {
    return { gescheitert: true };
  }

  override componentDidCatch(): void {
    this.props.onFehler?.();
  }

  override componentDidUpdate({ inhalt }: AuffangProps): void {
    if (this.state.gescheitert && inhalt !== this.props.inhalt) this.setState({ gescheitert: false });
  }

  override render(): ReactNode {
    if (!this.state.gescheitert) return this.props.children;
    return this.props.ersatz?.(() => this.setState({ gescheitert: false })) ?? null;
  }
}
