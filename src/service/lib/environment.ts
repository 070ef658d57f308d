// The environment variables that steer one run. They are read here, once, and handed on as a record.

import { deployment } from '#common/domain/deployment.ts';
import type { SimulatorLink } from '#common/domain/settings.ts';
import { isSimId } from '#common/domain/simulators.ts';
import { clamp } from '#common/lib/clamp.ts';
import type { LogLevel } from './log.ts';

const LOG_LEVELS: readonly LogLevel[] = ['debug', 'info', 'warn', 'error'];
const GUARD_MODES = ['off', 'report', 'block'] as const;

export type Environment = ReturnType<typeof readEnvironment>;

/** What is unset or makes no sense reads as its default. Ports are checked in `serverPort`, the data link's beside it. */
export function readEnvironment(env: NodeJS.ProcessEnv, packaged: boolean) {
  const text = (name: string) => env[name]?.trim() ?? '';
  const isOn = (name: string) => text(name) === '1';
  const mock = isOn('QOR_MOCK');
  /** For variables that a released build ignores. */
  const developerText = (name: string) => (!packaged || mock ? text(name) : '');
  const sim = text('QOR_SIM');

  return {
    packaged,
    mock,
    mockCars: wholeNumber(text('QOR_MOCK_CARS'), 2, 64),
    mockEvent: text('QOR_MOCK_EVENT'),
    mockStart: text('QOR_MOCK_START'),
    mockSpeed: wholeNumber(text('QOR_MOCK_SPEED'), 1, 10) ?? 1,
    mockSeed: wholeNumber(text('QOR_MOCK_SEED'), 0, 0xffffffff) ?? 1,
    mockTrackLimits: isOn('QOR_MOCK_LIMITS'),
    mockHeat: isOn('QOR_MOCK_HEAT')
      ? {
          scored: text('QOR_MOCK_HEAT_SCORED') !== '0',
          pointsOff: isOn('QOR_MOCK_HEAT_POINTS_OFF'),
          confirmed: isOn('QOR_MOCK_HEAT_CONFIRMED'),
          wrongId: isOn('QOR_MOCK_HEAT_WRONG_ID'),
        }
      : null,
    /** A simulator for this run only. */
    sim: isSimId(sim) ? sim : null,
    /** Where simulators are found, for this run only; the settings tell the rest. */
    simulatorLinks: {
      'assetto-corsa': linkOf({ host: text('QOR_AC_HOST'), port: text('QOR_AC_PORT') }),
      acc: linkOf({
        host: text('QOR_ACC_HOST'),
        port: text('QOR_ACC_PORT'),
        password: text('QOR_ACC_PASSWORD'),
        commandPassword: text('QOR_ACC_COMMAND_PASSWORD'),
      }),
    },
    bind: text('QOR_BIND') || '127.0.0.1',
    originGuard: oneOf(GUARD_MODES, text('QOR_ORIGIN_GUARD')) ?? 'block',
    diagnosticLines: isOn('QOR_DIAG'),
    relayEnabled: text('QOR_RELAY') !== '0',
    ndiKernel: text('QOR_NDI_KERNEL'),
    paintFolder: text('QOR_PAINT_DIR'),
    /** Stays empty where the simulator's folder is found without it. */
    ownPaintFolder: text('QOR_PAINT_DIR'),
    showcallerFaults: text('QOR_QA_ENGINE_FAULTS') !== '',
    rally: !packaged && isOn('QOR_DEV_RALLY'),
    backendUrl: text('QOR_BACKEND_URL'),
    backendKey: text('QOR_BACKEND_KEY'),
    /** The public timing page, on which guests join a room. Empty: there are no rooms. */
    timingPageUrl: text('QOR_TIMING_PAGE_URL') || deployment.timingPageUrl,
    gpuMode: text('QOR_GPU_MODE'),
    gpuCrashTest: developerText('QOR_GPU_CRASH_TEST') === '1',
    /** Credentials for development: never stored, never logged. */
    editorToken: developerText('QOR_AI_TOKEN'),
    yazrek: {
      key: developerText('QOR_YAZREK_KEY'),
      organization: developerText('QOR_YAZREK_ORG'),
      series: developerText('QOR_YAZREK_SERIES'),
      /** Where the scoring service answers. */
      url: text('QOR_YAZREK_URL'),
      /** A made-up season in its place: "new", "running", "behind" or "over". */
      season: developerText('QOR_MOCK_YAZREK'),
    },
    localCamMembers: developerText('QOR_LOCALCAM_MAP')
      .split(',')
      .map((id) => id.trim())
      .filter((id) => id !== ''),
    /** Made-up cameras in place of the machine's own. */
    fakeCameras: wholeNumber(developerText('QOR_FAKE_CAMERAS'), 0, 8) ?? 0,
    browser: text('QOR_BROWSER'),
    windows: text('QOR_WINDOWS') !== '0',
    logLevel: oneOf(LOG_LEVELS, text('QOR_LOG_LEVEL')) ?? 'info',
  };
}

/** What is set of it. */
function linkOf({ port, ...texts }: Readonly<Record<string, string>>): Partial<SimulatorLink> {
  const set = Object.entries(texts).filter(([, value]) => value !== '');
  const number = wholeNumber(port ?? '', 1, 65535);
  return { ...Object.fromEntries(set), ...(number !== null && { port: number }) };
}

function wholeNumber(text: string, low: number, high: number): number | null {
  return /^\d+$/.test(text) ? clamp(Number(text), low, high) : null;
}

function oneOf<T extends string>(allowed: readonly T[], text: string): T | null {
  return allowed.find((value) => value === text) ?? null;
}
