// What the navigation of the control window shows.
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { dockPanels, getDockPanel } from '../registry.ts';
import { type SectionPageId, sectionPages } from '../sectionPages.ts';
import { isSettingsPage } from '../settingsPages.ts';
import { panelOfSection, SECTIONS, type SectionGroup } from './sectionList.ts';
import './shellTexts.ts';

export function isSectionPage(id: string): id is SectionPageId {
  return Object.hasOwn(sectionPages, id);
}

/** Whether this version has anything to show there. `part`: of the section. */
export function sectionExists(id: string, part?: string): boolean {
  if (id === 'settings' && part !== undefined) return isSettingsPage(part);
  return (
    id === 'live' || id === 'account' || isSectionPage(id) || getDockPanel(panelOfSection(id)) !== undefined
  );
}

/** What the operator sees: without the views that he has hidden, with the panels that he has added. */
export function shownSections({
  navHidden,
  navExtra,
}: Pick<SceneConfig, 'navHidden' | 'navExtra'>): SectionGroup[] {
  const isFixed = (id: string) => id === 'live' || id === 'settings' || id === 'account';
  const known = new Set(SECTIONS.flatMap(({ items }) => items.map(({ id }) => panelOfSection(id))));
  const extra = dockPanels.filter(({ id, dev }) => navExtra.includes(id) && !dev && !known.has(id));
  return SECTIONS.map(({ labelKey, items }, group) => ({
    labelKey,
    items: [
      ...items.filter(({ id }) => sectionExists(id) && (isFixed(id) || !navHidden.includes(id))),
      ...(group === 0 ? extra.map(({ id, titleKey, icon }) => ({ id, labelKey: titleKey, icon })) : []),
    ],
  })).filter(({ items }) => items.length > 0);
}
