/*
 * Catches what its children throw while they render and puts a notice with a retry button in their
 * place. The error goes to the diagnostics and then to `reloadOnChunkError`.
 */
import { Component, type ErrorInfo, type ReactNode } from 'react';
import { diagEvent } from '../../core/diagnostics.ts';
import { reloadOnChunkError } from '../../core/missing-files.ts';
import { translate } from '../../core/translate.ts';
import { Button } from './Button.tsx';
import { FailedPopup, IsPopup } from './late-popup.tsx';

interface Props {
  onRetry(): void;
  children: ReactNode;
}

/** Contains the failure of one section that is loaded late; the rest of the window goes on. */
export class SectionErrorBoundary extends Component<Props, { failed: boolean }> {
  /**
   * `this.context` is the value from above this boundary, not the `false` that `render` hands to
   * the children.
   */
  static override contextType = IsPopup;
  declare context: boolean;
  /**
   * Nothing here sets it back to false: the children return only in a new instance, for example
   * under another key.
   */
  override state = { failed: false };

  static getDerivedStateFromError = () => ({ failed: true });

  /**
   * Anything can be thrown, so only a real `Error` is asked for its stack. Both stacks are cut to
   * bound the size of the report.
   */
  override componentDidCatch(error: unknown, { componentStack }: ErrorInfo) {
    diagEvent('chunk.failed', {
      error: String(error),
      stack: error instanceof Error ? error.stack?.slice(0, 3000) : undefined,
      component: componentStack?.slice(0, 2000),
    });
    reloadOnChunkError(error);
  }

  override render() {
    // What is late inside a popup has a place there.
    if (!this.state.failed) return <IsPopup value={false}>{this.props.children}</IsPopup>;
    if (this.context) return <FailedPopup onRetry={this.props.onRetry} />;
    return (
      <div role="alert" className="kit-empty">
        <p>{translate('Bu bölüm açılamadı. Diğer bölümleri kullanabilir veya yeniden deneyebilirsin.')}</p>
        <Button variant="secondary" size="sm" onClick={this.props.onRetry}>
          {translate('Tekrar dene')}
        </Button>
      </div>
    );
  }
}
