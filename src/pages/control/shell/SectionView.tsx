import { type ComponentType, Suspense } from 'react';
import { lazyPage } from '../../core/lib/lazyPage.ts';
import { useTranslate } from '../../core/lib/useTranslate.ts';
import { getDockPanel, type SectionPageLoader, sectionPages } from '../registry.ts';
import { PanelView, ViewBoundary } from './PanelView.tsx';
import { PageCard, SectionPage } from './SectionPage.tsx';
import { isSectionPage, panelOfSection } from './sections.ts';
import './shellTexts.ts';

interface Props {
  id: string;
  /** The part of the page that was asked for. */
  focus?: string;
}

/** The main area for every section but the dock. */
export function SectionView({ id, focus }: Props) {
  const t = useTranslate();
  if (isSectionPage(id)) return <LazySection id={id} focus={focus} />;
  const panel = getDockPanel(panelOfSection(id));
  if (!panel) return null;
  switch (id) {
    case 'preview':
      return (
        <PageCard title={t(panel.titleKey)}>
          <ViewBoundary name="preview">
            <Suspense>
              <Monitor alwaysActive />
            </Suspense>
          </ViewBoundary>
        </PageCard>
      );
    case 'timing':
      return (
        <PageCard title={t(panel.titleKey)}>
          <PanelView panel={panel} />
        </PageCard>
      );
    case 'incidents':
    case 'cloud':
    case 'overlays':
    case 'camera':
    case 'auto-director':
    case 'auto-race-control':
    case 'race-report':
      return <SectionPage panelId={panel.id} />;
    default:
      return (
        <PageCard>
          <PanelView panel={panel} />
        </PageCard>
      );
  }
}

const Monitor = lazyPage(() => import('../monitor/ProgramMonitor.tsx').then((m) => m.ProgramMonitor));

function LazySection({ id, focus }: { id: keyof typeof sectionPages; focus?: string }) {
  const t = useTranslate();
  const load = sectionPages[id] as SectionPageLoader;
  const Page: ComponentType<{ focus?: string }> = lazyPage(load);
  const page = (
    <ViewBoundary name={id}>
      <Suspense>
        <Page focus={focus} />
      </Suspense>
    </ViewBoundary>
  );
  if (id === 'settings' || id === 'account') return page;
  return <PageCard title={id === 'help' ? t('control.section.help') : undefined}>{page}</PageCard>;
}
