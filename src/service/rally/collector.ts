// The one owner of what the rally page shows.
import type { RallyErrorCode, RallyWorkspaceState } from '#common/domain/bridge/rally.ts';
import { listeners } from '#common/lib/listeners.ts';
import { rallyDemoResults } from '#common/race/rally/demoResults.ts';
import { parseRallyResults } from '#common/race/rally/results.ts';
import type { ChosenFile } from '../shell/host/desktopHost.ts';
import { rallyDemoFrame } from './demo.ts';
import { decodeRallyFrame } from './frame.ts';
import { inspectRallySave, MOST_SAVE_BYTES } from './save.ts';
import { readStableFile } from './stableFile.ts';
import { RallyTelemetryReader } from './telemetryReader.ts';

export type RallyFileKind = 'results' | 'save';

export interface RallyCollectorOptions {
  /**
   * When false, `demo`, `start` and both file loads only set the error 'disabled', and `stop`
   * changes nothing.
   */
  enabled: boolean;
  /** Null when the operator cancels. */
  chooseFile(kind: RallyFileKind): Promise<ChosenFile | null>;
  readFile?: (path: string, mostBytes: number) => Promise<Uint8Array>;
  collector?: Pick<RallyTelemetryReader, 'getStatus' | 'start' | 'stop' | 'onStatus' | 'onFrame'>;
}

/**
 * `revision` is left out because `#change` counts it, and `enabled` because it stays as it was
 * constructed.
 */
type Patch = Partial<Omit<RallyWorkspaceState, 'revision' | 'enabled'>>;

/**
 * 8 MiB, which is 8 × 1024 × 1024.
 */
const MOST_RESULTS_BYTES = 8_388_608;

/** A failed operation leaves what was shown before, and says why in `error`. */
export class RallyCollector {
  readonly #changed = listeners<RallyWorkspaceState>();
  readonly #options: RallyCollectorOptions;
  readonly #reader: NonNullable<RallyCollectorOptions['collector']>;
  readonly #unsubscribe: readonly (() => void)[];
  #state: RallyWorkspaceState;
  /** Of the newest file load: one that was overtaken changes nothing. */
  #load = 0;
  #isDisposed = false;

  constructor(options: RallyCollectorOptions) {
    this.#options = options;
    const reader = options.collector ?? new RallyTelemetryReader({ enabled: options.enabled });
    this.#reader = reader;
    this.#state = {
      revision: 0,
      enabled: options.enabled,
      busy: false,
      telemetry: { source: null, status: reader.getStatus(), snapshot: null },
      results: null,
      save: null,
      error: null,
    };
    this.#unsubscribe = [
      reader.onStatus((status) => {
        // A status counts only while live telemetry is shown, so a late one can't overwrite the
        // demo or an imported file.
        const { source, snapshot } = this.#state.telemetry;
        if (source !== 'native') return;
        const { state } = status;
        // On any state but 'connected' the last frame is dropped, lest old values stand beside a
        // lost connection.
        const telemetry = { source, status, snapshot: state === 'connected' ? snapshot : null };
        // When the reader goes on, only 'native-unavailable' is cleared; 'stopped' takes the last
        // branch and leaves the error as it is.
        if (state === 'unavailable') this.#change({ telemetry, error: { code: 'native-unavailable' } });
        else if (state !== 'stopped' && this.#state.error?.code === 'native-unavailable') {
          // A poll had failed, and the reader went on.
          this.#change({ telemetry, error: null });
        } else this.#change({ telemetry });
      }),
      reader.onFrame(({ snapshot }) => {
        const { source } = this.#state.telemetry;
        if (source === 'native') {
          this.#change({ telemetry: { source, status: reader.getStatus(), snapshot } });
        }
      }),
    ];
  }

  /** Hears the state after each change. */
  onChanged(listener: (state: RallyWorkspaceState) => void): () => void {
    return this.#changed.subscribe(listener);
  }

  /** Each change makes a new record: this one stays as it is. */
  get(): Readonly<RallyWorkspaceState> {
    return this.#state;
  }

  demo(): RallyWorkspaceState {
    if (this.#isPermitted()) {
      // Stopped first, so that `getStatus` below tells the state after the stop. The made-up frame
      // then goes through the same decoder as a real one.
      this.#reader.stop();
      const snapshot = decodeRallyFrame(rallyDemoFrame());
      this.#change({
        telemetry: { source: 'demo', status: this.#reader.getStatus(), snapshot },
        results: { source: 'demo', file: rallyDemoResults() },
        save: null,
        error: null,
      });
    }
    return this.get();
  }

  start(): RallyWorkspaceState {
    if (this.#isPermitted()) {
      const status = this.#reader.getStatus();
      const telemetry = { source: 'native', status, snapshot: null } as const;
      // The source must be 'native' before the reader starts: the listeners drop whatever comes
      // while it is something else, so a status sent during `start` would be lost.
      this.#change({ telemetry, results: null, save: null, error: null });
      if (!this.#reader.start()) this.#setError('native-unavailable');
    }
    return this.get();
  }

  stop(): RallyWorkspaceState {
    // Doesn't go through `#isPermitted`, so it works while a file is loading and sets no error
    // when disabled. Imported results or a save stay.
    if (this.#options.enabled && !this.#isDisposed) this.#change({ telemetry: this.#stopReader() });
    return this.get();
  }

  importResults(): Promise<RallyWorkspaceState> {
    return this.#loadFile('results');
  }

  inspectSave(): Promise<RallyWorkspaceState> {
    return this.#loadFile('save');
  }

  /** The page has gone: nothing runs on for it. */
  suspend(): void {
    // Overtakes a pending load. That load then no longer clears `busy` itself, which is why it is
    // cleared below; otherwise later requests would be refused as 'busy'.
    this.#load++;
    this.stop();
    if (this.#state.busy) this.#change({ busy: false });
  }

  dispose(): void {
    if (this.#isDisposed) return;
    this.#load++;
    this.#isDisposed = true;
    // The listeners go before the reader stops, so its last status isn't heard.
    for (const unsubscribe of this.#unsubscribe) unsubscribe();
    this.#reader.stop();
  }

  async #loadFile(kind: RallyFileKind): Promise<RallyWorkspaceState> {
    if (!this.#isPermitted()) return this.get();
    // If this is load 3 and `suspend` makes the number 4, `isNewest` turns false and load 3 leaves
    // the state alone from then on.
    const load = ++this.#load;
    const isNewest = () => this.#load === load;
    this.#change({ busy: true, error: null });
    try {
      const file = await this.#options.chooseFile(kind);
      // A cancelled choice skips this and only ends `busy`; what was shown stays.
      if (file && isNewest()) await this.#apply(kind, file, isNewest);
    } catch {
      if (isNewest()) this.#setError('file-read');
    }
    // An error that `#apply` set must survive this, so only 'busy' is cleared, which a refused
    // second request left while this one ran.
    if (isNewest()) {
      // Somebody asked for more in the meantime: that is over now.
      const isOver = this.#state.error?.code === 'busy';
      this.#change({ busy: false, ...(isOver && { error: null }) });
    }
    return this.get();
  }

  async #apply(kind: RallyFileKind, { path, name }: ChosenFile, isNewest: () => boolean): Promise<void> {
    const read = this.#options.readFile ?? readStableFile;
    const bytes = await read(path, kind === 'results' ? MOST_RESULTS_BYTES : MOST_SAVE_BYTES);
    // The read may have outlasted the page, so the load is checked again before anything is shown.
    if (!isNewest()) return;
    if (kind === 'results') {
      const text = decodedText(bytes);
      if (text === null) return this.#setError('invalid-results');
      const checked = parseRallyResults(text);
      if (!checked.ok) return this.#setError('invalid-results', checked.error.path);
      const results = { source: 'import', file: checked.value } as const;
      // Only a file that passed its check gets here, so a bad one doesn't end live telemetry.
      // Results, save and telemetry replace one another.
      this.#change({ results, save: null, telemetry: this.#stopReader(), error: null });
    } else {
      const checked = inspectRallySave(bytes);
      if (!checked.ok) return this.#setError('invalid-save', checked.error.code);
      const save = { fileName: name, metadata: checked.value };
      this.#change({ save, results: null, telemetry: this.#stopReader(), error: null });
    }
  }

  #stopReader(): RallyWorkspaceState['telemetry'] {
    this.#reader.stop();
    return { source: null, status: this.#reader.getStatus(), snapshot: null };
  }

  /**
   * A refused request sets the reason as the error, which also raises the revision; after
   * `dispose` it is refused without one.
   */
  #isPermitted(): boolean {
    if (this.#isDisposed) return false;
    if (!this.#options.enabled) this.#setError('disabled');
    else if (this.#state.busy) this.#setError('busy');
    else return true;
    return false;
  }

  #setError(code: RallyErrorCode, detail?: string): void {
    this.#change({ error: { code, ...(detail !== undefined && { detail }) } });
  }

  #change(patch: Patch): void {
    if (this.#isDisposed) return;
    // `revision` comes after the patch and grows by one with each change. The state is replaced
    // before listeners hear of it, so `get` called inside one answers the new record.
    this.#state = { ...this.#state, ...patch, revision: this.#state.revision + 1 };
    this.#changed.emit(this.get());
  }
}

function decodedText(bytes: Uint8Array): string | null {
  try {
    // `fatal` makes malformed UTF-8 throw instead of turning into replacement characters, so
    // broken text never reaches the parser.
    return new TextDecoder('utf-8', { fatal: true }).decode(bytes);
  } catch {
    return null;
  }
}
