import './pitStrategy.css';
import { AnimatePresence } from 'motion/react';
import type { CSSProperties } from 'react';
import {
  isFuelSheetUsable,
  type PitStrategy,
  type PitStrategySheet,
} from '#common/domain/scene/norvane/pitStrategy.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { FittedText } from '../../../overlays/kit/FittedText.tsx';
import { NvTopoRings } from '../../../overlays/kit/norvane/NvTopoRings.tsx';
import { NORVANE_BLUE } from '../../../overlays/kit/norvane/teamColour.ts';
import { useCardParts } from '../../../overlays/kit/norvane/useCardParts.ts';
import { NvBoard } from '../NvBoard.tsx';
import { FuelChart } from './FuelChart.tsx';
import {
  burnText,
  keyNumber,
  meanBurn,
  nvFacts,
  nvRgb,
  nvStrategyPlot,
  pitRange,
  type StrategyFact,
  type StrategyPlot,
} from './strategyModel.ts';
import { useShownStrategy } from './useShownStrategy.ts';

const rings = {
  ...{ cx: 900, cy: 380, n: 24, step: 26, seed: 5.1, sx: 1.4 },
  ...{ stroke: NORVANE_BLUE, w: 1.2, opacity: 0.3 },
};

/** Compares the ways to fuel a race, over the whole picture. Nothing until the operator has filled in the fuel sheet. */
export function NorvanePitStrategy() {
  const inLook = useOverlayThemeId() === 'norvane';
  const sheet = useSceneValue((config) => config.norvanePitStrategy);
  return (
    <AnimatePresence>
      {inLook && sheet && isFuelSheetUsable(sheet) && <Board key="board" sheet={sheet} />}
    </AnimatePresence>
  );
}

function Board({ sheet }: { sheet: PitStrategySheet }) {
  const { title, laps, tankL, startFuelL, strategies, insight } = sheet;
  const has = useCardParts('pitStrategy');
  const shown = useShownStrategy(sheet);
  const burn = meanBurn(sheet);
  const plots = strategies.map((strategy) => nvStrategyPlot(strategy, laps, tankL, startFuelL, burn));
  const apart = has('insight') ? keyNumber(plots) : null;
  return (
    <NvBoard
      overlay="norvane-pit-strategy"
      className="nv-ps"
      rings={rings}
      kicker={[title.trim(), `${laps} laps`].filter(Boolean).join(' · ')}
      title="Pit"
      titleEm="strategy"
      corner={has('meta') && <Meta sheet={sheet} />}
    >
      <i className="nv-ps-rule" />
      {has('chart') && <FuelChart sheet={sheet} plots={plots} shown={shown} />}
      {(has('cards') || apart !== null) && (
        <div className="nv-ps-cards">
          {has('cards') &&
            strategies.map((strategy, index) => (
              <Card
                key={index}
                strategy={strategy}
                plot={plots[index]}
                laps={laps}
                isShown={index === shown}
                room={cardRoom(strategies.length, apart !== null)}
              />
            ))}
          {apart !== null && <Insight apart={apart} words={insight.trim()} />}
        </div>
      )}
      {has('facts') && <Facts facts={nvFacts(sheet)} />}
    </NvBoard>
  );
}

function Meta({ sheet }: { sheet: PitStrategySheet }) {
  const transit = pitRange(sheet);
  return (
    <div className="nv-ps-meta">
      <span>
        <small>TANK</small>
        <b>{sheet.tankL.toFixed(1)} L</b>
      </span>
      <span>
        <small>BURN</small>
        <b>{burnText(sheet)} L/lap</b>
      </span>
      {transit && (
        <span>
          <small>PIT DELTA</small>
          <b>{transit} s</b>
        </span>
      )}
    </div>
  );
}

/** For the name of a strategy beside its time, px. */
function cardRoom(count: number, hasInsight: boolean): number {
  const width = 1728 / (count + (hasInsight ? 1.25 : 0));
  return Math.min(600, width - 220);
}

/** A shorter stint has no room for its words. */
const LEAST_NAMED_STINT = 6;

interface CardProps {
  strategy: PitStrategy;
  plot: StrategyPlot | undefined;
  laps: number;
  isShown: boolean;
  room: number;
}

function Card({ strategy: { name, colour, stops }, plot, laps, isShown, room }: CardProps) {
  return (
    <div
      className={`nv-ps-card ${isShown ? 'is-shown' : ''}`}
      style={{ '--c': colour, '--rgb': nvRgb(colour) } as CSSProperties}
      data-slot="card"
    >
      <header>
        <FittedText text={name} room={room} size={25} className="nv-ps-name" />
        {plot && plot.time !== null && (
          <>
            <b>{plot.time.toFixed(1)}s</b>
            <small>FUELLING TIME</small>
          </>
        )}
      </header>
      <div className="nv-ps-stints">
        {plot?.stints.map((length, index) => (
          <i key={index} style={{ flexGrow: length }}>
            {length >= LEAST_NAMED_STINT && `${length} LAPS`}
          </i>
        ))}
        {stops.map(({ lap }) => (
          <em key={lap} style={{ left: `${((lap / laps) * 100).toFixed(3)}%` }}>
            <span>PIT L{lap}</span>
          </em>
        ))}
      </div>
    </div>
  );
}

function Insight({ apart, words }: { apart: number; words: string }) {
  return (
    <div className="nv-ps-insight">
      <svg viewBox="0 0 360 220" aria-hidden="true">
        <NvTopoRings cx={240} cy={110} n={10} step={13} seed={1.9} sx={1.45} w={1.4} opacity={0.9} />
      </svg>
      <small>THE KEY NUMBER</small>
      <b>
        <em>{apart.toFixed(1)} s</em> apart
      </b>
      {words && <p>{words}</p>}
    </div>
  );
}

function Facts({ facts }: { facts: readonly StrategyFact[] }) {
  return (
    <div className="nv-ps-facts">
      {facts.map(({ label, value, unit, note, colour }, index) => (
        <span key={label} style={{ '--c': colour, '--i': index } as CSSProperties} data-slot="statCell">
          <small data-slot="statLabel">{label}</small>
          <b data-slot="statValue">
            {value}
            <i>{unit}</i>
          </b>
          {note}
        </span>
      ))}
    </div>
  );
}
