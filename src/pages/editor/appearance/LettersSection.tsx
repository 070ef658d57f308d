/*
 * Edits the letters of what is selected: colour, font, alignment, and a table of numeric and
 * switch rows. Two views of the style are in play: `style` is what the element sets itself, `seen`
 * also has what the look's text style gives. Changes go out through `patch`, while the font list
 * also gets `tryOut` for trying a font. The rows compare the styles of the selected texts and
 * write through `lettersPatch`. In the short form the rarer rows are left out.
 */
import { use, useState } from 'react';
import { styleLimits } from '#common/document/format/limits.ts';
import { colourOf } from '#common/document/format/paints.ts';
import { textTransforms } from '#common/document/format/style.ts';
import { textStyleLimits } from '#common/domain/themes/textStyles.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Chip } from '../../core/ui/Chip.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { FoldRow, PanelSection } from '../../core/ui/PanelSection.tsx';
import { Segments } from '../../core/ui/Segments.tsx';
import { DEFAULT_TEXT_PX } from '../../overlays/custom/look/textMeasure.ts';
import { useFonts } from '../brand/useFonts.ts';
import { isText, resolvedStyle } from '../doc/place/textRoles.ts';
import { lettersPatch } from '../doc/textStyles.ts';
import { useSelected } from '../graphic/useSelected.ts';
import { useBrandKit } from '../look/brandKit.ts';
import { colourPatch, sameColour } from '../style/colourValue.ts';
import { FewSettingsContext } from '../style/FewSettingsContext.ts';
import { FontChoice } from '../style/FontList.tsx';
import { StyleColour } from '../style/StyleColour.tsx';
import { type StyleRow, StyleRows } from '../style/StyleRows.tsx';
import { useStyleEdit } from '../style/styleEdit.ts';
import { TextFit } from './TextFit.tsx';
import './appearanceTexts.ts';

/**
 * Taken apart as a pair, lowest weight first; the weight stepper uses them as its bounds.
 */
const [thinnest, boldest] = textStyleLimits.fontWeight;
/** As text styles of a look have it, px. */
const letterSpacing = [-10, 40] as const;

const rows: readonly StyleRow[] = [
  {
    kind: 'stepper',
    labelKey: 'control.builder.style.fontSize',
    unit: 'px',
    decimals: 1,
    leastDecimals: 0,
    min: textStyleLimits.fontSize[0],
    max: textStyleLimits.fontSize[1],
    // A style without a size shows the default text size instead of an empty field.
    get: ({ fontSize = DEFAULT_TEXT_PX }) => fontSize,
    set: (fontSize, patch) => patch({ fontSize }, 'fontSize'),
  },
  {
    kind: 'stepper',
    labelKey: 'control.builder.style.weight',
    min: thinnest,
    max: boldest,
    step: 100,
    // No weight set reads as 400, from which the stepper moves in hundreds.
    get: ({ fontWeight = 400 }) => fontWeight,
    set: (fontWeight, patch) => patch({ fontWeight }, 'fontWeight'),
  },
  {
    kind: 'check',
    labelKey: 'control.builder.style.italic',
    get: ({ italic }) => italic === true,
    // Off is written as undefined, not false; `get` treats both as off.
    set: (on, patch) => patch({ italic: on || undefined }),
  },
  {
    kind: 'select',
    labelKey: 'control.builder.style.textTransform',
    options: ['none', ...textTransforms].map((value) => ({
      value,
      labelKey: `control.builder.style.textTransform.${value}`,
    })),
    // Two properties can hold this setting. `textTransform` wins; only without it does `uppercase`
    // count, so `{ uppercase: true }` alone shows as 'uppercase' and an empty style as 'none'.
    get: ({ textTransform, uppercase }) => textTransform ?? (uppercase ? 'uppercase' : 'none'),
    // The search returns undefined for 'none', which is put before the list and not part of it.
    // `uppercase` must be cleared in the same patch: if it stayed true, choosing 'none' would read
    // back as 'uppercase'.
    set: (value, patch) =>
      patch({ textTransform: textTransforms.find((one) => one === value), uppercase: undefined }),
  },
];

/** Few people change them. */
const moreRows: readonly StyleRow[] = [
  {
    kind: 'stepper',
    labelKey: 'control.builder.style.letterSpacing',
    unit: 'px',
    decimals: 2,
    leastDecimals: 1,
    min: letterSpacing[0],
    max: letterSpacing[1],
    step: 0.5,
    get: (style) => style.letterSpacing ?? 0,
    // Zero becomes undefined and reads back as 0, while -0.5 is kept, since only zero is falsy
    // here.
    set: (px, patch) => patch({ letterSpacing: px || undefined }, 'letterSpacing'),
  },
  {
    kind: 'stepper',
    labelKey: 'control.builder.style.lineHeight',
    unit: 'px',
    tipKey: 'control.builder.style.lineHeightHelp',
    min: styleLimits.lineHeight[0],
    max: styleLimits.lineHeight[1],
    get: ({ lineHeight = 0 }) => lineHeight,
    // As with the spacing, 0 stands for no line height set and is not stored.
    set: (px, patch) => patch({ lineHeight: px || undefined }, 'lineHeight'),
  },
  {
    kind: 'check',
    labelKey: 'control.studio.toolbar.steadyNumbers',
    // Any other value of `numerals`, or none, shows as off.
    get: ({ numerals }) => numerals === 'tabular',
    set: (on, patch) => patch({ numerals: on ? 'tabular' : undefined }),
  },
];

/** Colours that can be read on most grounds. */
const inks = {
  'control.builder.style.lightText': { raw: '#ffffff' },
  'control.builder.style.darkText': { raw: '#111827' },
  'control.builder.style.themeText': { token: 'text' },
} as const;

/** How the letters of a text look. */
export function LettersSection() {
  const t = useTranslate();
  const edit = useStyleEdit();
  // `style` holds only what is set on the element. The font row reads it directly, so a font that
  // comes from the look's text style is shown as the theme's font and not as one chosen here.
  const { style, patch, tryOut } = edit;
  // When set, `moreRows` is left off and just the basic rows are drawn.
  const isShort = use(FewSettingsContext);
  // The closed font row looks up the label here. An id that is not among the options is shown as
  // the bare id, and no id at all as the theme's font.
  const { options } = useFonts();
  const [isFontOpen, openFonts] = useState(false);
  // With what the text style of the look adds to it.
  const { textStyles } = useBrandKit();
  // The alignment and the colour chips read this one, so they show what takes effect even if the
  // element sets nothing itself. Alignment falls back to left.
  const seen = resolvedStyle(style, textStyles);
  // Compared with the inks to mark the current chip. With a text gradient no chip is marked, even
  // if the colour beneath it matches.
  const colour = colourOf(seen, 'text');
  const { elements } = useSelected();
  const [element, ...others] = elements;
  // Layers that are not texts are dropped, so in a mixed selection their styles don't count
  // towards the values in the rows.
  const texts = elements.filter(isText);
  // Exactly one element, and a text: then the three ink chips suffice. Two texts, or one element
  // of another type, get the full colour control instead.
  const isOneText = others.length === 0 && element !== undefined && isText(element);
  // Judged by the first selected element alone; it only adds the hint above the controls.
  const isList = element?.type === 'repeater' || element?.type === 'ticker';
  return (
    <PanelSection title={t('control.builder.style.text')}>
      {isList && <p className="ui-section-hint">{t('control.builder.style.emptyLetters')}</p>}
      {isOneText ? (
        <Line
          label={t('control.builder.style.colour')}
          tip={t('control.builder.style.textColourHelp')}
          size="s"
        >
          <span className="sty-live">
            {Object.entries(inks).map(([key, ink]) => (
              <Chip
                key={key}
                on={!seen.textGradient && sameColour(colour, ink)}
                onPress={() => patch(colourPatch('text', ink))}
              >
                {t(key)}
              </Chip>
            ))}
          </span>
        </Line>
      ) : (
        <StyleColour edit={edit} kind="text" />
      )}
      <FoldRow
        label={t('control.studio.toolbar.font')}
        face={
          options.find(({ id }) => id === style.fontId)?.label ??
          style.fontId ??
          t('control.builder.style.fontTheme')
        }
        open={isFontOpen}
        onToggle={openFonts}
      >
        <FontChoice
          label={t('control.studio.toolbar.font')}
          value={style.fontId}
          options={options}
          onChange={(fontId) => patch({ fontId })}
          onTry={tryOut}
        />
      </FoldRow>
      <Line label={t('control.builder.style.align')} size="s">
        <Segments
          tries
          iconsOnly
          value={seen.align ?? 'left'}
          choices={(['left', 'center', 'right'] as const).map((value) => ({
            value,
            icon: `align-${value}` as const,
            label: t(`control.studio.toolbar.align.${value}`),
          }))}
          onChange={(align) => patch({ align })}
        />
      </Line>
      <StyleRows
        rows={isShort ? rows : [...rows, ...moreRows]}
        edit={edit}
        styles={texts.map((text) => text.style)}
        seen={(own) => resolvedStyle(own, textStyles)}
        written={lettersPatch}
      />
      <TextFit />
    </PanelSection>
  );
}
