/*
 * Draws one side of a two-car fight: who the car is, a headline figure, a cell for each sector and
 * a lap time. useStatContext gathers from the scene and the live topics what battleCardStat needs
 * besides the car. A figure with nothing to show comes back as an empty string, and the markup
 * then leaves out its element together with its label. The figures are read from the car as
 * useOwnLaps returns it, while name, class colour, gap and interval are taken from the car as
 * passed in.
 */
import equal from 'fast-deep-equal';
import type { CSSProperties } from 'react';
import type { BattleHeadlineStat } from '#common/domain/columns/surfaces.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { gapDecimals, lapTimeDecimals } from '#common/domain/scene/features.ts';
import { isNonRace } from '#common/race/raceStates.ts';
import { inGapDecimals } from '#common/race/relativeGap.ts';
import { intervalInList, rowGaps } from '#common/race/rowGaps.ts';
import { useOverlayName } from '../../../core/drivers/useOverlayName.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { battlePairKey } from '../../../logic/race/focusedBattle.ts';
import { placesGained } from '../../../logic/race/places.ts';
import { firstWord } from '../../../logic/race/statusGapText.ts';
import { useOwnLaps } from '../../../logic/race/useOwnLaps.ts';
import { AlikeDriverName } from '../../kit/AlikeDriverName.tsx';
import { useClassStyle } from '../../kit/classStyle.ts';
import { LastLap } from '../../kit/LastLap.tsx';
import { NumberPlate } from '../../kit/NumberPlate.tsx';
import { type BattlePaneProps, BattlePlace } from './BattleLiveryPane.tsx';
import {
  type BattleStatContext,
  battleCardStat,
  battleLapStatLabels,
  battleSector,
  battleSectorCount,
} from './battleCardStat.ts';
import { useBattleInClass } from './useBattlePlace.ts';

/** Figures that don't say themselves what they are. */
const headlineLabels: Partial<Record<BattleHeadlineStat, string>> = {
  gap: 'overlay.leaderboard.gap',
  interval: 'overlay.leaderboard.interval',
  splitsum: battleLapStatLabels.splitsum,
  last: battleLapStatLabels.last,
  avg: battleLapStatLabels.avg,
  best: battleLapStatLabels.best,
};

/** Room for a name, and its type size. */
const NAME_PX = 296;
const NAME_SIZE = 32;

/** One of the two cars with its sectors; those of the car behind are measured against its rival's. */
export function BattleSectorPane({ car, rival, side }: BattlePaneProps) {
  const t = useTranslate();
  const nameOf = useOverlayName('battle-card');
  const classStyle = useClassStyle();
  const { headlineStat, lapStat } = useSceneValue(({ battleCard }) => battleCard);
  const context = useStatContext(car);
  // Kept as a function because the rival's sectors go through it too, so that both sides of the
  // subtraction below have the same basis.
  const withOwnLaps = useOwnLaps();
  const driven = withOwnLaps(car);
  const headline = battleCardStat(headlineStat, driven, context);
  // Undefined for speed, topspeed, gained and none, whose texts carry a unit, an arrow or a dash,
  // or are empty; the small label is then left out.
  const labelled = headlineLabels[headlineStat];
  const lap = battleCardStat(lapStat, driven, context);
  // Both panes count over the same two cars and so get equally many cells: with 2 times on one car
  // and 3 on the other, each has three. The left pane passes null as the rival and shows its own
  // times without a tone; on the right, 29.9 against 30 becomes −0.100 and fast.
  const sectors = Array.from({ length: battleSectorCount([car, rival]) }, (_, sector) =>
    battleSector(
      driven.sectorTimes[sector],
      side === 'right' ? withOwnLaps(rival).sectorTimes[sector] : null,
      context.timeDecimals,
    ),
  );
  return (
    <section
      className="air-solid battle-pane"
      data-side={side}
      style={classStyle(car.classColor)}
      data-slot="pane"
    >
      <div className="battle-who">
        <BattlePlace car={car} />
        <NumberPlate carNumber={car.carNumber} />
        <div>
          <AlikeDriverName
            of={battlePairKey({ leader: car, chaser: rival }, true)}
            car={car}
            chosen={nameOf(car)}
            room={NAME_PX}
            size={NAME_SIZE}
          />
          {headline && (
            <b className="air-num" data-slot="statValue">
              {labelled && <small>{t(labelled)}</small>}
              {headlineStat === 'last' ? <LastLap car={driven}>{headline}</LastLap> : headline}
            </b>
          )}
        </div>
      </div>
      <div className="air-head air-cells battle-sectors" style={{ '--n': sectors.length } as CSSProperties}>
        {sectors.map(({ text, tone }, index) => (
          <div key={`S${index + 1}`} data-tone={tone} data-slot="sectorCell">
            <span className="air-say">S{index + 1}</span>
            <b className="air-num">{text}</b>
          </div>
        ))}
        {lap && (
          <div data-slot="lapTime">
            <span className="air-say">{t(battleLapStatLabels[lapStat])}</span>
            <b className="air-num">{lapStat === 'last' ? <LastLap car={driven}>{lap}</LastLap> : lap}</b>
          </div>
        )}
      </div>
    </section>
  );
}

function useStatContext(car: StandingsCar): BattleStatContext {
  const t = useTranslate();
  const settings = useSceneValue(
    (config) => ({
      imperial: config.units === 'imperial',
      timeDecimals: lapTimeDecimals(config),
      gapDecimals: gapDecimals(config),
      countsPlaces: config.battleCard.headlineStat === 'gained',
    }),
    equal,
  );
  const race = useTopic('session', ({ sessionKind, racePhase }) => ({ sessionKind, racePhase }), equal);
  const inClass = useBattleInClass();
  // Counting places goes over all cars, so it is enabled only while the headline is 'gained'.
  // Undefined means that there is no count, whereas 0 is a result.
  const net = useTopic(
    'standings',
    ({ cars }) => race && placesGained(cars, race.sessionKind, race.racePhase, inClass).get(car.carIdx),
    Object.is,
    settings.countsPlaces,
  );
  const intervalSec = useTopic('standings', ({ cars }) => intervalInList(car, cars, 'classes')) ?? null;
  const isOfLaps = isNonRace(race?.sessionKind ?? 'unknown');
  const gap = useTopic(
    'standings',
    ({ cars }) => {
      // Only the two fields in use are passed on, so that `equal` doesn't see a change when
      // something else in the row gaps moves.
      const { leads, gapSec } = rowGaps(car, cars, inClass ? 'class' : 'field', isOfLaps);
      return { leads, gapSec };
    },
    equal,
  );
  // gapDecimals has to follow the spread, or the plain setting would replace the one adapted to
  // the session. The map gets an entry for a net of 0, which reads '—', but none for undefined,
  // which reads as empty.
  return {
    ...settings,
    gapDecimals: inGapDecimals(isOfLaps, settings.gapDecimals),
    gap: gap ?? { leads: false, gapSec: null },
    intervalSec,
    metricUnit: t('units.kph'),
    leaderText: firstWord(t, car, race?.sessionKind === 'qualifying'),
    gained: new Map(net === undefined ? [] : [[car.carIdx, net]]),
  };
}
