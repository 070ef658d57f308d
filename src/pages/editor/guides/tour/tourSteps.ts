// What the tours of the editors show, in their order.

export interface EditorTourStep {
  /** Of its texts. */
  readonly id: string;
  /** Where its place may be found, the narrowest first: values of `data-tour`. */
  readonly anchors: readonly string[];
}

// biome-ignore format: one step a line
export const tourSteps = {
  home: [
    { id: 'types', anchors: ['sh-types'] },
    { id: 'templates', anchors: ['sh-templates'] },
    { id: 'designs', anchors: ['sh-designs'] },
    { id: 'nav', anchors: ['sh-nav'] },
  ],
  graphic: [
    { id: 'canvas', anchors: ['tb-canvas'] },
    { id: 'tools', anchors: ['tb-tools'] },
    { id: 'add', anchors: ['te-panels'] },
    { id: 'preview', anchors: ['te-preview'] },
    { id: 'publish', anchors: ['te-golive'] },
  ],
  look: [
    { id: 'look', anchors: ['te-rail', 'te-panels'] },
    { id: 'graphics', anchors: ['te-stage'] },
    { id: 'preview', anchors: ['te-preview'] },
    { id: 'publish', anchors: ['te-golive'] },
  ],
  classic: [
    { id: 'modes', anchors: ['te-modes'] },
    { id: 'look', anchors: ['te-rail', 'te-panels'] },
    { id: 'publish', anchors: ['te-golive'] },
  ],
} as const satisfies Record<string, readonly EditorTourStep[]>;

export type TourPlace = keyof typeof tourSteps;
