/*
 * Draws the strip of buttons on a preview window and passes their presses to the host through the
 * bridge. Two pieces of local state work together: whether the pointer is on the bar, and whether
 * the window can be moved. From these follow whether clicks fall through to the desktop and
 * whether the bar hides itself. Bridge methods are called optionally, so a host without one of
 * them simply ignores that press. Auto-hide is kept in a stored switch, while the lock lasts only
 * as long as the component.
 */
import { useEffect, useState } from 'react';
import { getBridge, windowInit } from '../../../core/bridge/getBridge.ts';
import { useStoredSwitch } from '../../../core/storage/useStoredSwitch.ts';
import { addTexts } from '../../../core/texts/translate.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button, type ButtonProps } from '../../../core/ui/Button.tsx';
import { Icon } from '../../../core/ui/Icon.tsx';
import texts from './texts.en.json' with { type: 'json' };

addTexts(texts);

/** So long the bar stays after the pointer has left it. */
const AUTO_HIDE_MS = 1500;

/**
 * The fit switch belongs to the parent: the bar shows `matchProgram` and reports the wanted value,
 * but keeps no copy.
 */
interface Props {
  /** The window lies clear over the desktop. */
  overlay: boolean;
  /**
   * Adds a class only. The bar stays mounted, so its lock and hover state outlive being hidden.
   */
  hidden: boolean;
  matchProgram: boolean;
  onMatchProgramChange: (on: boolean) => void;
}

/** Moves, fits and switches the window. Offers only what the program that shows the windows can do. */
export function PreviewBar({ overlay, hidden, matchProgram, onMatchProgramChange }: Props) {
  const t = useTranslate();
  const [hovered, setHovered] = useState(false);
  const [movable, setMovable] = useState(true);
  const [autoHide, setAutoHide] = useStoredSwitch('qor.preview.autoHideBar');
  const [onTop, setOnTop] = usePreviewsOnTop();
  // Both conditions are needed: the stored switch may be on, yet a framed window has no button to
  // turn it off, so there the bar stays.
  const visible = useStaysVisible(overlay && autoHide, hovered);
  const host = windowInit()?.capabilities;

  // A locked window lets clicks through to the desktop, but not those on its bar.
  const clickThrough = overlay && !movable && !hovered;
  // Runs again on every hover change, because the bar must take clicks the moment the pointer
  // reaches it. A locked window sends false on entering and true on leaving.
  useEffect(() => {
    if (overlay) void getBridge().setPreviewClickThrough?.(clickThrough);
  }, [overlay, clickThrough]);

  const classes = ['pcb', overlay && 'pcb-overlay', hidden && 'pcb-hidden', !visible && 'pcb-autohidden'];
  return (
    <div
      className={classes.filter(Boolean).join(' ')}
      onPointerEnter={() => setHovered(true)}
      onPointerLeave={() => setHovered(false)}
    >
      {host?.transparentWindows && (
        <span className="pcb-grip" title={t('control.preview.bar.drag')}>
          <Icon name="grip-vertical" size={14} /> {t('control.preview.bar.move')}
        </span>
      )}
      <BarButton
        name="matchProgram"
        icon="circle-dot"
        on={matchProgram}
        onClick={() => onMatchProgramChange(!matchProgram)}
      />
      {overlay ? (
        <>
          <BarButton
            name={movable ? 'lock' : 'move'}
            icon={movable ? 'lock-open' : 'arrows-move'}
            onClick={() => setMovable(!movable)}
          />
          <FitButton />
          <BarButton
            name="solid"
            icon="app-window"
            onClick={() => void getBridge().setPreviewOverlay?.(false)}
          />
          <BarButton name="autoHide" icon="eye-off" on={autoHide} onClick={() => setAutoHide(!autoHide)} />
        </>
      ) : (
        <>
          {host?.transparentWindows && (
            <BarButton
              name="transparent"
              icon="eye"
              onClick={() => void getBridge().setPreviewOverlay?.(true)}
            />
          )}
          {host?.alwaysOnTop && (
            <BarButton name="onTop" icon="pin" on={onTop} onClick={() => setOnTop(!onTop)} />
          )}
          <FitButton />
        </>
      )}
      <BarButton name="close" icon="x" onClick={() => window.close()} />
    </div>
  );
}

function FitButton() {
  return <BarButton name="fit" icon="maximize" onClick={() => void getBridge().fitPreviewToDisplay?.()} />;
}

type BarAction =
  'matchProgram' | 'lock' | 'move' | 'fit' | 'solid' | 'autoHide' | 'transparent' | 'onTop' | 'close';

/**
 * `name` is taken out of the props and picks both texts: "lock" reads control.preview.bar.lock for
 * the label and control.preview.bar.lockHint for the title. A new action therefore needs two
 * texts.
 */
function BarButton({ name, ...props }: ButtonProps & { name: BarAction }) {
  const t = useTranslate();
  return (
    <Button size="s" kind="quiet" title={t(`control.preview.bar.${name}Hint`)} {...props}>
      {t(`control.preview.bar.${name}`)}
    </Button>
  );
}

function usePreviewsOnTop(): [on: boolean, set: (on: boolean) => void] {
  const [onTop, setOnTop] = useState(false);
  useEffect(() => {
    // The pin shows as off until the host answers. If the method is absent, the optional call
    // skips the `then` as well.
    void getBridge().getPreviewsOnTop?.().then(setOnTop);
  }, []);
  const change = (on: boolean) => {
    // Shown at once, without waiting for the host to confirm.
    setOnTop(on);
    void getBridge().setPreviewsOnTop?.(on);
  };
  return [onTop, change];
}

/** False a while after the pointer has left, while `hides`. */
function useStaysVisible(hides: boolean, hovered: boolean): boolean {
  const [away, setAway] = useState(false);
  useEffect(() => {
    // Any change of either input brings the bar back first; only then may a new countdown start.
    setAway(false);
    if (!hides || hovered) return;
    const timer = setTimeout(() => setAway(true), AUTO_HIDE_MS);
    // Cancels the countdown when the pointer returns in time. Without it, a bar left for one
    // second and entered again would still vanish under the pointer.
    return () => clearTimeout(timer);
  }, [hides, hovered]);
  return !away;
}
