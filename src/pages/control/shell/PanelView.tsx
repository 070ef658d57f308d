import { Component, type ErrorInfo, type ReactNode } from 'react';
import { useSocketState } from '../../core/live/sessionHooks.ts';
import { lazyPage } from '../../core/page/lazyPage.ts';
import { pageErrorOf, reportPageError } from '../../core/page/reportPageError.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Empty, Loading } from '../../core/ui/Empty.tsx';
import type { DockPanel } from '../registry.ts';
import './shellTexts.ts';

/** A panel's content. When it fails, the rest of the window goes on. */
export function PanelView({ panel }: { panel: DockPanel }) {
  const Content = lazyPage(panel.load, ViewWaiting);
  return (
    <ViewBoundary name={panel.id}>
      <Content />
    </ViewBoundary>
  );
}

/** In the place of a view whose code is on its way. */
export function ViewWaiting() {
  const t = useTranslate();
  const { lost } = useSocketState();
  if (!lost) return <Loading />;
  return (
    <Empty isError fact={t('control.view.away')}>
      {t('control.view.awayBody')}
    </Empty>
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
    return this.state.failed ? (
      <Failed onRetry={() => this.setState({ failed: false })} />
    ) : (
      this.props.children
    );
  }
}

function Failed({ onRetry }: { onRetry: () => void }) {
  const t = useTranslate();
  return (
    <Empty
      isError
      fact={t('control.view.failed')}
      action={<Button onClick={onRetry}>{t('control.view.retry')}</Button>}
    >
      {t('control.view.failedBody')}
    </Empty>
  );
}
