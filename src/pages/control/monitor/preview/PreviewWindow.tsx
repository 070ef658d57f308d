// The program in a window of its own: framed like any other, or lying clear over whatever is on the desktop.
import { useState } from 'react';
import { hasRouteFlag } from '../../../core/page/pageKind.ts';
import { useStoredSwitch } from '../../../core/storage/useStoredSwitch.ts';
import { useTheme } from '../../../core/theme/useTheme.ts';
import { AppWindow } from '../../../core/ui/AppWindow.tsx';
import { useBodyClass } from '../../../overlays/program/useBodyClass.ts';
import { ProgramMonitor } from '../ProgramMonitor.tsx';
import { PreviewBar } from './PreviewBar.tsx';
import './preview.css';

export function PreviewWindow() {
  // Read from the address on each render, not kept in state.
  const overlay = hasRouteFlag(location.hash, 'overlay');
  const [matchProgram, setMatchProgram] = useStoredSwitch('qor.preview.matchProgram');
  // Raised by the monitor and handed to the bar as `hidden`, so the bar makes way while something
  // is being edited.
  const [editing, setEditing] = useState(false);
  const { controlMode } = useTheme().theme;
  // A clear window asks for neither class; a framed one asks for 'control', and for 'light' too
  // when the control theme is light. Both hooks run in either case, with the condition passed in,
  // since hooks must not be called conditionally.
  useBodyClass('control', !overlay);
  useBodyClass('light', !overlay && controlMode === 'light');
  return (
    <AppWindow className={`preview-window ${overlay ? 'preview-clear' : ''}`}>
      <PreviewBar
        overlay={overlay}
        hidden={editing}
        matchProgram={matchProgram}
        onMatchProgramChange={setMatchProgram}
      />
      <ProgramMonitor
        alwaysActive
        overlay={overlay}
        viewOnly={overlay}
        matchProgram={matchProgram}
        onEditingChange={setEditing}
      />
    </AppWindow>
  );
}
