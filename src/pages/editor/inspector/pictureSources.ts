// Where a picture can come from: the look on air, or the graphic itself.
import type { GraphicDoc } from '#common/document/format/document.ts';
import { assetPrefix } from '#common/document/format/elements.ts';
import type { Translate } from '#common/lib/translateType.ts';
import type { SelectOption } from '../../core/ui/Select.tsx';

const logos = {
  'brand:leagueLogo': 'control.builder.inspector.leagueLogo',
  'brand:teamLogo': 'control.builder.inspector.teamLogo',
  'series:logo': 'control.builder.inspector.seriesLogo',
} as const;

export function logoOptions(t: Translate): SelectOption[] {
  return Object.entries(logos).map(([value, key]) => ({ value, label: t(key) }));
}

/** Those that the graphic carries, by their order. */
export function assetOptions({ assets = [] }: GraphicDoc, t: Translate): SelectOption[] {
  return assets.map(({ id }, index) => ({
    value: assetPrefix + id,
    label: t('control.builder.assets.graphicN', { n: index + 1 }),
  }));
}
