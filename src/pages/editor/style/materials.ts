// Surfaces that are put on an element in one step.
import equal from 'fast-deep-equal';
import type { MaterialId, StyleSpec } from '#common/document/format/style.ts';
import type { Patch } from '#common/lib/patched.ts';
import { materialPreset } from '#common/templates/materials.ts';

/** The material in place of an earlier one: what that one brought goes, unless it was changed since. */
export function materialPatch(style: StyleSpec, id: MaterialId): Patch<StyleSpec> {
  return { ...withoutMaterial(style), ...materialPreset(id)?.style, materialId: id };
}

/** No ground, no shadows and no lines: what is shown stands for itself. */
export function plainPatch(style: StyleSpec): Patch<StyleSpec> {
  return { ...withoutMaterial(style), ...plain };
}

const plain: Patch<StyleSpec> = {
  fill: undefined,
  background: undefined,
  backgroundRaw: undefined,
  materialId: undefined,
  boxShadow: undefined,
  backdropBlur: undefined,
  textShadow: undefined,
  textStroke: undefined,
  borderWidth: undefined,
  borderSides: undefined,
};

function withoutMaterial(style: StyleSpec): Patch<StyleSpec> {
  const before = style.materialId && materialPreset(style.materialId)?.style;
  const left = Object.entries(before ?? {}).filter(([field, value]) =>
    equal(style[field as keyof StyleSpec], value),
  );
  return Object.fromEntries(left.map(([field]) => [field, undefined]));
}

interface QuickStyle {
  readonly labelKey: string;
  /** None: plain. */
  readonly materialId?: MaterialId;
}

/** The looks that most elements end with. */
export const quickStyles: readonly QuickStyle[] = [
  { labelKey: 'control.builder.quickStyle.plain' },
  { labelKey: 'control.builder.quickStyle.panel', materialId: 'matte' },
  { labelKey: 'control.builder.quickStyle.card', materialId: 'heavy-broadcast' },
  { labelKey: 'control.builder.quickStyle.glass', materialId: 'glass-frosted' },
  { labelKey: 'control.builder.quickStyle.accent', materialId: 'metallic-accent' },
];
