// Whether a graphic that is switched on shows anything now, and what keeps it from doing so.
import { hasHold } from '#common/domain/control/cues.ts';
import { isCautionFlag } from '#common/domain/enums.ts';
import { findOverlay } from '#common/domain/overlays/lookup.ts';
import { driverCamCardConfig } from '#common/domain/scene/cameras/camCard.ts';
import { driverCamWallConfig } from '#common/domain/scene/cameras/camWall.ts';
import { championshipTableKind } from '#common/domain/scene/championshipOverlay.ts';
import { isOverlayOn, studioApplyOn } from '#common/domain/scene/features.ts';
import { hasOwnMoment } from '#common/domain/scene/norvane/history.ts';
import { isFuelSheetUsable } from '#common/domain/scene/norvane/pitStrategy.ts';
import { raceRecapSettings } from '#common/domain/scene/ovalPylon/raceRecapShow.ts';
import { strapLogos } from '#common/domain/scene/partners/strapLogos.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { ShowcallerSettings } from '#common/domain/scene/showcaller.ts';
import { effectiveShowcaller, isShowcallerActive } from '#common/domain/scene/showcallerRules.ts';
import type { SimCapability } from '#common/domain/simulators.ts';
import { resolveThemeAlias } from '#common/domain/themes/lookup.ts';
import { normaliseCarNumber } from '#common/race/carNumber.ts';
import { isNonRace, isRaceFinished, isRaceLive, isRacing } from '#common/race/raceStates.ts';
import { hasStagePlan } from '#common/race/stages.ts';
import { crewCamsOf, isCamUsable } from '../../core/cameras/crewCams.ts';
import { popupLabelKey } from '../../forms/quick/popupLabelKey.ts';
import { isSuperSpeedway } from '../../logic/race/draftPacks.ts';
import { yazrekShouldShow } from '../../logic/race/yazrekFreshness.ts';
import { type AvailabilityContext, historyOverlays } from './availabilityContext.ts';
import { type BlockCode, type BlockReason, blockedBy } from './reasons.ts';

/** What the simulator must tell for a graphic that shows nothing else. */
const toldBySimulator: Readonly<Record<string, SimCapability | undefined>> = {
  'pit-popup': 'pitStatus',
  'stayed-out': 'pitStatus',
  'free-pass': 'cautions',
  'restart-grid': 'cautions',
  'fastest-sector': 'sectors',
  radio: 'radio',
  'career-card': 'iracingData',
};

/** The pictures of cars come with the drivers' ids. */
const paints: SimCapability = 'iracingData';

/** Null = the graphic can show, or nothing is known yet. */
export function notAvailableReason(
  key: string,
  context: AvailabilityContext | null,
  config: SceneConfig,
): BlockReason | null {
  if (!context) return null;
  // A replaced graphic leaves here, so the checks below for simulator data, cars and focus don't
  // apply to it. What still counts for it is decided in `replacementBlockReason`.
  if (context.replacedScenes.includes(key)) return replacementBlockReason(key, context, config);
  // Settings are asked before the race. With a popup switched off and no cars in the session, the
  // operator hears 'popupOff' and not 'noCars'.
  const ofOverlay = overlayBlockReason(key, context, config);
  if (ofOverlay) return ofOverlay;
  // Rows of a finished session need nothing from the running one. Without these two returns an
  // empty field could give 'noCars', and `autoAtFinish` could give 'afterFinish', though there is
  // a board to show. The settings checked above still count.
  if (key === 'results' && context.resultsFromSession) return null;
  if (key === 'podium' && context.podiumFromSession) return null;
  // The car picture depends on the simulator only while its fallback isn't 'number'. With that
  // fallback the key isn't in the table either, so `told` is undefined and nothing is demanded.
  const told = key === 'car-render' && config.carRender.fallback !== 'number' ? paints : toldBySimulator[key];
  // Only an explicit false blocks. Capabilities that aren't known yet, or one that is missing from
  // them, let the graphic through.
  if (told && context.capabilities?.[told] === false) return blockedBy('notTold');
  const needs = findOverlay(key)?.needs ?? [];
  const ofField = needs.includes('session') ? fieldBlockCode(key, context, config) : null;
  if (ofField) return blockedBy(ofField);
  // A missing focus is worth telling only when there are cars to choose from. An unknown count is
  // taken as 0 here, so it gives no reason.
  if (needs.includes('focus') && (context.cars ?? 0) > 0 && !context.focusInField)
    return blockedBy(hidesItsCamera(context) ? 'notTold' : 'noFocus');
  if (key === 'career-card' && context.focusInField && !context.focusHasCareer) return blockedBy('noCareer');
  // Race state comes first; the scoring service is asked only when the race has nothing against
  // the graphic.
  return raceStateBlockReason(key, context, config) ?? yazrekBlockReason(key, context, config);
}

/** No car is in the picture, and nobody here can put one there. */
function hidesItsCamera({ capabilities, focusCarFlagged }: AvailabilityContext): boolean {
  // Both comparisons are strict: with unknown capabilities, or a `focusCarFlagged` that is
  // anything but null, the answer is false and the operator reads 'noFocus'.
  return capabilities?.cameraControl === false && focusCarFlagged === null;
}

/** What the operator's settings and the championship lack, whatever the race does. */
export function overlayBlockReason(
  key: string,
  context: AvailabilityContext,
  config: SceneConfig,
): BlockReason | null {
  const popup = popupSwitch(key);
  if (popup && isPopupOff(key, config)) return blockedBy('popupOff', popupLabelKey(popup));
  const code = settingsBlockCode(key, context, config);
  if (code) return blockedBy(code);
  if (key.startsWith('yazrek-') && !context.yazrekActive) return blockedBy('noYazrek');
  // False means that the past is known to be empty; an unknown past doesn't block. A missing
  // account is named first, because it says more than 'noPastRaces'.
  if (historyOverlays.includes(key) && context.hasPastRaces === false)
    return blockedBy(signInBlock(context) ?? 'noPastRaces');
  const { championship } = context;
  const needsStandings = findOverlay(key)?.needs?.includes('championship') ?? false;
  // Without championship data nothing is known, so nothing is blocked. Only data that has come in
  // without drivers counts as no championship.
  return needsStandings && championship && !championship.drivers ? blockedBy('noChampionship') : null;
}

/** What the race lacks: its kind, its phase, its flag, or figures from its start on. */
function raceStateBlockReason(
  key: string,
  context: AvailabilityContext,
  config: SceneConfig,
): BlockReason | null {
  const code = raceStateBlockCode(key, context, config);
  return code && blockedBy(code);
}

/** The scoring service has no next round, or is too far behind the season. */
export function yazrekBlockReason(
  key: string,
  { championship }: AvailabilityContext,
  { yazrekMovers, yazrekTitleFight }: SceneConfig,
): BlockReason | null {
  if (!championship) return null;
  // Once the championship is known, missing figures of the service count as bad news:
  // `hasNextRound` falls back to false, so the next-round graphic gets 'noNextRound' and not null.
  const { rounds = null, hasNextRound = false } = championship.yazrek ?? {};
  // Being behind is told before missing points. The limit comes from each graphic's own setting,
  // with 1 for the movers and 2 for the title fight when none is stored.
  const scoresBlock = (hideWhenBehind: number) => {
    if (!yazrekShouldShow(rounds, hideWhenBehind)) return blockedBy('yazrekBehind');
    return championship.hasPoints.confirmed ? null : blockedBy('noPoints');
  };
  switch (key) {
    case 'yazrek-next-round':
      return hasNextRound ? null : blockedBy('noNextRound');
    case 'yazrek-season-card':
      return championship.hasPoints.confirmed ? null : blockedBy('noPoints');
    case 'yazrek-movers':
      return scoresBlock(yazrekMovers?.hideWhenBehind ?? 1);
    case 'yazrek-title-fight':
      return scoresBlock(yazrekTitleFight?.hideWhenBehind ?? 2);
    default:
      return null;
  }
}

/** A published design shows by its own rules, but for the switches and settings that it follows. */
function replacementBlockReason(
  key: string,
  context: AvailabilityContext,
  config: SceneConfig,
): BlockReason | null {
  const follows = studioApplyOn(config, key);
  // `isReplacementOff` only says that some switch is off; the reason itself is looked up by the
  // same rules as for a built-in graphic.
  if (isReplacementOff(key, config, follows)) return overlayBlockReason(key, context, config);
  // Only these four can be tied to the race, and only while `follows` is true. Any other replaced
  // graphic that isn't switched off gets null here, whatever the session is.
  const followsRace = ['relative', 'podium', 'results', 'pit-popup'].includes(key) && follows;
  return followsRace ? raceStateBlockReason(key, context, config) : null;
}

/**
 * Tells whether a switch that a replaced graphic obeys is off. The stings, flag stings and
 * ordinary popups obey theirs in any case; `radio` and `sponsors` do so only while the design
 * follows the settings.
 */
function isReplacementOff(key: string, config: SceneConfig, follows: boolean): boolean {
  const { popups, stings, sponsors } = config;
  switch (key) {
    case 'stings':
      return !popups.stings || !stings.enabled;
    case 'flag-stings':
      return !popups.flagStings;
    case 'radio':
      return follows && !popups.radio;
    case 'sponsors':
      return follows && !sponsors.enabled;
    default:
      return isPopupOff(key, config);
  }
}

type PopupSwitch = keyof SceneConfig['popups'];

/** The flag wipes have a second switch of their own, and one reason for both. */
function popupSwitch(key: string): PopupSwitch | undefined {
  // Undefined keeps the flag wipes out of every popup check, so that 'flagStingsOff' from
  // `settingsBlockCode` answers for either switch. Otherwise `overlayBlockReason` could return
  // 'popupOff' first.
  return key === 'flag-stings' ? undefined : (findOverlay(key)?.popup as PopupSwitch | undefined);
}

/**
 * A key without a popup switch is never off here. The fastest lap in 'board' mode isn't a popup,
 * so its switch has no say over it.
 */
function isPopupOff(key: string, { popups, fastestLaps }: SceneConfig): boolean {
  const popup = popupSwitch(key);
  const isBoard = key === 'fastest-lap' && fastestLaps.mode === 'board';
  return popup !== undefined && !popups[popup] && !isBoard;
}

/** For what comes with an account. */
function signInBlock({ withoutAccount }: AvailabilityContext): BlockCode | null {
  if (!withoutAccount) return null;
  return withoutAccount === 'unavailable' ? 'noAccounts' : 'noSignIn';
}

/** What keeps all drivers' cameras off the picture. */
function driverCamsBlock(
  { driverCams }: SceneConfig,
  { absentCams }: Pick<AvailabilityContext, 'absentCams'>,
): BlockCode | null {
  // Assignments whose link can't be used don't count, so a list of nothing but such links gives
  // 'noDriverCams', just like an empty one.
  const assigned = Object.entries(driverCams ?? {}).filter(([, link]) => isCamUsable(link));
  if (assigned.length === 0) return 'noDriverCams';
  const absent = absentCams.split(',');
  // One camera that is there is enough. With cameras for drivers 12 and 34 and `absentCams`
  // "12,34" the answer is 'driverCamsAway'; with a third one for 56 it is null.
  return assigned.every(([custId]) => absent.includes(custId)) ? 'driverCamsAway' : null;
}

/** The card of a single driver that is always the one in the picture. */
const watchesFollowed = ({ onesToWatch: { style, feature } }: SceneConfig) =>
  style === 'feature' && feature.subject === 'focus';

/** They may be those of another event. */
function pickedCarsBlock(
  picked: readonly string[],
  { carNumbers, leagueNumbers }: AvailabilityContext,
): BlockCode | null {
  // Without the numbers of the field nobody can tell whether the picks are here, so nothing is
  // blocked.
  if (!carNumbers) return null;
  const here = new Set([...carNumbers, ...leagueNumbers]);
  // One pick that is found is enough, on the car or in the league's list. Only the pick is
  // normalised here; the numbers of the context are compared as they come, so they have to be in
  // that form already.
  return picked.some((number) => here.has(normaliseCarNumber(number))) ? null : 'picksAway';
}

const isCallerOn = ({ enabled, qualifying }: ShowcallerSettings) => enabled && qualifying.mode !== 'off';

/**
 * Goes by settings alone, and by what the context tells of look, cameras, stages and car numbers.
 * It never looks at the kind or phase of the session; `raceStateBlockCode` does that. A key
 * without a case has no settings that could block it.
 */
function settingsBlockCode(key: string, context: AvailabilityContext, config: SceneConfig): BlockCode | null {
  const { themeId } = context;
  // A look chosen for this one graphic wins over that of the whole scene. If neither is known,
  // `look` stays empty and the check for `onlyLook` is passed over.
  const look = resolveThemeAlias(config.overlayThemes[key] ?? themeId ?? '');
  const onlyLook = findOverlay(key)?.onlyLook;
  if (onlyLook && look && look !== onlyLook) return onlyLook === 'zeb' ? 'zebOnly' : 'norvaneOnly';
  switch (key) {
    case 'stings':
      return config.stings.enabled ? null : 'stingsOff';
    case 'flag-stings':
      return config.popups.flagStings && config.flagStings.enabled ? null : 'flagStingsOff';
    case 'sponsors': {
      // 'sponsorsOff' is told only while the overlay itself is switched on. Otherwise the logos
      // decide.
      if (!config.sponsors.enabled && isOverlayOn(config, key)) return 'sponsorsOff';
      return strapLogos(config, themeId ?? '').length > 0 ? null : 'noSponsors';
    }
    case 'bumper':
      return config.media.items.some(({ role }) => role === 'ad') ? null : 'noAdverts';
    case 'hot-lap-cards':
      return isCallerOn(effectiveShowcaller(config.showcaller, themeId)) ? null : 'engineOff';
    case 'league-schedule':
      return config.leagueSchedule.rounds.length > 0 ? null : 'noSchedule';
    case 'broadcast-team': {
      const { members } = config.broadcastTeam;
      // A member whose role and name are both blank, or only spaces, doesn't count as crew.
      return members.some(({ role, name }) => role.trim() || name.trim()) ? null : 'noCrew';
    }
    case 'booth-cams': {
      const cams = crewCamsOf(config.broadcastTeam.members, config.boothCams.memberIds);
      return cams.length > 0 ? null : 'noBoothCams';
    }
    case 'driver-cam-card':
    case 'driver-cam-card-2': {
      // Each of the two cards has its own settings, number 1 or 2. Missing cameras matter only
      // when `offline` is 'hide'; with any other value the card isn't blocked for them.
      const { offline } = driverCamCardConfig(config, key === 'driver-cam-card' ? 1 : 2);
      return offline === 'hide' ? driverCamsBlock(config, context) : null;
    }
    case 'driver-cam-wall':
      return driverCamWallConfig(config).offline === 'hide' ? driverCamsBlock(config, context) : null;
    case 'stage-counter': {
      const { ovalPylon, autoRaceControl } = config;
      // Either is enough: stages that have already begun while `stageMode` isn't 'off', or a plan
      // in the settings. So the counter isn't blocked in mid-race for want of a plan.
      const isRunByPlan = context.stagesBegun && ovalPylon.stageMode !== 'off';
      const hasStages = hasStagePlan(ovalPylon, autoRaceControl.config.scheduler.stageCautions);
      return isRunByPlan || hasStages ? null : 'noStages';
    }
    case 'ones-to-watch': {
      const { source, manualCars } = config.onesToWatch;
      // The list of cars matters only when the operator picks by hand. A card that follows the
      // focus takes no notice of it, even if `source` is still 'manual'.
      if (watchesFollowed(config) || source !== 'manual') return null;
      return manualCars.length === 0 ? 'noWatchList' : pickedCarsBlock(manualCars, context);
    }
    case 'position-chart': {
      const { mode, drivers } = config.positionChart;
      if (mode !== 'compare') return null;
      return drivers.length === 0 ? 'noChartCars' : pickedCarsBlock(drivers, context);
    }
    case 'norvane-pit-strategy':
      return isFuelSheetUsable(config.norvanePitStrategy) ? null : 'noFuelSheet';
    default:
      return null;
  }
}

/** For graphics that show a running session. */
function fieldBlockCode(
  key: string,
  { sim, cars, gridKnown, sessionKind, racePhase }: AvailabilityContext,
  { movers }: SceneConfig,
): BlockCode | null {
  // A lost connection blocks only when there are no cars: with 20 cars still known, the graphic
  // stays available while the simulator is 'reconnecting'. A count of null or 0 gives 'noSim'
  // here; once connected, only 0 gives 'noCars'.
  if ((sim === 'searching' || sim === 'reconnecting') && !cars) return 'noSim';
  if (cars === 0) return 'noCars';
  // Places gained are counted from the grid unless the baseline is 'restart'. With 30 cars in a
  // live race and no known grid, `movers` gets 'noGrid'; with the restart baseline it gets null.
  const countsFromGrid =
    key === 'movers' && movers.baseline !== 'restart' && isRaceLive(sessionKind, racePhase);
  return countsFromGrid && cars !== null && !gridKnown ? 'noGrid' : null;
}

/** They tell of cars that race each other. */
const ofRacing: ReadonlySet<string> = new Set(['battle', 'battle-card', 'free-pass', 'restart-grid']);
/** No other session has what they tell of. */
const ofRace: ReadonlySet<string> = new Set([
  ...ofRacing,
  ...['caution-counter', 'green-light', 'laps-led', 'pit-popup', 'stage-counter', 'stayed-out'],
]);

/**
 * Two rules for whole groups come first, then one case for each graphic with rules of its own. A
 * key without a case is never blocked by the race.
 */
function raceStateBlockCode(
  key: string,
  context: AvailabilityContext,
  config: SceneConfig,
): BlockCode | null {
  const { sessionKind, racePhase, resultsOfficial, seriesId, leagueId } = context;
  const isRace = sessionKind === 'race';
  const hasRunningOrder = isRaceLive(sessionKind, racePhase);
  const isOver = isRaceFinished(sessionKind, racePhase);
  // A tally counts as partial when it starts after lap 1: from lap 12 `laps-led` gets
  // 'partialTally'. An unknown start is taken as 0 and passes.
  const isPartial = (context.countedFromLap ?? 0) > 1;
  // This runs before the switch, so the cases of these graphics below can take a race for granted.
  if (!isRace && ofRace.has(key)) return 'raceOnly';
  if (isOver && ofRacing.has(key)) return 'raceOnly';
  switch (key) {
    case 'movers':
      return hasRunningOrder ? null : 'raceOnly';
    case 'race-recap': {
      if (!hasRunningOrder) return 'raceOnly';
      const { show, moments } = raceRecapSettings(config.ovalPylon);
      // The recap has two ways to be called: a moment chosen in its settings, or the close of a
      // pit cycle. With `show` on 'fired' and neither of them, only the operator can bring it up.
      const isCalled = moments.length > 0 || config.strategy.pitCycle.actions.onClose === 'stayedOut+recap';
      return show === 'fired' && !isCalled ? 'byHandOnly' : null;
    }
    case 'ones-to-watch': {
      const { source } = config.onesToWatch;
      const countsPlaces = !watchesFollowed(config) && ['gainers', 'losers', 'swing'].includes(source);
      return countsPlaces && !hasRunningOrder ? 'raceOnly' : null;
    }
    case 'green-light':
      // The other way round from its neighbours: here a running order is what blocks.
      return hasRunningOrder ? 'startOver' : null;
    case 'stayed-out':
      return config.strategy.pitCycle.actions.onClose === 'none' ? 'byHandOnly' : null;
    case 'qualifying-status':
    case 'hot-lap-cards': {
      const { enabled, qualifying } = effectiveShowcaller(config.showcaller, context.themeId);
      const isCalled = enabled && isShowcallerActive(qualifying.mode, sessionKind);
      // The status shows in qualifying even when the showcaller is off; the hot-lap cards need the
      // showcaller in any case.
      const isShown = isCalled || (key === 'qualifying-status' && sessionKind === 'qualifying');
      return isShown ? null : 'qualifyingOnly';
    }
    case 'draft-packs': {
      // Checked from the most lasting to the most passing: the track, the phase, then the flag.
      // Under caution on the wrong kind of track the operator reads 'superspeedwayOnly'.
      if (!config.draftPacks.showOnAllTracks && !isSuperSpeedway(context.trackType))
        return 'superspeedwayOnly';
      if (!isRacing(sessionKind, racePhase)) return 'raceOnly';
      return context.flag && isCautionFlag(context.flag) ? 'cautionHidden' : null;
    }
    case 'podium':
    case 'results': {
      // A hold lifts the wait for the finish, but not the podium's need of lap times further down.
      // Without one, `autoAtFinish` gives 'afterFinish' until the race is over, or 'ofBefore' if a
      // stored cue still says 'hold' but `hasHold` doesn't accept it.
      const isHeld = hasHold(config, key, context.cueSessionUid);
      // One that was called up in an earlier session goes off when the race starts.
      if (!isHeld && config[key].autoAtFinish && !isOver)
        return config.overlayCues[key]?.mode === 'hold' ? 'ofBefore' : 'afterFinish';
      // Best laps decide there: without one the board would come up later, when nobody expects it.
      const hasNobody = isNonRace(context.sessionKind) && context.hasTimes === false;
      return key === 'podium' && hasNobody ? 'noTimes' : null;
    }
    case 'position-chart': {
      // Official results end the race for this chart even if the phase doesn't say so yet, but
      // only in a race session.
      const hasEnded = isOver || (isRace && resultsOfficial);
      if (config.positionChart.mode !== 'official') return null;
      if (!hasEnded) return 'afterRaceChart';
      // From the simulator's web data, too.
      return signInBlock(context);
    }
    case 'norvane-last-here':
    case 'norvane-career':
    case 'norvane-championship':
    case 'norvane-head-to-head': {
      // One that was shown for a moment doesn't come again.
      const isHeld = hasHold(config, key, context.cueSessionUid);
      return isHeld || hasOwnMoment(key, config.norvaneHistory) ? null : 'onlyCalled';
    }
    case 'norvane-track-facts':
    case 'norvane-track-intro':
      return context.trackDrawn === false ? 'noTrackProfile' : null;
    case 'series-logo':
    case 'series-standings':
      // A league can stand in for the series only in the standings: with `seriesId` 0 and
      // `leagueId` 5, `series-standings` goes on to the account check while `series-logo` gets
      // 'noSeries'.
      if (!(seriesId > 0 || (key === 'series-standings' && leagueId > 0))) return 'noSeries';
      // What they show comes from the simulator's web data.
      return signInBlock(context);
    case 'championship-finals':
      return context.championship?.phase === 'regular' ? 'noPlayoff' : null;
    case 'championship-standings': {
      const isCup = championshipTableKind(config.championshipOverlay) === 'endurance';
      return isCup && context.championship?.hasCup === false ? 'noCup' : null;
    }
    case 'championship-bubble':
      // The lasting reason goes first: without a cut there is no bubble at all, then the end of
      // the playoffs, then a field that is all through. Missing points are asked about last.
      if (context.championship?.hasCut === false) return 'noCut';
      if (context.championship?.phase === 'complete') return 'playoffOver';
      return context.championship?.isAllThrough ? 'allThrough' : pointsBlock(context, config);
    case 'championship-hero':
    case 'championship-titlefight':
      return pointsBlock(context, config);
    case 'relative':
      return config.relative.hideUnderCaution && context.flag === 'caution' ? 'cautionHidden' : null;
    case 'laps-led':
      return isPartial ? 'partialTally' : null;
    case 'caution-counter':
      return context.lacksCautions ? 'partialCautions' : null;
    default:
      return null;
  }
}

function pointsBlock({ championship }: AvailabilityContext, config: SceneConfig): BlockCode | null {
  // Any mode but 'confirmed' reads the projected points. Only an explicit false blocks, so a
  // championship that isn't known yet gives null.
  const isMoving = config.championshipOverlay.pointsMode !== 'confirmed';
  return championship?.hasPoints[isMoving ? 'projected' : 'confirmed'] === false ? 'noPoints' : null;
}
