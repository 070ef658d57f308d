/*
 * Draws a button for each preset and works out the corner that the rect would get there. The place
 * where it stands now is shown as pressed, and those where it would cover something name what that
 * is. The component moves nothing itself: a choice goes through `useTriedChoices` to `onPlace`,
 * and the caller passes the new rect back in.
 */
import { useRef } from 'react';
import type { CanvasSize } from '#common/document/format/canvas.ts';
import type { Point } from '#common/document/format/style.ts';
import type { Rect } from '#common/lib/rects.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { useTriedChoices } from '../../core/ui/rehearsal.ts';
import { useArrowKeys } from '../../core/ui/useArrowKeys.ts';
import { type PlacePreset, placePresets, presetTarget } from '../doc/place/presets.ts';
import './elementTexts.ts';

interface Props {
  /** What is placed; null: nothing can be. */
  rect: Rect | null;
  room: CanvasSize;
  margin: Point;
  disabled?: boolean;
  /** What it would cover there, by name. */
  coversAt?: (corner: Point) => readonly string[];
  onPlace: (corner: Point) => void;
}

/** So many are named of those that it would cover. */
const NAMED = 3;

/** The nine usual places as a small picture of the screen. */
export function PlaceGrid({ rect, room, margin, disabled = false, coversAt, onPlace }: Props) {
  const t = useTranslate();
  const grid = useRef<HTMLFieldSetElement>(null);
  const { bind } = useTriedChoices(onPlace, true);
  // Null without a rect, which is what disables the buttons below.
  const targetOf = (preset: PlacePreset) => rect && presetTarget(rect, room, preset, margin);
  // Only an exact match counts, and if several presets lead to the same corner, the first one
  // wins. Without a rect both sides are undefined and the first preset matches too, which is why
  // `isNow` also asks for a target.
  const now = placePresets.find((preset) => {
    const target = targetOf(preset);
    return target?.x === rect?.x && target?.y === rect?.y;
  });
  // Nothing is covered where there is no target or the caller gave no `coversAt`.
  const places = placePresets.map((preset) => {
    const target = targetOf(preset);
    return { preset, target, covered: (target && coversAt?.(target)) ?? [] };
  });
  const isAnyTaken = places.some(({ covered }) => covered.length > 0);
  return (
    <>
      <fieldset
        ref={grid}
        className="el-places"
        aria-label={t('control.studio.place.presets')}
        {...useArrowKeys(grid, 'grid')}
      >
        {places.map(({ preset, target, covered }) => {
          const name = t(`control.studio.place.preset.${preset.id}`);
          // Five covered names A to E become "A, B, C, …"; with exactly three there are no dots.
          const names = [...covered.slice(0, NAMED), ...(covered.length > NAMED ? ['…'] : [])].join(', ');
          const label = names ? t('control.studio.place.presetTaken', { place: name, names }) : name;
          const isNow = target !== null && preset === now;
          // The present place gets no handlers, so pressing it doesn't place the rect again.
          return (
            <button
              key={preset.id}
              type="button"
              className={`${isNow ? 'on' : ''} ${names ? 'taken' : ''}`.trim()}
              aria-pressed={isNow}
              aria-label={label}
              title={label}
              disabled={disabled || !target}
              {...(target && !isNow && bind(target, name, preset.id))}
            />
          );
        })}
      </fieldset>
      {isAnyTaken && <p className="ui-section-hint">{t('control.studio.place.taken')}</p>}
    </>
  );
}
