// The head of the pylon tower: who presents it, where the race is run, how far it has come.
import type { CSSProperties } from 'react';
import { isCautionFlag, type SimFlag } from '#common/domain/enums.ts';
import type { SessionPayload, StandingsCar } from '#common/domain/live/payloads.ts';
import type { OvalPylon } from '#common/domain/scene/ovalPylon/section.ts';
import type { Partner } from '#common/domain/scene/partners/partners.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { isFlagOut, isNonRace, isRacing } from '#common/race/raceStates.ts';
import { useSponsorBay } from '../../../../core/logos/sponsorBay.ts';
import { resolveMediaPath } from '../../../../core/server/serverAddress.ts';
import { useTranslate } from '../../../../core/texts/useTranslate.ts';
import { lapForDisplay } from '../../../../logic/race/lapDisplay.ts';
import { leaderLapPosition } from '../../../../logic/tower/leaderLapPosition.ts';
import { BrandMark } from '../../../kit/BrandMark.tsx';
import { FittedText } from '../../../kit/FittedText.tsx';
import type { PylonHeaderModel } from './headerModel.ts';
import type { PylonHeaderTexts } from './headerTexts.ts';
import { PylonProgressText } from './PylonProgressText.tsx';
import { pylonProgressSegments, pylonStageBoxes, type StageBox, stageBoxWinner } from './progressSegments.ts';
import '../pylonTexts.ts';
import './head.css';

/**
 * Bar and Sponsor take these same properties whole, so a property added here reaches them without
 * further wiring.
 */
interface Props {
  settings: OvalPylon;
  session: SessionPayload;
  flag: SimFlag;
  leader: StandingsCar | undefined;
  texts: PylonHeaderTexts;
  model: PylonHeaderModel;
  /** Px for a line. */
  room: number;
  /** Whose logo the head carries: see `partnerForLogo`. */
  bandPartner?: Partner | undefined;
  /** Counts the moments at which the logo comes in anew. */
  bandPlay?: number;
}

/** Of the track's name: from there on one line would be smaller than two. */
const LETTER_PX = 10.6;
/** The clock beside the progress. */
const CLOCK_GAP_PX = 12;
/**
 * Used to keep space for the clock before the progress is fitted: "12:34" takes 12 + 5 * 10 = 62
 * px, so of 300 px the progress gets 238.
 */
const CLOCK_LETTER_PX = 10;

/**
 * Stacks the head from top to bottom, in one of two orders. Broadcast: sponsor, track line,
 * progress, bar. Otherwise: logo, event title, bar, progress, series. The texts and the model come
 * in ready made; only the choice of clock and the fitting of lines happen here.
 */
export function PylonProgressBar(props: Props) {
  const { settings, session, texts: head, model, room } = props;
  const { header } = model;
  // Without a number of laps only the clock tells how far the race has come.
  const isTimed = isRacing(session.sessionKind, session.racePhase) && !model.lapsTotal;
  // Broadcast shows the clock whenever there is text for it. The other style needs a running race
  // without a number of laps, and drops the clock on the final lap. An empty string stands for no
  // clock, and then the progress gets the whole room.
  const clock = head.isBroadcast || (isTimed && header.state !== 'white') ? head.clock : '';
  // With the stages as boxes it comes last.
  const bar = <Bar {...props} />;
  // A track line of 30 letters is reckoned at 30 * 10.6 = 318 px: with 300 px of room it goes on
  // two lines at size 19, with 320 px it stays on one at size 26.
  return (
    <>
      {head.isBroadcast ? <Sponsor {...props} /> : <HeaderLogo heightPx={settings.headerLogo.heightPx} />}
      {head.isBroadcast ? (
        <div className="pylon-track" data-slot="headerTitle">
          <FittedText
            text={head.trackLine}
            room={room}
            {...(head.trackLine.length * LETTER_PX > room ? { lines: 2, size: 19 } : { size: 26 })}
            className=""
          />
        </div>
      ) : (
        head.eventTitle && (
          <div className="pylon-event" data-slot="headerTitle">
            <FittedText text={head.eventTitle} room={room} lines={2} className="" />
          </div>
        )
      )}
      {!head.isBroadcast && bar}
      <div className="pylon-prog" data-slot="progress" data-state={header.state}>
        <PylonProgressText
          header={header}
          room={clock ? room - CLOCK_GAP_PX - clock.length * CLOCK_LETTER_PX : room}
        />
        {clock && <span className="pylon-clock">{clock}</span>}
      </div>
      {head.isBroadcast && bar}
      {!head.isBroadcast && head.seriesText && (
        <div className="pylon-series">
          <FittedText text={head.seriesText} room={room} lines={2} className="" />
        </div>
      )}
    </>
  );
}

/**
 * A height of 0 or less switches the logo off: the condition gives false, which React renders as
 * nothing.
 */
function HeaderLogo({ heightPx }: { heightPx: number }) {
  return (
    heightPx > 0 && (
      <div className="pylon-logo" style={{ '--logo-h': `${heightPx}px` } as CSSProperties}>
        <BrandMark />
      </div>
    )
  );
}

/**
 * The height, the scale and the picture come from the settings, but the alternative text and the
 * knockout from bandPartner, so the two have to belong to the same logo. As bandPlay is the key, a
 * new count makes React build the element afresh, and whatever plays when it appears plays again.
 */
function Sponsor({ settings, texts: head, bandPartner, bandPlay = 0 }: Props) {
  const { url, heightPx, scalePct, bay: ownBay } = settings.sponsorLogo;
  const knockout = bandPartner?.knockout === true;
  // Null for the series slot and for a blank url. In the first case the series text is shown, in
  // the second BrandMark.
  const picture = head.seriesSlot || !url ? null : resolveMediaPath(url);
  // A knockout logo is not handed to the hook, and further down it gets no bay either. A bay
  // chosen in the settings wins over that of the partner, which counts only for "auto".
  const bay = useSponsorBay(knockout ? null : picture, ownBay === 'auto' ? bandPartner?.bay : ownBay);
  // Has to stay below the hook: React needs the same hooks in the same order at each render, also
  // when the height changes to 0.
  if (heightPx <= 0) return null;
  return (
    <div
      key={bandPlay}
      className="pylon-sponsor"
      data-slot={head.seriesSlot ? 'series' : undefined}
      data-bay={picture && !knockout && bay === 'light' ? bay : undefined}
      style={{ '--logo-h': `${heightPx}px`, '--logo-scale': scalePct / 100 } as CSSProperties}
    >
      {head.seriesSlot && head.seriesText}
      {!head.seriesSlot &&
        (picture ? (
          <img
            className={`pylon-sponsor-img ${knockout ? 'is-knockout' : ''}`}
            src={picture}
            alt={bandPartner?.name ?? ''}
          />
        ) : (
          <BrandMark />
        ))}
    </div>
  );
}

/**
 * Draws nothing when switched off, outside races, without a scheduled number of laps, or while
 * there is no segment to show yet.
 */
function Bar({ settings, session, flag, leader, texts, model }: Props) {
  const t = useTranslate();
  const { enabled, heightPx, showLabel } = settings.progressBar;
  const { lapsTotal, lapsTotalLive, leaderLap, boundaries } = model;
  if (!enabled || isNonRace(session.sessionKind) || !lapsTotal) return null;

  // Overtime stretches the bar: with 200 laps scheduled and 205 live, each lap is 1/205 of the
  // width. A live total that is missing or lower leaves the schedule in force.
  const totalLaps = Math.max(lapsTotal, lapsTotalLive ?? 0);
  // The position of the car refines the counted lap, so that the bar grows within a lap instead of
  // jumping at the line.
  const { lap, share } = leaderLapPosition(leaderLap, leader);
  const stats = session.raceStats;
  // What has no statistics is left out of the object altogether, not passed as undefined.
  const bar = pylonProgressSegments({
    totalLaps,
    leaderLap: lap,
    lapShare: share,
    ...(stats && { countedFromLap: stats.countedFromLap }),
    ...(stats?.lapRuns && { lapRuns: stats.lapRuns }),
    liveKind: isCautionFlag(flag) ? 'caution' : 'green',
    boundaries,
  });
  if (bar.segments.length === 0) return null;
  const boxes = texts.isBroadcast ? pylonStageBoxes(bar) : [];
  // The label starts from the counted lap, not from the position of the car that moves the bar.
  const shownLap = lapForDisplay(leaderLap, {
    afterFlag: isFlagOut(session.racePhase),
    lapsTotal: totalLaps,
    raceDistanceCompleted: session.raceDistanceCompleted,
  });
  return (
    <div
      className="pylon-pbar"
      data-stages={boxes.length || undefined}
      style={{ '--pbar-h': `${heightPx}px` } as CSSProperties}
    >
      <div className="pylon-pbar-track">
        {bar.segments.map(({ kind, pct, liveKind }, index) => (
          <i
            key={index}
            className={`pylon-pbar-seg is-${kind}`}
            data-live={liveKind}
            style={{ width: `${pct}%` }}
          />
        ))}
        {bar.ticks.map((tick) => (
          <i key={tick} className="pylon-pbar-tick" style={{ left: `${tick}%` }} />
        ))}
        {boxes.map((box) => (
          <Stage key={box.n} box={box} winner={stageBoxWinner(box, totalLaps, session.stageResults)} />
        ))}
        <i className="pylon-pbar-flag" />
      </div>
      {showLabel && (
        <div className="pylon-pbar-label">
          {progressLabel(t, { lap: shownLap, total: totalLaps, cautionLaps: stats?.lapsUnderCaution ?? 0 })}
        </div>
      )}
    </div>
  );
}

/**
 * Hands the length of the text to the style sheet. It is at least 1, so an empty text cannot put a
 * zero into a calculation there.
 */
function letters(line: string): CSSProperties {
  return { '--len': Math.max(1, line.length) } as CSSProperties;
}

/**
 * Place and width are percentages of the track of the bar. Without a winner the box carries its
 * name alone.
 */
function Stage({ box, winner }: { box: StageBox; winner: string | undefined }) {
  const t = useTranslate();
  const name = box.final ? t('overlay.pylon.pbar.stageFinal') : t('overlay.pylon.pbar.stage', { n: box.n });
  const won = winner && t('overlay.pylon.pbar.stageWinner', { num: winner });
  return (
    <div
      className="pylon-pbar-stage"
      data-state={box.state}
      data-final={box.final ? '' : undefined}
      style={{ left: `${box.at}%`, width: `${box.width}%` }}
    >
      <span className="pylon-pbar-stage-n" style={letters(name)}>
        {name}
      </span>
      {won && (
        <span className="pylon-pbar-stage-win" style={letters(won)}>
          {won}
        </span>
      )}
    </div>
  );
}

/** "LAP 12 OF 60", with the laps under caution where there were any. */
export function progressLabel(
  t: Translate,
  { lap, total, cautionLaps }: { lap: number; total: number; cautionLaps: number },
): string {
  // Keeps the lap within the race: of 60 laps, 0 reads as 1 and 61 as 60.
  const progress = t('overlay.pylon.pbar.progress', { lap: Math.min(total, Math.max(1, lap)), total });
  if (cautionLaps <= 0) return progress;
  // The finished progress text is itself a value in the caution template, so a translation decides
  // where it stands.
  return t('overlay.pylon.pbar.caution', { progress, caution: Math.round(cautionLaps) });
}
