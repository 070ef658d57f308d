/*
 * Draws the toasts of a store that lives outside React, one box for each, and lets each box close
 * itself after a while. Closing goes back to the store by id, and the host draws again when the
 * store tells it of the change.
 */
import './ui.css';
import './uiTexts.ts';
import { useEffect, useState, useSyncExternalStore } from 'react';
import { useTranslate } from '../texts/useTranslate.ts';
import { Button } from './Button.tsx';
import { Icon } from './Icon.tsx';
import { closeToast, currentToasts, onToasts, type ShownToast } from './toasts.ts';

const showMs = 4000;

export function ToastHost() {
  // `currentToasts` has to return the same object until something changes, or React would draw
  // without end.
  const toasts = useSyncExternalStore(onToasts, currentToasts);
  return (
    <div className="ui-toasts" role="status" aria-live="polite">
      {toasts.map((toast) => (
        <ToastBox key={toast.id} toast={toast} />
      ))}
    </div>
  );
}

/** Stays while the pointer or the focus is on it. */
function ToastBox({ toast }: { toast: ShownToast }) {
  const t = useTranslate();
  const [isHeld, setHeld] = useState(false);
  // Holding clears the timer, and letting go starts the whole time anew: held after 3 s, a toast
  // still has 4 s once it is released.
  useEffect(() => {
    if (isHeld) return;
    const timer = setTimeout(() => closeToast(toast.id), showMs);
    return () => clearTimeout(timer);
  }, [isHeld, toast.id]);
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: it only notices that it is being read.
    <div
      className={`ui-toast ${toast.isWarning ? 'warn' : ''}`}
      onPointerEnter={() => setHeld(true)}
      onPointerLeave={() => setHeld(false)}
      onFocus={() => setHeld(true)}
      onBlur={() => setHeld(false)}
    >
      <Icon name={toast.isWarning ? 'alert-triangle' : 'circle-check'} />
      <span>{toast.text}</span>
      {toast.action && (
        <Button
          kind="quiet"
          size="s"
          onClick={() => {
            closeToast(toast.id);
            toast.action?.onPress();
          }}
        >
          {toast.action.label}
        </Button>
      )}
      <Button kind="quiet" size="s" icon="x" label={t('ui.close')} onClick={() => closeToast(toast.id)} />
    </div>
  );
}
