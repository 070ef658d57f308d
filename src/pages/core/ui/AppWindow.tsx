import './ui.css';
import { type ReactNode, useEffect } from 'react';
import { followRegionKey } from './followRegionKey.ts';
import { followTips } from './followTips.ts';
import { ToastHost } from './ToastHost.tsx';

/** Around everything in an operator's window: its ground and type, tips, toasts, and F6 from region to region. */
export function AppWindow({ className = '', children }: { className?: string; children: ReactNode }) {
  useEffect(() => {
    const stops = [followTips(document), followRegionKey(document)];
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
