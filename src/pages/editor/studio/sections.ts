// What "All settings" shows, from top to bottom. A section is there as soon as its line stands here.
import type { ComponentType } from 'react';
import type { GraphicElement } from '#common/document/format/elements.ts';

export const settingsTopics = ['content', 'style', 'motion', 'visibility', 'document'] as const;
export type SettingsTopic = (typeof settingsTopics)[number];

/** What a section is asked about. No elements: the graphic itself is meant. */
export interface Selected {
  readonly elements: readonly GraphicElement[];
  readonly inRow: boolean;
}

export interface InspectorSection {
  readonly id: string;
  readonly topic: SettingsTopic;
  /** Hidden in the basic tier. */
  readonly advanced?: true;
  readonly shows: (selected: Selected) => boolean;
  /** It reads the rest from `useBuilder`. */
  readonly load: () => Promise<ComponentType>;
}

// biome-ignore format: one section a line
export const inspectorSections: readonly InspectorSection[] = [
  { id: 'text', topic: 'content', shows: ({ elements }) => elements.length === 1 && elements.every(({ type }) => type === 'text' || type === 'dataText'), load: () => import('../inspector/TextSection.tsx').then((m) => m.TextSection) },
];
