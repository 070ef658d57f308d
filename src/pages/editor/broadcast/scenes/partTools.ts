// The keys above the page while a part is picked, and which of its properties each opens.
import type { SlotProp } from '../../../core/theme/surfaces/slotKinds.ts';
import type { IconName } from '../../../core/ui/icons.ts';

interface PartTool {
  readonly id: string;
  readonly icon: IconName;
  readonly props: readonly SlotProp[];
}

export const partTools: readonly PartTool[] = [
  { id: 'colours', icon: 'palette', props: ['fill', 'textColor', 'stripe'] },
  { id: 'text', icon: 'typography', props: ['font'] },
  { id: 'shape', icon: 'border-radius', props: ['radius', 'border', 'clip'] },
  { id: 'space', icon: 'spacing-vertical', props: ['spacing'] },
  { id: 'shadow', icon: 'shadow', props: ['shadow'] },
  { id: 'effects', icon: 'blur', props: ['opacity', 'blur', 'filter'] },
];

/** Shadows that one press gives; the first is the theme's own. */
export const partShadows = {
  theme: undefined,
  none: 'none',
  soft: '0 3px 10px rgba(0, 0, 0, 0.55)',
  hard: '3px 3px 0 rgba(0, 0, 0, 0.85)',
  long: '0 14px 28px rgba(0, 0, 0, 0.6)',
} as const satisfies Readonly<Record<string, string | undefined>>;
export type PartShadow = keyof typeof partShadows;
