import { useEffect } from 'react';
import { useControlPage } from '../../control/shell/useControlPage.ts';
import { AppWindow } from '../../core/ui/AppWindow.tsx';
import { HelpView } from './HelpView.tsx';

/** The help in a window of its own. */
export function HelpWindow() {
  useControlPage();
  useEffect(() => {
    document.body.classList.add('help-page');
    return () => document.body.classList.remove('help-page');
  }, []);
  return (
    <AppWindow className="help-window">
      <HelpView />
    </AppWindow>
  );
}
