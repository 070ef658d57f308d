/*
 * Draws the frame that sections of the control page share: a card with an optional head, and a
 * button that opens the same content in a separate window. SectionPage looks the panel up by id,
 * then hands its translated title and contents to PageCard.
 */
import type { ReactNode } from 'react';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { tellWindow } from '../../core/ui/tellWindow.ts';
import { getDockPanel } from '../registry.ts';
import { PanelView } from './PanelView.tsx';
import './shellTexts.ts';

interface PageCardProps {
  title?: string;
  actions?: ReactNode;
  children: ReactNode;
}

/** A section that fills the main area. */
export function PageCard({ title, actions, children }: PageCardProps) {
  // The actions sit inside the head, so a card without a title drops them too.
  return (
    <section className="fw-page-card fw-page-fill fw-page-flex" aria-label={title}>
      {title && (
        <header className="fw-page-head">
          <h1>{title}</h1>
          {actions}
        </header>
      )}
      <div className="fw-page-body">{children}</div>
    </section>
  );
}

export function OwnWindowButton({ onOpen }: { onOpen: () => Promise<void> }) {
  const t = useTranslate();
  return (
    <Button
      kind="quiet"
      icon="external-link"
      title={t('control.section.popOutTitle')}
      onClick={() => void tellWindow(onOpen(), t)}
    >
      {t('control.section.popOut')}
    </Button>
  );
}

/** One panel as a page; it can also be opened in a window of its own. */
export function SectionPage({ panelId }: { panelId: string }) {
  const t = useTranslate();
  const panel = getDockPanel(panelId);
  // An id that the registry doesn't know draws nothing.
  if (!panel) return null;
  const title = t(panel.titleKey);
  // The window button appears only where the bridge offers popOutPanel; the new window gets the
  // title already translated.
  const { popOutPanel } = getBridge();
  return (
    <PageCard
      title={title}
      actions={popOutPanel && <OwnWindowButton onOpen={() => popOutPanel(panel.id, title)} />}
    >
      <PanelView panel={panel} />
    </PageCard>
  );
}
