/*
 * Lists texts that can be added to a graphic: one plain text, the presets and the font
 * combinations, each narrowed by the same query. Every key carries its own adding function, which
 * runs either on a press, without a position, or with the point `at` that the carrying code hands
 * over. Samples are drawn by `sampleCss` from the style and the theme in use. The empty state
 * waits until the text samples of the look have no match either.
 */
import type { CSSProperties } from 'react';
import type { StyleSpec } from '#common/document/format/style.ts';
import type { ThemeState } from '#common/domain/themes/state.ts';
import { clamp } from '#common/lib/clamp.ts';
import { matchesSearch } from '#common/lib/searchText.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { useTheme } from '../../core/theme/useTheme.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Empty } from '../../core/ui/Empty.tsx';
import { PanelSection } from '../../core/ui/PanelSection.tsx';
import { useTriedChoices } from '../../core/ui/rehearsal.ts';
import { useTextSamples } from '../brand/useTextSamples.ts';
import { newText } from '../doc/newElement.ts';
import { carries } from '../graphic/carried.ts';
import { lettersCss } from '../graphic/textRuler.ts';
import { useAddElements } from '../graphic/useAddElements.ts';
import { AddKey } from './AddKey.tsx';
import { comboElements, fontCombos, textPresets } from './textPresets.ts';
import './elementTexts.ts';

interface Props {
  query: string;
  /**
   * Without it the empty state still tells that nothing was found, but offers no button to clear
   * the search.
   */
  onQuery?: (query: string) => void;
}

/** Texts to begin with, as they will look. */
export function TextPresets({ query, onQuery }: Props) {
  const t = useTranslate();
  const add = useAddElements();
  const { theme } = useTheme();
  // The choice is itself the function that adds, so one callback serves presets and combinations
  // alike: it calls what it is given, with no position.
  const { bind } = useTriedChoices<() => void>((addOne) => addOne(), true);
  // Compared with the translated name, not with the sample words that the key shows.
  const presets = textPresets.filter(({ id }) => matchesSearch(query, t(`control.studio.text.preset.${id}`)));
  const alike = t('control.studio.text.alike');
  const hasAlike = matchesSearch(query, alike);
  const combosTitle = t('control.studio.text.combos');
  // The title of the section counts as a text of each combination, so a query that the title meets
  // keeps them all.
  const combos = fontCombos.filter(({ label }) => matchesSearch(query, label, combosTitle));
  const heading = t('control.studio.text.sample.heading');
  const line = t('control.studio.text.sample.comboLine');
  // The text styles of the look stand above them.
  const isAbove = useTextSamples(query).length > 0;
  // The plain text stands in the same section, so a match on it alone is enough to show the
  // section.
  const hasPresets = hasAlike || presets.length > 0;
  return (
    <>
      {!isAbove && !hasPresets && combos.length === 0 && (
        <Empty
          icon="search"
          fact={t('control.studio.text.none')}
          action={
            onQuery && (
              <Button size="s" onClick={() => onQuery('')}>
                {t('control.panelState.clearSearch')}
              </Button>
            )
          }
        />
      )}
      {hasPresets && (
        <PanelSection title={t('control.studio.text.presets')}>
          <div className="el-texts">
            {hasAlike && (
              <AddKey
                id="text"
                icon="typography"
                label={alike}
                onAdd={(at) => void add([newText(t)], at && { at })}
              />
            )}
            {presets.map(({ id, style, make }) => {
              // Both shown on the key and put into the new element, so the text arrives with the
              // words that were seen.
              const sample = t(`control.studio.text.sample.${id}`);
              // Without a point, `at` is left out of the options altogether instead of being
              // passed as undefined.
              const addText = (at?: { x: number; y: number }) =>
                void add([make(sample)], { keepsStyle: true, ...(at && { at }) });
              return (
                <button
                  key={id}
                  type="button"
                  className="el-text"
                  aria-label={t(`control.studio.text.preset.${id}`)}
                  {...bind(addText, id)}
                  {...carries(id, addText, { isTried: true })}
                >
                  <span style={sampleCss(theme, style)}>{sample}</span>
                </button>
              );
            })}
          </div>
        </PanelSection>
      )}
      {combos.length > 0 && (
        <PanelSection title={combosTitle}>
          <div className="el-texts">
            {combos.map(({ id, label, stack }) => {
              const addTexts = (at?: { x: number; y: number }) =>
                void add(comboElements(id, heading, line), at && { at });
              return (
                <button
                  key={id}
                  type="button"
                  className="el-text"
                  aria-label={t('control.studio.text.comboAria', { font: label })}
                  title={label}
                  {...bind(addTexts, id)}
                  {...carries(id, addTexts, { isTried: true })}
                >
                  <span
                    style={sampleCss(theme, { fontSize: 48, fontWeight: 800, textTransform: 'uppercase' })}
                  >
                    {heading}
                  </span>
                  <small style={{ fontFamily: stack }}>{`${label}: ${line}`}</small>
                </button>
              );
            })}
          </div>
        </PanelSection>
      )}
    </>
  );
}

/** Less than half as large as on air. */
function sampleCss(theme: ThemeState, style: StyleSpec): CSSProperties {
  // A style that names no size is drawn as if it had 32: 32 / 2.2 gives 15 after rounding.
  const { fontSize = 32, letterSpacing = 0 } = style;
  // The scaled values must follow the spread, or the full size would win. A size of 48 becomes 22,
  // while 72 would give 33 and is held at 30, and 20 would give 9 and is raised to 13.
  return lettersCss(theme, {
    ...style,
    fontSize: clamp(Math.round(fontSize / 2.2), 13, 30),
    letterSpacing: letterSpacing / 2,
  });
}
