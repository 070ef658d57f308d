/*
 * Answers the pages' calls about the application itself: version, policy, consent, error reports,
 * the tour, notices and feedback. Arguments come in as unknown and are narrowed here before
 * settings, usage or the log see them; feedback alone is passed on as it came. What the handlers
 * work on comes in through `deps`, and the only state kept here is the count of error reports for
 * each window.
 */
import { setTimeout as wait } from 'node:timers/promises';
import type { AppBridge, FeedbackAnswer, NetworkAddress } from '#common/domain/bridge/app.ts';
import type { Settings } from '#common/domain/settings.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import type { Log } from '../../../lib/log.ts';
import type { DesktopHost } from '../../host/desktopHost.ts';
import type { Usage } from '../../usage/usage.ts';
import type { Windows } from '../../windows/windows.ts';
import { asName, asText } from '../arguments.ts';
import type { BridgeServer, Handlers } from '../server.ts';

const STACK_LENGTH = 4000;
const REPORTS_A_MINUTE = 20;
const PAGE_START_MS = 10_000;
const PAGE_LOOK_MS = 100;

export function registerApp(
  bridge: BridgeServer,
  deps: {
    appVersion: string;
    networkAddress: NetworkAddress | null;
    /** Writes the licences of what the application is built on, and answers where. */
    writeNotices(): Promise<string>;
    settings: {
      get(): Pick<Settings, 'policyAcceptedVersion' | 'telemetryConsent'>;
      update(patch: Partial<Settings>): void;
    };
    host: Pick<DesktopHost, 'openExternal'>;
    windows: Pick<Windows, 'open'>;
    usage: Pick<Usage, 'trackEvent' | 'forget'>;
    sendFeedback(feedback: unknown): Promise<FeedbackAnswer>;
    log: Log;
  },
): void {
  const { settings, usage, log } = deps;
  const mayReport = rateLimit(REPORTS_A_MINUTE, 60_000);
  const handlers: Handlers<AppBridge> = {
    getAppVersion: () => deps.appVersion,
    track: (_caller, name, props) => usage.trackEvent(asText(name), isRecord(props) ? props : {}),
    getNetworkAddress: () => deps.networkAddress,
    // The shape is checked first, so a malformed report uses up none of the window's 20 a minute.
    reportError({ key }, report) {
      if (!isRecord(report) || !mayReport(key)) return;
      const stack = asText(report.stack).slice(0, STACK_LENGTH);
      log.error(`[page] ${asText(report.message)}`, { source: asText(report.source), window: key, stack });
    },
    getPolicyStatus: () => ({ acceptedVersion: settings.get().policyAcceptedVersion }),
    // A blank or non-text version is stored as null, which takes an earlier acceptance back.
    acceptPolicy: (_caller, version) => settings.update({ policyAcceptedVersion: asName(version) }),
    getTelemetryConsent: () => settings.get().telemetryConsent,
    setTelemetryConsent(_caller, on) {
      // Anything but true counts as a no. The refusal is stored before `forget` runs.
      settings.update({ telemetryConsent: on === true });
      if (on !== true) usage.forget();
    },
    async startTour(_caller, chapter) {
      await deps.windows.open('control');
      const name = asName(chapter);
      // Sent to the control window alone. The loop below takes a falsy answer from `publish` as
      // nobody listening yet, and tries again every 100 ms.
      const start = () => bridge.publish('onTourStart', name ? { chapter: name } : {}, 'control');
      // A window that has just opened listens a moment later.
      for (const lastTry = Date.now() + PAGE_START_MS; !start(); await wait(PAGE_LOOK_MS)) {
        // Looked at only after a failed try, so there is at least one; after 10 seconds the page
        // gets an error.
        if (Date.now() > lastTry) throw new Error('the control window has no tour');
      }
    },
    async openThirdPartyNotices() {
      try {
        const file = await deps.writeNotices();
        return (await deps.host.openExternal(file)) ? {} : { error: `${file} could not be opened.` };
      } catch (error) {
        return { error: String(error) };
      }
    },
    submitFeedback: (_caller, feedback) => deps.sendFeedback(feedback),
  };
  bridge.register<AppBridge>(handlers, { events: ['onTourStart'] });
}

/** Says for each key whether one more is allowed within the period. */
function rateLimit(most: number, periodMs: number): (key: string) => boolean {
  // Lives as long as the handlers do, with one entry for each key.
  const counts = new Map<string, { since: number; count: number }>();
  return (key) => {
    const now = Date.now();
    const last = counts.get(key);
    // The period starts with the first report and does not slide: after one at 0 s and 19 more by
    // 59 s, the next is refused, and at 60 s a new count begins.
    const current = last && now - last.since < periodMs ? last : { since: now, count: 0 };
    counts.set(key, current);
    // Refused reports are counted too, but do not make the period longer.
    return ++current.count <= most;
  };
}
