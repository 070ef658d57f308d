/*
 * Draws the head of the tower in two lines: title, round and lamps above, session and progress
 * below. The title is fitted into what the lamps and the round leave of the tower's width. The
 * progress comes in already chosen, as a chip and a text that may each be missing, and is only put
 * into words here. Children are drawn last inside the header, where the tower places its page dots
 * and the flag cover.
 */
import type { ReactNode } from 'react';
import { clockText } from '#common/lib/timeText.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { FittedText } from '../../kit/FittedText.tsx';
import { FerroLamps } from '../../kit/ferro/FerroLamps.tsx';
import type { FerroProgress } from './ferroProgress.ts';
import type { FerroLine } from './useFerroFlagBands.ts';

interface Props {
  title: string;
  /** The round. */
  tag: string | null;
  sessionLine: string;
  progress: FerroProgress;
  line: FerroLine | null;
  /** Of the tower, px. */
  width: number;
  t: Translate;
  children?: ReactNode;
}

/** Beside the title: the lamps, and the round. */
const LAMPS_PX = 140;
const TAG_PX = 90;

/** What is raced and how far it has come; the lamps tell the state of the track. */
export function FerroTowerHead({ title, tag, sessionLine, progress, line, width, t, children }: Props) {
  // Parts only at a dash, bar or dot with space on both sides, so "A-B Cup" stays whole. "Cup |
  // North | Night" gives "Cup" and "North": the limit of 2 drops what follows.
  const [lead = '', rest] = title.split(/\s+[-–|·]\s+/, 2);
  // With a width of 420 and a round, 190 px are left, or 95 for each half of a title in two parts.
  // Without a round it is 280.
  const room = width - LAMPS_PX - (tag ? TAG_PX : 0);
  return (
    <header className="air-head fe-head" data-line={line ?? undefined} data-slot="header">
      <i className="fe-line" data-slot="lapRail" />
      <div className="fe-title">
        <FittedText
          text={lead}
          room={rest ? room / 2 : room}
          size={23}
          className="air-say"
          slot="headerTitle"
        />
        {rest && <FittedText text={rest} room={room / 2} size={19} className="fe-rest" />}
        {tag && <small>{tag}</small>}
        <FerroLamps tone={line} />
      </div>
      <div className="fe-sub">
        <span>{sessionLine}</span>
        <span className="fe-progress" data-slot="progress">
          {progress.chip && (
            <b data-chip={progress.chip.kind} data-slot="lapValue">
              {chipText(progress.chip, t)}
            </b>
          )}
          {progress.text && progressText(progress.text, t)}
        </span>
      </div>
      {children}
    </header>
  );
}

function chipText(chip: NonNullable<FerroProgress['chip']>, t: Translate): string {
  if (chip.kind === 'lap') return t('overlay.leaderboard.lap', { n: chip.lap });
  // Any kind other than "lap" and "final" reads as the end of the race.
  return t(chip.kind === 'final' ? 'overlay.progress.finalLap' : 'overlay.progress.endOfRace');
}

function progressText(text: NonNullable<FerroProgress['text']>, t: Translate): ReactNode {
  switch (text.kind) {
    // Both show a clock and differ only in the words after it.
    case 'time':
    case 'left':
      return (
        <span>
          <b>{clockText(text.sec)}</b>{' '}
          {t(text.kind === 'time' ? 'overlay.leaderboard.ferro.toGo' : 'overlay.leaderboard.ferro.left')}
        </span>
      );
    case 'of':
      return <span>{t('overlay.leaderboard.ferro.ofTotal', { total: text.total })}</span>;
    case 'toGo':
      return <span>{t('overlay.progress.toGo', { n: text.laps })}</span>;
    case 'laps':
      return <span>{t('overlay.leaderboard.lapsTotal', { n: text.total })}</span>;
    case 'chequered':
      return <span>{t('overlay.leaderboard.ferro.chequered')}</span>;
  }
}

/** One lamp for each page of the field. */
export function PageDots({ count, page }: { count: number; page: number }) {
  // A single page needs no lamps. Pages count from 0, like the index below.
  if (count < 2) return null;
  return (
    <span className="fe-dots" aria-hidden="true">
      {Array.from({ length: count }, (_, index) => (
        <i key={index} data-on={index === page ? '' : undefined} />
      ))}
    </span>
  );
}
