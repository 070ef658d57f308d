// Pages of the control window's navigation that are no panels. They may show panels, so the registry can't name them.
import type { ComponentType } from 'react';
import type { PageFocus } from '../core/windows/controlNavigation.ts';

export type SectionPageId = 'settings' | 'help' | 'theme-editor' | 'jask-studio' | 'norvane-studio';
export interface SectionPageProps {
  /** Stands in the control window, not in a window of its own. */
  readonly embedded?: boolean;
  /** The part of the page that was asked for. */
  readonly sectionFocus?: PageFocus;
}
export type SectionPageLoader = () => Promise<ComponentType<SectionPageProps>>;

// biome-ignore format: one page a line
export const sectionPages: { readonly [I in SectionPageId]?: SectionPageLoader } = {
  settings: () => import('../settings/SettingsApp.tsx').then((m) => m.SettingsApp),
  help: () => import('../settings/help/HelpView.tsx').then((m) => m.HelpView),
  'jask-studio': () => import('../partners/jask/JaskStudio.tsx').then((m) => m.JaskStudio),
  'norvane-studio': () => import('../partners/norvane/studio/NorvaneStudio.tsx').then((m) => m.NorvaneStudio),
  'theme-editor': () => import('../editor/EditorsWindow.tsx').then((m) => m.EditorsWindow),
};

/** The Jask studio also opens parts of itself in windows of their own: panels that begin so. */
export const jaskPopout = {
  prefix: 'jask:',
  load: () => import('../partners/jask/JaskWindow.tsx').then((m) => m.JaskWindow),
};
