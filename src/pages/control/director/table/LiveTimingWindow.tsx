import { AppWindow } from '../../../core/ui/AppWindow.tsx';
import { OnAirLamp } from '../../shell/OnAirLamp.tsx';
import { useControlPage } from '../../shell/useControlPage.ts';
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
