// Decides from what happens in the race when a card comes up by itself: one of the pylon's dock, the race information or
// the recap. What it sees first, and what it sees first of another session, is no news.
import { isCautionFlag, type SessionKind, type SimFlag } from '#common/domain/enums.ts';
import type { SessionPayload, StandingsCar } from '#common/domain/live/payloads.ts';
import { isOverlayOn } from '#common/domain/scene/features.ts';
import type { AutoCard, CardMoment, DockKind } from '#common/domain/scene/ovalPylon/cardAuto.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { findBattleGroups } from '#common/race/battles.ts';
import { isRacing } from '#common/race/raceStates.ts';
import { sessionKey } from '#common/race/sessionKeys.ts';
import { cardRules, dockCardOnAir, isDockCard, isInDock, mayShowRaceInfo } from './cardRules.ts';

/**
 * Handed in with each call, so the engine reads no clock and no store. The time has to be on the
 * same clock as the nonce of a fired card, as the two are compared.
 */
export interface CardContext {
  readonly config: SceneConfig;
  readonly nowMs: number;
}

export interface SeenSession
  extends Pick<
    SessionPayload,
    'sessionTime' | 'racePhase' | 'pitCycle' | keyof Parameters<typeof sessionKey>[0]
  > {
  readonly stageCount: number;
}

/**
 * The cards to bring up right now. A queued card is not in it; pump returns it later.
 */
type Cards = readonly AutoCard[];
interface Waiting {
  readonly kind: DockKind;
  readonly at: number;
}

/** A pair calls for a card when the second one is so near, in seconds, and fights for one of the first places. */
const BATTLE_SEC = 1;
const BATTLE_PLACES = 10;
/** Session seconds between two calls of battles. */
const BATTLE_COOLDOWN_SEC = 60;
/** A card that had to wait longer comes too late to be understood. */
const QUEUE_AGE_MS = 30_000;
/** So long the configuration may take to confirm a card. */
const PENDING_MS = 3000;

/**
 * Each on-method compares what arrives with what it stored last and asks for cards where the
 * difference is news. Requests share one dock: a card is returned at once when it is free, queued
 * when it is busy, and dropped when its kind is not in the dock. The caller has to show what is
 * returned, because the engine already counts it as called.
 */
export class AutomationEngine {
  #flag: SimFlag | null = null;
  /**
   * Null until a session is seen, so the stages that are over by then call nothing.
   */
  #stages: number | null = null;
  /** Undefined: not seen yet. */
  #fastestId: number | null | undefined;
  #cycleSeq: number | null | undefined;
  /**
   * For each card, the last cycle seen, whether it was due, and the rule that judged it.
   */
  readonly #cycleDue = new Map<AutoCard, { seq: number; due: boolean; sig: string }>();
  /** Session seconds at which the running interval of a card began. */
  readonly #everyFrom = new Map<AutoCard, number>();
  /**
   * Null before the first standings; an empty set means that they held no close pair.
   */
  #battles: ReadonlySet<string> | null = null;
  #battleReadyAt = 0;
  #sessionTime = 0;
  #racing = false;
  /** The simulator or the service is gone for a while. It comes back to the race that it has left: that is no news. */
  #isAway = false;
  #sessionId: string | null = null;
  #queue: readonly Waiting[] = [];
  /**
   * The card just called, until the configuration shows it. Without it a second card in that gap
   * would find the dock free.
   */
  #pending: Waiting | null = null;

  /**
   * Leaves session id, time and racing state alone, since onSession writes them right after the
   * call.
   */
  reset(): void {
    this.#flag = null;
    this.#stages = null;
    this.#fastestId = undefined;
    this.#cycleSeq = undefined;
    this.#cycleDue.clear();
    this.#everyFrom.clear();
    this.#battles = null;
    this.#battleReadyAt = 0;
    this.#queue = [];
    this.#pending = null;
  }

  onFlag(flag: SimFlag, context: CardContext): Cards {
    if (this.#isAway) return [];
    const before = this.#flag;
    // Stored before the race is checked, so a caution that began before the racing phase is no
    // news once it starts.
    this.#flag = flag;
    if (before === null || !this.#racing) return [];
    if (flag === 'caution' && before !== 'caution') return this.#fire('caution', context);
    // Only a direct change from caution to green is a restart; with another flag in between there
    // is none.
    return before === 'caution' && flag === 'green' ? this.#fire('restart', context) : [];
  }

  onSession(session: SeenSession, context: CardContext): Cards {
    this.#isAway = session.sessionKind === 'unknown';
    // Leaves before anything is stored, so the values from before the gap are what the return is
    // compared with.
    if (this.#isAway) return [];
    const { stageCount, pitCycle } = session;
    const id = sessionKey(session);
    // Has to come before the comparisons below, or the stages of the last session would be
    // measured against this one. A session without a key neither resets nor replaces the known
    // one.
    if (id && this.#sessionId && id !== this.#sessionId) this.reset();
    this.#sessionId = id ?? this.#sessionId;
    this.#sessionTime = session.sessionTime;
    const inRace = session.sessionKind === 'race';
    this.#racing = isRacing(session.sessionKind, session.racePhase);

    const hasStageEnded = this.#stages !== null && stageCount > this.#stages && inRace;
    this.#stages = stageCount;
    const seq = pitCycle?.seq ?? null;
    const before = this.#cycleSeq;
    this.#cycleSeq = seq;
    const hasClosed = before !== undefined && pitCycle?.state === 'closed' && pitCycle.seq > (before ?? -1);
    return [
      ...(hasStageEnded ? this.#fire('stageEnd', context) : []),
      ...(hasClosed ? this.#fire('cycleClose', context) : []),
      ...this.#cycleMoments(pitCycle, context),
      ...this.#everyMinutes(context),
    ];
  }

  onFastestLap(id: number | null, context: CardContext): Cards {
    const before = this.#fastestId;
    this.#fastestId = id;
    const isNews = before !== undefined && id !== null && id !== before && this.#racing;
    return isNews ? this.#fire('fastestLap', context) : [];
  }

  onStandings(cars: readonly StandingsCar[], kind: SessionKind, context: CardContext): Cards {
    if (this.#isAway) return [];
    const before = this.#battles;
    const battles = closePairs(cars, kind);
    // Stored ahead of the checks below. Pairs that form under caution or during the cooldown are
    // known afterwards and do not call late.
    this.#battles = battles;
    // Behind the pace car everybody is close.
    if (this.#flag && isCautionFlag(this.#flag)) return [];
    if (!before || !this.#racing || this.#sessionTime < this.#battleReadyAt) return [];
    if ([...battles].every((pair) => before.has(pair))) return [];
    const cards = this.#fire('battle', context);
    // The cooldown starts even if the card was only queued, as long as some rule asks for battles.
    if (cards.length > 0 || this.wants('battle', context.config)) {
      this.#battleReadyAt = this.#sessionTime + BATTLE_COOLDOWN_SEC;
    }
    return cards;
  }

  /** Brings up the next card that waits for the dock. Call it every second. */
  pump(context: CardContext): Cards {
    this.#queue = this.#queue.filter(({ at }) => context.nowMs - at <= QUEUE_AGE_MS);
    // Asking whether the dock is busy also clears a called card that is confirmed or has timed
    // out.
    if (this.#queue.length === 0 || this.#busy(context)) return [];
    const next = this.#queue.findIndex(({ kind }) => isInDock(context.config, kind));
    const card = this.#queue[next];
    // Also drops the cards ahead of the chosen one, whose kinds have left the dock. If none is
    // left in it, the whole queue goes.
    this.#queue = card ? this.#queue.slice(next + 1) : [];
    return card ? this.#dock(card.kind, context) : [];
  }

  wants(moment: CardMoment, config: SceneConfig): boolean {
    return cardRules(config).some(([, { moments }]) => moments.includes(moment));
  }

  #fire(moment: CardMoment, context: CardContext): Cards {
    // The order of the rules decides who gets a free dock first; the cards after it line up
    // behind.
    return cardRules(context.config)
      .filter(([, { moments }]) => moments.includes(moment))
      .flatMap(([card]) => this.#request(card, context));
  }

  /** Once for each pit cycle, when enough green laps have followed it. */
  #cycleMoments(cycle: SessionPayload['pitCycle'], context: CardContext): Cards {
    return cardRules(context.config).flatMap(([card, { moments, afterLaps }]) => {
      const moment = moments.find((one) => one === 'cycleRestart' || one === 'cycleLaps');
      const before = this.#cycleDue.get(card);
      if (!moment || !cycle) {
        this.#cycleDue.delete(card);
        return [];
      }
      const greenLaps = cycle.state === 'closed' ? (cycle.greenLaps ?? null) : null;
      const due = greenLaps !== null && (moment === 'cycleRestart' || greenLaps >= afterLaps);
      // A changed rule starts afresh. Going from five laps to two with three already driven would
      // otherwise make the card due at once.
      const sig = `${moment}:${afterLaps}`;
      this.#cycleDue.set(card, { seq: cycle.seq, due, sig });
      // News is a later cycle, or the same one if it was not due before. The first cycle a card
      // sees is neither, so it only sets the mark.
      const isNews =
        before?.sig === sig && (cycle.seq > before.seq || (cycle.seq === before.seq && !before.due));
      return due && isNews ? this.#request(card, context) : [];
    });
  }

  #everyMinutes(context: CardContext): Cards {
    return cardRules(context.config).flatMap(([card, { moments, everyMin }]) => {
      if (!this.#racing || !moments.includes('everyMin')) {
        this.#everyFrom.delete(card);
        return [];
      }
      const from = this.#everyFrom.get(card);
      const hasRewound = from !== undefined && this.#sessionTime < from;
      const isDue = from !== undefined && this.#sessionTime - from >= everyMin * 60;
      // The first look starts the interval without a card. From 100 with 10 minutes it is due at
      // 700, and the next one counts from the moment of the call, so a jump over several intervals
      // calls once. Time running backwards restarts it silently.
      if (from === undefined || hasRewound || isDue) this.#everyFrom.set(card, this.#sessionTime);
      return isDue ? this.#request(card, context) : [];
    });
  }

  #request(card: AutoCard, context: CardContext): Cards {
    const { config, nowMs } = context;
    if (card === 'raceInfo') return mayShowRaceInfo(config) ? [card] : [];
    if (card === 'raceRecap') return isOverlayOn(config, 'race-recap') ? [card] : [];
    if (!isDockCard(card) || !isInDock(config, card)) return [];
    const busyWith = this.#busy(context);
    if (!busyWith) return this.#dock(card, context);
    // A card on air or in the queue is not added again, and the queued one keeps its first time
    // and so its age limit.
    const isKnown = busyWith === card || this.#queue.some(({ kind }) => kind === card);
    if (!isKnown) this.#queue = [...this.#queue, { kind: card, at: nowMs }];
    return [];
  }

  #dock(kind: DockKind, { nowMs }: CardContext): Cards {
    this.#pending = { kind, at: nowMs };
    return [kind];
  }

  #busy({ config, nowMs }: CardContext): DockKind | null {
    if (this.#pending) {
      const { kind, at } = this.#pending;
      // A card called at 1,000,000 is confirmed by that nonce or a later one. An older nonce
      // belongs to an earlier card, and none at all never confirms.
      const isConfirmed = (config.ovalPylon.dock.fire?.nonce ?? Number.NEGATIVE_INFINITY) >= at;
      // Unconfirmed for 3 seconds, the call is given up, and the configuration alone says what is
      // on air.
      if (!isConfirmed && nowMs - at < PENDING_MS) return kind;
      this.#pending = null;
    }
    return dockCardOnAir(config, nowMs);
  }
}

function closePairs(cars: readonly StandingsCar[], kind: SessionKind): Set<string> {
  const pairs = findBattleGroups(cars, BATTLE_SEC, kind).flatMap((group) =>
    group.cars.flatMap(({ car, gapAhead }, index) => {
      // The first car of a group has nobody ahead and forms no pair.
      const ahead = group.cars[index - 1]?.car;
      const isClose = ahead && gapAhead !== null && gapAhead <= BATTLE_SEC;
      // The place of the car behind counts: tenth chasing ninth is in, eleventh chasing tenth is
      // not.
      const isInFront = car.position >= 1 && car.position <= BATTLE_PLACES;
      // The key keeps the running order, so after a pass the same two cars make a new pair.
      return isClose && isInFront ? [`${ahead.carIdx}-${car.carIdx}`] : [];
    }),
  );
  return new Set(pairs);
}
