// What operators choose that makes an overlay take another part of the picture.
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { battleCard } from '#common/domain/scene/battleCard.ts';
import { careerCard } from '#common/domain/scene/careerCard.ts';
import { driverCard } from '#common/domain/scene/driverCard.ts';
import { movers } from '#common/domain/scene/movers.ts';
import type { ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { statusStrip } from '#common/domain/scene/statusStrip.ts';
import { telemetry } from '#common/domain/scene/telemetry.ts';

/**
 * Changes nothing, so the overlay is drawn with the settings that it has without a choice.
 */
const usual: ScenePatch = {};

/**
 * Each patch is one form drawn by itself; they are not combined, so the driver card at the right
 * is tried in its usual style only. Where the words come from a field, a style added there is
 * tried without a change here. An overlay without an entry has just its usual form. Every form
 * adds one drawing for each theme and situation, and is compared with all forms of each overlay
 * that it can meet, so only those that change the painted place are worth a line.
 */
const forms: { readonly [K in OverlayKey]?: readonly ScenePatch[] } = {
  leaderboard: [
    { leaderboard: { focusedClassOnly: false } },
    { leaderboard: { top3PerClass: true, roadStyle: 'imsa' }, ovalPylon: { towerStyle: 'broadcast' } },
    { leaderboard: { columns: ['pos', 'num', 'name', 'class', 'gap', 'int', 'best', 'last', 'stops'] } },
  ],
  'driver-card': [
    ...driverCard.fields.style.words.map((style) => ({ driverCard: { style, showCar: true } })),
    { driverCard: { block: 'sectors', showPhoto: true, showMfr: true } },
    { driverCard: { position: 'center' } },
    { driverCard: { position: 'right' } },
  ],
  telemetry: telemetry.fields.style.words.map((style) => ({ telemetry: { style } })),
  status: statusStrip.fields.style.words.map((style) => ({ statusStrip: { style, showSponsor: true } })),
  'battle-card': battleCard.fields.layout.words.map((layout) => ({ battleCard: { layout } })),
  'fastest-lap': [{ fastestLaps: { mode: 'board', rows: 10, showTrack: true } }],
  movers: movers.fields.style.words.map((style) => ({ movers: { style } })),
  'stayed-out': [{ stayedOut: { content: 'stops' } }],
  relative: [{ relative: { range: 4 } }],
  'onboard-bug': [{ onboardBug: { showCam: true, showSponsor: true } }],
  'career-card': careerCard.fields.style.words.map((style) => ({ careerCard: { style } })),
  'ones-to-watch': [{ onesToWatch: { style: 'feature' } }],
  'weather-banner': [{ weatherBanner: { style: 'recap' } }],
};

/** The settings as they come, then others. */
export const formsOf = (key: OverlayKey): readonly ScenePatch[] => [usual, ...(forms[key] ?? [])];
