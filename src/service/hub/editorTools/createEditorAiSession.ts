// The one session in which an outside AI model may work on drafts: from the moment in which the operator turns it on.
// It tells a model how long its help is wanted. Against programs it is no lock: on this machine they may change designs
// and turn it on themselves, as the operator's own tools do; elsewhere they need the installation's key.
import { randomBytes, timingSafeEqual } from 'node:crypto';
import { isRecord } from '#common/lib/isRecord.ts';
import type { Log } from '../../lib/log.ts';

export interface EditorAiOptions {
  /** In place of a new one each time; "" for none. */
  fixedToken: string;
  log: Log;
  /** A session has ended. */
  report(used: AiDriveReport): void;
  now?: () => number;
}

export interface AiDriveReport {
  toolsCalled: number;
  screenshots: number;
  rateLimited: boolean;
  end: EndReason;
}
type EndReason = 'operator' | 'expired' | 'shutdown';

/** What the operator has open. */
export interface EditorFocus {
  mode?: 'theme' | 'overlay';
  themeDraftId?: string;
  overlayId?: string;
}

export interface EditEntry {
  seq: number;
  /** ISO time. */
  t: string;
  tool: string;
  draftId: string;
  kind: DraftKind;
}
export type DraftKind = 'overlay' | 'theme';

export interface Activity {
  tool: string;
  ok: boolean;
  summary: string;
  draftId?: string;
  reason?: string;
}
export type ActivityEntry = Activity & { seq: number; ts: string };
export type FeedbackNote = { ts: string; text: string };

export type EditorAiSession = ReturnType<typeof createEditorAiSession>;

const WINDOW_MS = 60_000;
export const toolRates = { mutations: 30, screenshots: 10 } as const;
const EXPIRY_MS = 4 * 3_600_000;
const kept = { edits: 30, activity: 200, feedback: 50 } as const;
const FEEDBACK_LENGTH = 500;

export function createEditorAiSession({ fixedToken, log, report, now = Date.now }: EditorAiOptions) {
  let token: Buffer | null = null;
  let lastBeat = 0;
  const edits: EditEntry[] = [];
  /** Edits since the service began. */
  let rev = 0;
  let use = newUse();

  const isoNow = () => new Date(now()).toISOString();

  function isActive(): boolean {
    if (token && now() - lastBeat > EXPIRY_MS) disable('expired');
    return token !== null;
  }

  function disable(reason: EndReason = 'operator') {
    if (!token) return;
    token = null;
    const { toolsCalled, screenshots, rateLimited } = use;
    use = newUse();
    log.info('mcp.disabled', { reason });
    report({ toolsCalled, screenshots, rateLimited, end: reason });
  }

  function heartbeat(): boolean {
    if (!isActive()) return false;
    lastBeat = now();
    return true;
  }

  /** At most so many within a minute. */
  function allow(tool: string, what: keyof typeof toolRates): boolean {
    const cap = toolRates[what];
    const recent = use.times[what].filter((time) => time > now() - WINDOW_MS);
    const isAllowed = recent.length < cap;
    use.times[what] = isAllowed ? [...recent, now()] : recent;
    if (!isAllowed) {
      use.rateLimited = true;
      log.warn('mcp.rateLimited', { tool, cap });
    }
    return isAllowed;
  }

  return {
    isActive,
    disable,
    heartbeat,
    /** A new session with a new token: the one before ends. */
    enable(): string {
      const text = fixedToken || randomBytes(32).toString('base64url');
      token = Buffer.from(text);
      lastBeat = now();
      use = newUse();
      log.info('mcp.enabled', { fixed: fixedToken !== '' });
      return text;
    },
    checkToken(text: unknown): boolean {
      if (!isActive() || !token || typeof text !== 'string') return false;
      const given = Buffer.from(text);
      return given.length === token.length && timingSafeEqual(given, token);
    },

    getEditorFocus: (): EditorFocus => ({ ...use.focus }),
    setEditorFocus(focus: unknown) {
      if (!isActive() || !isRecord(focus)) return;
      const { mode } = focus;
      const themeDraftId = filled(focus.themeDraftId);
      const overlayId = filled(focus.overlayId);
      use.focus = {
        ...((mode === 'theme' || mode === 'overlay') && { mode }),
        ...(themeDraftId && { themeDraftId }),
        ...(overlayId && { overlayId }),
      };
    },

    allowMutation: (tool: string) => allow(tool, 'mutations'),
    allowScreenshot(tool: string) {
      const isAllowed = allow(tool, 'screenshots');
      if (isAllowed) use.screenshots += 1;
      return isAllowed;
    },

    getRev: () => rev,
    editsSince: (seq: number) => edits.filter((edit) => edit.seq > seq),
    recordEdit(tool: string, draftId: string, kind: DraftKind) {
      rev += 1;
      edits.push({ seq: rev, t: isoNow(), tool, draftId, kind });
      if (edits.length > kept.edits) edits.shift();
    },

    getActivitySeq: () => use.toolsCalled,
    activitySince: (seq: number) => use.activity.filter((entry) => entry.seq > seq),
    recordActivity({ tool, ok, summary, draftId, reason }: Activity): ActivityEntry {
      use.toolsCalled += 1;
      const entry = {
        seq: use.toolsCalled,
        ts: isoNow(),
        tool,
        ok,
        summary,
        ...(draftId && { draftId }),
        ...(reason && { reason }),
      };
      use.activity = [...use.activity, entry].slice(-kept.activity);
      return entry;
    },

    /** For the model: it comes with the answer to its next call. */
    queueFeedback(note: unknown): boolean {
      const text = filled(note).slice(0, FEEDBACK_LENGTH);
      if (!text) return false;
      use.feedback = [...use.feedback, { ts: isoNow(), text }].slice(-kept.feedback);
      log.info('mcp.feedback', { len: text.length });
      return true;
    },
    feedbackPending: () => use.feedback.length > 0,
    drainFeedback(): FeedbackNote[] {
      const notes = use.feedback;
      use.feedback = [];
      return notes;
    },
  };
}

/** What a session begins with. */
function newUse() {
  return {
    toolsCalled: 0,
    screenshots: 0,
    rateLimited: false,
    times: { mutations: [] as number[], screenshots: [] as number[] },
    activity: [] as ActivityEntry[],
    feedback: [] as FeedbackNote[],
    focus: {} as EditorFocus,
  };
}

function filled(value: unknown): string {
  return typeof value === 'string' ? value.trim() : '';
}
