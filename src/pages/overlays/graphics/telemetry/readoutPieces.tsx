// What the looks of the readout have in common.

import type { ReactNode } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { formatLapTime } from '#common/lib/timeText.ts';
import { BLANK_IMAGE, carImageKey, carImageUrl } from '../../../core/cars/carImage.ts';
import { useStableCarImage } from '../../../core/cars/useStableCarImage.ts';
import { useHideClass } from '../../../core/frame/useHideClass.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { isFieldPlace } from '../../../logic/race/positionText.ts';
import { firstWord } from '../../../logic/race/statusGapText.ts';
import { ClassChip } from '../../kit/ClassChip.tsx';
import { FittedText } from '../../kit/FittedText.tsx';
import { LastLap } from '../../kit/LastLap.tsx';
import { NumberPlate } from '../../kit/NumberPlate.tsx';
import { flagMarker, intervalText, isBestLap, lapDeltaText, leaderGapText } from './readoutTexts.ts';
import type { Readout } from './useReadout.ts';

export function Place({ car }: { car: StandingsCar }) {
  const position = car.position;
  // A car without a place in the field gets no element at all, so that no lone "P" is left
  // standing.
  if (!isFieldPlace(position)) return null;
  return (
    <b className="air-big tele-place" data-slot="position">
      <small>P</small>
      {position}
    </b>
  );
}

export function FlagMarker({ car }: { car: StandingsCar }) {
  const t = useTranslate();
  const flag = flagMarker(car.carFlag);
  // flagMarker returns null for no flag and for "none", and React draws nothing for null. A
  // disqualified car is marked "black".
  return flag && <i className="air-flag" data-flag={flag} title={t('overlay.telemetry.flagHint')} />;
}

/** Which car it is; without its class where there is little room. */
export function Identity({ car, isCompact = false }: { car: StandingsCar; isCompact?: boolean }) {
  return (
    <div className="air-head tele-id" data-compact={isCompact ? '' : undefined} data-slot="header">
      <i className="tele-rail" />
      <Place car={car} />
      <NumberPlate carNumber={car.carNumber} />
      {!isCompact && <ClassChip name={car.className} />}
      <FlagMarker car={car} />
    </div>
  );
}

/** The car in its paint, or the shape of one. */
export function Livery({ car }: { car: StandingsCar }) {
  const image = useStableCarImage(carImageUrl(car), carImageKey(car));
  // Marked by its class unless the scene hides classes. The hook's answer is turned round, so
  // data-classed is present exactly when classes are shown.
  const isMarked = !useHideClass();
  return (
    <div className="air-livery is-wall tele-car" data-classed={isMarked ? '' : undefined}>
      {image && image !== BLANK_IMAGE ? (
        <img src={image} alt="" draggable={false} />
      ) : (
        <svg viewBox="0 0 200 58" aria-hidden="true">
          <path d="M4 46c0-12 8-17 44-20L76 9c12-6 44-6 58 0l24 17c24 2 36 6 38 14v6z" />
          <circle cx="44" cy="46" r="11" />
          <circle cx="156" cy="46" r="11" />
        </svg>
      )}
    </div>
  );
}

interface CellProps {
  label: string;
  value: ReactNode;
  /**
   * Left out, or an empty string, it draws no note; lapDeltaText relies on this when there is no
   * delta.
   */
  note?: string;
  /**
   * Only changes how the note is marked; without a note it has no effect.
   */
  isBest?: boolean;
}

/**
 * Label and note are fitted into fixed widths of 72 and 52, while the value is drawn as it is
 * handed over and may be an element.
 */
export function Cell({ label, value, note, isBest = false }: CellProps) {
  return (
    <span className="tele-cell" data-slot="statCell">
      <FittedText text={label} room={72} className="air-say" slot="statLabel" />
      <b className="air-big" data-slot="statValue">
        {value}
      </b>
      {note && (
        <i data-best={isBest ? '' : undefined}>
          <FittedText text={note} room={52} size={18} className="" />
        </i>
      )}
    </span>
  );
}

/**
 * The note under the last lap is the word for a best lap when the delta is 0 or less, otherwise
 * the time lost. isBest repeats that test with its own check for null, so the mark and the word
 * stay in step.
 */
export function LapCells({ car, deltaSec, decimals }: Readout) {
  const t = useTranslate();
  return (
    <>
      <Cell
        label={t('overlay.telemetry.last')}
        value={<LastLap car={car}>{formatLapTime(car.lastLapTimeSec, decimals)}</LastLap>}
        note={lapDeltaText(deltaSec, t('overlay.telemetry.best'))}
        isBest={deltaSec !== null && isBestLap(deltaSec)}
      />
      <Cell label={t('overlay.telemetry.best')} value={formatLapTime(car.bestLapTimeSec, decimals)} />
    </>
  );
}

/**
 * Tells whether GapCells would have something to draw. It also asks for a race and for the
 * setting, which GapCells itself doesn't look at. It calls no hook, so it may be used in a
 * condition.
 */
export function hasGaps(readout: Readout): boolean {
  const { isRace, show } = readout;
  // The "1" only stands in for the leader's word: the text is tested for being empty and never
  // shown, and no translation is needed. With it the leader counts as having a gap.
  return isRace && show.gaps && Boolean(leaderGapText(readout, '1') || intervalText(readout));
}

export function GapCells(readout: Readout) {
  const t = useTranslate();
  // For the leader this is the word from firstWord, for the others a number of laps or a time.
  // Either text may be empty, for instance for a car that is out, and then its cell is dropped.
  const gap = leaderGapText(readout, firstWord(t, readout.car));
  const interval = intervalText(readout);
  return (
    <>
      {gap && <Cell label={t('overlay.telemetry.gap')} value={gap} />}
      {interval && <Cell label={t('overlay.telemetry.int')} value={interval} />}
    </>
  );
}
