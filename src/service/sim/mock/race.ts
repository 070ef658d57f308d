// A race of the simulated weekend, from the grid to the cool-down lap.
import type { RacePhase, SimFlag, StartLight } from '#common/domain/enums.ts';
import { followFlags } from './carFlags.ts';
import { Caution } from './caution.ts';
import type { MockEvent } from './events.ts';
import { type Happening, type Mishap, stepMishaps } from './mishaps.ts';
import { gridDist, PaceCar } from './pacing.ts';
import { callIn, type PitRules } from './pitLane.ts';
import { type Phase, putAt, type Racer } from './racer.ts';
import { randomFor, spread } from './random.ts';
import { createScript, type Script } from './script.ts';
import {
  free,
  type Limit,
  moveRacer,
  type Run,
  type RunOptions,
  type SessionStatus,
  STEP_SEC,
} from './session.ts';
import { Timekeeping } from './timekeeping.ts';
import { type RoadOrder, stepTraffic } from './traffic.ts';
import { troubleLimit } from './trouble.ts';

const GRID_SEC = 20;
/** The start lights of a standing start, in seconds on the grid. */
const LIGHTS = { ready: 12, set: 16 } as const;
/** Of a rolling start: this many metres before the line. */
const SET_LIGHT_M = 450;
const GO_LIGHT_SEC = 5;
const GREEN_FLAG_SEC = 15;
/** After the winner, others have this long to reach the line, or a lap where that takes longer. */
const FINISH_SEC = 60;
const COOLDOWN_SEC = 75;
const COOLDOWN_EFFORT = 0.6;
const RAIN_GROWS_SEC = 90;
const RADIO = { everySec: 45, forSec: 6 } as const;

/**
 * The stages follow from a few times that start as null: `greenAt`, then `#finishedAt`, then
 * `#cooldownAt`. Each is set once and never taken back; `caution` comes and goes between the first
 * two. `step` must be called with rising times, one `STEP_SEC` apart, and is what moves the cars;
 * `status` only reads. Script and mishaps get the race itself and act through its public methods
 * and fields.
 */
export class Race implements Run {
  readonly event: MockEvent;
  readonly racers: readonly Racer[];
  readonly times: Timekeeping;
  readonly lapsTotal: number | null;
  readonly seed: string;
  caution: Caution | null = null;
  /** The car that was in trouble last. */
  inTrouble: Racer | null = null;
  /** All contacts and spins so far, and whatever was ordered. */
  readonly happened: Happening[] = [];
  /** Two cars that are about to touch. */
  rivals: [ahead: Racer, behind: Racer] | null = null;
  /**
   * Up to this time the flag is yellow, unless checkered, caution or a fresh green goes before it.
   */
  yellowUntil = 0;
  rainsSince: number | null = null;
  /**
   * Start of the race clock. A restart leaves it alone, so time under caution counts as race time.
   */
  greenAt: number | null = null;
  /** Laps of the leader under cautions that the script doesn't know of. */
  lapsLost = 0;
  readonly #secTotal: number | null;
  readonly #road: RoadOrder;
  readonly #script: Script;
  readonly #mishaps: Set<Mishap>;
  readonly #chance;
  /**
   * Cars that have stood in their stall at any time in this race; no car is taken out again.
   */
  readonly #stopped = new Set<Racer>();
  #time = 0;
  #gridSec = GRID_SEC;
  #formation: PaceCar | null = null;
  /**
   * Unlike `greenAt`, this is renewed at each restart, for the green flag alone.
   */
  #flaggedGreenAt: number | null = null;
  #isLastLap = false;
  #finishedAt: number | null = null;
  #cooldownAt: number | null = null;
  #isScripted = false;
  #cautionFlags = 0;
  #cautionLaps = 0;
  #leadChanges = 0;
  #lapLeader: Racer | null = null;
  /**
   * The leader's laps at the last count, so that each lap is counted once.
   */
  #lapsCounted = 0;

  /** The racers in the order of the grid. */
  constructor({ event, session, racers, seed, mishaps }: RunOptions) {
    this.event = event;
    this.racers = racers;
    this.seed = seed;
    this.lapsTotal = session.laps;
    this.#secTotal = session.sec;
    this.#road = [...racers];
    this.#chance = randomFor(seed, 'race');
    this.times = new Timekeeping(racers, event, true);
    this.#script = createScript(session.script ?? {});
    this.#mishaps = new Set(mishaps);
    // A rolling start has a whole lap to drive before the line, so the field begins one lap
    // further back. On a 5000 m track the first car starts at -1.002 instead of -0.002, and
    // distance 0 is the start in both cases.
    const lapsToRun = event.standingStart ? 0 : 1;
    racers.forEach((racer, slot) => {
      putAt(racer, event.circuit, gridDist(event, slot) - lapsToRun);
      racer.where = 'track';
      racer.paceSlot = { line: slot % 2, row: Math.floor(slot / 2) };
    });
  }

  get leader(): Racer {
    // Relies on at least one racer; with none, the cast would hide an undefined.
    return this.times.order[0] as Racer;
  }

  /** Completed by the leader. */
  get laps(): number {
    return this.times.laps(this.leader);
  }

  get isLastLap(): boolean {
    return this.#isLastLap;
  }

  get isOver(): boolean {
    return this.#cooldownAt !== null && this.#time >= this.#cooldownAt + COOLDOWN_SEC;
  }

  get isUnderGreen(): boolean {
    return this.greenAt !== null && !this.caution && this.#finishedAt === null;
  }

  /** A caution on the last lap goes on to the finish. */
  get #isRestartDue(): boolean {
    return !this.#isLastLap && this.#finishedAt === null;
  }

  step(time: number): void {
    this.#time = time;
    if (this.greenAt === null) this.#formUp(time);
    else if (this.caution?.step(time, STEP_SEC)) this.#restart(time);
    // Checked after the lines above, so the script already runs in the very step in which the race
    // goes green.
    if (this.isUnderGreen) this.#script.step(this, time);
    stepMishaps(this.#mishaps, this, time);

    const { event, racers } = this;
    const wetness = this.wetness;
    const rules: PitRules = { event, carCount: racers.length, isWet: wetness > 0 };
    // Asked again here, because script or mishaps may have brought out a caution a moment ago, and
    // the traffic must know of it in this same step.
    const isRace = this.isUnderGreen;
    stepTraffic(this.#road, event.circuit, event.racing, { time, sec: STEP_SEC, wetness, isRace });
    const crossed: Racer[] = [];
    for (const racer of racers) {
      const isOnLine = moveRacer(racer, this.#limit(racer, time), this.times, time, rules);
      // Noted while the visit exists: leaving the pits clears it. The loose comparison also covers
      // a car without a visit.
      if (racer.visit?.stoppedAt != null) this.#stopped.add(racer);
      if (isOnLine) crossed.push(racer);
      this.#callIn(racer, time);
    }
    // Only now is it known who of those that cross together was the first.
    crossed.sort((a, b) => this.times.of(a).passedAt - this.times.of(b).passedAt);
    // All crossings come before the lap count below. A timed race depends on it: `#crossLine` must
    // still see whether the lap just ended was the last one. Counted first, a lap could turn into
    // the last lap and finish the race at the same crossing, without a white flag.
    for (const racer of crossed) this.#crossLine(racer, time);
    if (this.laps > this.#lapsCounted) this.#countLap(this.leader);
    this.#followFinish(time);
    // Only near whole seconds: 12.0 passes, 12.3 doesn't. The rounding absorbs the small errors of
    // a summed-up time.
    if (Math.round(time * 10) % 10 === 0) followFlags(this, time);
  }

  /** From 0 dry to 1 soaked. */
  get wetness(): number {
    // Rises evenly: 45 seconds of rain give 0.5, and from 90 on it stays at 1.
    return this.rainsSince === null ? 0 : Math.min(1, (this.#time - this.rainsSince) / RAIN_GROWS_SEC);
  }

  status(): SessionStatus {
    const isForming = this.greenAt === null;
    const { doubleFile } = this.event.pacing;
    // 3 is two by two, 2 one by one. Below, 1 stands for the time before the start and 4 for
    // racing without a pace car.
    const restartMode = doubleFile ? 3 : 2;
    return {
      flag: this.#flag(),
      racePhase: this.#phase(),
      startLight: this.#startLight(),
      paceMode: isForming ? 1 : this.caution ? restartMode : 4,
      hasPaceCar: this.caution !== null || (isForming && !this.event.standingStart),
      oneToGreen: this.#isRestartDue && (this.caution?.oneToGreen ?? false),
      secRemaining: this.#secTotal === null ? null : Math.max(0, this.#secTotal - this.#raceSec()),
      lapsRemaining: this.lapsTotal === null ? null : Math.max(0, this.lapsTotal - this.laps),
      wetness: this.wetness,
      radioCarIdx: this.#talking(),
      cautionFlags: this.#cautionFlags,
      cautionLaps: this.#cautionLaps,
      leadChanges: this.#leadChanges,
    };
  }

  startCaution(time: number, isScripted = false): void {
    // A caution during another one, before the start or after the finish is ignored, so callers
    // needn't check.
    if (!this.isUnderGreen) return;
    this.#isScripted = isScripted;
    this.#cautionFlags += 1;
    // Attacks and flying laps end here, as nobody may carry them on behind the pace car.
    for (const racer of this.racers) {
      racer.attack = null;
      racer.isFlying = false;
    }
    this.caution = new Caution({
      event: this.event,
      // The order of this moment counts, whatever happens behind the pace car.
      racers: [...this.times.order],
      time,
      chance: this.#chance,
      boxSec: (racer) => this.boxSec(racer),
      hasStopped: (racer) => this.#stopped.has(racer),
    });
  }

  /** Length of a normal stop. */
  boxSec(racer: Racer): number {
    // The chance is asked at each call, so two calls for one car may differ. A value of 0.4 gives
    // 11 seconds.
    return 9 + 5 * racer.chance.pits();
  }

  /** The start procedure begins now. */
  startNow(): void {
    // Can only bring the start forward. Called at 5 seconds, the procedure begins with the next
    // step; after the planned time it changes nothing.
    this.#gridSec = Math.min(this.#gridSec, this.#time);
  }

  upset(racer: Racer, kind: 'hit' | 'crash' | 'spin', time: number): void {
    racer.trouble = { kind, at: time };
    racer.attack = null;
    this.inTrouble = racer;
  }

  befall(racer: Racer, course: readonly Phase[], time: number, whenOver?: (time: number) => void): void {
    // Replaces any trouble the car already has. `whenOver` is left out when not given, instead of
    // being present as undefined.
    racer.trouble = { kind: 'mishap', at: time, course, ...(whenOver && { whenOver }) };
    racer.attack = null;
    this.inTrouble = racer;
  }

  #raceSec(): number {
    return this.greenAt === null ? 0 : this.#time - this.greenAt;
  }

  #formUp(time: number): void {
    const { event } = this;
    if (time < this.#gridSec) return;
    if (event.standingStart) {
      this.#start(time);
      return;
    }
    const first = this.racers[0];
    if (!this.#formation && first) {
      // Made once, at the first step after the wait, and standing still: it picks up speed in its
      // own `step`.
      this.#formation = new PaceCar(event, first.dist, 0);
      this.#formation.lineUp(this.racers, true);
    }
    // `step` is also true one lap too early, when the first car leaves the grid over the line. On
    // a 5000 m track the pace car is then at about -0.988, so the check for a distance above 0
    // lets that pass; a lap later it is at 0.012 and the race starts.
    if (this.#formation?.step(STEP_SEC) && this.#formation.dist > 0) this.#start(time);
  }

  #start(time: number): void {
    this.greenAt = time;
    this.#flaggedGreenAt = time;
    this.#formation = null;
    this.#endPacing();
  }

  #restart(time: number): void {
    this.caution = null;
    this.#flaggedGreenAt = time;
    this.#endPacing();
  }

  /**
   * Slots from the grid or the last caution must go, or a later line-up could place cars by them.
   */
  #endPacing(): void {
    for (const racer of this.racers) {
      racer.paceSlot = null;
      racer.paceFlags = 0;
    }
  }

  #limit(racer: Racer, time: number): Limit {
    const { trouble } = racer;
    // Trouble goes before everything else: a spinning car follows neither the pace car nor the
    // race.
    if (trouble) return troubleLimit(racer, trouble, time);
    if (this.greenAt === null) {
      // Until the pace car exists the limit is 0, which holds the cars on the grid.
      const mps = this.#formation?.limit(racer) ?? 0;
      return { mps, brakingMps2: 10 };
    }
    // Under caution only cars on the track are held to a slot; those in the pits are not bound to
    // the pace car here.
    if (!this.caution || racer.where !== 'track') return free;
    return { mps: this.caution.paceCar.limit(racer), brakingMps2: 10 };
  }

  #callIn(racer: Racer, time: number): void {
    const { plan } = racer;
    const mayCome = !this.caution && this.#finishedAt === null;
    // A plan that can't be carried out yet is kept, so a stop that falls due under caution is made
    // after the restart. After the finish none is begun.
    if (!plan || time < plan.at || !mayCome || racer.visit || racer.where !== 'track') return;
    callIn(racer, plan.purpose, plan.boxSec);
    racer.plan = null;
  }

  #crossLine(racer: Racer, time: number): void {
    // Crossing the line on the way to the start is no lap: no new form and no wear on the tyres.
    if (this.greenAt === null) return;
    const { racing } = this.event;
    racer.form = racing.form * spread(racer.chance.form);
    racer.isFlying = false;
    racer.tyreLaps += 1;
    const isLeader = racer === this.leader;
    // The leader ends the race by running the distance. From then on each car is finished at its
    // next crossing, however many laps it is down.
    if (this.#finishedAt !== null || (isLeader && this.#isDistanceRun(time))) this.#finish(racer, time);
  }

  #countLap(leader: Racer): void {
    this.#lapsCounted = this.laps;
    // Compared only once a lap, so passes back and forth within a lap don't count. The first
    // leader is no change.
    if (this.#lapLeader && this.#lapLeader !== leader) this.#leadChanges += 1;
    this.#lapLeader = leader;
    if (this.caution) {
      this.#cautionLaps += 1;
      // Laps of scripted cautions are left out, since the script already allows for them.
      if (!this.#isScripted) this.lapsLost += 1;
    }
    // In a timed race it is the last lap if another one of the leader's usual length would run
    // over the time: with 1200 seconds and a lap of 90, passing at 1115 makes it the last, passing
    // at 1105 doesn't.
    this.#isLastLap =
      this.lapsTotal === null
        ? this.#raceSec() + leader.lapSec > (this.#secTotal ?? 0)
        : this.laps === this.lapsTotal - 1;
  }

  #isDistanceRun(time: number): boolean {
    if (this.lapsTotal !== null) return this.laps >= this.lapsTotal;
    // The white flag comes first, also when the last lap took longer than it should.
    const isTimeUp = this.#secTotal !== null && time - (this.greenAt ?? time) >= this.#secTotal;
    // Say the leader passed at 1105 of 1200 seconds and needs 100 for the next lap. At 1205 the
    // time is up, but no last lap was shown: it begins now, and the race ends one lap later.
    return isTimeUp && this.#isLastLap;
  }

  #finish(racer: Racer, time: number): void {
    // Keeps the time of the first finisher, from which the wait for the others is measured.
    this.#finishedAt ??= time;
    if (this.times.of(racer).finishedLaps !== null) return;
    this.times.finish(racer);
    // A car that was already slower than the cool-down pace doesn't speed up.
    racer.effort = Math.min(racer.effort, COOLDOWN_EFFORT);
    racer.attack = null;
    // With an endless stop the car stays in its stall. A visit already under way is stretched
    // instead of replaced, so the car needn't come in twice.
    if (racer.visit) racer.visit.boxSec = Infinity;
    else callIn(racer, 'garage', Infinity);
  }

  #followFinish(time: number): void {
    if (this.#finishedAt === null || this.#cooldownAt !== null) return;
    // Nobody waits for cars in the pits, out of the race or disqualified.
    const isWaiting = this.racers.some(
      (racer) => racer.where === 'track' && !racer.disqualified && this.times.of(racer).finishedLaps === null,
    );
    // With a slowest class of 100 seconds a lap, the others get 120 seconds instead of 60.
    const slowestLap = Math.max(...this.event.classes.map((carClass) => 1.2 * carClass.lapSec));
    if (!isWaiting || time >= this.#finishedAt + Math.max(FINISH_SEC, slowestLap)) this.#cooldownAt = time;
  }

  #flag(): SimFlag {
    const time = this.#time;
    // The order decides which flag shows when several apply. A restart that leads into the last
    // lap shows green for 15 seconds before the white.
    if (this.#finishedAt !== null) return 'checkered';
    if (this.caution) return 'caution';
    if (this.#flaggedGreenAt !== null && time < this.#flaggedGreenAt + GREEN_FLAG_SEC) return 'green';
    if (time < this.yellowUntil) return 'yellow';
    return this.#isLastLap ? 'white' : 'none';
  }

  #phase(): RacePhase {
    if (this.greenAt === null) return 'pre';
    // Stays 'racing' under caution too; the flag tells the difference.
    if (this.#finishedAt === null) return 'racing';
    return this.#cooldownAt === null ? 'checkered' : 'cooldown';
  }

  #startLight(): StartLight {
    const time = this.#time;
    if (this.greenAt !== null) return time < this.greenAt + GO_LIGHT_SEC ? 'go' : 'none';
    if (!this.event.standingStart) {
      // Distances before the start are negative: -0.05 on a 5000 m track is 250 metres to go, so
      // the light is on 'set'.
      const toLine = -(this.racers[0]?.dist ?? -1) * this.event.circuit.lengthM;
      return this.#formation && toLine < SET_LIGHT_M ? 'set' : 'none';
    }
    if (time >= LIGHTS.set) return 'set';
    return time >= LIGHTS.ready ? 'ready' : 'none';
  }

  #talking(): number | null {
    const { everySec, forSec } = RADIO;
    // Someone talks in the first 6 of every 45 seconds, and only after the start: at 93 seconds
    // yes, at 100 no.
    if (this.greenAt === null || this.#time % everySec >= forSec) return null;
    const turn = Math.floor(this.#time / everySec);
    const among = this.racers.filter((racer) => racer.where !== 'gone');
    // Seeded by the turn, so repeated calls within one message name the same car as long as the
    // list of cars stays the same. It uses a generator of its own, so asking for the status
    // doesn't change the course of the race.
    return among[Math.floor(randomFor(this.seed, 'radio', turn)() * among.length)]?.carIdx ?? null;
  }
}
