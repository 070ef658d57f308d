/*
 * Turns a section id into the contents of the main area. Ids with a page of their own are loaded
 * on demand through LazySection; the rest are resolved to a dock panel and drawn in a card. The
 * page check comes first, so the panel lookup sees only ids that have no such page.
 */
import { getBridge } from '../../core/bridge/getBridge.ts';
import { lazyPage } from '../../core/page/lazyPage.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import type { PageFocus } from '../../core/windows/controlNavigation.ts';
import { getDockPanel } from '../registry.ts';
import { type SectionPageId, sectionPages } from '../sectionPages.ts';
import { PanelView, ViewBoundary, ViewWaiting } from './PanelView.tsx';
import { OwnWindowButton, PageCard, SectionPage } from './SectionPage.tsx';
import { panelOfSection } from './sectionList.ts';
import { isSectionPage } from './sections.ts';
import './shellTexts.ts';

const account: PageFocus = { section: 'account' };

interface Props {
  id: string;
  /** The part of the page that was asked for. */
  sectionFocus?: PageFocus;
}

/** The main area for every section but the dock. */
export function SectionView({ id, sectionFocus }: Props) {
  const t = useTranslate();
  // The account has no page of its own: it is the settings page with a fixed focus, and a
  // sectionFocus passed in is ignored here.
  if (id === 'account') return <LazySection id="settings" sectionFocus={account} />;
  if (isSectionPage(id)) return <LazySection id={id} sectionFocus={sectionFocus} />;
  const panel = getDockPanel(panelOfSection(id));
  if (!panel) return null;
  const { showWindow } = getBridge();
  // Preview shows the monitor instead of the panel's view, the listed ids get a page with a
  // pop-out button, and the default is a plain card without one.
  switch (id) {
    case 'preview':
      return (
        <PageCard
          title={t('control.section.preview')}
          actions={showWindow && <OwnWindowButton onOpen={() => showWindow('preview')} />}
        >
          <ViewBoundary name="preview">
            <Monitor alwaysActive />
          </ViewBoundary>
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
        <PageCard title={t(panel.titleKey)}>
          <PanelView panel={panel} />
        </PageCard>
      );
  }
}

/**
 * Created once at module level, so the component keeps its identity between renders and the
 * monitor isn't mounted anew.
 */
const Monitor = lazyPage(
  () => import('../monitor/ProgramMonitor.tsx').then((m) => m.ProgramMonitor),
  ViewWaiting,
);

function LazySection({ id, sectionFocus }: { id: SectionPageId; sectionFocus?: PageFocus }) {
  const t = useTranslate();
  const load = sectionPages[id];
  if (!load) return null;
  const Page = lazyPage(load, ViewWaiting);
  const page = (
    <ViewBoundary name={id}>
      <Page embedded sectionFocus={sectionFocus} />
    </ViewBoundary>
  );
  // Settings comes without a card, help gets a titled card with a window button, and other pages
  // get a card without a head.
  if (id === 'settings') return page;
  if (id !== 'help') return <PageCard>{page}</PageCard>;
  const { showWindow } = getBridge();
  return (
    <PageCard
      title={t('control.section.help')}
      actions={showWindow && <OwnWindowButton onOpen={() => showWindow('help')} />}
    >
      {page}
    </PageCard>
  );
}
