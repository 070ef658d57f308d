import { autoDirector } from './autoDirector.ts';
import { autoRaceControl } from './autoRaceControl.ts';
import { battleCard } from './battleCard.ts';
import { driverCamCard, driverCamCard2 } from './cameras/camCard.ts';
import { driverCamWall } from './cameras/camWall.ts';
import { boothCams, broadcastTeam } from './cameras/crew.ts';
import { driverCams } from './cameras/driverCams.ts';
import { careerCard } from './careerCard.ts';
import { carRender } from './carRender.ts';
import { carRenderOverrides } from './carRenderOverrides.ts';
import { championshipOverlay } from './championshipOverlay.ts';
import { customGraphicLive } from './customGraphicLive.ts';
import { draftPacks } from './draftPacks.ts';
import { driverCard } from './driverCard.ts';
import { fastestLaps } from './fastestLaps.ts';
import { flagBoard } from './flagBoard.ts';
import { freePass } from './freePass.ts';
import { grid } from './grid.ts';
import { gridIntro } from './gridIntro.ts';
import { gridWalk } from './gridWalk.ts';
import { horizontalLeaderboard } from './horizontalLeaderboard.ts';
import { incidentDetection } from './incidentDetection.ts';
import { layout } from './layout.ts';
import { leaderboard } from './leaderboard.ts';
import { leagueSchedule } from './leagueSchedule.ts';
import { media } from './media/section.ts';
import { movers } from './movers.ts';
import { norvaneCards } from './norvane/cards.ts';
import { norvaneHistory } from './norvane/history.ts';
import { norvaneLeagueData } from './norvane/leagueData.ts';
import { norvanePitStrategy } from './norvane/pitStrategy.ts';
import { norvaneSeries } from './norvane/series.ts';
import { norvaneTrackIntro } from './norvane/trackIntro.ts';
import { onboardBug } from './onboardBug.ts';
import { onesToWatch } from './onesToWatch.ts';
import { ovalPylon } from './ovalPylon/section.ts';
import { boardTakeover } from './partners/boardTakeover.ts';
import { driverSponsors } from './partners/driverSponsors.ts';
import { partnerImpressions, partnerImpressionsSession } from './partners/impressions.ts';
import { partners } from './partners/partners.ts';
import { sponsors } from './partners/sponsors.ts';
import { pitPopup } from './pitPopup.ts';
import { podium } from './podium.ts';
import { positionChart } from './positionChart.ts';
import { morvat, qorPromo } from './promoTakeover.ts';
import { raceInfo } from './raceInfo.ts';
import { relative } from './relative.ts';
import { results } from './results.ts';
import { presets } from './savedPresets.ts';
import { scalars } from './scalars.ts';
import { sequenceFire, sequences } from './sequences.ts';
import { showcaller } from './showcaller.ts';
import { spotlightFields } from './spotlightFields.ts';
import { statusStrip } from './statusStrip.ts';
import { stayedOut } from './stayedOut.ts';
import { flagStings } from './stings/flagStings.ts';
import { stings } from './stings/section.ts';
import { strategy } from './strategy.ts';
import { switches } from './switches.ts';
import { telemetry } from './telemetry.ts';
import { ticker } from './ticker.ts';
import { trackMap } from './trackMap.ts';
import { cameraTriggers, triggers } from './triggers.ts';
import { weatherBanner } from './weatherBanner.ts';
import { yazrekMovers } from './yazrek/movers.ts';
import { yazrekNextRound } from './yazrek/nextRound.ts';
import { yazrekSeasonCard } from './yazrek/seasonCard.ts';
import { yazrekTitleFight } from './yazrek/titleFight.ts';
import { zebSafetyCar } from './zebSafetyCar.ts';

/** Every key of the scene configuration, in alphabetical order. `optional(…)` = absent until set. */
export const sceneSections = {
  ...scalars,
  ...switches,
  autoDirector,
  autoRaceControl,
  battleCard,
  boardTakeover,
  boothCams,
  broadcastTeam,
  cameraTriggers,
  carRender,
  carRenderOverrides,
  careerCard,
  championshipOverlay,
  customGraphicLive,
  draftPacks,
  driverCamCard,
  driverCamCard2,
  driverCamWall,
  driverCams,
  driverCard,
  driverSponsors,
  fastestLaps,
  flagBoard,
  flagStings,
  freePass,
  grid,
  gridIntro,
  gridWalk,
  horizontalLeaderboard,
  incidentDetection,
  layout,
  leaderboard,
  leagueSchedule,
  media,
  morvat,
  movers,
  norvaneCards,
  norvaneHistory,
  norvaneLeagueData,
  norvanePitStrategy,
  norvaneSeries,
  norvaneTrackIntro,
  onboardBug,
  onesToWatch,
  ovalPylon,
  partnerImpressions,
  partnerImpressionsSession,
  partners,
  pitPopup,
  podium,
  positionChart,
  presets,
  qorPromo,
  raceInfo,
  relative,
  results,
  sequenceFire,
  sequences,
  showcaller,
  sponsors,
  spotlightFields,
  statusStrip,
  stayedOut,
  stings,
  strategy,
  telemetry,
  ticker,
  trackMap,
  triggers,
  weatherBanner,
  yazrekMovers,
  yazrekNextRound,
  yazrekSeasonCard,
  yazrekTitleFight,
  zebSafetyCar,
};
