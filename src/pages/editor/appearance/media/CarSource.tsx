/*
 * Offers a few named orders of picture sources for the selected car, and writes the list behind
 * the chosen name to the element. The element stores just the list, so the name is found again by
 * comparing contents.
 */
import equal from 'fast-deep-equal';
import type { CarRenderElement } from '#common/document/format/elements.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Line } from '../../../core/ui/Line.tsx';
import { Select } from '../../../core/ui/Select.tsx';
import { useMedia } from './useMedia.ts';
import '../appearanceTexts.ts';

/** The pictures that are tried, in their order. */
const choices = {
  artFirst: ['leagueArt', 'livery'],
  liveryFirst: ['livery', 'leagueArt'],
  livery: ['livery'],
  leagueArt: ['leagueArt'],
} as const satisfies Readonly<Record<string, CarRenderElement['sources']>>;
/**
 * The keys serve as option values and as the last piece of the text keys, so a new entry above
 * needs a text as well.
 */
const names = Object.keys(choices) as (keyof typeof choices)[];

/** Which picture of the car it shows. */
export function CarSource() {
  const t = useTranslate();
  const media = useMedia('carRender');
  if (!media) return null;
  // A car without sources counts as artFirst. A saved list that matches none of the choices is
  // shown as artFirst too, but it stays as it is until somebody picks a name.
  const { sources = choices.artFirst } = media.element;
  return (
    <>
      <Line label={t('control.studio.media.carSource')} size="s">
        <Select
          value={names.find((name) => equal(choices[name], sources)) ?? 'artFirst'}
          options={names.map((value) => ({ value, label: t(`control.studio.media.carSource.${value}`) }))}
          onChange={(name) => media.change({ sources: choices[name] })}
        />
      </Line>
      <p className="ui-section-hint">{t('control.studio.media.carSource.hint')}</p>
    </>
  );
}
