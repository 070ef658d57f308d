import { AppWindow } from '../../../core/ui/AppWindow.tsx';
import { useControlPage } from '../../../core/windows/useControlPage.ts';
import { OnAirLamp } from '../../shell/OnAirLamp.tsx';
import { LiveTimingPanel } from './LiveTimingPanel.tsx';
import '../../shell/shell.css';

/** The live timing in a window of its own. */
export function LiveTimingWindow() {
  useControlPage();
  return (
    <AppWindow className="panel-window">
      <OnAirLamp strip />
      <main className="panel-window-content" data-region>
        <LiveTimingPanel />
      </main>
    </AppWindow>
  );
}
