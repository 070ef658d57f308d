// What slides out beside the canvas. A panel is on the rail as soon as its line stands here.
import type { ComponentType } from 'react';
import type { IconName } from '../../core/ui/icons.ts';
import type { PanelId, PanelRequest, Surface } from '../state/panels.ts';
import { onTabs, stacked } from './panelParts.tsx';

export interface PanelProps {
  readonly tab?: string;
  /** What is typed into the panel's search; empty without one. */
  readonly query: string;
  /** For keys that empty the search. */
  readonly onQuery?: (query: string) => void;
  /** What the panel was last asked for: a new record each time, so that whoever asks twice is taken there twice. */
  readonly request?: PanelRequest;
}

export type LoadPanel = () => Promise<ComponentType<PanelProps>>;

export interface StudioPanel {
  readonly icon: IconName;
  /** The first is shown at first. */
  readonly tabs?: readonly string[];
  /** Has a search: on all tabs, or on those. */
  readonly searches?: true | readonly string[];
  /** Keeps its state while another panel is open. */
  readonly stays?: true;
  readonly load: LoadPanel;
}

// biome-ignore format: one panel a line
export const studioPanels: { readonly [S in Surface]: { readonly [I in PanelId]?: StudioPanel } } = {
  graphic: {
    design: { icon: 'layout-grid', tabs: ['designs', 'published', 'bundles', 'templates'], load: onTabs({ designs: () => import('../templates/DesignsPanel.tsx').then((m) => m.DesignsPanel), published: () => import('../templates/PublishedPanel.tsx').then((m) => m.PublishedPanel), bundles: () => import('../bundles/BundlePanel.tsx').then((m) => m.BundlePanel), templates: () => import('../templates/TemplateStorage.tsx').then((m) => m.TemplateStorage) }) },
    elements: { icon: 'apps', tabs: ['elements', 'parts'], searches: ['elements'], load: onTabs({ elements: () => import('../elements/ElementsPalette.tsx').then((m) => m.ElementsPalette), parts: stacked(() => import('../components/ComponentsList.tsx').then((m) => m.ComponentsList), () => import('../groups/SavedParts.tsx').then((m) => m.SavedParts)) }) },
    text: { icon: 'typography', searches: true, load: stacked(() => import('../brand/TextStylesPanel.tsx').then((m) => m.TextStylesPanel), () => import('../elements/TextPresets.tsx').then((m) => m.TextPresets)) },
    data: { icon: 'database', load: stacked(() => import('../elements/BindingSection.tsx').then((m) => m.BindingSection), () => import('../elements/RulesGroup.tsx').then((m) => m.RulesGroup), () => import('../elements/DataCatalogue.tsx').then((m) => m.DataCatalogue), () => import('../elements/ReadyMadeSection.tsx').then((m) => m.ReadyMadeSection), () => import('../elements/LeagueTablesLink.tsx').then((m) => m.LeagueTablesLink), () => import('../tables/PreviewAs.tsx').then((m) => m.PreviewAs)) },
    uploads: { icon: 'photo-up', load: stacked(() => import('../media/uploads/UploadsPanel.tsx').then((m) => m.UploadsPanel), () => import('../tools/shots/RaceShotsSection.tsx').then((m) => m.RaceShotsSection)) },
    position: { icon: 'arrows-move', tabs: ['arrange', 'layers'], searches: ['layers'], load: onTabs({ arrange: () => import('../elements/ArrangePanel.tsx').then((m) => m.ArrangePanel), layers: stacked(() => import('./GroupsPanel.tsx').then((m) => m.GroupsPanel), () => import('../elements/LayersPanel.tsx').then((m) => m.LayersPanel)) }) },
    animate: { icon: 'player-play', tabs: ['graphic', 'layer', 'timeline', 'sequence'], load: onTabs({ graphic: () => import('../motion/GraphicPanel.tsx').then((m) => m.GraphicPanel), layer: () => import('../motion/LayerPanel.tsx').then((m) => m.LayerPanel), timeline: () => import('../motion/timeline/Timeline.tsx').then((m) => m.Timeline), sequence: () => import('../motion/sequence/SequenceEditor.tsx').then((m) => m.SequenceEditor) }) },
    styles: { icon: 'brush', load: () => import('../brand/graphic/StylesPanel.tsx').then((m) => m.StylesPanel) },
    brand: { icon: 'palette', searches: true, load: () => import('../brand/graphic/GraphicBrandPanel.tsx').then((m) => m.GraphicBrandPanel) },
    options: { icon: 'forms', load: () => import('../raceDay/OptionsPanel.tsx').then((m) => m.OptionsPanel) },
    component: { icon: 'components', load: () => import('../components/ComponentPanel.tsx').then((m) => m.ComponentPanel) },
    allSettings: { icon: 'adjustments-horizontal', load: () => import('./AllSettings.tsx').then((m) => m.AllSettings) },
    help: { icon: 'help-circle', load: () => import('./HelpPanel.tsx').then((m) => m.GraphicHelp) },
  },
  broadcast: {
    design: { icon: 'layout-grid', load: stacked(() => import('../brand/ColourPresets.tsx').then((m) => m.ColourPresets), () => import('../brand/LookColours.tsx').then((m) => m.LookColours), () => import('../brand/FontFields.tsx').then((m) => m.FontFields)) },
    brand: { icon: 'palette', load: () => import('../brand/kit/LookBrandPanel.tsx').then((m) => m.LookBrandPanel) },
    graphics: { icon: 'stack-2', load: () => import('../broadcast/overview/LookNav.tsx').then((m) => m.LookNav) },
    uploads: { icon: 'photo-up', load: () => import('../media/uploads/LookUploads.tsx').then((m) => m.LookUploads) },
    allSettings: { icon: 'adjustments-horizontal', load: () => import('../broadcast/scenes/SceneSettings.tsx').then((m) => m.SceneSettings) },
    help: { icon: 'help-circle', load: () => import('./HelpPanel.tsx').then((m) => m.LookHelp) },
  },
};

/** On the rail from top to bottom: what adds, what changes the selection, what changes the whole. Help is at its foot. */
export const railGroups: { readonly [S in Surface]: readonly (readonly PanelId[])[] } = {
  graphic: [
    ['design', 'elements', 'text', 'data', 'uploads'],
    ['position', 'allSettings', 'animate'],
    ['styles', 'brand', 'options', 'component'],
    ['help'],
  ],
  broadcast: [['design', 'brand', 'graphics', 'uploads'], ['allSettings'], ['help']],
};
