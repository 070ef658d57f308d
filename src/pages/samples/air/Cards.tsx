/*
 * Draws driver and battle graphics in boxes of a fixed size, each with its own settings and its
 * own car in the picture. The exported components only list the cases; Place does the work. It
 * reads the surrounding config and live data, lays the changes of one case over them, and passes
 * the result down through the same two contexts. The graphics take no props and find their input
 * there.
 */
import { type ReactNode, use } from 'react';
import { defaultSceneConfig, type SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { demoDriverProfiles } from '../../core/drivers/headshot.ts';
import { demoCars } from '../../core/live/demoField.ts';
import { demoTopicPayload } from '../../core/live/demoPayloads.ts';
import { LiveDataOverrideContext } from '../../core/live/LiveDataOverrideContext.ts';
import { SceneConfigOverrideContext } from '../../core/scene/SceneConfigOverrideContext.ts';
import { BattleCard } from '../../overlays/graphics/battle/BattleCard.tsx';
import { BattleGraphic } from '../../overlays/graphics/battle/BattleGraphic.tsx';
import { CornerBug } from '../../overlays/graphics/driver/CornerBug.tsx';
import { LowerThird } from '../../overlays/graphics/driver/LowerThird.tsx';
import { OnboardBug } from '../../overlays/graphics/driver/OnboardBug.tsx';

/** The driver in the picture, and the fight with the nearest rival. */
export function Cards() {
  return (
    <>
      <Place height={152}>
        <LowerThird />
      </Place>
      <Place height={152} battleCard={{ showGapSec: 3 }}>
        <BattleGraphic />
      </Place>
    </>
  );
}

/**
 * Each entry names only what differs from the surrounding driverCard settings. Its index also
 * picks the car, so a new entry needs one more car in the standings to have a driver in the
 * picture.
 */
const styles: readonly Partial<SceneConfig['driverCard']>[] = [
  { stats: ['num', 'overallpos', 'stops', 'form', 'career'], showPhoto: true, showSocials: true },
  { block: 'sectors', sectorBenchmark: 'field', showCar: true },
  { style: 'road' },
  { style: 'pylon-plate', showPitDelta: true, showMfr: true },
  { style: 'rake' },
];

/** The driver's card in its styles. */
export function DriverCards() {
  // 'rake' gets a box of 330 instead of 152. The index is passed as focused, so the first style
  // shows the first car in the standings, the second style the second, and so on.
  return styles.map((driverCard, index) => (
    <Place
      key={index}
      height={driverCard.style === 'rake' ? 330 : 152}
      focused={index}
      driverCard={driverCard}
    >
      <LowerThird />
    </Place>
  ));
}

/** Both layouts of the large battle card, and the marks in the corner. */
export function Battles() {
  // The same BattleCard is drawn twice: 416 high with the layout of the config, and 192 high with
  // the 'sectors' layout.
  return (
    <>
      <Place height={416} width={1280} battleCard={{ showGapSec: 3 }}>
        <BattleCard />
      </Place>
      <Place height={192} width={1280} battleCard={{ showGapSec: 3, layout: 'sectors', lapStat: 'splitsum' }}>
        <BattleCard />
      </Place>
      <Place height={108}>
        <OnboardBug />
      </Place>
      <Place height={52}>
        <CornerBug />
      </Place>
    </>
  );
}

/**
 * Ties each allowed prop to the config section of the same name, so a misspelt setting fails the
 * type check. A further section must be added here and also merged in Place.
 */
type Sections = { readonly [K in 'driverCard' | 'battleCard']?: Partial<SceneConfig[K]> };
interface PlaceProps extends Sections {
  height: number;
  width?: number;
  /** Place in the field of the car in the picture. */
  focused?: number;
  children: ReactNode;
}

/**
 * Built once when the module loads, for the customer ids of the demo cars, and shared by every
 * Place.
 */
const driverProfiles = demoDriverProfiles(demoCars.map(({ custId }) => custId));

/** Holds a graphic that looks for its place on the whole picture. */
function Place({ height, width = 900, focused = 1, driverCard, battleCard, children }: PlaceProps) {
  // Falls back to the defaults, so that a Place also works where no config is provided.
  const config = use(SceneConfigOverrideContext) ?? defaultSceneConfig;
  const data = use(LiveDataOverrideContext);
  // The merge goes one level into each section: settings that a case leaves out keep their
  // surrounding value, but a nested object or a list such as stats is replaced as a whole.
  const shown = {
    ...config,
    driverCard: { ...config.driverCard, ...driverCard },
    battleCard: { ...config.battleCard, ...battleCard },
  };
  // Without override data the value stays as it is, and no demo data are added. Otherwise the
  // session is always the demo one, so that the driver profiles are there. focused is a place in
  // the standings and is translated to that car's carIdx; with focused 4 and only three cars it
  // becomes null. Missing director data stay missing.
  const live = data && {
    ...data,
    session: { ...demoTopicPayload.session, driverProfiles },
    director: data.director && {
      ...data.director,
      focusedCarIdx: data.standings?.cars[focused]?.carIdx ?? null,
    },
  };
  return (
    <SceneConfigOverrideContext value={shown}>
      <LiveDataOverrideContext value={live}>
        <div className="kit-place" style={{ width, height }}>
          {children}
        </div>
      </LiveDataOverrideContext>
    </SceneConfigOverrideContext>
  );
}
