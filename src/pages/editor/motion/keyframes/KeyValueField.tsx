/*
 * Chooses the input for one key's value by the property of its track: a colour slot, four sides of
 * a cut, a percentage, or a number with a unit. Each branch checks the shape of the value first
 * and falls back to no colour, no cut or 0 if it doesn't match. An edit leaves through `onChange`
 * as a complete new value.
 */
import { keyframeLimits } from '#common/document/format/limits.ts';
import type { KeyframeTrack } from '#common/document/format/motion.ts';
import type { Inset } from '#common/document/format/style.ts';
import { themeColourTokens } from '#common/domain/themes/colours.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Line } from '../../../core/ui/Line.tsx';
import { NumberField } from '../../../core/ui/NumberField.tsx';
import { ColourSlotSelect } from '../../style/ColourSlotSelect.tsx';
import { type KeyValue, setInsetSide } from './tracks.ts';

interface Props {
  prop: KeyframeTrack['prop'];
  value: KeyValue;
  onChange: (value: KeyValue) => void;
}

const sides = ['t', 'r', 'b', 'l'] as const;
const uncut: Inset = { t: 0, r: 0, b: 0, l: 0 };

/** What one key says: a place, a turn, a colour, a cut. */
export function KeyValueField({ prop, value, onChange }: Props) {
  const t = useTranslate();
  const label = t(`control.studio.animate.kf.prop.${prop}`);
  if (prop === 'color') {
    // A colour kept as `raw` has no token, so the select gets no value until a slot is picked;
    // picking one replaces the raw colour.
    const token = typeof value === 'object' && 'token' in value ? value.token : undefined;
    return (
      <Line label={label} size="s">
        <ColourSlotSelect
          value={themeColourTokens.find(({ key }) => key === token)?.key}
          onChange={(next) => next && onChange({ token: next })}
        />
      </Line>
    );
  }
  if (prop === 'clip') {
    // Colours are objects too, so the key `t` is what tells a cut from them. Each field goes up to
    // 99, but `setInsetSide` also holds a side to what its opposite leaves: with 60 at the top,
    // the bottom gets 39 at most.
    const inset = typeof value === 'object' && 't' in value ? value : uncut;
    return (
      // biome-ignore lint/a11y/useSemanticElements: a fieldset can't be laid out in a grid.
      <div role="group" aria-label={label} className="mo-four">
        {sides.map((side) => (
          <NumberField
            key={side}
            size="s"
            plain
            label={t(`control.studio.animate.kf.side.${side}`)}
            mark={t(`control.studio.animate.kf.side.${side}`)}
            unit="%"
            value={inset[side]}
            min={0}
            max={99}
            onCommit={(percent) => onChange(setInsetSide(inset, side, percent))}
          />
        ))}
      </div>
    );
  }
  const number = typeof value === 'number' ? value : 0;
  // Kept from 0 to 1 but edited in percent: 0.35 shows as 35, and 40 is handed on as 0.4.
  if (prop === 'opacity')
    return (
      <Line label={label} size="s">
        <NumberField
          unit="%"
          value={Math.round(number * 100)}
          min={0}
          max={100}
          onCommit={(percent) => onChange(percent / 100)}
        />
      </Line>
    );
  // The properties that get this far have a single number as their limit. It holds on both sides
  // of zero, except for scale, which starts at 0.
  const most = keyframeLimits[prop];
  const isScale = prop === 'scale';
  return (
    <Line label={label} size="s">
      <NumberField
        unit={isScale ? '×' : prop === 'x' || prop === 'y' ? 'px' : '°'}
        value={number}
        min={isScale ? 0 : -most}
        max={most}
        step={isScale ? 0.05 : 1}
        decimals={2}
        leastDecimals={0}
        onCommit={onChange}
      />
    </Line>
  );
}
