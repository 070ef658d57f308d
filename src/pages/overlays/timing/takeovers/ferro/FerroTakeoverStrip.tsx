/*
 * Covers the tower with a sweep of bars and shows the facts of a safety car or of the finish on
 * them. The flag opens the gate, the play hook then decides whether and what to play, and the
 * measured height of the room sets the number of bars and the scale. The two contents read the
 * live topics, pass them through pure models and leave out whatever isn't known. Their pieces come
 * in one after the other by a delay that each hands to the style sheet, so no script timer runs in
 * here.
 */
import '@fontsource-variable/archivo/wdth.css';
import { coversBoard } from '../coversBoard.ts';
import './ferroStrip.css';
import type { CSSProperties, ReactNode } from 'react';
import type { SimFlag } from '#common/domain/enums.ts';
import { overlayRegistry } from '#common/domain/overlays/registry.ts';
import { gapDecimals, lapTimeDecimals } from '#common/domain/scene/features.ts';
import { useOverlayName } from '../../../../core/drivers/useOverlayName.ts';
import { useReportShowing } from '../../../../core/frame/useReportShowing.ts';
import { useTopic, useTopicPayload } from '../../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../../core/scene/useSceneValue.ts';
import { pageAssetUrl } from '../../../../core/server/serverAddress.ts';
import { addTexts } from '../../../../core/texts/translate.ts';
import { useTranslate } from '../../../../core/texts/useTranslate.ts';
import { DriverName } from '../../../kit/DriverName.tsx';
import { ferroChequeredModel, ferroSafetyCarModel } from './ferroStripModels.ts';
import texts from './texts.en.json' with { type: 'json' };
import { useStripFitScale } from './useStripFitScale.ts';
import { type StripPlay, useStripPlay } from './useStripPlay.ts';

addTexts(texts);

/** It covers no more than the tower, so all others stay. */
const keepUp = overlayRegistry.map(({ key }) => key);
const BAR_PX = 40;
/** The rows of chequer, above the words. */
const VEILED_PX = 3 * BAR_PX;
/**
 * Added to the natural height of the safety car's content when the session tells of a pit lane.
 * Without it the scale would be reckoned for one row fewer, and the content could outgrow a low
 * tower.
 */
const PIT_ROW_PX = 46;
/** From the first bar to the last, ms, however many there are. */
const SWEEP_MS = 256;

/** Bars sweep over the tower and leave the facts of the moment there. */
export function FerroTakeoverStrip() {
  const flag = useTopic('liveData', (live) => live.flag);
  // Once the flag is known, so that one of before is no news.
  return flag && <Strip flag={flag} />;
}

/**
 * The report is made with or without a play, because a hook can't be called conditionally. The
 * play's id is the key, so a second play of the same kind mounts new elements and its animations
 * start from the beginning instead of standing at their end.
 */
function Strip({ flag }: { flag: SimFlag }) {
  const play = useStripPlay(flag);
  useReportShowing('leaderboard', play !== null, keepUp);
  return play && <Play key={play.id} play={play} />;
}

function Play({ play }: { play: StripPlay }) {
  const isSafetyCar = play.kind === 'sc';
  const hasPitRow = useTopic('session', ({ pitLane }) => pitLane !== undefined) ?? false;
  const { ref, scale, height, isShort } = useStripFitScale(play, isSafetyCar && hasPitRow ? PIT_ROW_PX : 0);
  // Rounded up, so that the last bar reaches the lower edge. A room of 500 px takes 13 bars for a
  // safety car; at the finish the veil adds 120 px, and 620 px take 16. The whole sweep stays at
  // 256 ms, so the step between those 16 bars is 16 ms. Before the first measurement the height is
  // 0, and the minimum of one keeps the division for the step finite.
  const bars = Math.max(1, Math.ceil((height + (isSafetyCar ? 0 : VEILED_PX)) / BAR_PX));
  return (
    <div
      className="ferro-strip"
      style={
        {
          '--lag': isSafetyCar ? '60ms' : '150ms',
          '--fit': scale,
          '--step': `${SWEEP_MS / bars}ms`,
        } as CSSProperties
      }
      data-kind={play.kind}
      data-phase={play.phase}
      data-short={isShort ? '' : undefined}
      ref={coversBoard.rows}
      aria-hidden="true"
    >
      {Array.from({ length: bars }, (_, bar) => (
        <span
          key={bar}
          className="fs-bar"
          style={{ '--i': bar } as CSSProperties}
          data-last={bar === bars - 1 || undefined}
        >
          <i />
          <i data-veil={!isSafetyCar && bar < 3 ? bar : undefined} />
        </span>
      ))}
      {!isSafetyCar && <Enter fx="fade" at={0.9} className="fs-sheen" />}
      <div ref={ref} className="fs-room">
        <div className="fs-content">{isSafetyCar ? <SafetyCar /> : <Chequered />}</div>
      </div>
    </div>
  );
}

interface EnterProps {
  /**
   * Goes into `data-fx` as it stands, so a new name needs its rule in the style sheet as well.
   */
  fx: 'fade' | 'drift' | 'wipe' | 'rise' | 'draw';
  /** Seconds from the start. */
  at: number;
  className?: string;
  children?: ReactNode;
}

/**
 * The outer element has the class and the effect, the inner one the content and its delay: `at`
 * 0.9 becomes `--at: 0.9s`. Without children it is a bare shape, as for the rule and the sheen.
 */
function Enter({ fx, at, className, children }: EnterProps) {
  return (
    <div className={['fs-enter', className].filter(Boolean).join(' ')} data-fx={fx}>
      <div style={{ '--at': `${at}s` } as CSSProperties}>{children}</div>
    </div>
  );
}

/**
 * Draws nothing until the session is there. Missing standings count as no cars, so the words can
 * come in before the leader and the field are known.
 */
function SafetyCar() {
  const t = useTranslate();
  const nameOf = useOverlayName('leaderboard');
  const session = useTopicPayload('session');
  const cars = useTopic('standings', (standings) => standings.cars) ?? [];
  if (!session) return null;
  const { pitLane, lap, total, leader, field } = ferroSafetyCarModel(session, cars, nameOf);
  // Stays `false` while the lap is unknown and is then filtered out of the line below. A lap
  // beyond the distance is held at the last one, so lap 12 of 10 reads as 10 of 10.
  const lapText =
    lap !== null &&
    (total === null
      ? t('overlay.ferro.tk.lap', { n: lap })
      : t('overlay.ferro.tk.lapOf', { n: Math.min(lap, total), total }));
  // A fact that is missing leaves null or `false` and falls out before the rows are numbered, so
  // the delays have no gap: 1.14 s, 1.22 s and 1.3 s for three rows, and the field moves up to
  // 1.22 s when there is no leader. The label is also the key, so the three labels must differ in
  // each language.
  const rows = [
    pitLane && {
      label: t('overlay.ferro.tk.pitLane'),
      value: (
        <span className="fs-pit" data-state={pitLane}>
          {t(`overlay.ferro.tk.${pitLane}`)}
        </span>
      ),
    },
    leader && {
      label: t('overlay.ferro.tk.leader'),
      value: (
        <>
          <b className="fs-num">{leader.num}</b>
          <DriverName name={leader.name} room={200} size={21} />
        </>
      ),
    },
    field > 0 && {
      label: t('overlay.ferro.tk.field'),
      value: field === 1 ? t('overlay.ferro.tk.cars.one') : t('overlay.ferro.tk.cars.other', { n: field }),
    },
  ].filter((row) => row !== null && row !== false);
  return (
    <>
      <Enter fx="drift" at={0.9} className="fs-ghost">
        {t('overlay.ferro.tk.sc.badge')}
      </Enter>
      <div className="fs-top">
        <Enter fx="wipe" at={0.66} className="fs-badge">
          {t('overlay.ferro.tk.sc.badge')}
        </Enter>
        <Enter fx="fade" at={0.86} className="fs-beacons">
          <i />
          <i />
        </Enter>
      </div>
      <Enter fx="rise" at={0.72} className="fs-line">
        {t('overlay.ferro.tk.sc.l1')}
      </Enter>
      <Enter fx="rise" at={0.8} className="fs-line">
        {t('overlay.ferro.tk.sc.l2')}
      </Enter>
      <Enter fx="fade" at={0.98} className="fs-sub">
        {[t('overlay.ferro.tk.sc.deployed'), lapText].filter(Boolean).join(' · ')}
      </Enter>
      <Enter fx="draw" at={1.02} className="fs-rule" />
      {rows.map(({ label, value }, index) => (
        <Enter key={label} fx="fade" at={1.14 + 0.08 * index} className="fs-row">
          <span>{label}</span>
          <span className="fs-value">{value}</span>
        </Enter>
      ))}
      <Footer at={1.1} />
    </>
  );
}

/**
 * All hooks stand before the early return, since their order has to be the same on each render.
 * The winner's block also appears before the race is won, but is then headed as the leader's.
 */
function Chequered() {
  const t = useTranslate();
  const nameOf = useOverlayName('leaderboard');
  const session = useTopicPayload('session');
  const cars = useTopic('standings', (standings) => standings.cars) ?? [];
  const rounds = useSceneValue((config) => config.leagueSchedule.rounds);
  const gap = useSceneValue(gapDecimals);
  const lapTime = useSceneValue(lapTimeDecimals);
  if (!session) return null;
  const model = ferroChequeredModel(session, cars, rounds, nameOf, { gap, lapTime });
  const { round, track, laps, winner, margin, raceTime } = model;
  // Unknown parts fall out before joining, so no separator is left over: without a round the line
  // starts with the track.
  const sub = [
    round !== null && t('overlay.ferro.tk.round', { n: round }),
    track,
    laps !== null && t('overlay.ferro.tk.laps', { n: laps }),
  ].filter(Boolean);
  // Either part may be empty. A team shown in place of its driver has no first name, and the line
  // is then the team alone.
  const about = [winner?.first, winner?.team].filter(Boolean).join(' · ');
  return (
    <>
      <Enter fx="drift" at={1} className="fs-ghost">
        P1
      </Enter>
      <Enter fx="rise" at={0.8} className="fs-line">
        {t('overlay.ferro.tk.chq.l1')}
      </Enter>
      <Enter fx="rise" at={0.88} className="fs-line">
        {t('overlay.ferro.tk.chq.l2')}
      </Enter>
      {sub.length > 0 && (
        <Enter fx="fade" at={1.04} className="fs-sub">
          {sub.join(' · ')}
        </Enter>
      )}
      <Enter fx="draw" at={1.08} className="fs-rule" />
      {winner && (
        <>
          <Enter fx="fade" at={1.2} className="fs-note">
            {t(model.isWon ? 'overlay.ferro.tk.winner' : 'overlay.ferro.tk.leader')}
          </Enter>
          <Enter fx="rise" at={1.26} className="fs-winner">
            <b className="fs-num">{winner.num}</b>
            <DriverName name={winner.last} room={280} size={31} />
          </Enter>
          {about && (
            <Enter fx="fade" at={1.42} className="fs-note">
              {about}
            </Enter>
          )}
        </>
      )}
      {(raceTime || margin) && (
        <div className="fs-stats">
          {margin && (
            <Enter fx="fade" at={1.52}>
              {t('overlay.ferro.tk.margin')}
              <b>{margin}</b>
            </Enter>
          )}
          {/* Known a few seconds later: in front it would push the margin away. */}
          {raceTime && (
            <Enter fx="fade" at={margin ? 1.6 : 1.52}>
              {t('overlay.ferro.tk.raceTime')}
              <b>{raceTime}</b>
            </Enter>
          )}
        </div>
      )}
      <Footer at={1.4} />
    </>
  );
}

/**
 * Each content passes its own moment, 1.1 s for the safety car and 1.4 s for the finish, so that
 * the footer fits in with the rows around it.
 */
function Footer({ at }: { at: number }) {
  const t = useTranslate();
  return (
    <Enter fx="fade" at={at} className="fs-foot">
      {t('overlay.leaderboard.ferro.poweredBy')}
      <span className="fs-mark">
        <img src={pageAssetUrl('brand/qor.svg')} alt="QOR Broadcast" draggable={false} />
      </span>
    </Enter>
  );
}
