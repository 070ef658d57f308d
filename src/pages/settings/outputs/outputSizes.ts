/*
 * Names the preset sizes for the select fields, in the order they are listed, and finds the preset
 * that a width and height belong to.
 */
import { OUTPUT_PRESETS } from '#common/domain/scene/scalars.ts';

export type OutputSize = keyof typeof OUTPUT_PRESETS;

export const outputSizeNames: readonly { readonly value: OutputSize; readonly label: string }[] = [
  { value: '1080p', label: '1080p — 1920×1080' },
  { value: '1440p', label: '1440p / 2K — 2560×1440' },
  { value: '4k', label: '4K UHD — 3840×2160' },
];

/** Null for a size of the operator's own. */
export function outputSizeOf(size: { readonly width: number; readonly height: number }): OutputSize | null {
  // Both sides must match exactly: 1920×1080 is '1080p', but 1920×1200 is none.
  const found = outputSizeNames.find(({ value }) => {
    const { width, height } = OUTPUT_PRESETS[value];
    return width === size.width && height === size.height;
  });
  return found?.value ?? null;
}
