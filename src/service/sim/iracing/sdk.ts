// The simulator's programming interface, as the optional native package offers it on Windows.

export type Variable = readonly (number | boolean)[];

/** What is used of the native object. */
export interface IracingSdk {
  startSDK(): boolean;
  stopSDK(): void;
  isRunning(): boolean;
  /** Waits for the next frame; false when none came in time. */
  waitForData(timeoutMs: number): boolean;
  getSessionData(): string;
  /** Rises with every change of the session text. */
  getSessionVersionNum(): number;
  /** Another one for each start of the simulator's session. */
  getSessionConnectionID(): number;
  /** Null for a variable that this simulator doesn't have; a single figure is a list of one. */
  getTelemetryVariable(name: string): { value: Variable } | null;
  broadcast(message: number, ...args: number[]): void;
}

const members: readonly (keyof IracingSdk)[] = [
  'startSDK',
  'stopSDK',
  'isRunning',
  'waitForData',
  'getSessionData',
  'getSessionVersionNum',
  'getSessionConnectionID',
  'getTelemetryVariable',
  'broadcast',
];

const PACKAGE = '@irsdk-node/native';

/** Answers the reason as a text when there is nothing to read the simulator with. */
export async function loadSdk(
  load: () => Promise<unknown> = () => import(PACKAGE),
): Promise<IracingSdk | string> {
  let sdk: Record<string, unknown>;
  try {
    const loaded = (await load()) as Record<string, unknown>;
    const offered = { ...(loaded.default as object | undefined), ...loaded } as Record<string, unknown>;
    if (isStandIn(offered)) return 'the package only stands in for the simulator here';
    if (typeof offered.NativeSDK !== 'function') return 'the package has no "NativeSDK"';
    sdk = new (offered.NativeSDK as new () => Record<string, unknown>)();
  } catch (error) {
    return String(error);
  }
  if (isStandIn(sdk)) return 'the package only stands in for the simulator here';
  const missing = members.filter((name) => typeof sdk[name] !== 'function');
  return missing.length > 0 ? `the package lacks ${missing.join(', ')}` : (sdk as unknown as IracingSdk);
}

/** Away from Windows the package answers with canned data, which must never look like a race. */
function isStandIn(offered: Record<string, unknown>): boolean {
  return [offered.isMocked, offered.sdkIsMocked].some((flag) =>
    typeof flag === 'function' ? flag.call(offered) === true : flag === true,
  );
}
