/*
 * Mounts the Dockview widget and ties it to the storage, the record of closed panels and the usage
 * tracker. Once the widget is ready, the layout is restored, then the limits and listeners are
 * set, and last the parent gets the api. If restoring throws, the stored layout is dropped and a
 * second widget is mounted in place of the first.
 */
import {
  type DockviewApi,
  DockviewReact,
  type DockviewReadyEvent,
  type IDockviewPanelProps,
} from 'dockview-react';
import 'dockview-react/dist/styles/dockview.css';
import { useCallback, useEffect, useMemo, useRef, useState } from 'react';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useTheme } from '../../../core/theme/useTheme.ts';
import { dockPanels, dockPanelsById, getDockPanel } from '../../registry.ts';
import { PanelView } from '../PanelView.tsx';
import { followClosedPanels } from './closedPanels.ts';
import { DockTab } from './DockTab.tsx';
import { dockStorage } from './dockStorage.ts';
import { dwell } from './dwell.ts';
import { EmptyDock } from './EmptyDock.tsx';
import { PanelActionsMenu } from './PanelActionsMenu.tsx';
import { DOCK_GAP } from './pruneLayout.ts';
import { restoreDock } from './restoreDock.ts';
import '../shellTexts.ts';
import './dock.css';

/** In a narrow window the columns at the side would keep their share of the width, and their words would be cut. */
const LEAST = { minimumWidth: 200 };

interface Props {
  /** The dock as it stands restored. */
  onApiReady: (api: DockviewApi) => void;
  /** Panels can't be dragged. */
  locked?: boolean;
}

function PanelContent({ api }: IDockviewPanelProps) {
  // One component serves all panels, and the widget's panel id says which content to show. An id
  // that the registry doesn't have leaves the panel blank.
  const panel = getDockPanel(api.id);
  return panel ? <PanelView panel={panel} /> : null;
}
/**
 * Keyed by id, because addDockPanel passes the panel's id as the component name.
 */
const components = Object.fromEntries(dockPanels.map(({ id }) => [id, PanelContent]));

/** The operator's panels: dragged, floated, popped out, and at the next start where they were. */
export function DockHost({ onApiReady, locked = false }: Props) {
  const t = useTranslate();
  const { controlMode } = useTheme().theme;
  const theme = useMemo(
    () =>
      ({
        name: 'qor',
        className: 'dockview-theme-qor',
        colorScheme: controlMode,
        gap: DOCK_GAP,
        dndPanelOverlay: 'group',
        dndTabIndicator: 'line',
        dndOverlayBorder: '2px solid var(--ui-focus)',
      }) as const,
    [controlMode],
  );
  /** For screen readers; the widget speaks English only. */
  const messages = useMemo(
    () => ({
      panelOpened: (title: string) => t('control.dock.said.opened', { title }),
      panelClosed: (title: string) => t('control.dock.said.closed', { title }),
      groupFloated: (title: string) => t('control.dock.said.floated', { title }),
      groupDocked: (title: string) => t('control.dock.said.docked', { title }),
    }),
    [t],
  );
  // The key of the widget: going from 0 to 1 unmounts the broken one and mounts a new one. It
  // never goes further, since a failure at 1 is thrown on.
  const [attempt, setAttempt] = useState(0);
  const subscriptions = useRef<{ dispose(): void }[]>([]);
  // Taking the entries out while disposing them makes a second call harmless.
  const leave = useCallback(() => {
    for (const subscription of subscriptions.current.splice(0)) subscription.dispose();
  }, []);
  useEffect(
    () => () => {
      // Without a dock no panel is in front, so the running time is added up and stopped as well.
      leave();
      dwell.suspend();
    },
    [leave],
  );

  const onReady = ({ api }: DockviewReadyEvent) => {
    leave();
    try {
      dwell.setPreset(restoreDock({ api, panels: dockPanelsById, t }, dockStorage));
    } catch (error) {
      // What it was given has broken the widget itself: a new one begins without it.
      if (attempt > 0) throw error;
      // Has to come before the new attempt, which would otherwise read the same layout again. The
      // return below keeps the parent from getting the api of the broken widget.
      dockStorage.forgetLayout();
      setAttempt(1);
      return;
    }
    // The listener below hears only of later groups, so those that the restore made get their
    // limit here.
    for (const group of api.groups) group.api.setConstraints(LEAST);
    subscriptions.current = [
      api.onDidAddGroup((group) => group.api.setConstraints(LEAST)),
      followClosedPanels({ api, panels: dockPanelsById, t }),
      api.onDidActivePanelChange(({ panel }) => (panel ? dwell.activate(panel.id) : dwell.suspend())),
      api.onDidLayoutChange(() => {
        dockStorage.saveLayout(api.toJSON());
        // Adds and never removes: with a and b known, and b and c open, it keeps a, b and c. So a
        // closed panel stays known.
        dockStorage.saveKnown([...dockStorage.known(), ...api.panels.map(({ id }) => id)]);
      }),
    ];
    // The panel in front became active before anyone listened. Should the listener report it too,
    // the tracker ignores the repeated id.
    if (api.activePanel) dwell.activate(api.activePanel.id);
    onApiReady(api);
  };

  return (
    <DockviewReact
      key={attempt}
      className={`qor-dock ${locked ? 'qor-dock--locked' : ''}`}
      theme={theme}
      components={components}
      defaultTabComponent={DockTab}
      rightHeaderActionsComponent={PanelActionsMenu}
      watermarkComponent={EmptyDock}
      disableDnd={locked}
      messages={messages}
      onReady={onReady}
    />
  );
}
