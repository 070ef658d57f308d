import { battleCard } from './battleCard.ts';
import { careerCard } from './careerCard.ts';
import { carRender } from './carRender.ts';
import { draftPacks } from './draftPacks.ts';
import { driverCard } from './driverCard.ts';
import { fastestLaps } from './fastestLaps.ts';
import { grid } from './grid.ts';
import { gridIntro } from './gridIntro.ts';
import { gridWalk } from './gridWalk.ts';
import { horizontalLeaderboard } from './horizontalLeaderboard.ts';
import { layout } from './layout.ts';
import { leaderboard } from './leaderboard.ts';
import { movers } from './movers.ts';
import { onboardBug } from './onboardBug.ts';
import { onesToWatch } from './onesToWatch.ts';
import { ovalPylon } from './ovalPylon/section.ts';
import { podium } from './podium.ts';
import { positionChart } from './positionChart.ts';
import { morvat, qorPromo } from './promoTakeover.ts';
import { relative } from './relative.ts';
import { results } from './results.ts';
import { scalars } from './scalars.ts';
import { showcaller } from './showcaller.ts';
import { stayedOut } from './stayedOut.ts';
import { strategy } from './strategy.ts';
import { switches } from './switches.ts';

/** Every key of the scene configuration, in alphabetical order. `optional(…)` = absent until set. */
export const sceneSections = {
  ...scalars,
  ...switches,
  battleCard,
  carRender,
  careerCard,
  draftPacks,
  driverCard,
  fastestLaps,
  grid,
  gridIntro,
  gridWalk,
  horizontalLeaderboard,
  layout,
  leaderboard,
  morvat,
  movers,
  onboardBug,
  onesToWatch,
  ovalPylon,
  podium,
  positionChart,
  qorPromo,
  relative,
  results,
  showcaller,
  stayedOut,
  strategy,
};
