// What viewers see, inside the operator's window: the program page itself, scaled to the room that there is.
import { type CSSProperties, type ReactNode, use, useEffect, useEffectEvent, useState } from 'react';
import { useLayoutEditBridge } from '../../core/edit/useLayoutEditBridge.ts';
import { LiveDataPausedContext } from '../../core/live/LiveDataPausedContext.ts';
import { useStoredSwitch } from '../../core/storage/useStoredSwitch.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Icon } from '../../core/ui/Icon.tsx';
import { GoLiveChips } from './golive/GoLiveChips.tsx';
import { GoLiveNothingNote } from './golive/GoLiveNothingNote.tsx';
import { GoLiveTakeBar } from './golive/GoLiveTakeBar.tsx';
import type { GoLiveStatus } from './golive/goLiveStatus.ts';
import { useGoLive } from './golive/useGoLive.ts';
import { LayerInspectorDock } from './layers/LayerInspectorDock.tsx';
import { ProgramLayersPanel } from './layers/ProgramLayersPanel.tsx';
import { MonitorBar } from './MonitorBar.tsx';
import {
  BAR_HEIGHT,
  CHIPS_HEIGHT,
  canvasWidth,
  type EditLayout,
  editLayout,
  STAGE,
  takeBarHeight,
} from './monitorLayout.ts';
import { programAddress } from './programAddress.ts';
import { useElementSize } from './useElementSize.ts';
import { useMonitorActive } from './useMonitorActive.ts';
import './monitor.css';
import './monitorTexts.ts';

interface Props {
  /** Goes on while nobody looks at the window. */
  alwaysActive?: boolean;
  /** Lies over other content. */
  overlay?: boolean;
  /** Without the layout editor. */
  viewOnly?: boolean;
  /** The picture alone, just as OBS gets it. */
  matchProgram?: boolean;
  /** Stands in a studio, where all custom graphics are its own. */
  studio?: boolean;
  /**
   * Called once after mounting with the first value as well, then after each change.
   */
  onEditingChange?: (editing: boolean) => void;
}

/**
 * Measures its own root element, takes the height of the bars from it and fits the picture into
 * what is left. The program page runs in an iframe, and the edit bridge built on that iframe is
 * shared by the layers panel, the inspector and the go-live bar, so they act on the same page.
 */
export function ProgramMonitor(props: Props) {
  const { alwaysActive = false, overlay = false, viewOnly = false, matchProgram = false, studio } = props;
  const t = useTranslate();
  // Both elements are kept in state and not in refs: the size hook and the edit bridge need a new
  // render when the element appears, is replaced or goes away.
  const [root, setRoot] = useState<HTMLElement | null>(null);
  const [frame, setFrame] = useState<HTMLIFrameElement | null>(null);
  const edit = useLayoutEditBridge(frame);
  const [demoData, setDemoData] = useStoredSwitch('qor.pgm.demoData', true);
  const [isActive, resume] = useMonitorActive(alwaysActive);
  // A pause takes the iframe out of the tree, so the page in it is unloaded and not merely hidden.
  // The edit button is disabled for as long.
  const isPaused = use(LiveDataPausedContext) || !isActive;

  const canEdit = !viewOnly && !matchProgram;
  const { editing, setEditing } = edit;
  // The edit button is missing when the layout can't be edited, so editing that was already on has
  // to be ended here; the operator would have no button for it.
  useEffect(() => {
    if (!canEdit) setEditing(false);
  }, [canEdit, setEditing]);
  // An effect event sees the latest callback without being a dependency. A parent that passes a
  // new function with each render therefore doesn't set off the report again.
  const tellEditing = useEffectEvent((now: boolean) => props.onEditingChange?.(now));
  useEffect(() => tellEditing(editing), [editing]);

  // Starting to edit withdraws the chips, and with them the picked board, so the editor and the
  // go-live preview don't run at the same time.
  const hasGoLive = !overlay && !matchProgram && !editing;
  const goLive = useGoLive(edit, hasGoLive);

  const size = useElementSize(root);
  // The height that the picture can't have. Over other content the bar is still drawn but counts
  // as 0, and the take bar counts only while a board is picked; its height depends on the width.
  const chrome =
    (overlay || matchProgram ? 0 : BAR_HEIGHT) +
    (hasGoLive ? CHIPS_HEIGHT : 0) +
    (goLive.picked ? takeBarHeight(size.width) : 0);
  // Null outside editing. A `side` of 0 means no column beside the picture, and the layers panel
  // is told to hold the inspector; above 0 the dock below shows it, so it doesn't appear twice.
  const layout = editing ? editLayout(size, chrome) : null;
  // A whole number, or a hairline of the page shines through at the edge.
  const canvas = Math.floor(layout?.canvas ?? canvasWidth(size, chrome));
  // Also the key of the iframe: a changed address replaces the element, and the bridge gets the
  // new frame. A falsy address leaves the stage without a page.
  const address = programAddress({ matchProgram, overlay, demoData });

  return (
    <div ref={setRoot} className={monitorClass(overlay, layout)}>
      <ProgramLayersPanel edit={edit} inspector={layout?.side === 0} studio={studio} />
      <div className="pgm-main" style={{ '--pgm-canvas': `${canvas}px` } as CSSProperties}>
        {!matchProgram && (
          <MonitorBar
            demoData={demoData}
            onDemoDataChange={setDemoData}
            edit={canEdit ? { editing, disabled: isPaused, onChange: setEditing } : undefined}
          />
        )}
        {hasGoLive && <GoLiveChips picked={goLive.picked} onAir={goLive.onAir} onPick={goLive.pick} />}
        <Stage canvas={canvas} status={goLive.status}>
          {canvas > 0 && !isPaused && address && (
            // A new fragment alone wouldn't load the page again.
            <iframe key={address} ref={setFrame} src={address} title={t('control.pgm.title')} />
          )}
          {canvas > 0 && isPaused && <ResumeButton onResume={resume} />}
          <GoLiveNothingNote picked={goLive.picked} status={goLive.status} />
        </Stage>
        {goLive.picked && goLive.status && (
          <GoLiveTakeBar picked={goLive.picked} status={goLive.status} onClose={() => goLive.pick(null)} />
        )}
      </div>
      {layout !== null && layout.side > 0 && (
        <div className="pgm-side" style={{ width: layout.side }}>
          <LayerInspectorDock edit={edit} />
        </div>
      )}
    </div>
  );
}

interface StageProps {
  canvas: number;
  status: GoLiveStatus | null;
  children: ReactNode;
}

/** Framed in the colour of what the picked board is. */
function Stage({ canvas, status, children }: StageProps) {
  // Turns the state into a class name; `notOnAir` is the one whose class is called differently.
  // Without a pick the status is null and the frame gets none.
  const states = { live: 'live', preview: 'preview', notOnAir: 'blocked' };
  // A canvas half as wide as STAGE.width gives a scale of 0.5 and half of STAGE.height, rounded
  // down. The styles get the same scale through `--pgm-scale`, so the two have to be changed
  // together.
  const scale = canvas / STAGE.width;
  const style = { '--pgm-scale': scale, height: Math.floor(scale * STAGE.height) } as CSSProperties;
  return (
    <div className={`pgm-stage ${status ? states[status.state] : ''}`} style={style}>
      {children}
    </div>
  );
}

function ResumeButton({ onResume }: { onResume: () => void }) {
  const t = useTranslate();
  return (
    <button type="button" className="pgm-resume" title={t('control.pgm.resumeTitle')} onClick={onResume}>
      <Icon name="player-play" size={24} />
      <b>{t('control.pgm.paused')}</b>
      <span>{t('control.pgm.pausedSub')}</span>
    </button>
  );
}

function monitorClass(overlay: boolean, layout: EditLayout | null): string {
  // A missing layout gives null or undefined here, which the filter drops, so `stacked` can't
  // appear without `editing`.
  const classes = ['pgm', overlay && 'pgm--overlay', layout && 'editing', layout?.stacked && 'stacked'];
  return classes.filter(Boolean).join(' ');
}
