/*
 * Offers separate lengths for the four corners or the four sides of a box, behind a toggle. One
 * component does both, driven by a table that names the style's field, its upper limit and its
 * parts. Values are read with `partLengths` and written with `partPatch`, while a local state
 * remembers that the fields were opened before anything was written.
 */
import { useState } from 'react';
import { styleLimits } from '#common/document/format/limits.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Line } from '../../core/ui/Line.tsx';
import { NumberField } from '../../core/ui/NumberField.tsx';
import { Toggle } from '../../core/ui/Toggle.tsx';
import { partLengths, partPatch } from './sides.ts';
import type { StyleEdit } from './styleEdit.ts';
import './styleTexts.ts';
import './style.css';

/**
 * The keys of `parts` are handed to `partLengths` and `partPatch` as they stand, so they must
 * match the names used there. Their order is the order of the fields on screen.
 */
const corners = {
  field: 'radiusCorners',
  labelKey: 'control.builder.style.perCorner',
  max: styleLimits.cornerRadius[1],
  parts: {
    tl: 'control.builder.style.cornerTl',
    tr: 'control.builder.style.cornerTr',
    br: 'control.builder.style.cornerBr',
    bl: 'control.builder.style.cornerBl',
  },
} as const;
const sides = {
  field: 'borderSides',
  labelKey: 'control.builder.style.perSide',
  max: styleLimits.borderSide[1],
  parts: {
    top: 'control.builder.style.sideTop',
    right: 'control.builder.style.sideRight',
    bottom: 'control.builder.style.sideBottom',
    left: 'control.builder.style.sideLeft',
  },
} as const;

/** Give both the element's id as their `key`: what was opened for one doesn't stand open for the next. */
export const CornerRadii = ({ edit }: { edit: StyleEdit }) => <PartsControl edit={edit} of={corners} />;
export const BorderSides = ({ edit }: { edit: StyleEdit }) => <PartsControl edit={edit} of={sides} />;

interface Props {
  edit: StyleEdit;
  of: typeof corners | typeof sides;
}

/** One value for each corner or side in place of one for all. */
function PartsControl({ edit: { style, patch }, of: { field, labelKey, max, parts } }: Props) {
  const t = useTranslate();
  const lengths = partLengths(style, field);
  const [isOpen, setOpen] = useState(false);
  // Turning the toggle on writes nothing, so `isOpen` has to show the fields until a length is
  // entered. A style that already has the field shows them without being opened.
  const isOn = isOpen || style[field] !== undefined;
  return (
    <>
      <Line label={t(labelKey)} size="s">
        <Toggle
          on={isOn}
          onChange={(on) => {
            setOpen(on);
            // Both steps are needed to close: the state alone would leave the field in the style,
            // and the patch alone would leave `isOpen` true. The separate lengths are dropped, not
            // kept for the next time.
            if (!on) patch({ [field]: undefined });
          }}
        />
      </Line>
      {isOn && (
        <div className="sty-four">
          {Object.entries(parts).map(([part, partKey]) => (
            <div key={part}>
              <span>{t(partKey)}</span>
              <NumberField
                plain
                decimals={1}
                leastDecimals={0}
                size="s"
                label={t(partKey)}
                value={lengths[part] ?? 0}
                min={0}
                max={max}
                onCommit={(px) => {
                  // It stays open when they are all alike again.
                  setOpen(true);
                  // The mark names field and part, as in "radiusCorners.tl", so changes of one
                  // corner can be one step without taking in the next corner's.
                  patch(partPatch(style, field, part, px), `${field}.${part}`);
                }}
              />
            </div>
          ))}
        </div>
      )}
    </>
  );
}
