/*
 * Edits the `filters` of a style inside a fold: a slider for each entry of `styleFilters`, and a
 * drop shadow that can be switched on and adjusted. All changes pass through `changed`, which
 * merges them and drops what has no effect, so an untouched stack leaves no `filters` in the
 * style. Committing goes to `patch`, trying out to `tryOut`, where null ends the preview. The
 * closed fold names the filters in use.
 */
import { useState } from 'react';
import { costLimits } from '#common/document/format/limits.ts';
import { type StyleFilter, type StyleSpec, styleFilters } from '#common/document/format/style.ts';
import { patched } from '#common/lib/patched.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { FoldRow } from '../../../core/ui/PanelSection.tsx';
import { RecordRows } from '../../../forms/kit/RecordRows.tsx';
import { EffectSlider } from '../../style/EffectSlider.tsx';
import { dropShadowRows } from '../../style/shadowRows.ts';
import type { StyleEdit } from '../../style/styleEdit.ts';
import { EffectColour } from './EffectColour.tsx';
import { EffectToggle } from './EffectToggle.tsx';
import '../appearanceTexts.ts';

type Filters = NonNullable<StyleSpec['filters']>;

/**
 * Filters not named here move in steps of 0.05 and show no unit.
 */
const steps: Readonly<Partial<Record<StyleFilter, number>>> = { hueRotate: 5, blur: 0.5 };
const units: Readonly<Partial<Record<StyleFilter, string>>> = { hueRotate: '°', blur: 'px' };
/**
 * What switching the shadow on starts with. Switching it off discards the settings, so the next
 * time begins here again.
 */
const usualShadow: Filters['dropShadow'] = { x: 0, y: 4, blur: 8, color: { raw: '#000000', alpha: 0.5 } };

/** Without what does nothing; nothing at all when none of it does. */
function cleaned(filters: Filters): Filters | undefined {
  // `dropShadow` has no entry in `styleFilters` and so no neutral value; it has to be tested
  // first, or the lookup would fail on it. It stays as long as it is defined.
  const left = Object.entries(filters).filter(
    ([name, value]) =>
      value !== undefined && (name === 'dropShadow' || value !== styleFilters[name as StyleFilter].neutral),
  );
  // Undefined instead of an empty object, so that the patch clears `filters` altogether.
  return left.length > 0 ? Object.fromEntries(left) : undefined;
}

interface Props {
  edit: StyleEdit;
  /** How many elements of the graphic are blurred. */
  blurCount: number;
}

/** What the picture of the whole element goes through: light, colours, blur, and a shadow of its outline. */
export function FilterStack({ edit: { style, patch, tryOut }, blurCount }: Props) {
  const t = useTranslate();
  const [isOpen, setOpen] = useState(false);
  const { filters = {} } = style;
  const { dropShadow } = filters;
  // Builds the complete new `filters`, since a patch with only the changed one would not carry the
  // others along. Preview and commit share it and therefore agree.
  const changed = (change: Partial<Filters>) => ({ filters: cleaned(patched(filters, change)) });
  // Does nothing while there is no shadow. The mark keeps the settings apart: changes of the
  // colour run under `dropShadow.colour`, separate from the others.
  const setShadow = (change: Partial<NonNullable<typeof dropShadow>>, mark?: string) =>
    dropShadow && patch(changed({ dropShadow: { ...dropShadow, ...change } }), `dropShadow.${mark}`);
  // Taken from the cleaned filters, so one that is stored at its neutral value is neither named on
  // the fold nor enough to show the reset button.
  const used = Object.keys(cleaned(filters) ?? {});
  return (
    <FoldRow
      label={t('control.builder.visual.filters')}
      face={
        used.length === 0
          ? t('control.builder.style.slotNone')
          : used.map((name) => t(`control.builder.visual.filter.${name}`)).join(', ')
      }
      open={isOpen}
      onToggle={setOpen}
    >
      {Object.entries(styleFilters).map(([key, { range, neutral }]) => {
        const name = key as StyleFilter;
        // An absent filter stands at its neutral value. Moving a slider back there removes the
        // filter again through `cleaned`, and the reset of a single slider is offered only away
        // from it.
        const value = filters[name] ?? neutral;
        return (
          <EffectSlider
            key={name}
            label={t(`control.builder.visual.filter.${name}`)}
            value={value}
            min={range[0]}
            max={range[1]}
            step={steps[name] ?? 0.05}
            unit={units[name]}
            onCommit={(next) => patch(changed({ [name]: next }), `filter.${name}`)}
            onTry={(next) => tryOut?.(next === null ? null : changed({ [name]: next }))}
            onReset={value === neutral ? undefined : () => patch(changed({ [name]: undefined }))}
          />
        );
      })}
      {(filters.blur ?? 0) > 0 && blurCount >= costLimits.filterBlur.warn && (
        <p className="sty-note warn">{t('control.builder.visual.filter.blurWarn')}</p>
      )}
      <EffectToggle
        labelKey="control.builder.visual.filter.dropShadow"
        tipKey="control.builder.visual.filter.dropShadowHelp"
        on={dropShadow !== undefined}
        onChange={(on) => patch(changed({ dropShadow: on ? usualShadow : undefined }))}
      />
      {dropShadow && (
        <>
          <RecordRows rows={dropShadowRows} record={dropShadow} to={setShadow} />
          <EffectColour
            label={t('control.builder.style.shadowColour')}
            value={dropShadow.color}
            onChange={(color) => setShadow({ color }, 'colour')}
            onTry={tryOut && ((color) => tryOut(color && changed({ dropShadow: { ...dropShadow, color } })))}
          />
        </>
      )}
      {used.length > 0 && (
        <Button size="s" icon="arrow-back-up" onClick={() => patch({ filters: undefined })}>
          {t('control.builder.visual.filter.reset')}
        </Button>
      )}
    </FoldRow>
  );
}
