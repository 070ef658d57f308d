/*
 * Shows the help in an application window and marks the document's body with a class for as long
 * as it is mounted.
 */
import { useEffect } from 'react';
import { AppWindow } from '../../core/ui/AppWindow.tsx';
import { useControlPage } from '../../core/windows/useControlPage.ts';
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
