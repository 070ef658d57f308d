import { useTranslate } from '../../core/lib/useTranslate.ts';
import { AppWindow } from '../../core/ui/AppWindow.tsx';
import { getDockPanel } from '../registry.ts';
import { PanelView } from './PanelView.tsx';
import { useControlPage } from './useControlPage.ts';
import './shellTexts.ts';
import './shell.css';

/** One panel in a window of its own, for a second display. */
export function PanelWindow() {
  const t = useTranslate();
  useControlPage();
  const id = panelIdOf(location.hash);
  const panel = getDockPanel(id);
  return (
    <AppWindow className="panel-window">
      {panel ? (
        <PanelView panel={panel} />
      ) : (
        <p className="panel-window-missing">{t('control.pw.unknown', { id })}</p>
      )}
    </AppWindow>
  );
}

/** "#/panel/live-timing?x=1" → live-timing. */
export function panelIdOf(fragment: string): string {
  const [path = ''] = fragment.replace(/^#/, '').split('?');
  const id = path.replace(/^\/panel\//, '');
  try {
    return decodeURIComponent(id);
  } catch {
    return id;
  }
}
