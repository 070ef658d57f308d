/*
 * Catches what fails while the tree below it renders, reports it, and replaces the tree. A
 * broadcast page turns empty and plans its own reload; any other window shows a notice with a
 * button. Nothing sets the failed state back, so only loading the page again leads out of it.
 */
import { Component, type ErrorInfo, type ReactNode } from 'react';
import { isBroadcastOutputPage } from '../core/page/pageKind.ts';
import { pageErrorOf, reportPageError } from '../core/page/reportPageError.ts';
import { reloadLater } from './reload.ts';
import '../core/page/notice.css';

/** The last net. On air nothing is better than an error, and nobody could press a button: the page loads itself again. */
export class WindowErrorBoundary extends Component<{ children: ReactNode }, { failed: boolean }> {
  override state = { failed: false };

  static getDerivedStateFromError() {
    return { failed: true };
  }

  /**
   * startPage gives React an empty onCaughtError, so this report is what brings the error to the
   * log. Further calls of reloadLater do nothing while one reload is planned.
   */
  override componentDidCatch(error: unknown, { componentStack }: ErrorInfo) {
    reportPageError(pageErrorOf(error, 'react.render', componentStack));
    if (isBroadcastOutputPage()) reloadLater();
  }

  override render() {
    if (!this.state.failed) return this.props.children;
    if (isBroadcastOutputPage()) return null;
    return (
      <div className="page-notice" role="alert">
        <h1>Something went wrong</h1>
        <p>This window hit an error and stopped rendering. A diagnostic record was written to the log.</p>
        <button type="button" onClick={() => location.reload()}>
          Reload
        </button>
      </div>
    );
  }
}
