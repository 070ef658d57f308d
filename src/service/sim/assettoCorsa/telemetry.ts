// A server of Assetto Corsa as a telemetry source.
import { STALE_MS } from '../constants.ts';
import type { OwnEvent } from '../own/ownEvent.ts';
import { OwnSource, type OwnSourceOptions } from '../own/ownSource.ts';
import { AssettoCorsaLink, type LinkOptions } from './link.ts';
import type { Message } from './messages.ts';
import { AssettoCorsaRace } from './race.ts';
import { askForCar, askForSession, sendPositions } from './requests.ts';

export interface AssettoCorsaOptions extends OwnSourceOptions {
  address: LinkOptions['address'];
}

const INTERVAL_MS = 100;
const ASK_AGAIN_MS = 1000;

export class AssettoCorsaTelemetry extends OwnSource {
  readonly link: AssettoCorsaLink;
  readonly #race: AssettoCorsaRace;
  /**
   * Minus infinity makes both times long past, so the first look asks at once for the session and
   * for positions.
   */
  #askedAt = Number.NEGATIVE_INFINITY;
  #positionsAt = Number.NEGATIVE_INFINITY;
  /**
   * Unknown slots already asked for since the last round of questions; clearing it lets a lost
   * answer be asked for again.
   */
  readonly #strangers = new Set<number>();
  #nextSlot = 0;

  constructor(options: AssettoCorsaOptions) {
    super('assetto-corsa', options);
    this.#race = new AssettoCorsaRace({
      log: options.log,
      restore: options.sessionStore.load(),
      configure: (builder) => this.configure(builder),
    });
    this.link = new AssettoCorsaLink({
      address: options.address,
      log: options.log,
      onMessage: (message) => this.#take(message),
    });
  }

  protected get event(): OwnEvent | null {
    return this.#race.event;
  }

  protected open(): void {
    void this.link.open();
  }

  protected close(): void {
    this.link.close();
  }

  /**
   * Opens the link on every call, but sends its questions at most once per ASK_AGAIN_MS.
   */
  protected look(): void {
    void this.link.open();
    const now = this.now();
    if (now - this.#askedAt < ASK_AGAIN_MS) return;
    this.#askedAt = now;
    this.link.send(askForSession());
    // A server that was started anew has forgotten who asked for positions.
    if (now - this.#positionsAt >= STALE_MS) this.link.send(sendPositions(INTERVAL_MS));
    // Who came and went can be lost on the way.
    const { slots } = this.#race;
    // One slot per round, in turn: with slots 0, 3 and 7 and a counter of 4, the index is 1 and
    // slot 3 is asked. An empty list gives undefined, and nothing is sent.
    const slot = slots[this.#nextSlot++ % Math.max(1, slots.length)];
    if (slot !== undefined) this.link.send(askForCar(slot));
    this.#strangers.clear();
  }

  #take(message: Message): void {
    this.heard();
    // A restart or a new session asks for positions at once, without waiting until they count as
    // stale.
    if (message.type === 'restarted' || (message.type === 'session' && message.isNew)) {
      this.link.send(sendPositions(INTERVAL_MS));
      this.link.send(askForSession());
    }
    // Comes before the race takes the message, so a slot is judged by what was known until then.
    if (message.type === 'car') this.#meet(message.car);
    const state = this.#race.take(message, this.now());
    if (state) this.show(state);
  }

  /** Only cars that drive are asked for, and each of them once a second. */
  #meet(slot: number): void {
    // Set before the early return, because positions of known cars also prove that the server
    // still sends them.
    this.#positionsAt = this.now();
    if (this.#race.isKnown(slot) || this.#strangers.has(slot)) return;
    this.#strangers.add(slot);
    this.link.send(askForCar(slot));
  }
}
