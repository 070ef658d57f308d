// The tools that most kinds of elements share. Those of one kind stand in tables of their own, below items/.
import type { ComponentType } from 'react';
import { colourOf } from '#common/document/format/paints.ts';
import type { ColourValue, StyleSpec } from '#common/document/format/style.ts';
import { themeColourTokens } from '#common/domain/themes/colours.ts';
import type { Patch } from '#common/lib/patched.ts';
import { gradientCss } from '../../overlays/custom/look/gradients.ts';
import { patchStyle } from '../doc/elements.ts';
import { type OperationId, operations } from '../doc/operations.ts';
import { isNumberText, isText, resolvedStyle } from '../doc/place/textRoles.ts';
import { lettersPatch } from '../doc/textStyles.ts';
import { hasStudioPanel, openStudioPanel, type PanelId } from '../state/panels.ts';
import { colourCss } from '../style/colourFace.ts';
import { gradientOf } from '../style/paint.ts';
import { DataChip } from './DataChip.tsx';
import type { MakeItem, ToolbarContext, ToolbarItem, ToolbarItems } from './items.ts';
import { choosePicture } from './panels/choosePicture.ts';
import { SizeField } from './SizeField.tsx';

type Load = () => Promise<ComponentType>;

/** Letters from this weight on are bold. */
const BOLD_FROM = 600;
const GLASS_BLUR = 12;

/**
 * The order counts: the `align` key steps through it.
 */
const alignments = ['left', 'center', 'right'] as const;
/**
 * Icons count as pictures here, so `effects` offers them the picture panel and not the one for
 * letters.
 */
const isPicture = ({ element }: ToolbarContext) => element?.type === 'image' || element?.type === 'icon';

/** With what the text style of the look adds to it. */
const styleOf = ({ element, look }: ToolbarContext): StyleSpec =>
  resolvedStyle(element?.style, look.textStyles);

/**
 * Gives back the handler for a press and changes nothing while the item is made. The patch is
 * fixed at that moment, so it fits the pressed state computed beside it.
 */
const restyles =
  ({ builder }: ToolbarContext, patch: Patch<StyleSpec>, mark?: string) =>
  () =>
    void builder.change(patchStyle(patch), mark);

/** How a colour looks in the look around. */
export const cssOf = ({ look }: Pick<ToolbarContext, 'look'>, colour: ColourValue): string =>
  colourCss(
    colour,
    themeColourTokens.map(({ key }) => ({ key, colour: look.colours[key] })),
  );

/** Opens a panel of the studio; without that panel there is no key. */
const leadsTo =
  (
    id: string,
    icon: NonNullable<ToolbarItem['icon']>,
    panel: PanelId,
    tab?: (at: ToolbarContext) => string,
  ) =>
  (at: ToolbarContext): ToolbarItem | null =>
    hasStudioPanel(panel)
      ? {
          label: at.t(`control.studio.toolbar.${id}`),
          icon,
          hasWords: true,
          opens: panel,
          // The tab is worked out at the press, but from the context the item was made with:
          // `animate` leads to "layer" with an element and to "graphic" without one.
          run: () => void openStudioPanel(panel, tab?.(at), { focus: true }),
        }
      : null;

/** A key with its name, that opens something of its own. */
const opensPanel =
  (id: string, icon: NonNullable<ToolbarItem['icon']>, panel: Load, more: Partial<ToolbarItem> = {}) =>
  ({ t }: ToolbarContext): ToolbarItem => ({
    label: t(`control.studio.toolbar.${id}`),
    icon,
    panel,
    ...more,
  });
/**
 * `as const` keeps the type at the literal `true`, which is all that `hasWords` accepts; a plain
 * object would widen it to boolean.
 */
const words = { hasWords: true } as const;

/** They keep their identity, so that a panel which was open before is there at once. */
const panels = {
  // Nothing is imported until the function is called. The `then` picks the component out of the
  // module, since a `Load` has to resolve to the component itself.
  background: () => import('./panels/BackgroundPanel.tsx').then((m) => m.BackgroundPanel),
  font: () => import('./panels/FontPanel.tsx').then((m) => m.FontPanel),
  ink: () => import('./panels/InkPanels.tsx').then((m) => m.InkPanel),
  glyph: () => import('./panels/InkPanels.tsx').then((m) => m.GlyphPanel),
  case: () => import('./panels/CasePanel.tsx').then((m) => m.CasePanel),
  languages: () => import('../inspector/LanguagesSection.tsx').then((m) => m.LanguagesSection),
  // Fill, border and corners come from one module, as do the three effect panels below: once one
  // of them has been loaded, the others need no further fetch.
  fill: () => import('./panels/BoxPanels.tsx').then((m) => m.FillPanel),
  border: () => import('./panels/BoxPanels.tsx').then((m) => m.BorderPanel),
  corners: () => import('./panels/BoxPanels.tsx').then((m) => m.CornersPanel),
  textEffects: () => import('./effects/EffectsLooks.tsx').then((m) => m.TextLooks),
  shapeEffects: () => import('./effects/EffectsLooks.tsx').then((m) => m.ShapeLooks),
  pictureEffects: () => import('./effects/EffectsLooks.tsx').then((m) => m.PictureLooks),
  opacity: () => import('./panels/OpacityPanel.tsx').then((m) => m.OpacityPanel),
  angle: () => import('./panels/AnglePanel.tsx').then((m) => m.AnglePanel),
  tint: () => import('./panels/PicturePanels.tsx').then((m) => m.TintPanel),
  fit: () => import('./panels/PicturePanels.tsx').then((m) => m.FitPanel),
} satisfies Readonly<Record<string, Load>>;

/** Puts the selected elements in line. */
const arranges = <I extends OperationId>(...ids: readonly I[]) =>
  Object.fromEntries(
    operations
      .filter(({ id }) => (ids as readonly OperationId[]).includes(id))
      .map(({ id, labelKey, icon, edit }): [string, MakeItem] => [
        id,
        ({ builder, t }) => ({ label: t(labelKey), icon, run: () => void builder.change(edit) }),
      ]),
  ) as { readonly [K in I]: MakeItem };

/**
 * The keys are the ids of the tools. `satisfies` checks each entry as a `MakeItem` and still keeps
 * the exact keys in the type, which a plain `ToolbarItems` annotation would lose.
 */
export const generalItems = {
  ...arranges('alignLeft', 'alignHCenter', 'alignRight', 'alignTop', 'alignVMiddle', 'alignBottom'),
  ...arranges('distributeH', 'distributeV'),

  options: leadsTo('options', 'forms', 'options', () => 'manage'),
  background: opensPanel('background', 'droplet', panels.background, words),
  animate: leadsTo('animate', 'player-play', 'animate', ({ element }) => (element ? 'layer' : 'graphic')),
  position: leadsTo('position', 'arrows-move', 'position', () => 'arrange'),

  // Only a `dataText` has a live value to show; for other elements the null leaves the tool out.
  // The chip stands in place of the key.
  data: ({ element, t }) =>
    element?.type === 'dataText'
      ? { label: t('control.studio.toolbar.data'), icon: 'database', Field: DataChip, opens: 'data' }
      : null,
  // The label is the name of the font itself. A font id in the resolved style comes first; without
  // one the label names the font of the theme.
  font: (at) => {
    const { fontId } = styleOf(at);
    // An id that the list of fonts doesn't have is shown as it is, so the label isn't empty for a
    // font that is missing there.
    const nameOf = (wanted: string) => at.fonts.find(({ id }) => id === wanted)?.label ?? wanted;
    const isNumber = at.element && isText(at.element) && isNumberText(at.element);
    // Text that counts as a number takes the number font of the look, if there is one; everything
    // else, and a look without a number font, takes the ordinary one.
    const themeFontId = (isNumber && at.look.numberFontId) || at.look.fontId;
    return {
      label: fontId
        ? nameOf(fontId)
        : at.t('control.studio.toolbar.themeFont', { name: nameOf(themeFontId) }),
      icon: 'typography',
      ...words,
      value: 'list',
      panel: panels.font,
    };
  },
  size: ({ t }) => ({ label: t('control.studio.toolbar.size'), icon: 'text-size', Field: SizeField }),
  // The key shows one of four faces: the gradient, the plain colour, a database icon for a bound
  // colour, or a palette where nothing is set.
  colour: (at) => {
    const style = styleOf(at);
    const colour = colourOf(style, 'text');
    const gradient = gradientOf(style, 'text');
    // A gradient covers the colour, so a bound colour beneath it doesn't count as live.
    const isLive = colour && 'bind' in colour && !gradient;
    // The order of the spreads matters: with both a colour and a gradient, the later `swatch`
    // overwrites the earlier one and the gradient shows. An icon is given only where there is no
    // swatch.
    return {
      label: at.t('control.studio.toolbar.colour'),
      ...(isLive || (!colour && !gradient) ? { icon: isLive ? 'database' : 'palette' } : {}),
      ...(colour && !isLive && { swatch: cssOf(at, colour) }),
      ...(gradient && { swatch: gradientCss(gradient, (stop) => cssOf(at, stop)) }),
      panel: at.element?.type === 'icon' ? panels.glyph : panels.ink,
    };
  },
  bold: (at) => {
    // A missing weight counts as 400. With 600 or 800 the key is pressed and a press writes 400;
    // with 500 it isn't, and a press writes 700.
    const isBold = (styleOf(at).fontWeight ?? 400) >= BOLD_FROM;
    return {
      label: at.t('control.studio.toolbar.bold'),
      icon: 'bold',
      pressed: isBold,
      run: restyles(at, { fontWeight: isBold ? 400 : 700 }),
    };
  },
  // Whether it is pressed comes from the resolved style, whereas the patch is worked out from the
  // element's own style. Turning it off writes undefined, not false.
  italic: (at) => {
    const isItalic = styleOf(at).italic === true;
    return {
      label: at.t('control.studio.toolbar.italic'),
      icon: 'italic',
      pressed: isItalic,
      run: restyles(at, lettersPatch(at.element?.style ?? {}, { italic: isItalic ? undefined : true })),
    };
  },
  // Two fields can set the case. The key is pressed if either does: any `textTransform` counts,
  // whatever its value, but `uppercase` only when true.
  case: (at) => {
    const { textTransform, uppercase } = styleOf(at);
    return {
      label: at.t('control.studio.toolbar.case'),
      icon: 'letter-case',
      pressed: textTransform !== undefined || uppercase === true,
      panel: panels.case,
    };
  },
  align: (at) => {
    const { align = 'left' } = styleOf(at);
    // Left, center, right, and round again: right has index 2, and (2 + 1) % 3 = 0 is left. Label
    // and icon show the present alignment, not the one a press brings.
    const next = alignments[(alignments.indexOf(align) + 1) % alignments.length];
    return {
      label: `${at.t('control.studio.toolbar.align')}: ${at.t(`control.studio.toolbar.align.${align}`)}`,
      icon: `align-${align}`,
      run: restyles(at, { align: next }),
    };
  },
  // Only fixed text gets this key. `opensPanel` returns a maker, so it has to be called with the
  // context at once.
  languages: (at) =>
    at.element?.type === 'text' ? opensPanel('languages', 'language', panels.languages, words)(at) : null,

  fill: opensPanel('fill', 'droplet', panels.fill),
  border: opensPanel('border', 'border-all', panels.border),
  corners: opensPanel('corners', 'border-corners', panels.corners),
  shadow: opensPanel('shadow', 'shadow', panels.shapeEffects),
  // Reads the element's own style, without the text style. Any blur that is set counts as glass,
  // even 0; the first press then removes the field and the next one writes `GLASS_BLUR`.
  glass: (at) => {
    const isGlass = at.element?.style?.backdropBlur !== undefined;
    return {
      label: at.t('control.studio.toolbar.glass'),
      icon: 'mist',
      pressed: isGlass,
      run: restyles(at, { backdropBlur: isGlass ? undefined : GLASS_BLUR }),
    };
  },
  // The panel depends on the element, so the maker is built anew for each call; the panel
  // functions themselves stay the same ones.
  effects: (at) =>
    opensPanel('effects', 'sparkles', isPicture(at) ? panels.pictureEffects : panels.textEffects, words)(at),
  opacity: (at) => {
    // Stored as a share of 1, shown in percent; missing means 1. 0.35 gives 35 and a pressed key
    // with the number in its label, while 0.996 rounds to 100 and counts as whole.
    const percent = Math.round((at.element?.style?.opacity ?? 1) * 100);
    const name = at.t('control.studio.toolbar.opacity');
    const isWhole = percent >= 100;
    return {
      label: isWhole ? name : `${name}: ${at.t('control.studio.allSettings.percent', { n: percent })}`,
      icon: 'droplet-half',
      pressed: !isWhole,
      panel: panels.opacity,
    };
  },
  // Pressed as soon as one of the seven fields turns, slants, tilts or flips the element. Zero and
  // false count as not set.
  angle: (at) => {
    const { rotate, skewX, skewY, tiltX, tiltY, flipX, flipY } = at.element?.style ?? {};
    return {
      label: at.t('control.studio.toolbar.angle'),
      icon: 'rotate-2',
      pressed: !!(rotate || skewX || skewY || tiltX || tiltY || flipX || flipY),
      panel: panels.angle,
    };
  },

  replace: (at) => ({
    label: at.t('control.studio.toolbar.replace'),
    icon: 'photo-edit',
    ...words,
    // Has no panel of its own: the press goes straight to choosing a picture, with the builder of
    // this context.
    run: () => choosePicture(at.builder, 'image'),
  }),
  tint: ({ element, look, t }) => {
    if (element?.type !== 'image') return null;
    const { tintMode, tint } = element;
    // Both are needed. A tint that is stored while the mode is another one doesn't show on the
    // key, which then keeps its droplet.
    const isTinted = tintMode === 'tinted' && tint !== undefined;
    // A bound tint has no fixed colour to paint a swatch with, so it gets the database icon
    // instead.
    const isLive = isTinted && 'bind' in tint;
    return {
      label: t('control.studio.toolbar.tint'),
      pressed: isTinted,
      ...(isTinted && !isLive
        ? { swatch: cssOf({ look }, tint) }
        : { icon: isLive ? 'database' : 'droplet' }),
      panel: panels.tint,
    };
  },
  // For elements other than images and car renders the null leaves the tool out.
  fit: (at) =>
    at.element?.type === 'image' || at.element?.type === 'carRender'
      ? opensPanel('fit', 'aspect-ratio', panels.fit, words)(at)
      : null,
} satisfies ToolbarItems;
