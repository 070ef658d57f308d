/*
 * Shows a style's materials as buttons in two forms: a grid of tiles, painted with the presets'
 * own styles, and a short group of chips. A choice in either becomes a patch of the present style,
 * which `useChoicePreview` hands to `patch` when it is applied or to `tryOut` while it is tried.
 * What is current is read from `style.materialId`, so neither group keeps a selection of its own.
 * The tiles take the theme's colours from CSS variables set on the element around them.
 */
import { type CSSProperties, useRef } from 'react';
import { docLanguages } from '#common/document/format/document.ts';
import type { StyleSpec } from '#common/document/format/style.ts';
import { themeColourTokens } from '#common/domain/themes/colours.ts';
import { type MaterialPreset, materialPresets } from '#common/templates/materials.ts';
import { useLanguage, useTranslate } from '../../core/texts/useTranslate.ts';
import { useArrowKeys } from '../../core/ui/useArrowKeys.ts';
import { useChoicePreview } from '../../core/ui/useChoicePreview.ts';
import { elementStyleCss } from '../../overlays/custom/look/elementStyle.ts';
import { type BrandColour, useBrandColours } from './brandColours.ts';
import { materialPatch, plainPatch, quickStyles } from './materials.ts';
import type { StyleEdit } from './styleEdit.ts';
import './styleTexts.ts';
import './style.css';

/** Names materials in the operator's language. */
export function useMaterialName() {
  // This index also picks the entry in a preset's `name` list, so both lists must keep the same
  // order of languages. A language that isn't listed gives -1, which finds no entry and leads to
  // the label.
  const place = docLanguages.indexOf(useLanguage());
  return (id: string | undefined) => {
    const preset = materialPresets.find((one) => one.id === id);
    // An id that is missing or matches no preset gives undefined, so callers can put their own
    // text there with `??`.
    return preset && (preset.name[place] ?? preset.label);
  };
}

/** All materials, each as it looks in the colours of the theme. */
export function MaterialsRow({ edit: { style, patch, tryOut } }: { edit: StyleEdit }) {
  const group = useRef<HTMLDivElement>(null);
  const nameOf = useMaterialName();
  const variables = brandVariables(useBrandColours());
  // Without `tryOut` there is no `onTry` either, and choices can then just be applied. A null
  // preset is passed on as null and not made into a patch.
  const { bind } = useChoicePreview<MaterialPreset>({
    onApply: ({ id }) => patch(materialPatch(style, id)),
    onTry: tryOut && ((preset) => tryOut(preset && materialPatch(style, preset.id))),
    isCurrent: ({ id }) => id === style.materialId,
  });
  return (
    <div ref={group} className="sty-tiles" style={variables} {...useArrowKeys(group, 'grid')}>
      {materialPresets.map((preset) => {
        const name = nameOf(preset.id) ?? preset.label;
        return (
          <button
            key={preset.id}
            type="button"
            className={`sty-tile ${preset.id === style.materialId ? 'on' : ''}`}
            aria-pressed={preset.id === style.materialId}
            title={name}
            {...bind(preset, name, preset.id)}
          >
            <i style={swatchCss(preset.style)} />
            <span className="ui-cut">{name}</span>
          </button>
        );
      })}
    </div>
  );
}

/** The few looks that most elements end with. */
export function QuickStyles({ edit: { style, patch, tryOut } }: { edit: StyleEdit }) {
  const t = useTranslate();
  const group = useRef<HTMLFieldSetElement>(null);
  // A quick style without a material is the plain look and needs a patch of its own.
  const patchOf = ({ materialId }: (typeof quickStyles)[number]) =>
    materialId ? materialPatch(style, materialId) : plainPatch(style);
  // The check for undefined matters: a style without a material would otherwise equal the plain
  // chip, as undefined === undefined. So that chip is never marked, and its `aria-pressed` stays
  // undefined.
  const isCurrent = ({ materialId }: (typeof quickStyles)[number]) =>
    materialId !== undefined && materialId === style.materialId;
  const { bind } = useChoicePreview<(typeof quickStyles)[number]>({
    onApply: (quick) => patch(patchOf(quick)),
    onTry: tryOut && ((quick) => tryOut(quick && patchOf(quick))),
    isCurrent,
  });
  return (
    <fieldset
      ref={group}
      className="sty-live"
      aria-label={t('control.builder.quickStyle.title')}
      {...useArrowKeys(group, 'grid')}
    >
      {quickStyles.map((quick) => (
        <button
          key={quick.labelKey}
          type="button"
          className={`ui-chip ${isCurrent(quick) ? 'on' : ''}`}
          aria-pressed={quick.materialId && isCurrent(quick)}
          {...bind(quick, t(quick.labelKey))}
        >
          {t(quick.labelKey)}
        </button>
      ))}
    </fieldset>
  );
}

/** As the style would look on a card, at a quarter of its size. */
function swatchCss({
  boxShadow,
  textShadow: _,
  textStroke: __,
  backdropBlur: ___,
  ...style
}: StyleSpec): CSSProperties {
  // Rounds to whole pixels: a blur of 24 becomes 6, an offset of 6 becomes 2, and an offset of 1
  // vanishes.
  const quarter = (px: number) => Math.round(px / 4);
  // The order counts: `radius` and the scaled shadows come after the spread and so replace the
  // preset's own. Without a `boxShadow` nothing is added.
  return elementStyleCss({
    ...style,
    radius: 4,
    ...(boxShadow && {
      boxShadow: boxShadow.map((shadow) => ({
        ...shadow,
        ...{
          x: quarter(shadow.x),
          y: quarter(shadow.y),
          blur: quarter(shadow.blur),
          spread: quarter(shadow.spread),
        },
      })),
    }),
  });
}

/** Swatches name the colours of the theme as graphics do. */
function brandVariables(colours: readonly BrandColour[]): CSSProperties {
  // A token can have several CSS variables, and they all get its one colour. A key without a
  // colour gives undefined, which React leaves out of the inline style.
  return Object.fromEntries(
    themeColourTokens.flatMap(({ key, cssVars }) =>
      cssVars.map((variable) => [variable, colours.find((one) => one.key === key)?.colour]),
    ),
  );
}
