/*
 * Offers the buttons and switches for the preview windows: open one or all, fit them to the
 * display, close them, and keep them on top or transparent. The list of windows is read from the
 * bridge once on mount, and each window gets a button. Each bridge call is optional, and a control
 * whose call is missing isn't drawn; without showWindow the whole section is left out. Failures of
 * the window calls are dropped on purpose.
 */
import { useEffect, useState } from 'react';
import type { PreviewWindow } from '#common/domain/bridge/windows.ts';
import { getBridge, windowInit } from '../../core/bridge/getBridge.ts';
import { useBridgeSwitch } from '../../core/bridge/useBridgeSwitch.ts';
import { overlayDisplayName } from '../../core/texts/overlayName.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { NestedSection } from '../../core/ui/NestedSection.tsx';
import { ServiceToggle } from '../ServiceToggle.tsx';
import './outputTexts.ts';
import './outputs.css';

/** Windows that show what is on air, for a second display. */
export function PreviewWindowSettings() {
  const t = useTranslate();
  const bridge = getBridge();
  const { showWindow, openCommentatorWindow, closeAllPreviews, fitPreviewToDisplay } = bridge;
  const capabilities = windowInit()?.capabilities;
  // Both switches are asked for in every render, even where the bridge lacks the calls. A row is
  // drawn only if its switch exists and the window reports the matching capability too.
  const onTop = useBridgeSwitch(bridge.getPreviewsOnTop, bridge.setPreviewsOnTop);
  const overlay = useBridgeSwitch(bridge.getPreviewOverlay, bridge.setPreviewOverlay);
  const previews = usePreviewWindows(bridge.listPreviewWindows);
  // Stands after the hooks, because React needs the same hooks in the same order in every render.
  if (!showWindow) return null;
  // Starts all the windows without waiting for one before the next, so one that fails doesn't hold
  // up the others. With no keys, as before the list has arrived, nothing happens.
  const open = (keys: readonly string[]) => keys.forEach((key) => void ignore(showWindow(key)));
  return (
    <NestedSection
      title={t('control.settings.obs.previews.label')}
      hint={t('control.settings.obs.previews.hint')}
    >
      {onTop && capabilities?.alwaysOnTop && (
        <Line size="l" label={t('control.settings.obs.previews.onTop')}>
          <ServiceToggle label={t('control.settings.obs.previews.onTop')} state={onTop} />
        </Line>
      )}
      {overlay && capabilities?.transparentWindows && (
        <Line
          size="l"
          label={t('control.settings.obs.previews.overlay')}
          hint={t('control.settings.obs.previews.overlayHint')}
        >
          <ServiceToggle label={t('control.settings.obs.previews.overlay')} state={overlay} />
        </Line>
      )}
      <div className="out-keys">
        {previews.map(({ key }) => (
          <Button key={key} icon="app-window" onClick={() => open([key])}>
            {overlayDisplayName(key.replace('overlay:', ''), undefined, t) ?? t('control.dock.panel.program')}
          </Button>
        ))}
      </div>
      <div className="out-keys">
        <Button kind="quiet" onClick={() => open(['timing'])}>
          {t('control.settings.obs.previews.openTiming')}
        </Button>
        {openCommentatorWindow && (
          <Button kind="quiet" onClick={() => void ignore(openCommentatorWindow())}>
            {t('control.settings.obs.previews.openCommentator')}
          </Button>
        )}
        <Button kind="quiet" onClick={() => open(previews.map(({ key }) => key))}>
          {t('control.settings.obs.previews.openAll')}
        </Button>
        {fitPreviewToDisplay && (
          <Button kind="quiet" onClick={() => void ignore(fitPreviewToDisplay())}>
            {t('control.settings.obs.previews.fit')}
          </Button>
        )}
        {closeAllPreviews && (
          <Button kind="warn" onClick={() => void ignore(closeAllPreviews())}>
            {t('control.settings.obs.previews.closeAll')}
          </Button>
        )}
      </div>
    </NestedSection>
  );
}

/**
 * Gives an empty list while the answer is pending, when the call is missing, and when it fails, so
 * the caller needs no case for these.
 */
function usePreviewWindows(list: (() => Promise<PreviewWindow[]>) | undefined): readonly PreviewWindow[] {
  const [windows, setWindows] = useState<readonly PreviewWindow[]>([]);
  useEffect(() => {
    // The function must stay the same from render to render. A new one each time would start a
    // read after each answer, and each answer draws the component again, without end.
    if (list) void ignore(list().then(setWindows));
  }, [list]);
  return windows;
}

/** A window that doesn't open is seen by itself. */
function ignore(done: Promise<unknown>): Promise<unknown> {
  // The returned promise fulfils even after a failure, so callers can drop it with void and no
  // unhandled rejection is left behind.
  return done.catch(() => {});
}
