/*
 * Builds one menu from what the dock holds at the time of rendering: panels that aren't open, the
 * commentator's window, the arrangements and the lock. A single panel is added without a place, so
 * the widget decides where it lands. An arrangement replaces all that is open, and the choice then
 * goes to the storage and to the usage tracker.
 */
import type { DockviewApi } from 'dockview-react';
import type { ReactNode } from 'react';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { MenuButton, type MenuItem } from '../../../core/ui/Menu.tsx';
import { openCommentator } from '../../../core/windows/openCommentator.ts';
import { dockPanels, dockPanelsById } from '../../registry.ts';
import { addDockPanel, type DockPresetId, dockPresets } from './dockPresets.ts';
import { dockStorage } from './dockStorage.ts';
import { dwell } from './dwell.ts';
import '../shellTexts.ts';
import { useDockLocked } from './useDockLocked.ts';

/**
 * With children the button is of the 'key' kind, without them of the 'quiet' one.
 */
interface Props {
  api: DockviewApi;
  children?: ReactNode;
}

/** Opens further panels, one of the arrangements that the application brings, or the commentator's window. */
export function AddPanelButton({ api, children }: Props) {
  const t = useTranslate();
  const [isLocked, setLocked] = useDockLocked();
  const dock = { api, panels: dockPanelsById, t };
  // Panels marked menuHidden aren't offered here, even while they are closed.
  const missing = dockPanels.filter(({ id, menuHidden }) => !menuHidden && !api.getPanel(id));
  const arrange = (id: DockPresetId) => {
    // The presets expect an empty dock: panels left open would collide with those of the same id
    // that the preset adds.
    api.clear();
    dockPresets[id](dock);
    dockStorage.savePreset(id);
    dwell.setPreset(id);
  };
  const offers: MenuItem[] = [
    ...missing.map(({ id, titleKey, icon }) => ({
      label: t(titleKey),
      icon,
      onSelect: () => void addDockPanel(dock, id),
    })),
    { label: t('control.dock.commentator'), icon: 'external-link', onSelect: openCommentator },
  ];
  const items: MenuItem[] = [
    { heading: t('control.dock.add') },
    ...offers,
    'rule',
    { heading: t('control.dock.arrangements') },
    ...arrangements.map(({ id, labelKey }) => ({
      label: t(labelKey),
      replaces: true as const,
      onSelect: () => arrange(id),
    })),
    'rule',
    { label: t('control.dock.lock'), on: isLocked, onSelect: () => setLocked(!isLocked) },
  ];
  return (
    <MenuButton
      kind={children ? 'key' : 'quiet'}
      icon="layout-dashboard"
      label={t('control.dock.arrange')}
      items={items}
    >
      {children}
    </MenuButton>
  );
}

/**
 * Read only when the component renders, after the module has run, so it can stand below its use. A
 * new preset appears in the menu only once it has an entry here.
 */
const arrangements: readonly { id: DockPresetId; labelKey: string }[] = [
  { id: 'default', labelKey: 'control.dock.preset.default' },
  { id: 'director', labelKey: 'control.dock.preset.director' },
  { id: 'timing', labelKey: 'control.dock.preset.timing' },
  { id: 'raceAdmin', labelKey: 'control.dock.preset.raceAdmin' },
];
