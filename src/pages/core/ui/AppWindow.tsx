import './ui.css';
import { type ReactNode, useEffect } from 'react';
import { followLabels } from './followLabels.ts';
import { followRegionKey } from './followRegionKey.ts';
import { followTips } from './followTips.ts';
import { ToastHost } from './ToastHost.tsx';

/** Around everything in an operator's window: its ground and type, tips, labels, toasts, and F6 from region to region. */
export function AppWindow({ className = '', children }: { className?: string; children: ReactNode }) {
  useEffect(() => {
    const stops = [followTips(document), followRegionKey(document), followLabels(document)];
    return () => {
      for (const stop of stops) stop();
    };
  }, []);
  return (
    <div className={`ui-window ${className}`}>
      {children}
      <ToastHost />
    </div>
  );
}
