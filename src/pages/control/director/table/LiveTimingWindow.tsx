import { AppWindow } from '../../../core/ui/AppWindow.tsx';
import { useControlPage } from '../../../core/windows/useControlPage.ts';
import { OnAirLamp } from '../../shell/OnAirLamp.tsx';
import { RaceFacts } from '../../shell/topBar/RaceFacts.tsx';
import { LiveTimingPanel } from './LiveTimingPanel.tsx';
import '../../shell/shell.css';

/** The live timing in a window of its own, with the flag, the clock and the laps above it. */
export function LiveTimingWindow() {
  useControlPage();
  return (
    <AppWindow className="panel-window">
      <OnAirLamp strip />
      <main className="panel-window-content lt-window" data-region>
        <RaceFacts />
        <LiveTimingPanel />
      </main>
    </AppWindow>
  );
}
