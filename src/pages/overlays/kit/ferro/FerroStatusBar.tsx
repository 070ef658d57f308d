/*
 * Sets out one strip with lamps, a live sign, the event, the weather and the flag. The flag is
 * first turned into a tone, and that one value lights the lamp, colours the strip and picks the
 * words at the end. Without a tone no lamp is lit and `label` takes the place of the flag's words.
 */
import './ferro.css';
import type { CSSProperties } from 'react';
import type { SimFlag } from '#common/domain/enums.ts';
import type { RaceControlBlock } from '#common/domain/live/raceRecords.ts';
import type { ScheduleRound } from '#common/domain/scene/leagueSchedule.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { localYellowSectors } from '../../../logic/ferro/localYellows.ts';
import { FerroLamps } from './FerroLamps.tsx';
import { ferroFlagLabel, ferroFlagTone } from './ferroFlags.ts';

interface Props {
  flag: SimFlag;
  /** Stands where no flag is out. */
  label: string;
  timedFinalLap: boolean;
  /**
   * Null leaves out both the date and the round number.
   */
  round: ScheduleRound | null;
  roundsTotal: number;
  /** The weather in words. */
  temps?: string | null;
  meta: readonly string[];
  style?: CSSProperties;
  /**
   * Read for the sectors under local yellow, which go into the flag's words.
   */
  raceControl: RaceControlBlock | null;
  /** Leaves room for the lamps of the flag banner: `--bug-room`. */
  bugSlot?: boolean;
}

/** What is being raced, and under which flag. */
export function FerroStatusBar({
  flag,
  label,
  timedFinalLap,
  round,
  roundsTotal,
  temps,
  meta,
  style,
  raceControl,
  bugSlot = false,
}: Props) {
  const t = useTranslate();
  // Counts as not live until the topic has given a state.
  const isLive = useTopic('director', ({ replay }) => replay.state === 'live') ?? false;
  const tone = ferroFlagTone(flag, timedFinalLap);
  // Parts that are null or empty drop out before the join, so no separator is left without a
  // neighbour.
  const event = [
    round?.date.trim().toUpperCase(),
    round && t('overlay.status.ferro.roundOf', { n: round.round, total: roundsTotal }),
    ...meta,
  ].filter(Boolean);
  // The flag cell has the tone as its key: a new tone builds the element anew, while new words
  // under the same tone only change its text.
  return (
    <div
      className="air-card air-solid ferro-sb"
      style={style}
      data-tone={tone ?? 'none'}
      data-bug-slot={bugSlot ? '' : undefined}
      data-slot="strip"
    >
      <FerroLamps tone={tone} />
      {isLive && (
        <span className="air-say ferro-sb-live">
          <i />
          {t('overlay.status.ferro.live')}
        </span>
      )}
      {event.length > 0 && <span data-slot="sessionName">{event.join(' · ')}</span>}
      {temps && <span className="ferro-sb-temps">{temps}</span>}
      <span key={tone} className="air-say ferro-sb-flag" data-slot="flagBar">
        {tone ? ferroFlagLabel(tone, t, localYellowSectors(raceControl)) : label}
      </span>
    </div>
  );
}
