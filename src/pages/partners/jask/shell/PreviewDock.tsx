/*
 * Shows the programme monitor in a side panel with buttons to resize, pop out and hide it. The
 * panel keeps no size of its own: it gets the stored one and asks its owner for another. The
 * limits in dockSize are shared with DockedMain, which clamps to them.
 */
import { useEffect } from 'react';
import { ProgramMonitor } from '../../../control/monitor/ProgramMonitor.tsx';
import { getBridge } from '../../../core/bridge/getBridge.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { markPreviewSeen } from '../previewSeen.ts';
import { SectionLink } from './SectionLink.tsx';

/** Of the width beside the menu. */
export const dockSize = { min: 0.3, max: 0.7, step: 0.1, atFirst: 0.5 } as const;

interface Props {
  /**
   * A fraction, not pixels: 0.5 is half the width.
   */
  size: number;
  /**
   * May receive a value out of range, which the owner has to clamp: at 0.65 the bigger button asks
   * for 0.75, and DockedMain stores 0.7.
   */
  onSize: (size: number) => void;
  onClose: () => void;
}

/** What viewers see, and what is rehearsed, beside the section that changes it. */
export function PreviewDock({ size, onSize, onClose }: Props) {
  const t = useTranslate();
  const { showWindow } = getBridge();
  // Runs when the dock mounts, so merely opening it counts as having seen the preview.
  useEffect(markPreviewSeen, []);
  const title = t('control.dock.panel.program');
  return (
    <aside className="jask-dock" aria-label={title} data-region>
      <header>
        <b>{title}</b>
        <Button
          kind="quiet"
          size="s"
          icon="zoom-out"
          label={t('control.jask.preview.smaller')}
          disabled={size <= dockSize.min}
          onClick={() => onSize(size - dockSize.step)}
        />
        <Button
          kind="quiet"
          size="s"
          icon="zoom-in"
          label={t('control.jask.preview.bigger')}
          disabled={size >= dockSize.max}
          onClick={() => onSize(size + dockSize.step)}
        />
        {showWindow && (
          <Button kind="quiet" size="s" icon="external-link" onClick={() => void showWindow('preview')}>
            {t('control.jask.popout')}
          </Button>
        )}
        <Button kind="quiet" size="s" icon="x" label={t('control.jask.preview.hide')} onClick={onClose} />
      </header>
      <div className="jask-stage">
        <ProgramMonitor viewOnly />
      </div>
      <p>
        {t('control.jask.preview.dockNote')}{' '}
        <SectionLink section="preview" textKey="control.jask.openPreview" />
      </p>
    </aside>
  );
}
