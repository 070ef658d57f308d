/*
 * Edits a duration that is kept in milliseconds and shown in seconds. Typed text stays in a draft
 * until it is committed, while the up and down arrows commit at once; both ways end in the same
 * commit, which rounds, limits and drops what changes nothing. The field holds no value of its
 * own: it shows the draft if there is one, else what the caller passes back as ownMs.
 */
import type { KeyboardEvent } from 'react';
import { triggerLimits } from '#common/document/format/limits.ts';
import { clamp } from '#common/lib/clamp.ts';
import { readNumber, writeNumber } from '../../core/texts/numbers.ts';
import { useDecimalComma } from '../../core/texts/useTranslate.ts';
import { Line } from '../../core/ui/Line.tsx';
import { useDraft } from '../../core/ui/useDraft.ts';

interface Props {
  label: string;
  /** Of the design, in ms. */
  designMs: number;
  /** In its place; undefined: as designed. */
  ownMs: number | undefined;
  disabled: boolean;
  onCommit: (ms: number | undefined) => void;
}

const STEP_MS = 500;
const [leastMs, mostMs] = triggerLimits.holdMs;

/** How long a popup stays, in seconds. Empty, it is as designed. */
export function HoldField({ label, designMs, ownMs, disabled, onCommit }: Props) {
  const decimalComma = useDecimalComma();
  const written = (ms: number) => writeNumber(ms / 1000, decimalComma, { least: 1, most: 3 });
  const commit = (ms: number | undefined) => {
    // Rounding makes whole milliseconds of a float product: 1.005 * 1000 is 1004.9999999999999 and
    // becomes 1005. Undefined passes by the limits, since it stands for the designed time.
    const next = ms === undefined ? undefined : clamp(Math.round(ms), leastMs, mostMs);
    // Compared after the limits, so an arrow pressed at the upper limit sends nothing.
    if (next !== ownMs) onCommit(next);
  };
  const draft = useDraft((text) => {
    // Has to come before the number is read: an empty text takes the own time away, whereas an
    // unreadable one changes nothing.
    if (text.trim() === '') return commit(undefined);
    const seconds = readNumber(text, decimalComma, 's');
    if (seconds !== null) commit(seconds * 1000);
  });
  const step = (event: KeyboardEvent<HTMLInputElement>) => {
    const direction = { ArrowUp: 1, ArrowDown: -1 }[event.key];
    // This handler replaces the one spread in from the draft, so other keys must be handed on or
    // Enter would no longer reach it.
    if (!direction) return draft.field.onKeyDown(event);
    event.preventDefault();
    // A step counts from what is typed but not yet committed: "7" and arrow up give 7000 + 500 =
    // 7500 ms. Without a readable number it starts at the own time, or else the designed one.
    const typed = readNumber(draft.typed ?? '', decimalComma, 's');
    // The typed text would otherwise go on covering the stepped value.
    draft.drop();
    commit((typed === null ? (ownMs ?? designMs) : typed * 1000) + direction * STEP_MS);
  };
  return (
    <Line label={label}>
      <span className="ui-input rd-hold">
        <span className={`ui-well ui-num plain ${disabled ? 'off' : ''}`}>
          <label>
            <input
              role="spinbutton"
              aria-label={label}
              aria-valuenow={(ownMs ?? designMs) / 1000}
              aria-valuemin={leastMs / 1000}
              aria-valuemax={mostMs / 1000}
              inputMode="decimal"
              autoComplete="off"
              placeholder={written(designMs)}
              value={draft.typed ?? (ownMs === undefined ? '' : written(ownMs))}
              disabled={disabled}
              {...draft.field}
              onKeyDown={step}
            />
            <span className="ui-unit">s</span>
          </label>
        </span>
      </span>
    </Line>
  );
}
