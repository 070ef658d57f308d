// Every built-in overlay, in the order that menus, the OBS list and the contact sheet follow.
// The keys are stored in users' files: never rename one.

import type { ThemeId } from '../themes/registry.ts';

/** The groups of the contact sheet, in its order. */
export const overlaySuites = ['timing', 'driver', 'session', 'popup', 'takeover', 'oval', 'league'] as const;
export type OverlaySuite = (typeof overlaySuites)[number];
export type OverlayTag = 'oval' | 'endurance' | 'league' | 'qualifying';

export interface CameraRule {
  /** "only": hidden while another camera is live; "hide": hidden while this one is; "off": no rule at all. */
  readonly mode: 'only' | 'hide' | 'off';
  /** Parts of camera names. */
  readonly match: readonly string[];
}

interface OverlayRow {
  key: string;
  /** For lists without translations. Operators read the text `overlay.name.<key>`. */
  label: string;
  /** Only where it isn't "/overlay/<key>". */
  route?: string;
  /** Older addresses that OBS sources may still hold. */
  aliases?: readonly string[];
  /** Pixels of its own source in OBS. A drawing that is larger is shrunk into them, so leave room for long names. */
  w: number;
  h: number;
  /** Group on the contact sheet; without one it isn't shown there. */
  suite?: OverlaySuite;
  /**
   * Under which heading a theme may restyle it, or put a design in its place: `sceneStyles` and `sceneOverrides`, or
   * `pageStyles` and `pageOverrides`. "none": under neither.
   */
  theming: 'scene' | 'page' | 'none';
  /** Can be shown or held once by an operator's cue. */
  cue?: true;
  /** Its switch in the `popups` section of the scene configuration. */
  popup?: string;
  /** A live session, the focused car in the field, championship standings. */
  needs?: readonly ('session' | 'focus' | 'championship')[];
  /** Themes with a drawing of their own; all others share the default drawing. */
  looks?: readonly ThemeId[];
  /** The one theme that this overlay belongs to. */
  onlyLook?: ThemeId;
  /** Takes the whole picture for a while. */
  takeover?: true;
  /** Filters of the overlays board. */
  tags?: readonly OverlayTag[];
  /**
   * Its form offers a width: px of the least that its texts can be read in, the usual and the most. `true`: around that of
   * its box.
   */
  scalable?: true | readonly [least: number, usual: number, most: number];
  /** Stays up while another overlay takes the whole picture. */
  inTakeover?: 'stays';
  /** Shows live readings, which would lie over a replay. */
  inReplay?: 'hides';
  /** Stays mounted on the program page: it holds a queue, or must not start late. */
  whileOff?: 'mounted';
  onlyIn?: 'qualifying';
  /** Cameras that it goes with until the operator sets a rule. */
  camera?: CameraRule;
  /** The type of the element that embeds it in a custom graphic, where that isn't its key; null without one. */
  element?: string | null;
}

// biome-ignore format: one overlay a line
const rows = [
  { key: 'leaderboard', label: 'Leaderboard', w: 600, h: 820, suite: 'timing', theming: 'scene', needs: ['session'], looks: ['supercars', 'norvane', 'oval-pylon', 'kelp', 'kelp-road', 'hollin', 'qor-open-wheel', 'road', 'ferro-signal'], scalable: true, whileOff: 'mounted' },
  { key: 'horizontal-leaderboard', label: 'Horizontal leaderboard', w: 1600, h: 150, suite: 'timing', theming: 'scene', needs: ['session'], whileOff: 'mounted' },
  { key: 'relative', label: 'Relative', w: 560, h: 380, suite: 'timing', theming: 'scene', needs: ['session', 'focus'], scalable: [280, 350, 840] },
  { key: 'series-standings', label: 'Series standings', w: 620, h: 820, suite: 'league', theming: 'page', needs: ['session'], tags: ['league'] },
  { key: 'series-logo', label: 'Series logo', w: 420, h: 180, suite: 'session', theming: 'scene', needs: ['session'] },
  { key: 'position-chart', label: 'Position chart', w: 960, h: 580, suite: 'timing', theming: 'page', needs: ['session'] },
  { key: 'track-map', label: 'Track map', w: 520, h: 400, suite: 'session', theming: 'page', needs: ['session'] },
  { key: 'driver-card', label: 'Driver Card', aliases: ['/overlay/lower-third'], w: 900, h: 260, suite: 'driver', theming: 'scene', needs: ['session', 'focus'], looks: ['zeb', 'ferro-signal', 'norvane', 'kelp', 'kelp-road'] },
  { key: 'battle', label: 'Battle graphic', w: 520, h: 320, suite: 'driver', theming: 'scene', cue: true, needs: ['session', 'focus'], looks: ['ferro-signal', 'norvane'] },
  { key: 'battle-card', label: 'Battle card', w: 1280, h: 620, suite: 'driver', theming: 'scene', cue: true, needs: ['session', 'focus'] },
  { key: 'corner-bug', label: 'Corner bug', w: 280, h: 110, theming: 'scene', needs: ['session', 'focus'], element: null },
  { key: 'caution-counter', label: 'Caution counter', w: 300, h: 120, suite: 'oval', theming: 'scene', cue: true, needs: ['session'], tags: ['oval'] },
  { key: 'free-pass', label: 'Free pass / wave around', w: 720, h: 160, suite: 'oval', theming: 'page', cue: true, needs: ['session'], tags: ['oval'] },
  { key: 'draft-packs', label: 'Draft packs', w: 1280, h: 150, suite: 'oval', theming: 'page', needs: ['session'], tags: ['oval'] },
  { key: 'stage-counter', label: 'Stage counter', w: 700, h: 160, suite: 'oval', theming: 'page', needs: ['session'], tags: ['oval'] },
  { key: 'race-recap', label: 'Race recap', w: 780, h: 340, suite: 'oval', theming: 'scene', needs: ['session'], tags: ['oval'] },
  { key: 'weather-banner', label: 'Weather banner', w: 840, h: 500, suite: 'session', theming: 'page', needs: ['session'], tags: ['endurance'] },
  { key: 'laps-led', label: 'Laps led', w: 640, h: 110, suite: 'oval', theming: 'scene', cue: true, needs: ['session'], tags: ['oval'] },
  { key: 'stayed-out', label: 'Stayed out', w: 720, h: 200, suite: 'oval', theming: 'page', needs: ['session'], tags: ['oval', 'endurance'] },
  { key: 'onboard-bug', label: 'On-board camera bug', w: 440, h: 200, suite: 'driver', theming: 'page', needs: ['session', 'focus'], looks: ['zeb'] },
  { key: 'booth-cams', label: 'Booth cams', w: 1200, h: 300, suite: 'session', theming: 'page' },
  { key: 'driver-cam-card', label: 'Driver camera card', w: 480, h: 330, suite: 'driver', theming: 'none', needs: ['session'] },
  { key: 'driver-cam-card-2', label: 'Driver camera card 2', w: 480, h: 330, suite: 'driver', theming: 'none', needs: ['session'] },
  { key: 'driver-cam-wall', label: 'Driver camera wall', w: 1280, h: 720, suite: 'driver', theming: 'none', needs: ['session'], tags: ['endurance'] },
  { key: 'career-card', label: 'Career card', w: 1160, h: 200, suite: 'driver', theming: 'page', needs: ['session', 'focus'], scalable: [840, 1000, 1600] },
  { key: 'status', label: 'Session status', w: 760, h: 120, suite: 'session', theming: 'scene', needs: ['session'], looks: ['zeb', 'norvane', 'ferro-signal'], element: 'statusStrip' },
  { key: 'telemetry', label: 'Telemetry readout', w: 520, h: 460, suite: 'driver', theming: 'scene', needs: ['session', 'focus'], inReplay: 'hides' },
  { key: 'sector-info', label: 'Sector info (focused car)', w: 360, h: 200, suite: 'driver', theming: 'scene', needs: ['session', 'focus'], inReplay: 'hides' },
  { key: 'flag-banner', label: 'Flag banner', w: 720, h: 220, suite: 'popup', theming: 'scene', cue: true, popup: 'flagBanner', needs: ['session'], looks: ['zeb', 'ferro-signal'], whileOff: 'mounted' },
  { key: 'flag-board', label: 'LED Flag board', w: 640, h: 240, theming: 'none', needs: ['session'] },
  { key: 'fastest-lap', label: 'Fastest lap', w: 540, h: 240, suite: 'popup', theming: 'scene', cue: true, popup: 'fastestLap', needs: ['session'], looks: ['ferro-signal', 'norvane'], whileOff: 'mounted' },
  { key: 'fastest-sector', label: 'Fastest sector', w: 540, h: 240, suite: 'popup', theming: 'scene', cue: true, popup: 'fastestSector', needs: ['session'], tags: ['qualifying'], whileOff: 'mounted' },
  { key: 'hot-lap-cards', label: 'Hot-lap cards', w: 1824, h: 320, suite: 'popup', theming: 'none', needs: ['session'], looks: ['qor-open-wheel', 'plov', 'zeb', 'ferro-signal'], tags: ['qualifying'], whileOff: 'mounted', onlyIn: 'qualifying', camera: { mode: 'only', match: ['cockpit'] } },
  { key: 'qualifying-status', label: 'Qualifying status', w: 480, h: 400, suite: 'popup', theming: 'none', needs: ['session'], tags: ['qualifying'], onlyIn: 'qualifying' },
  { key: 'radio', label: 'Driver radio', w: 420, h: 120, suite: 'popup', theming: 'scene', popup: 'radio', needs: ['session'], inReplay: 'hides' },
  { key: 'pit-popup', label: 'Pit pop-up', route: '/overlay/pit', w: 560, h: 620, suite: 'popup', theming: 'scene', cue: true, popup: 'pit', needs: ['session'], looks: ['norvane'], tags: ['endurance'], whileOff: 'mounted' },
  { key: 'penalty', label: 'Penalty card', w: 560, h: 320, suite: 'popup', theming: 'scene', cue: true, popup: 'penalty', needs: ['session'], looks: ['ferro-signal', 'norvane'], whileOff: 'mounted' },
  { key: 'stewards', label: 'Stewards crawl', w: 1280, h: 150, suite: 'popup', theming: 'page' },
  { key: 'ticker', label: 'Standings ticker', w: 1280, h: 150, suite: 'timing', theming: 'page', needs: ['session'], looks: ['road'], whileOff: 'mounted' },
  { key: 'sponsors', label: 'Sponsor strap', w: 900, h: 260, suite: 'session', theming: 'page' },
  { key: 'stings', label: 'Transition screen wipes (replay/live)', w: 1920, h: 1080, suite: 'takeover', theming: 'page', popup: 'stings', looks: ['zeb'], inTakeover: 'stays', whileOff: 'mounted' },
  { key: 'flag-stings', label: 'Flag screen wipes (caution/green/checkered)', w: 1920, h: 1080, suite: 'takeover', theming: 'page', popup: 'flagStings', looks: ['zeb', 'ferro-signal'], inTakeover: 'stays', whileOff: 'mounted' },
  { key: 'green-light', label: 'Green light (race start)', w: 1920, h: 1080, suite: 'takeover', theming: 'scene', needs: ['session'], inTakeover: 'stays', whileOff: 'mounted' },
  { key: 'zeb-safety-car', label: 'ZEB Safety Car / Green Flag', w: 1200, h: 180, suite: 'popup', theming: 'none', onlyLook: 'zeb' },
  { key: 'norvane-track-intro', label: 'Norvane Track Intro', w: 1920, h: 1080, suite: 'takeover', theming: 'none', needs: ['session'], onlyLook: 'norvane', takeover: true },
  { key: 'norvane-pit-strategy', label: 'Norvane Pit Strategy', w: 1920, h: 1080, suite: 'takeover', theming: 'none', needs: ['session'], onlyLook: 'norvane', takeover: true },
  { key: 'norvane-track-facts', label: 'Norvane Track Facts', w: 1920, h: 1080, suite: 'session', theming: 'none', needs: ['session'], onlyLook: 'norvane' },
  { key: 'norvane-last-here', label: 'Norvane Last Time Here', w: 1920, h: 1080, suite: 'league', theming: 'none', cue: true, needs: ['session'], onlyLook: 'norvane', tags: ['league'] },
  { key: 'norvane-career', label: 'Norvane Career', w: 1920, h: 1080, suite: 'league', theming: 'none', cue: true, needs: ['session', 'focus'], onlyLook: 'norvane', tags: ['league'] },
  { key: 'norvane-championship', label: 'Norvane Championship', w: 1920, h: 1080, suite: 'league', theming: 'none', cue: true, needs: ['championship'], onlyLook: 'norvane', tags: ['league'] },
  { key: 'norvane-head-to-head', label: 'Norvane Head-to-Head', w: 1920, h: 1080, suite: 'league', theming: 'none', cue: true, needs: ['session'], onlyLook: 'norvane', tags: ['league'] },
  { key: 'race-info', label: 'Race information', w: 1536, h: 864, suite: 'session', theming: 'page', needs: ['session'], takeover: true },
  { key: 'grid', label: 'Starting grid', w: 1920, h: 1080, suite: 'takeover', theming: 'scene', needs: ['session'], looks: ['ferro-signal'], takeover: true },
  { key: 'podium', label: 'Podium', w: 1920, h: 1080, suite: 'takeover', theming: 'scene', cue: true, needs: ['session'], looks: ['ferro-signal'], takeover: true },
  { key: 'results', label: 'Results', w: 1920, h: 1080, suite: 'takeover', theming: 'scene', cue: true, needs: ['session'], looks: ['norvane'], takeover: true },
  { key: 'bumper', label: 'Advert bumper', w: 1920, h: 1080, suite: 'takeover', theming: 'page', inTakeover: 'stays', whileOff: 'mounted' },
  { key: 'replay-badge', label: 'Replay / Live badge', w: 320, h: 120, suite: 'session', theming: 'scene', needs: ['session'], inTakeover: 'stays', element: null },
  { key: 'movers', label: 'Movers', w: 520, h: 300, suite: 'timing', theming: 'page', needs: ['session'] },
  { key: 'ones-to-watch', label: 'Ones to watch', w: 1280, h: 560, suite: 'timing', theming: 'page', needs: ['session'], looks: ['kelp', 'kelp-road'], scalable: [960, 1280, 1800] },
  { key: 'car-render', label: 'Car render (spectated)', w: 640, h: 360, suite: 'driver', theming: 'scene', needs: ['session', 'focus'], element: 'carRenderScene' },
  { key: 'restart-grid', label: 'Restart grid (caution lineup)', w: 920, h: 1000, suite: 'oval', theming: 'page', cue: true, needs: ['session'], tags: ['oval'] },
  { key: 'league-schedule', label: 'League schedule', w: 600, h: 820, suite: 'league', theming: 'page', tags: ['league'] },
  { key: 'broadcast-team', label: 'Broadcasting team', w: 820, h: 200, suite: 'session', theming: 'page' },
  { key: 'championship-standings', label: 'League championship board', w: 1400, h: 860, suite: 'league', theming: 'page', looks: ['kelp', 'kelp-road', 'ferro-signal'], tags: ['league'], scalable: [1000, 1380, 1820], needs: ['championship'] },
  { key: 'championship-hero', label: 'League title race', w: 470, h: 320, suite: 'league', theming: 'page', tags: ['league'], scalable: [330, 420, 700], needs: ['championship'] },
  { key: 'championship-ticker', label: 'League points ticker', w: 1600, h: 56, suite: 'league', theming: 'page', tags: ['league'], scalable: [1000, 1600, 1920], needs: ['championship'] },
  { key: 'championship-titlefight', label: 'Championship title fight', w: 470, h: 320, suite: 'league', theming: 'page', tags: ['league'], scalable: [330, 420, 700], needs: ['championship'] },
  { key: 'championship-finals', label: 'Championship playoff / finals', w: 470, h: 760, suite: 'league', theming: 'page', tags: ['league'], scalable: [330, 420, 700], needs: ['championship'] },
  { key: 'championship-bubble', label: 'Championship bubble', w: 470, h: 560, suite: 'league', theming: 'page', tags: ['league'], scalable: [330, 420, 700], needs: ['championship'] },
  { key: 'yazrek-season-card', label: 'Yazrek - Season card', w: 420, h: 440, suite: 'league', theming: 'page', needs: ['focus'], tags: ['league'], scalable: [340, 420, 640] },
  { key: 'yazrek-movers', label: 'Yazrek - Championship movers', w: 780, h: 300, suite: 'league', theming: 'page', tags: ['league'], scalable: [700, 780, 1200] },
  { key: 'yazrek-next-round', label: 'Yazrek - Next round', w: 900, h: 520, suite: 'league', theming: 'page', tags: ['league'] },
  { key: 'yazrek-title-fight', label: 'Yazrek - Title fight', w: 1000, h: 500, suite: 'league', theming: 'page', tags: ['league'], scalable: [860, 1000, 1500] },
] as const satisfies readonly OverlayRow[];

type Row = (typeof rows)[number];
export type OverlayKey = Row['key'];
/** Those that themes style as scenes. */
export type SceneKey = Extract<Row, { theming: 'scene' }>['key'];
/** Those that themes style as pages. */
export type PageKey = Extract<Row, { theming: 'page' }>['key'];

export interface OverlayEntry extends OverlayRow {
  key: OverlayKey;
  route: string;
}

export const overlayRegistry: readonly OverlayEntry[] = rows.map((row) => ({
  route: `/overlay/${row.key}`,
  ...row,
}));
