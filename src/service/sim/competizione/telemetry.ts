// Competizione as a telemetry source.
import type { SimState } from '#common/domain/live/simState.ts';
import { SILENT_MS } from '../constants.ts';
import type { OwnEvent } from '../own/ownEvent.ts';
import { OwnSource, type OwnSourceOptions } from '../own/ownSource.ts';
import { CompetizioneLink, type LinkOptions } from './link.ts';
import type { Message } from './messages.ts';
import { CompetizioneRace } from './race.ts';

export interface CompetizioneOptions extends OwnSourceOptions {
  address: LinkOptions['address'];
}

/**
 * Joins the link, which speaks with the simulator, to the race, which turns messages into states.
 * The base class calls `open`, `close` and `look`; incoming messages go through `#take` to `show`.
 */
export class CompetizioneTelemetry extends OwnSource {
  readonly race: CompetizioneRace;
  readonly link: CompetizioneLink;

  constructor(options: CompetizioneOptions) {
    super('acc', options);
    const { log } = options;
    this.race = new CompetizioneRace({
      log,
      restore: options.sessionStore.load(),
      configure: (builder) => this.configure(builder),
    });
    this.link = new CompetizioneLink({
      address: options.address,
      log,
      now: this.now,
      // Both callbacks use `this.race`, so the race has to be made before the link.
      onMessage: (message) => this.#take(message),
      onConnect: (mayCommand) => this.#offer(mayCommand),
    });
  }

  get isRefused(): boolean {
    return this.link.isRefused;
  }

  protected get event(): OwnEvent | null {
    return this.race.event;
  }

  protected open(): void {
    this.link.connect();
  }

  protected close(): Promise<void> {
    return this.link.close();
  }

  /**
   * A link whose address changed is closed first, so that the next line can connect it to the new
   * one. After `SILENT_MS` without a message it registers again even if it still counts as
   * connected. Track and entries are asked for at each look until they are there, which makes up
   * for a lost datagram.
   */
  protected look(silentMs: number): void {
    if (this.link.isMoved) void this.link.close();
    if (silentMs >= SILENT_MS || !this.link.isConnected) this.link.connect();
    if (!this.race.track) this.link.askForTrack();
    if (this.race.needsEntries(this.now())) this.link.askForEntries();
  }

  #take(message: Message): void {
    this.heard();
    // Read before `take`, which may replace the event. The first event counts as a change too,
    // from undefined to its number.
    const before = this.race.event?.sessionNum;
    const state: SimState | null = this.race.take(message, this.now());
    if (state) this.show(state);
    // The simulator tells neither anew by itself.
    if (this.race.event?.sessionNum !== before) {
      this.link.askForEntries();
      this.link.askForTrack();
    }
  }

  /**
   * Runs at each connection, since the right to command can differ from the last one. Other
   * capabilities are kept.
   */
  #offer(mayCommand: boolean): void {
    this.race.reconnect();
    const commands = { cameraControl: mayCommand, instantReplay: mayCommand, hudPages: mayCommand };
    this.capabilities = { ...this.capabilities, ...commands };
  }
}
