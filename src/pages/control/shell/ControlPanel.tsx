import type { DockviewApi } from 'dockview-react';
import { useEffect, useState } from 'react';
import { provideControlPages } from '../../core/lib/controlNavigation.ts';
import { AppWindow } from '../../core/ui/AppWindow.tsx';
import { ControlNav } from './ControlNav.tsx';
import { DockHost } from './dock/DockHost.tsx';
import { SectionView } from './SectionView.tsx';
import { sectionExists } from './sections.ts';
import { useControlPage } from './useControlPage.ts';
import './shell.css';

interface View {
  readonly id: string;
  readonly focus?: string;
}

/** The operator's desk. */
export function ControlPanel() {
  useControlPage();
  const [view, setView] = useState<View>({ id: 'live' });
  const [, setDock] = useState<DockviewApi | null>(null);
  useEffect(
    () =>
      provideControlPages((id, focus) => {
        if (!sectionExists(id)) return false;
        setView({ id, focus });
        return true;
      }),
    [],
  );
  return (
    <AppWindow className="cp">
      <ControlNav current={view.id} onOpen={(id) => setView({ id })} />
      <main className="cp-main" data-region>
        {/* The dock stays as it is while another view covers it. */}
        <div className="cp-dock" hidden={view.id !== 'live'}>
          <DockHost onApiReady={setDock} />
        </div>
        {view.id !== 'live' && <SectionView key={view.id} {...view} />}
      </main>
    </AppWindow>
  );
}
