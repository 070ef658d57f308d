import type { CSSProperties } from 'react';
import type { StyleSpec } from '#common/document/format/style.ts';
import { fontStack } from '#common/domain/themes/fonts.ts';
import { clamp } from '#common/lib/clamp.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { PanelSection } from '../../core/ui/PanelSection.tsx';
import { useTriedChoices } from '../../core/ui/rehearsal.ts';
import { newElement } from '../doc/newElement.ts';
import { carries } from '../graphic/carried.ts';
import { useAddElements } from '../graphic/useAddElements.ts';
import { useBrandKit } from '../look/brandKit.ts';
import { AddKey } from './AddKey.tsx';
import { matches } from './matches.ts';
import { comboElements, fontCombos, textPresets } from './textPresets.ts';
import './elementTexts.ts';

/** Texts to begin with, as they will look. */
export function TextPresets({ query }: { query: string }) {
  const t = useTranslate();
  const add = useAddElements();
  const { fontId } = useBrandKit();
  const { bind } = useTriedChoices<() => void>((addOne) => addOne(), true);
  const presets = textPresets.filter(({ id }) => matches(query, t(`control.studio.text.preset.${id}`)));
  const combosTitle = t('control.studio.text.combos');
  const combos = fontCombos.filter(({ label }) => matches(query, label, combosTitle));
  const heading = t('control.studio.text.sample.heading');
  const line = t('control.studio.text.sample.comboLine');
  return (
    <>
      {presets.length > 0 && (
        <PanelSection title={t('control.studio.text.presets')}>
          <div className="el-texts">
            <AddKey
              id="text"
              icon="typography"
              label={t('control.studio.text.alike')}
              onAdd={(at) => void add([newElement('text')], at && { at })}
            />
            {presets.map(({ id, style, make }) => {
              const sample = t(`control.studio.text.sample.${id}`);
              const addText = (at?: { x: number; y: number }) =>
                void add([make(sample, t)], { keepsStyle: true, ...(at && { at }) });
              return (
                <button
                  key={id}
                  type="button"
                  className="el-text"
                  aria-label={t(`control.studio.text.preset.${id}`)}
                  {...bind(addText, id)}
                  {...carries(id, addText)}
                >
                  <span style={sampleCss(style, fontId)}>{sample}</span>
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
                  {...carries(id, addTexts)}
                >
                  <span
                    style={sampleCss({ fontSize: 48, fontWeight: 800, textTransform: 'uppercase' }, fontId)}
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
function sampleCss(style: StyleSpec, fontId: string): CSSProperties {
  const { fontSize = 32, fontWeight, textTransform, letterSpacing = 0 } = style;
  return {
    fontFamily: fontStack(fontId),
    fontSize: clamp(Math.round(fontSize / 2.2), 13, 30),
    letterSpacing: letterSpacing / 2,
    ...(fontWeight !== undefined && { fontWeight }),
    ...(textTransform && { textTransform }),
  };
}
