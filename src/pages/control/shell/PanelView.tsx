import { Component, type ErrorInfo, type ReactNode, useEffect, useState } from 'react';
import { getOverlayHubClient, onServiceBack } from '../../core/live/pageClient.ts';
import { lazyPage } from '../../core/page/lazyPage.ts';
import { pageErrorOf, reportPageError } from '../../core/page/reportPageError.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Empty, Loading } from '../../core/ui/Empty.tsx';
import type { DockPanel } from '../registry.ts';
import './shellTexts.ts';

/** A panel's content. When it fails, the rest of the window goes on. */
export function PanelView({ panel }: { panel: DockPanel }) {
  const Content = lazyPage(panel.load, Loading);
  return (
    <ViewBoundary name={panel.id}>
      <Content />
    </ViewBoundary>
  );
}

interface Props {
  /** What the log calls it. */
  name: string;
  /** Which of its tabs is open: one that fails leaves the others alone. */
  part?: string | undefined;
  children: ReactNode;
}

export class ViewBoundary extends Component<Props, { failed: boolean }> {
  override state = { failed: false };

  static getDerivedStateFromError() {
    return { failed: true };
  }

  override componentDidUpdate({ part }: Props) {
    if (this.state.failed && part !== this.props.part) this.setState({ failed: false });
  }

  override componentDidCatch(error: unknown, { componentStack }: ErrorInfo) {
    reportPageError(pageErrorOf(error, `panel.${this.props.name}`, componentStack));
  }

  override render() {
    return this.state.failed ? <Failed onRetry={this.#retry} /> : this.props.children;
  }

  #retry = () => {
    renewStyles();
    this.setState({ failed: false });
  };
}

function Failed({ onRetry }: { onRetry: () => void }) {
  const t = useTranslate();
  // Its code may have been missing: that comes from the service, too.
  useEffect(() => onServiceBack(onRetry), [onRetry]);
  const [isAway] = useState(() => !getOverlayHubClient().isOpen());
  return (
    <Empty
      isError
      fact={t(isAway ? 'control.view.away' : 'control.view.failed')}
      action={<Button onClick={onRetry}>{t('control.view.retry')}</Button>}
    >
      {t(isAway ? 'control.view.awayBody' : 'control.view.failedBody')}
    </Empty>
  );
}

/** Asks again for style sheets that couldn't be had: the browser doesn't. */
function renewStyles(): void {
  for (const link of document.querySelectorAll<HTMLLinkElement>('link[rel="stylesheet"]'))
    if (!link.sheet) link.replaceWith(link.cloneNode());
}
