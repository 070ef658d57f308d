/*
 * Checks which reason the control window gives for a graphic that can't show, or that can but
 * still waits. Two tables each lay a few changes over one shared race context and over the default
 * scene, then compare the reason code, with null for no reason. The first table asks
 * notAvailableReason, the second heldCueReason. A last test feeds cars straight to fieldFacts,
 * which works out the focusFight that the tables set by hand.
 */
import { expect, test } from 'vitest';
import type { OverlayCueKey } from '#common/domain/control/cues.ts';
import { mediaItem } from '#common/domain/scene/media/item.ts';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { normalizeStatCardData } from '#common/domain/scene/norvane/history.ts';
import { defaultSceneConfig, type ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { read } from '#common/domain/scene/section.ts';
import { simCapabilities } from '#common/domain/simulators.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { type AvailabilityContext, fieldFacts } from './availabilityContext.ts';
import { notAvailableReason } from './blockReasons.ts';
import { heldCueReason } from './heldReasons.ts';

/**
 * The base that the cases change: a connected race under green with cars, times and a focused car,
 * so that a case fails for what it names and not for something else. Null stands for not known and
 * holds nothing back: norvane-track-facts has no reason with trackDrawn null, but gets
 * noTrackProfile with false. The cases on picked cars go by carNumbers and not by the count of 20:
 * 8 is away, while 007 counts as 7.
 */
const race: AvailabilityContext = {
  sim: 'connected',
  capabilities: simCapabilities.iracing,
  cars: 20,
  carNumbers: ['7', '12'],
  focusInField: true,
  focusHasCareer: true,
  stagesBegun: false,
  gridKnown: true,
  hasTimes: true,
  sessionKind: 'race',
  racePhase: 'racing',
  resultsOfficial: false,
  trackType: 'road course',
  seriesId: 3,
  leagueId: 0,
  themeId: 'qor-broadcast',
  replacedScenes: [],
  yazrekActive: true,
  championship: null,
  flag: 'green',
  focusCarFlagged: false,
  focusFight: true,
  oneToGreen: false,
  countedFromLap: 1,
  lacksCautions: false,
  leagueNumbers: [],
  resultsFromSession: false,
  podiumFromSession: false,
  gridHeld: false,
  gridRaceStarted: false,
  cueSessionUid: '5:2',
  hasPastRaces: null,
  trackDrawn: null,
  absentCams: '',
  withoutAccount: null,
};
/**
 * Changes only the session, so the 20 cars and their lap times stay. That is why a podium held by
 * a cue has no reason here, and gets noTimes once a case also sets hasTimes to false.
 */
const practice = { sessionKind: 'practice', racePhase: 'unknown' } as const;
/**
 * A regular season without a cut, a cup or confirmed points. A case replaces the whole
 * championship field, so it must spread this and then change one fact: hasCut alone frees
 * championship-bubble, and adding isAllThrough gives allThrough. Only projected points exist,
 * hence noPoints as soon as pointsMode is confirmed.
 */
const standings = {
  drivers: 12,
  phase: 'regular',
  hasCut: false,
  isAllThrough: false,
  hasCup: false,
  yazrek: null,
  hasPoints: { projected: true, confirmed: false },
};
/**
 * Five rounds run, with the scored and the late ones set apart from each other; nothing derives
 * one from the other. With yazrek(1), four are scored and one is behind, which holds back
 * yazrek-movers until hideWhenBehind is 0. With yazrek(5, 0) none is scored, and that same setting
 * no longer helps. Confirmed points are on, because yazrek-title-fight gets noPoints with
 * projected ones alone.
 */
const yazrek = (roundsBehind: number, roundsScored = 4) => ({
  championship: {
    ...standings,
    hasPoints: { projected: true, confirmed: true },
    yazrek: { rounds: { roundsRun: 5, roundsScored, roundsBehind }, hasNextRound: true },
  },
});
/**
 * A cue counts only for the session it was given in, and the base context is in 5:2. So a hold
 * from 5:2 lifts afterFinish from the results, one from 5:1 gives ofBefore, and the mode show
 * leaves the reason as it was.
 */
const cued = (key: OverlayCueKey, session: string, mode: 'hold' | 'show' = 'hold') => ({
  overlayCues: { [key]: { mode, nonce: 1, session } },
});
/**
 * The feature then follows the focused car, so it no longer matters that the picked car 8 is away.
 * With the default subject the same pick gives picksAway.
 */
const followed = { ...defaultSceneConfig.onesToWatch.feature, subject: 'focus' } as const;
/**
 * A camera on this computer, which can be missing, unlike one named by a stream. The keys of
 * driverCams are matched with the ids in absentCams: with 7,8 absent, a lone camera 7 gives
 * driverCamsAway, but with 7 absent and a stream for 8 the wall still has something to show.
 */
const usb = { streamId: '', source: 'local', local: { deviceId: 'a', label: 'Webcam' } } as const;

// biome-ignore format: one case a line
test.each<[string, Partial<AvailabilityContext>, ScenePatch, string | null]>([
  ['fastest-lap', {}, { popups: { fastestLap: false } }, 'popupOff'],
  ['fastest-lap', {}, { popups: { fastestLap: false }, fastestLaps: { mode: 'board' } }, null],
  ['norvane-career', { themeId: 'norvane', hasPastRaces: false }, {}, 'noPastRaces'],
  ['norvane-career', { themeId: 'norvane', hasPastRaces: false, withoutAccount: 'signedOut' }, {}, 'noSignIn'],
  ['norvane-career', { themeId: 'norvane', hasPastRaces: false, withoutAccount: 'unavailable' }, {}, 'noAccounts'],
  ['norvane-career', { themeId: 'norvane' }, {}, 'onlyCalled'],
  ['norvane-career', { themeId: 'norvane' }, cued('norvane-career', '5:2'), null],
  ['norvane-career', { themeId: 'norvane' }, cued('norvane-career', '5:2', 'show'), 'onlyCalled'],
  ['norvane-career', { themeId: 'norvane' }, { norvaneHistory: normalizeStatCardData({ career: { autoOnCamera: true } }) }, null],
  ['norvane-championship', { themeId: 'norvane', championship: { ...standings, drivers: 0 } }, {}, 'noChampionship'],
  ['results', {}, {}, 'afterFinish'],
  ['results', {}, cued('results', '5:2'), null],
  ['results', {}, cued('results', '5:1'), 'ofBefore'],
  ['results', {}, cued('results', '5:2', 'show'), 'afterFinish'],
  ['podium', practice, cued('podium', '5:2'), null],
  ['podium', { ...practice, hasTimes: false }, cued('podium', '5:2'), 'noTimes'],
  ['results', { racePhase: 'cooldown' }, {}, null],
  ['results', { ...practice, cars: 0, resultsFromSession: true }, {}, null],
  ['podium', { resultsFromSession: true }, {}, 'afterFinish'],
  ['hot-lap-cards', {}, { showcaller: { enabled: true } }, 'qualifyingOnly'],
  ['hot-lap-cards', practice, { showcaller: { enabled: true, qualifying: { mode: 'on' } } }, null],
  ['qualifying-status', practice, {}, 'qualifyingOnly'],
  ['qualifying-status', { sessionKind: 'qualifying' }, {}, null],
  ['battle', practice, {}, 'raceOnly'],
  ['free-pass', { racePhase: 'cooldown' }, {}, 'raceOnly'],
  ['laps-led', { racePhase: 'cooldown' }, {}, null],
  ['race-recap', {}, { ovalPylon: { raceRecapShow: { show: 'fired' } } }, 'byHandOnly'],
  ['race-recap', {}, { ovalPylon: { raceRecapShow: { show: 'fired', moments: ['caution'] } } }, null],
  ['green-light', { racePhase: 'pre' }, {}, null],
  ['green-light', {}, {}, 'startOver'],
  ['stayed-out', {}, {}, 'byHandOnly'],
  ['stayed-out', {}, { strategy: { pitCycle: { actions: { onClose: 'stayedOut' } } } }, null],
  ['stage-counter', {}, {}, 'noStages'],
  ['stage-counter', { stagesBegun: true }, {}, null],
  ['stage-counter', { stagesBegun: true }, { ovalPylon: { stageMode: 'off' } }, 'noStages'],
  ['stage-counter', {}, { autoRaceControl: { config: { scheduler: { stageCautions: { everyNLaps: 20 } } } } }, null],
  ['series-standings', { seriesId: 0, leagueId: 7 }, {}, null],
  ['series-standings', { seriesId: 0 }, {}, 'noSeries'],
  ['series-standings', { withoutAccount: 'signedOut' }, {}, 'noSignIn'],
  ['championship-hero', { championship: null }, {}, null],
  ['championship-hero', { championship: { ...standings, drivers: null } }, {}, 'noChampionship'],
  ['championship-finals', { championship: standings }, {}, 'noPlayoff'],
  ['championship-bubble', { championship: standings }, {}, 'noCut'],
  ['championship-bubble', { championship: { ...standings, hasCut: true } }, {}, null],
  ['championship-bubble', { championship: { ...standings, hasCut: true, phase: 'complete' } }, {}, 'playoffOver'],
  ['championship-bubble', { championship: { ...standings, hasCut: true, isAllThrough: true } }, {}, 'allThrough'],
  ['championship-titlefight', { championship: standings }, {}, null],
  ['championship-hero', { championship: standings }, { championshipOverlay: { pointsMode: 'confirmed' } }, 'noPoints'],
  ['championship-standings', { championship: standings }, {}, null],
  ['championship-standings', { championship: standings }, { championshipOverlay: { table: 'endurance' } }, 'noCup'],
  ['series-logo', { withoutAccount: 'signedOut' }, {}, 'noSignIn'],
  ['position-chart', { withoutAccount: 'signedOut' }, {}, 'afterRaceChart'],
  ['position-chart', { racePhase: 'cooldown' }, {}, null],
  ['position-chart', { racePhase: 'cooldown', withoutAccount: 'signedOut' }, {}, 'noSignIn'],
  ['position-chart', { withoutAccount: 'signedOut' }, { positionChart: { mode: 'compare' } }, 'noChartCars'],
  ['position-chart', { withoutAccount: 'signedOut' }, { positionChart: { mode: 'compare', drivers: ['7'] } }, null],
  ['position-chart', {}, { positionChart: { mode: 'compare', drivers: ['8'] } }, 'picksAway'],
  ['ones-to-watch', {}, { onesToWatch: { source: 'manual', manualCars: ['8', '007'] } }, null],
  ['ones-to-watch', {}, { onesToWatch: { source: 'manual', manualCars: ['8'] } }, 'picksAway'],
  ['ones-to-watch', {}, { onesToWatch: { style: 'feature', source: 'manual', manualCars: ['8'] } }, 'picksAway'],
  ['ones-to-watch', {}, { onesToWatch: { style: 'feature', source: 'manual', feature: followed } }, null],
  ['ones-to-watch', { leagueNumbers: ['8'] }, { onesToWatch: { source: 'manual', manualCars: ['8'] } }, null],
  ['ones-to-watch', { carNumbers: null }, { onesToWatch: { source: 'manual', manualCars: ['8'] } }, null],
  ['yazrek-movers', yazrek(1), {}, 'yazrekBehind'],
  ['yazrek-movers', yazrek(1), { yazrekMovers: { hideWhenBehind: 0 } }, null],
  ['yazrek-movers', yazrek(5, 0), { yazrekMovers: { hideWhenBehind: 0 } }, 'yazrekBehind'],
  ['yazrek-title-fight', yazrek(1), {}, null],
  ['yazrek-title-fight', { championship: { ...yazrek(0).championship, hasPoints: standings.hasPoints } }, {}, 'noPoints'],
  ['yazrek-season-card', { yazrekActive: false }, {}, 'noYazrek'],
  ['relative', { flag: 'caution' }, {}, 'cautionHidden'],
  ['relative', { flag: 'caution', replacedScenes: ['relative'] }, {}, null],
  ['relative', { flag: 'caution', replacedScenes: ['relative'] }, { studioApply: { relative: true } }, 'cautionHidden'],
  ['radio', { replacedScenes: ['radio'] }, {}, null],
  ['radio', { replacedScenes: ['radio'] }, { studioApply: { radio: true } }, 'popupOff'],
  ['flag-stings', {}, { popups: { flagStings: false }, flagStings: { enabled: true } }, 'flagStingsOff'],
  ['movers', practice, {}, 'raceOnly'],
  ['movers', { gridKnown: false }, {}, 'noGrid'],
  ['driver-card', { focusInField: false }, {}, 'noFocus'],
  ['driver-card', { focusInField: false, focusCarFlagged: null, capabilities: simCapabilities['assetto-corsa'] }, {}, 'notTold'],
  ['pit-popup', { capabilities: simCapabilities['ac-evo'] }, {}, 'notTold'],
  ['pit-popup', { capabilities: simCapabilities.acc }, {}, null],
  ['car-render', { capabilities: simCapabilities.acc }, {}, 'notTold'],
  ['car-render', { capabilities: simCapabilities.acc }, { carRender: { fallback: 'number' } }, null],
  ['driver-card', { focusInField: false, cars: 0 }, {}, 'noCars'],
  ['driver-card', { focusInField: false, cars: null, sim: 'searching' }, {}, 'noSim'],
  ['status', { cars: null, sim: 'reconnecting' }, {}, 'noSim'],
  ['career-card', { focusHasCareer: false }, {}, 'noCareer'],
  ['driver-cam-card', {}, { driverCams: { 7: { streamId: ' ' } } }, 'noDriverCams'],
  ['driver-cam-card', {}, { driverCams: { 7: { streamId: 'kim' } } }, null],
  ['driver-cam-card', { absentCams: '7,8' }, { driverCams: { 7: usb } }, 'driverCamsAway'],
  ['driver-cam-wall', { absentCams: '7' }, { driverCams: { 7: usb, 8: { streamId: 'kim' } } }, null],
  ['driver-cam-card-2', {}, { driverCamCard2: { offline: 'photo' } }, null],
  ['driver-cam-wall', {}, {}, 'noDriverCams'],
  ['caution-counter', { countedFromLap: 4 }, {}, null],
  ['caution-counter', { countedFromLap: 4, lacksCautions: true }, {}, 'partialCautions'],
  ['laps-led', { countedFromLap: 4, resultsOfficial: true }, {}, 'partialTally'],
  ['draft-packs', { trackType: ' Super Speedway ' }, {}, null],
  ['draft-packs', { trackType: 'super speedway', racePhase: 'cooldown' }, {}, 'raceOnly'],
  ['draft-packs', { ...practice, trackType: 'super speedway' }, {}, 'raceOnly'],
  ['draft-packs', { trackType: 'super speedway', flag: 'caution' }, {}, 'cautionHidden'],
  ['draft-packs', { trackType: 'super speedway', flag: 'red' }, {}, 'cautionHidden'],
  ['zeb-safety-car', {}, {}, 'zebOnly'],
  ['zeb-safety-car', {}, { overlayThemes: { 'zeb-safety-car': 'zeb' } }, null],
  ['hot-lap-cards', { themeId: 'ferro-signal', sessionKind: 'qualifying' }, {}, null],
  ['bumper', {}, {}, 'noAdverts'],
  ['bumper', {}, { media: { items: [read(mediaItem, { id: 'a', role: 'ad' })] } }, null],
  ['norvane-pit-strategy', { themeId: 'norvane' }, {}, 'noFuelSheet'],
  ['norvane-track-facts', { themeId: 'norvane' }, {}, null],
  ['norvane-track-facts', { themeId: 'norvane', trackDrawn: false }, {}, 'noTrackProfile'],
  ['norvane-track-facts', { themeId: 'norvane', trackDrawn: false, cars: null, sim: 'searching' }, {}, 'noSim'],
])('%s with %o and %o: %s', (key, context, patch, expected) => {
  // The patch names only the settings that matter to the case; the rest come from the defaults.
  // Some reasons therefore hang on a default, such as byHandOnly for stayed-out with an empty
  // patch. A change of defaults can break cases here.
  const config = mergeSceneConfig(defaultSceneConfig, patch);
  // Where several reasons hold, the cases fix which one is told. Without a simulator,
  // norvane-track-facts says noSim and not noTrackProfile; with no cars, driver-card says noCars
  // and not noFocus; during the race, position-chart says afterRaceChart, and only in cooldown
  // noSignIn. Reordering the checks can therefore fail a case though each check still works. The
  // spread is shallow: a field in the case replaces the base one whole.
  expect(notAvailableReason(key, { ...race, ...context }, config)?.reason ?? null).toBe(expected);
  // Before the service has told of the session, the context is null and no reason may be given,
  // not even one that follows from the settings alone, such as popupOff.
  expect(notAvailableReason(key, null, config)).toBeNull();
});

// biome-ignore format: one case a line
test.each<[string, Partial<AvailabilityContext>, ScenePatch, string | null]>([
  ['grid', { gridHeld: true }, {}, 'gridNotReady'],
  ['grid', { gridHeld: true, gridRaceStarted: true }, {}, 'gridRaceStarted'],
  ['grid', {}, {}, 'gridNotFired'],
  ['grid', { gridHeld: true }, { grid: { active: true } }, null],
  ['grid', { gridHeld: true, replacedScenes: ['grid'] }, {}, null],
  ['race-info', {}, {}, 'infoNotFired'],
  ['race-info', {}, { raceInfo: { active: true } }, null],
  ['battle', { focusFight: false }, {}, 'noFight'],
  ['battle', { focusFight: null }, {}, null],
  ['laps-led', {}, {}, null],
  ['laps-led', {}, { ovalPylon: { lapsLedAuto: { everyMin: 20 } } }, 'chosenMoments'],
  ['race-recap', {}, { ovalPylon: { raceRecapShow: { show: 'fired' } } }, 'chosenMoments'],
  ['driver-card', {}, {}, null],
  ['driver-card', { themeId: 'norvane' }, {}, 'nextDriver'],
  ['flag-board', { flag: 'yellow' }, {}, null],
  ['flag-board', { flag: 'yellow' }, { localYellowFlags: false }, 'flagIdle'],
  ['flag-board', { flag: 'none', focusCarFlagged: true }, {}, null],
  ['flag-board', { flag: 'none', focusCarFlagged: null }, {}, null],
])('%s with %o and %o waits for: %s', (key, context, patch, expected) => {
  // These reasons are separate from those above, and one scene can have both: race-recap set to
  // fired, without moments, gives byHandOnly there and chosenMoments here.
  const config = mergeSceneConfig(defaultSceneConfig, patch);
  // Here too, unknown facts hold nothing back: battle waits with focusFight false but not with
  // null. The flag board looks at two things, the flag of the track and that of the focused car.
  // The base car has none, so with localYellowFlags off a yellow gives flagIdle, while a flagged
  // car is enough without a track flag. An active grid has no reason left, even while gridHeld is
  // true.
  expect(heldCueReason(key, { ...race, ...context }, config)?.reason ?? null).toBe(expected);
});

// Goes through fieldFacts and not the tables, because those set focusFight by hand and would not
// notice a mistake in how it is worked out.
test('a fight is two neighbours of one class, close together', () => {
  // Cars 0, 2 and 3 share a class, and car 1 stands between them in another. Its 0.2 is the
  // smallest gap of all, so a check that forgot the classes would find a fight for it.
  const cars = [
    simCar(0, { classId: 1, position: 1, classIntervalSec: null }),
    simCar(1, { classId: 2, position: 2, classIntervalSec: 0.2 }),
    simCar(2, { classId: 1, position: 3, classIntervalSec: 0.9 }),
    simCar(3, { classId: 1, position: 4, classIntervalSec: 4 }),
  ];
  // With a limit of 1 second, the 0.9 of car 2 makes a fight for both sides: car 0 has one too,
  // although its own interval is null. The 4 of car 3 is too far. Index 9 is not in the field and
  // gives false, but no focus at all gives null, which must stay apart: false makes the battle
  // graphic say noFight, and null doesn't.
  expect([0, 1, 2, 3, 9, null].map((idx) => fieldFacts(cars, idx, 1).focusFight)).toEqual([
    true,
    false,
    true,
    false,
    false,
    null,
  ]);
});
