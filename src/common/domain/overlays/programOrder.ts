// In which order the program page lays its graphics over each other.
import { everyOf } from '../../lib/everyOf.ts';
import type { OverlayKey } from './registry.ts';

/** Stands for all published custom graphics, in the order of their list. */
export const CUSTOM_GRAPHICS = '*';

/** Later ones draw above earlier ones. */
// biome-ignore format: one layer a line
export const PROGRAM_ORDER = everyOf<OverlayKey | typeof CUSTOM_GRAPHICS>()([
  'leaderboard', 'horizontal-leaderboard', 'relative', 'series-standings', 'series-logo', 'position-chart', 'track-map', 'driver-card',
  'norvane-track-facts', 'norvane-last-here', 'norvane-career', 'norvane-championship', 'norvane-head-to-head',
  'career-card', 'battle', 'battle-card', 'corner-bug', 'caution-counter', 'race-recap', 'weather-banner', 'laps-led', 'stayed-out', 'onboard-bug', 'booth-cams',
  'driver-cam-card', 'driver-cam-card-2', 'driver-cam-wall',
  'free-pass', 'draft-packs', 'stage-counter', 'status', 'telemetry', 'sector-info', 'ticker', 'sponsors', 'replay-badge', 'movers', 'ones-to-watch', 'car-render', 'restart-grid', 'league-schedule', 'broadcast-team',
  CUSTOM_GRAPHICS,
  'championship-standings', 'championship-hero', 'championship-ticker', 'championship-titlefight', 'championship-finals', 'championship-bubble',
  'yazrek-season-card', 'yazrek-movers', 'yazrek-next-round', 'yazrek-title-fight',
  'flag-banner', 'flag-board', 'fastest-lap', 'fastest-sector', 'hot-lap-cards', 'qualifying-status', 'radio', 'pit-popup', 'penalty', 'stewards', 'race-info', 'green-light', 'zeb-safety-car',
  'stings', 'flag-stings',
  'grid', 'podium', 'results', 'norvane-track-intro', 'norvane-pit-strategy', 'bumper',
]);
