/*
 * Shows a board that compares the fuel strategies of a race: a chart, a card for each strategy,
 * the key number and a row of facts. The outer component decides whether there is a board at all;
 * Board then reckons one plot a strategy and gives the same plots and shown index to chart and
 * cards. The parts that the operator can switch are asked for by name. Cards and key number share
 * a row, and the room of a card is reckoned in px beforehand, since it decides which words a card
 * can carry.
 */
import './pitStrategy.css';
import { AnimatePresence } from 'motion/react';
import { type CSSProperties, Fragment } from 'react';
import {
  isFuelSheetUsable,
  type PitStrategy,
  type PitStrategySheet,
  shownFuelSheet,
} from '#common/domain/scene/norvane/pitStrategy.ts';
import { keyNumber, type StrategyPlot, strategyPlotOf } from '#common/race/strategyPlot.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { FittedText } from '../../../overlays/kit/FittedText.tsx';
import { NvTopoRings } from '../../../overlays/kit/norvane/NvTopoRings.tsx';
import { NORVANE_BLUE } from '../../../overlays/kit/norvane/teamColour.ts';
import { useCardParts } from '../../../overlays/kit/norvane/useCardParts.ts';
import { NvBoard } from '../NvBoard.tsx';
import { FuelChart } from './FuelChart.tsx';
import { burnText, captionPlaces, nvFacts, nvRgb, pitRange, type StrategyFact } from './strategyModel.ts';
import { useShownStrategy } from './useShownStrategy.ts';

const head = { kicker: 22, title: 54, room: 1150 } as const;
const rings = {
  cx: 900,
  cy: 380,
  n: 24,
  step: 26,
  seed: 5.1,
  sx: 1.4,
  stroke: NORVANE_BLUE,
  w: 1.2,
  opacity: 0.3,
};

/** Compares the ways to fuel a race, over the whole picture. Nothing until the operator has filled in the fuel sheet. */
export function NorvanePitStrategy() {
  const inLook = useOverlayThemeId() === 'norvane';
  const sheet = useSceneValue((config) => config.norvanePitStrategy);
  // The conditions stand inside AnimatePresence, which has to outlive the board to let it animate
  // out. The fixed key keeps a changed sheet from mounting a new board.
  return (
    <AnimatePresence>
      {inLook && sheet && isFuelSheetUsable(sheet) && <Board key="board" sheet={shownFuelSheet(sheet)} />}
    </AnimatePresence>
  );
}

function Board({ sheet }: { sheet: PitStrategySheet }) {
  const { title, laps, strategies, insight } = sheet;
  const has = useCardParts('pitStrategy');
  const shown = useShownStrategy(sheet);
  // In the order of the strategies: the cards, the chart and `shown` all rely on the same index.
  const plots = strategies.map((strategy) => strategyPlotOf(sheet, strategy));
  // Null leaves the insight out, either because it is switched off or because keyNumber has
  // nothing to compare, as with a single strategy that has a standing time.
  const apart = has('insight') ? keyNumber(sheet, plots) : null;
  return (
    <NvBoard
      overlay="norvane-pit-strategy"
      className="nv-ps"
      head={head}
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
                room={cardRoom(strategies.length, apart === null ? null : insight)}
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
  // Null while no pit delta is entered; its cell is then left out.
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

/** Letters in two lines below the key number: longer words stand beside it, and need more of the row. */
const LONG_INSIGHT = 68;
/**
 * In shares of the row, where a card counts as 1. The flex-grow of the box and the estimate in
 * cardRoom both take it from here, so they change together.
 */
const insightShare = (words: string) => (words.length > LONG_INSIGHT ? 2 : 1.25);

/** Within a card, px. */
function cardRoom(count: number, insight: string | null): number {
  // Null means that no insight is shown. One without words still takes 1.25, as the key number
  // stands there alone.
  const shares = count + (insight === null ? 0 : insightShare(insight));
  // Three cards alone get 1728 / 3 - 40 = 536 px each; beside a short insight it is 1728 / 4.25 -
  // 40, about 366, and beside a long one 1728 / 5 - 40, about 305.
  return 1728 / shares - 40;
}

/** A shorter stint has no room for its words. */
const LEAST_NAMED_STINT = 6;
/** Of "260.0s" and "FUELLING TIME", px. */
const TIME_PX = 96;
const CAPTION_PX = 104;
/** Of "L128" and "PIT L128", px. */
const LAP_PX = 34;
const PIT_LAP_PX = 60;

interface CardProps {
  strategy: PitStrategy;
  plot: StrategyPlot | undefined;
  laps: number;
  isShown: boolean;
  /** px */
  room: number;
}

function Card({ strategy: { name, colour, stops }, plot, laps, isShown, room }: CardProps) {
  const time = plot?.time ?? null;
  // A letter of the name is reckoned at 9 px. With 366 px of room and a time, 270 are left: up to
  // 18 letters leave the caption its place (162 < 166), 19 to 30 push it out, and from 31 on the
  // name breaks into two lines.
  const nameRoom = room - (time === null ? 0 : TIME_PX);
  // The unit says the same, where the name needs the place.
  const hasCaption = time !== null && name.length * 9 < nameRoom - CAPTION_PX;
  const isBroken = name.length * 9 > nameRoom;
  // Start, stops and finish: each two neighbours bound a stint.
  const ends = [0, ...stops.map(({ lap }) => lap), laps];
  const width = (length: number) => (length / laps) * room;
  // The first stint doesn't count, as no label stands at the start. One narrow gap shortens all
  // labels of the card: at 366 px for 60 laps a lap has 6.1 px, so stops nine laps apart (54.9)
  // are tight and ten apart (61) aren't.
  const isTight = ends.some((lap, index) => index > 1 && width(lap - (ends[index - 1] ?? 0)) < 60);
  const at = stops.map(({ lap }) => width(lap));
  // Labels may move away from their stops, but the marks may not: each span is shifted by the
  // difference between its place here and the one in `at`.
  const labels = captionPlaces(at, isTight ? LAP_PX : PIT_LAP_PX, [0, room]);
  return (
    <div
      className={`nv-ps-card ${isShown ? 'is-shown' : ''}`}
      style={{ '--c': colour, '--rgb': nvRgb(colour) } as CSSProperties}
      data-slot="card"
    >
      <header>
        <FittedText
          text={name}
          room={hasCaption ? nameRoom - CAPTION_PX : nameRoom}
          lines={isBroken ? 2 : 1}
          size={isBroken ? 17 : 25}
          className="nv-ps-name"
        />
        {time !== null && <b>{time.toFixed(1)}s</b>}
        {hasCaption && <small>FUELLING TIME</small>}
      </header>
      <div className="nv-ps-stints">
        {plot?.stints.map((length, index) => {
          // Less than the planned length only where the tank runs dry: 40 driven of 60 make a
          // piece of 40 and a dry one of 20.
          const driven = plot.driven[index] ?? length;
          // The tiny addition before rounding down keeps a stint that came out as 29.9999999 from
          // being named 29.
          return (
            <Fragment key={index}>
              <i style={{ flexGrow: driven }}>{stintText(Math.floor(driven + 1e-6), width(driven))}</i>
              {driven < length && <i className="is-dry" style={{ flexGrow: length - driven }} />}
            </Fragment>
          );
        })}
        {stops.map(({ lap }, index) => (
          <em key={lap} style={{ left: `${((lap / laps) * 100).toFixed(3)}%` }}>
            <span style={{ translate: (labels[index] ?? 0) - (at[index] ?? 0) }}>
              {isTight ? `L${lap}` : `PIT L${lap}`}
            </span>
          </em>
        ))}
      </div>
    </div>
  );
}

function stintText(laps: number, px: number): string {
  if (laps < LEAST_NAMED_STINT || px < 26) return '';
  // In 366 px for 60 laps, a stint of 20 has 122 px and reads "20 LAPS", while one of 8 has 48.8
  // px and reads "8".
  return px < 62 ? String(laps) : `${laps} LAPS`;
}

function Insight({ apart, words }: { apart: number; words: string }) {
  return (
    <div
      className={`nv-ps-insight ${words.length > LONG_INSIGHT ? 'is-long' : ''}`}
      style={{ flexGrow: insightShare(words) }}
    >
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

/**
 * The labels serve as keys, so no two facts in the row may share one.
 */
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
