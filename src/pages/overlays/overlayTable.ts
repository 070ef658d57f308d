// Where the code of each overlay stands. A page in OBS loads the line of its own overlay and nothing else, so nothing
// but types and loaders may be imported here.
import type { ComponentType, ReactNode } from 'react';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { provideOverlays } from './custom/engine/overlayLoaders.ts';

/**
 * A function, not a promise: the import starts when somebody calls it, so building the table
 * fetches no overlay. The component takes no props and has to find what it shows by itself. It
 * comes bare, where React's `lazy` wants an object with a `default`, so a caller that uses `lazy`
 * has to wrap it. A module that fails to load rejects the promise, and nothing here catches that.
 */
export type OverlayLoader = () => Promise<ComponentType>;

/** In alphabetical order, one line each: `status: () => import('./graphics/flags/StatusStrip.tsx').then((m) => m.StatusStrip)`. */
// biome-ignore format: one overlay a line
export const overlayTable: { readonly [K in OverlayKey]: OverlayLoader } = {
  // The mapped type has no `?`, unlike that of `overlayLooks`: an `OverlayKey` without a line here
  // doesn't compile, nor does a line whose key is no `OverlayKey`. Keep the paths plain strings: a
  // bundler can't split off a module whose path is put together at run time. Where `overlayLooks`
  // has an entry too, as for `battle`, this line brings the component and that one leads to the
  // drawing for the theme, so fetching ahead takes both.
  battle: () => import('./graphics/battle/BattleGraphic.tsx').then((m) => m.BattleGraphic),
  'battle-card': () => import('./graphics/battle/BattleCard.tsx').then((m) => m.BattleCard),
  'booth-cams': () => import('./graphics/people/BoothCams.tsx').then((m) => m.BoothCams),
  'broadcast-team': () => import('./graphics/people/BroadcastTeam.tsx').then((m) => m.BroadcastTeam),
  bumper: () => import('./program/bumper/BumperOverlay.tsx').then((m) => m.BumperOverlay),
  'car-render': () => import('./graphics/driver/CarRender.tsx').then((m) => m.CarRender),
  'career-card': () => import('./graphics/career/CareerCard.tsx').then((m) => m.CareerCard),
  'caution-counter': () => import('./graphics/flags/CautionCounter.tsx').then((m) => m.CautionCounter),
  'championship-bubble': () => import('./graphics/championship/ChampionshipBubble.tsx').then((m) => m.ChampionshipBubble),
  'championship-finals': () => import('./graphics/championship/ChampionshipFinals.tsx').then((m) => m.ChampionshipFinals),
  'championship-hero': () => import('./graphics/championship/ChampionshipHero.tsx').then((m) => m.ChampionshipHero),
  'championship-standings': () => import('./graphics/championship/ChampionshipStandings.tsx').then((m) => m.ChampionshipStandings),
  'championship-ticker': () => import('./graphics/championship/ChampionshipTicker.tsx').then((m) => m.ChampionshipTicker),
  'championship-titlefight': () => import('./graphics/championship/ChampionshipTitleFight.tsx').then((m) => m.ChampionshipTitleFight),
  'corner-bug': () => import('./graphics/driver/CornerBug.tsx').then((m) => m.CornerBug),
  'draft-packs': () => import('./timing/draftPacks/DraftPacks.tsx').then((m) => m.DraftPacks),
  'driver-card': () => import('./graphics/driver/LowerThird.tsx').then((m) => m.LowerThird),
  'driver-cam-card': () => import('./program/cams/DriverCamCard.tsx').then((m) => m.DriverCamCard),
  'driver-cam-card-2': () => import('./program/cams/DriverCamCard.tsx').then((m) => m.DriverCamCard2),
  'driver-cam-wall': () => import('./program/cams/DriverCamWall.tsx').then((m) => m.DriverCamWall),
  'fastest-lap': () => import('./timing/popups/FastestLap.tsx').then((m) => m.FastestLap),
  'fastest-sector': () => import('./timing/popups/FastestSector.tsx').then((m) => m.FastestSector),
  'flag-banner': () => import('./graphics/flags/FlagBanner.tsx').then((m) => m.FlagBanner),
  'flag-board': () => import('./graphics/flags/FlagBoard.tsx').then((m) => m.FlagBoard),
  'flag-stings': () => import('./program/stings/Stings.tsx').then((m) => m.FlagStings),
  'free-pass': () => import('./graphics/flags/FreePassBanner.tsx').then((m) => m.FreePassBanner),
  'green-light': () => import('./graphics/flags/GreenLight.tsx').then((m) => m.GreenLight),
  // The drawing is chosen apart from the screen: `overlayLooks.grid` goes by the operator's grid
  // style and the theme, and takes `gridIntro` where `gridDrawing` has nothing for them.
  grid: () => import('./timing/grid/GridScreen.tsx').then((m) => m.GridScreen),
  'horizontal-leaderboard': () => import('./timing/horizontal/HorizontalLeaderboard.tsx').then((m) => m.HorizontalLeaderboard),
  'hot-lap-cards': () => import('./timing/hotLap/HotLapCards.tsx').then((m) => m.HotLapCards),
  'laps-led': () => import('./timing/lapsLed/LapsLed.tsx').then((m) => m.LapsLed),
  // `horizontal-leaderboard` is an overlay of its own, with another module and a source width of
  // 1824 px, so a change to this line doesn't reach it. The drawing of this one depends on the
  // theme and on `roadStyle`: see `overlayLooks`.
  leaderboard: () => import('./timing/tower/Leaderboard.tsx').then((m) => m.Leaderboard),
  'league-schedule': () => import('./graphics/info/LeagueSchedule.tsx').then((m) => m.LeagueSchedule),
  movers: () => import('./timing/analysis/Movers.tsx').then((m) => m.Movers),
  'norvane-career': () => import('../partners/norvane/history/NorvaneCareer.tsx').then((m) => m.NorvaneCareer),
  'norvane-championship': () => import('../partners/norvane/history/NorvaneChampionship.tsx').then((m) => m.NorvaneChampionship),
  'norvane-head-to-head': () => import('../partners/norvane/history/NorvaneHeadToHead.tsx').then((m) => m.NorvaneHeadToHead),
  'norvane-last-here': () => import('../partners/norvane/history/NorvaneLastHere.tsx').then((m) => m.NorvaneLastHere),
  'norvane-pit-strategy': () => import('../partners/norvane/strategy/NorvanePitStrategy.tsx').then((m) => m.NorvanePitStrategy),
  'norvane-track-facts': () => import('../partners/norvane/track/NorvaneTrackFacts.tsx').then((m) => m.NorvaneTrackFacts),
  'norvane-track-intro': () => import('../partners/norvane/track/NorvaneTrackIntro.tsx').then((m) => m.NorvaneTrackIntro),
  'onboard-bug': () => import('./graphics/driver/OnboardBug.tsx').then((m) => m.OnboardBug),
  'ones-to-watch': () => import('./timing/analysis/OnesToWatch.tsx').then((m) => m.OnesToWatch),
  // `overlayLooks` looks up the card's drawing by theme and may come back with undefined: then
  // this module is all there is to fetch ahead.
  penalty: () => import('./timing/session/PenaltyCard.tsx').then((m) => m.PenaltyCard),
  'pit-popup': () => import('./timing/session/PitPopup.tsx').then((m) => m.PitPopup),
  podium: () => import('./timing/podium/Podium.tsx').then((m) => m.Podium),
  'position-chart': () => import('./timing/analysis/PositionChart.tsx').then((m) => m.PositionChart),
  'qualifying-status': () => import('./timing/session/QualifyingStatus.tsx').then((m) => m.QualifyingStatus),
  'race-info': () => import('./graphics/info/RaceInfo.tsx').then((m) => m.RaceInfo),
  'race-recap': () => import('./timing/session/RaceRecap.tsx').then((m) => m.RaceRecap),
  radio: () => import('./timing/session/RadioPopup.tsx').then((m) => m.RadioPopup),
  relative: () => import('./timing/session/RelativeScreen.tsx').then((m) => m.RelativeScreen),
  'replay-badge': () => import('./timing/session/ReplayBadge.tsx').then((m) => m.ReplayBadge),
  'restart-grid': () => import('./timing/session/RestartGrid.tsx').then((m) => m.RestartGrid),
  results: () => import('./timing/results/Results.tsx').then((m) => m.Results),
  'sector-info': () => import('./timing/session/SectorInfo.tsx').then((m) => m.SectorInfo),
  'series-logo': () => import('./graphics/info/SeriesLogo.tsx').then((m) => m.SeriesLogo),
  'series-standings': () => import('./graphics/info/SeriesStandings.tsx').then((m) => m.SeriesStandings),
  // Key and component needn't share a name. A renamed component changes the `m.` part here,
  // whereas a renamed key also has to change in `OverlayKey` and wherever settings are held by
  // key, as in `overlayTransitions`.
  sponsors: () => import('./graphics/people/SponsorStrap.tsx').then((m) => m.SponsorStrap),
  'stage-counter': () => import('./graphics/flags/StageCounter.tsx').then((m) => m.StageCounter),
  status: () => import('./graphics/flags/StatusStrip.tsx').then((m) => m.StatusStrip),
  'stayed-out': () => import('./graphics/flags/StayedOut.tsx').then((m) => m.StayedOut),
  // As for `ticker`, `overlayDesignSize` gives a source of it 1920 px in place of the registry's
  // width. That goes by key: without its entry in `sourceWidths` it would fall back to the
  // registry's.
  stewards: () => import('./graphics/flags/StewardsCrawl.tsx').then((m) => m.StewardsCrawl),
  // Shares its module with `flag-stings`, as the two driver cam cards share theirs: on a page that
  // loads both, the module runs once, and what it keeps at its top level is the same for both.
  // Mind which export each line takes: either component fits `OverlayLoader`, so the compiler
  // wouldn't notice if they were swapped.
  stings: () => import('./program/stings/Stings.tsx').then((m) => m.ReplayStings),
  telemetry: () => import('./graphics/telemetry/TelemetryReadout.tsx').then((m) => m.TelemetryReadout),
  ticker: () => import('./graphics/ticker/Ticker.tsx').then((m) => m.Ticker),
  'track-map': () => import('./graphics/map/TrackMapOverlay.tsx').then((m) => m.TrackMapOverlay),
  'weather-banner': () => import('./graphics/info/WeatherBanner.tsx').then((m) => m.WeatherBanner),
  'yazrek-movers': () => import('./graphics/yazrek/YazrekMovers.tsx').then((m) => m.YazrekMovers),
  'yazrek-next-round': () => import('./graphics/yazrek/YazrekNextRound.tsx').then((m) => m.YazrekNextRound),
  'yazrek-season-card': () => import('./graphics/yazrek/YazrekSeasonCard.tsx').then((m) => m.YazrekSeasonCard),
  'yazrek-title-fight': () => import('./graphics/yazrek/YazrekTitleFight.tsx').then((m) => m.YazrekTitleFight),
  'zeb-safety-car': () => import('./graphics/flags/ZebSafetyCar.tsx').then((m) => m.ZebSafetyCar),
};
// Runs as soon as this module is imported, and has to stand below the table: a `const` can't be
// read before its own line has run. The table is handed over because an import in the other
// direction would close a circle, as this module already imports from the engine. Until this
// module has run, the engine hasn't got the table from here.
provideOverlays(overlayTable);

/** Draws a graphic that the operator has made. */
export const graphicPageLoader = (): Promise<ComponentType<{ id: string; draft?: boolean }>> =>
  import('./custom/route/GraphicPage.tsx').then((m) => m.GraphicPage);

/** Draws a published design in place of a built-in overlay; loaded only when the theme on air names one. */
export const overrideGateLoader = (): Promise<ComponentType<{ sceneKey: OverlayKey; children: ReactNode }>> =>
  import('./program/overrideGate/SceneOverrideGate.tsx').then((m) => m.SceneOverrideGate);
