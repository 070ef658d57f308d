/*
 * Fills a window with a single panel, chosen by the hash of its address. `panelIdOf` turns the
 * hash into an id, the registry is asked for the panel, and `content` picks what to draw. The
 * lamp, the hotkeys and the cover watch stand outside the content's error boundary, so they remain
 * when the panel fails.
 */
import { lazyPage } from '../../core/page/lazyPage.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { AppWindow } from '../../core/ui/AppWindow.tsx';
import { knowControlPages } from '../../core/windows/controlNavigation.ts';
import { OwnWindowContext } from '../../core/windows/OwnWindowContext.ts';
import { useControlPage } from '../../core/windows/useControlPage.ts';
import { CoverWatch } from '../availability/CoverWatch.tsx';
import { framePieces, getDockPanel } from '../registry.ts';
import { jaskPopout } from '../sectionPages.ts';
import { FramePiece } from './FramePiece.tsx';
import { OnAirLamp } from './OnAirLamp.tsx';
import { PanelView, ViewBoundary, ViewWaiting } from './PanelView.tsx';
import { panelIdOf } from './panelIdOf.ts';
import { sectionExists } from './sections.ts';
import './shellTexts.ts';
import './shell.css';

// Runs as the module loads, so it is done before the window first renders. The desk gives the same
// check to `provideControlPages`, there together with a handler that opens the pages.
knowControlPages(sectionExists);

/** One panel in a window of its own, for a second display. */
export function PanelWindow() {
  const t = useTranslate();
  useControlPage();
  const id = panelIdOf(location.hash);
  const panel = getDockPanel(id);
  const content = () => {
    // The prefix is tested before the registry's answer counts, so such an id goes to `JaskPart`
    // in any case. An id that fits neither is shown in a message.
    if (id.startsWith(jaskPopout.prefix)) return <JaskPart id={id} />;
    if (panel) return <PanelView panel={panel} />;
    return <p className="panel-window-missing">{t('control.pw.unknown', { id })}</p>;
  };
  // A panel with a lamp of its own gets no second one. Without a panel, `hasLamp` is undefined, so
  // the lamp is drawn there too.
  return (
    <AppWindow className="panel-window">
      {!panel?.hasLamp && <OnAirLamp strip />}
      <main className="panel-window-content" data-region>
        <OwnWindowContext value={true}>{content()}</OwnWindowContext>
      </main>
      <FramePiece load={framePieces.hotkeys} />
      <CoverWatch />
    </AppWindow>
  );
}

/**
 * Hands on the whole id, prefix included. The boundary gets it as well, so an error report names
 * the part that failed.
 */
function JaskPart({ id }: { id: string }) {
  const Part = lazyPage(jaskPopout.load, ViewWaiting);
  return (
    <ViewBoundary name={id}>
      <Part id={id} />
    </ViewBoundary>
  );
}
