/*
 * Draws the season card: a head with logo and titles over a list with one row for each round. The
 * scene settings give the rounds; their longest texts go into scheduleLayout, which hands back
 * column widths, row height and type sizes for all rows, so that the rows line up. Rows get this
 * layout, the common date measure and their own round, while the head reads the settings for
 * itself. Without rounds the whole card is missing, head included.
 */
import './lists.css';
import './infoTexts.ts';
import equal from 'fast-deep-equal';
import type { CSSProperties } from 'react';
import type { ScheduleRound } from '#common/domain/scene/leagueSchedule.ts';
import { FrameCover } from '../../../core/frame/FrameCover.tsx';
import { useSceneClass } from '../../../core/frame/useSceneClass.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { overlayBaseUrl } from '../../../core/server/serverAddress.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useTheme } from '../../../core/theme/useTheme.ts';
import { showLeagueScheduleLogo, useLeagueScheduleTitle } from '../../../logic/boards/leagueSchedule.ts';
import { BrandMark } from '../../kit/BrandMark.tsx';
import { FittedText } from '../../kit/FittedText.tsx';
import { longestLine } from '../../kit/lettersWide.ts';
import { Picture } from '../../kit/Picture.tsx';
import { TrackOutline } from '../../kit/TrackOutline.tsx';
import { NUMBER, scheduleLayout } from './scheduleLayout.ts';

/** The season: what has been raced, and what comes next. */
export function LeagueSchedule() {
  useSceneClass();
  const schedule = useSceneValue((config) => config.leagueSchedule, equal);
  const { rounds, extraLabel, showOutlines } = schedule;
  if (rounds.length === 0) return null;
  // Texts are measured in letters, by the longest of a column. The extra column hangs on its
  // label: a blank one gives 0, a set one at least 1 even when no round has an extra text.
  // Outlines count only if some round has a track id above 0.
  const layout = scheduleLayout(rounds.length, {
    names: longest(rounds.map(({ name }) => name)),
    extras: extraLabel.trim() ? Math.max(1, longest(rounds.map(({ extra }) => extra))) : 0,
    dates: longest(rounds.map(({ date }) => date)),
    outlines: showOutlines && rounds.some(({ trackId }) => (trackId ?? 0) > 0),
  });
  // Goes by the order of the list, not by date: with rounds 1 and 3 completed it is round 2. Rows
  // are compared with this very object, so a twin with the same content is not marked too.
  const next = rounds.find(({ completed }) => !completed);
  const dates = rounds.map(({ date }) => date);
  // Leaves out dates that would get less than 5 px a letter. In a column of 60 px, 12 letters need
  // 60 and count, 13 need 65 and do not.
  const longestDate = longestLine(dates.filter(({ length }) => length * LEAST_DATE_LETTER <= layout.date));
  return (
    <section className="air-card il-card" style={{ width: layout.width }}>
      <FrameCover overlay="league-schedule" />
      <ScheduleHead />
      <ol
        className="air-rows il-rounds"
        data-tall={layout.isTall ? '' : undefined}
        style={{ '--il-cells': layout.cells, '--il-h': `${layout.rowH}px` } as CSSProperties}
      >
        {rounds.map((round, index) => (
          <Round key={index} {...{ round, layout, longestDate }} isNext={round === next} />
        ))}
      </ol>
    </section>
  );
}

/** Letters of the longest text. */
function longest(texts: readonly (string | undefined)[]): number {
  // Missing texts count as empty, and the 0 keeps an empty list from giving -Infinity.
  return Math.max(0, ...texts.map((text = '') => text.trim().length));
}

function ScheduleHead() {
  const schedule = useSceneValue((config) => config.leagueSchedule, equal);
  const { showLogo, showTitle, logoScale, fromLeague } = schedule;
  const { theme } = useTheme();
  const heading = schedule.heading.trim();
  const title = useLeagueScheduleTitle(schedule.title);
  // Stands after the hooks, which React needs in the same order at each render.
  if (!showLogo && !showTitle && !heading) return null;
  const seasonId = fromLeague?.seasonId ?? '';
  // The logo costs the words 120 px.
  const room = showLogo ? 270 : 390;
  const ownLogo = showLeagueScheduleLogo(schedule, theme)
    ? `${overlayBaseUrl()}/assets/league-logo?s=${encodeURIComponent(seasonId)}`
    : null;
  return (
    <header className="air-head il-head" style={{ '--ls-logo-scale': logoScale } as CSSProperties}>
      {showLogo && (
        <Picture className="il-mark" sources={[ownLogo]} alt={title}>
          <BrandMark className="il-mark" alt={title} />
        </Picture>
      )}
      {((showTitle && title) || heading) && (
        <div>
          {showTitle && title && (
            <h1>
              <FittedText text={title} room={room} lines={2} size={22} className="air-say" />
            </h1>
          )}
          {heading && <FittedText text={heading} room={room} size={19} />}
        </div>
      )}
    </header>
  );
}

/** Px below which the letters of one line get too narrow. */
const LEAST_LETTER = 7.5;
/** A date with less for a letter gets smaller alone: the others could hardly be read. */
const LEAST_DATE_LETTER = 5;
/** Type sizes that two lines need, and the smallest one, px. */
const TWO_LINES = 2.15;
/**
 * Rows of 28 px give floor(28 / 2.15) = 13 and may hold two lines; rows of 27 give 12 and stay at
 * one.
 */
const LEAST_SIZE = 13;

interface RoundProps {
  round: ScheduleRound;
  layout: ReturnType<typeof scheduleLayout>;
  /** All dates but longer ones have the size of this one. */
  longestDate: string;
  isNext: boolean;
}

function Round({ round, layout, longestDate, isNext }: RoundProps) {
  const t = useTranslate();
  const { trackId, name = '', extra = '', date, completed } = round;
  // Longer names take two lines of a low row, where it is high enough for them.
  const half = Math.min(16, Math.floor(layout.rowH / TWO_LINES));
  // One line for a name that fits at 7.5 px a letter, 20 letters in 150 px for instance, or when
  // half a row is too low for type. Tall rows are never low: their names are set 'alike' in the
  // layout's size. One-line names take that size too, and names on two lines take half.
  const isLow = !layout.isTall && (name.length * LEAST_LETTER <= layout.name || half < LEAST_SIZE);
  return (
    <li className="air-row il-round" data-state={completed ? 'done' : isNext ? 'next' : undefined}>
      <span className="il-no">
        {layout.isTall && (
          <FittedText text={t('overlay.leagueSchedule.round')} room={NUMBER - 12} className="il-label" />
        )}
        <b className="air-big">{round.round}</b>
      </span>
      {layout.outline > 0 && <span>{trackId ? <TrackOutline trackId={trackId} /> : null}</span>}
      {layout.name > 0 && (
        <span className="il-words">
          <FittedText
            text={name}
            room={layout.name - 10}
            lines={isLow ? 1 : layout.isTall ? 'alike' : 2}
            size={isLow || layout.isTall ? layout.sizes.name : half}
            className="il-name"
          />
        </span>
      )}
      {layout.extra > 0 && (
        <span className="il-words">
          <FittedText
            text={extra}
            room={layout.extra - 8}
            lines={layout.isTall ? 'alike' : 1}
            size={layout.sizes.extra}
            className="il-extra"
          />
        </span>
      )}
      <span className="il-date">
        <FittedText
          text={longestLine([longestDate, date])}
          room={layout.date - 6}
          size={layout.sizes.date}
          className=""
        >
          {date}
        </FittedText>
      </span>
      <span className="il-tick">
        {completed && (
          <b role="img" aria-label={t('overlay.leagueSchedule.completed')}>
            ✓
          </b>
        )}
      </span>
    </li>
  );
}
