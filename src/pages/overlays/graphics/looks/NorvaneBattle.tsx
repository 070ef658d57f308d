/*
 * Draws two cars fighting for a place as one card: a side for each, and between them the gap, the
 * pace at which it shrinks and, below, a chart of it. The pair, the gap history and the two
 * colours come in as props; NorvaneBattle asks once which parts are switched on and hands that
 * answer to both sides. Rate and chart read the same history, through closingRate and
 * gapChartPoints, so they tell of the same laps. Parts that are off or have nothing to show leave
 * no element behind.
 */
import './norvaneBattle.css';
import { type CSSProperties, useState } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { useCoverReport } from '../../../core/frame/covers.tsx';
import type { GapPoint } from '../../../logic/race/gapHistory.ts';
import { positionText } from '../../../logic/race/positionText.ts';
import { FittedText } from '../../kit/FittedText.tsx';
import { NvTriangle } from '../../kit/norvane/NvIcons.tsx';
import { NvTopoRings } from '../../kit/norvane/NvTopoRings.tsx';
import { splitNvName } from '../../kit/norvane/nvText.ts';
import { type HasPart, useCardParts } from '../../kit/norvane/useCardParts.ts';
import { useNvClassWord } from '../../kit/norvane/useNvClassWord.ts';
import type { BattleLookProps } from '../battle/battleLooks.ts';
import { useBattlePlace } from '../battle/useBattlePlace.ts';
import { CHART_LAPS, closingRate, gapChartPoints } from './gapCharts.ts';

type Has = HasPart<'battle'>;

/** Two sides in the colours of their teams, and the gap at the line over the last laps. Its words are fixed. */
export function NorvaneBattle({ pair: { leader, chaser, gap }, gaps, teamColours }: BattleLookProps) {
  // Held in state and not in a ref: once the element is attached the component renders again, and
  // useCoverReport gets the element instead of null.
  const [host, setHost] = useState<HTMLElement | null>(null);
  useCoverReport('norvane-battle', host, true);
  const has = useCardParts('battle');
  const placeOf = useBattlePlace();
  // The inner call is a hook and has to run on every render; only the function it returns takes
  // the class name. An empty result drops out of the title together with its dot.
  const ofClass = useNvClassWord()(leader.className);
  // Text, rounded before it is tested below. With 1.2 s two laps ago and 0.9 s now, closingRate
  // gives 0.15 and the card says 0.15. A rate of 0.004 becomes "0.00" and is hidden, as are a
  // growing gap and the '' of a part that is off, since Number('') is 0.
  const rate = has('closing') ? (closingRate(gaps) ?? 0).toFixed(2) : '';
  return (
    <div ref={setHost} className="nv-battle-home">
      <div className="air-card nv-battle" data-slot="card">
        <div className="air-solid nv-battle-top">
          <Side car={leader} side="l" colour={teamColours[0]} has={has} />
          <div className="nv-battle-middle">
            <svg viewBox="0 0 340 200" preserveAspectRatio="xMidYMid slice" aria-hidden="true">
              <NvTopoRings
                cx={170}
                cy={100}
                n={10}
                step={12}
                seed={3.3}
                sx={1.5}
                stroke="#fff"
                w={1.3}
                opacity={0.9}
              />
            </svg>
            {has('title') && (
              <FittedText
                text={[`BATTLE FOR P${positionText(placeOf(leader))}`, ofClass].filter(Boolean).join(' · ')}
                room={TITLE_PX}
                size={17}
                className=""
                slot="headerTitle"
              />
            )}
            <b data-slot="gap">
              {Math.max(0, gap).toFixed(3)}
              <small>s</small>
            </b>
            {Number(rate) > 0 && (
              <span>
                <NvTriangle up={false} /> CLOSING {rate} / LAP
              </span>
            )}
          </div>
          <Side car={chaser} side="r" colour={teamColours[1]} has={has} />
        </div>
        {has('history') && gaps.length > 1 && (
          <div className="air-head nv-battle-history">
            <span>
              <b>GAP AT THE LINE</b>
              LAST {Math.min(CHART_LAPS, gaps.length)} LAPS
            </span>
            <GapChart gaps={gaps} />
          </div>
        )}
      </div>
    </div>
  );
}

interface SideProps {
  car: StandingsCar;
  side: 'l' | 'r';
  colour: string;
  /**
   * Handed down from NorvaneBattle, so both sides follow the same choice of parts.
   */
  has: Has;
}

/** Between the sides, px. */
const TITLE_PX = 180;
/** Beside the place and the number, px. */
const NAME_PX = 190;

/**
 * One half of the card. The side only ends up in data-side, and the colour in the custom property
 * --tc; the cast is there because CSSProperties has no custom properties.
 */
function Side({ car, side, colour, has }: SideProps) {
  const place = useBattlePlace()(car);
  const { first, last } = splitNvName(car.driverName);
  // False, undefined and '' all end the same way: no team line is drawn.
  const team = has('teams') && car.team?.trim();
  return (
    <div
      className="nv-battle-side"
      data-side={side}
      style={{ '--tc': colour } as CSSProperties}
      data-slot="row"
    >
      {has('positions') && <b className="nv-battle-place">{positionText(place)}</b>}
      {has('numbers') && (
        <b className="nv-battle-number" data-slot="carNumber">
          {car.carNumber}
        </b>
      )}
      <div>
        {first && <span>{first}</span>}
        <FittedText text={last} room={NAME_PX} size={28} className="nv-battle-last" slot="driverName" />
        {team && <FittedText text={team} room={NAME_PX} size={16} slot="teamName" />}
      </div>
    </div>
  );
}

/**
 * Mounted only with two gaps or more, so the line has at least two ends. The points are held at
 * 2.5 s by gapChartPoints, yet the text above each one is the untouched gapSec: a gap of 4 s is
 * drawn at y 15 and still reads 4.000.
 */
function GapChart({ gaps }: { gaps: readonly GapPoint[] }) {
  const points = gapChartPoints(gaps);
  // Both are the very objects in points, which the === tests for the newest point below rely on; a
  // copy would lose the larger dot and the data-newest mark.
  const [first, newest] = [points[0], points.at(-1)];
  // Without the leading M, because both paths put their own in front. Gaps of 1.5 s and 0.9 s give
  // "664 35.0L820 47.0"; the filled path then goes down to y 70 at both ends and closes.
  const line = points.map(({ x, y }) => `${x} ${y.toFixed(1)}`).join('L');
  return (
    <svg className="nv-gap-chart" viewBox="0 -24 860 124" aria-hidden="true">
      <linearGradient id="nv-gap-fade" x2="0" y2="1">
        <stop stopColor="#e2332f" stopOpacity="0.35" />
        <stop offset="1" stopColor="#e2332f" stopOpacity="0" />
      </linearGradient>
      {first && newest && (
        <>
          <path fill="url(#nv-gap-fade)" d={`M${line}L${newest.x} 70L${first.x} 70Z`} />
          <path className="nv-gap-line" d={`M${line}`} />
        </>
      )}
      {points.map((point) => (
        <g key={point.lap} data-newest={point === newest ? '' : undefined}>
          <circle cx={point.x} cy={point.y} r={point === newest ? 7 : 4.5} />
          <text x={point.x} y={point.y - 12}>
            {point.gapSec.toFixed(3)}
          </text>
          <text className="nv-gap-lap" x={point.x} y={88}>
            LAP {point.lap}
          </text>
        </g>
      ))}
    </svg>
  );
}
