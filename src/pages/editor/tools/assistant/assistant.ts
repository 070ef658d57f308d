// The operator's side of an AI assistant of his own: a program elsewhere that changes drafts through the service. The
// session runs on while its sheet is closed.
import { type Answer, getJson, postJson } from '../../api/requests.ts';
import { createStore, type Store } from '../../state/store.ts';

export interface AssistantEdit {
  readonly seq: number;
  readonly tool: string;
  readonly kind: 'overlay' | 'theme';
  readonly draftId: string;
  /** ISO time. */
  readonly t: string;
}

export interface AssistantCall {
  readonly seq: number;
  /** ISO time. */
  readonly ts: string;
  readonly tool: string;
  readonly ok: boolean;
  readonly summary: string;
}

export interface Feedback {
  readonly id: number;
  readonly text: string;
  /** "queued": it comes with the assistant's next step. */
  readonly status: 'sending' | 'queued' | 'delivered';
}

export interface Assistant {
  readonly live: boolean;
  /** Known to the page that has switched it on. */
  readonly access: { readonly token: string; readonly config: unknown } | null;
  /** The newest first, as all lists here. */
  readonly edits: readonly AssistantEdit[];
  /** It has changed something since the operator last looked. */
  readonly hasEdited: boolean;
  readonly calls: readonly AssistantCall[];
  readonly lastCallAt: number;
  readonly feedback: readonly Feedback[];
  readonly failed: boolean;
}

/** What the editor shows, so that the assistant knows what "this" is. */
export type Focus =
  | { readonly mode: 'theme'; readonly themeDraftId: string }
  | { readonly mode: 'overlay'; readonly overlayId: string };

interface Beat {
  readonly live: boolean;
  readonly edits: readonly AssistantEdit[];
  readonly activity: readonly AssistantCall[];
  readonly activitySeq: number;
  readonly feedbackPending: boolean;
}

const BEAT_MS = 2000;
const KEPT = { edits: 30, calls: 100, feedback: 20 } as const;
export const FEEDBACK_LENGTH = 500;

const rested: Assistant = {
  live: false,
  access: null,
  failed: false,
  edits: [],
  hasEdited: false,
  calls: [],
  lastCallAt: 0,
  feedback: [],
};

export type AssistantBridge = ReturnType<typeof createAssistant>;

interface Service {
  readonly get: typeof getJson;
  readonly post: typeof postJson;
}

interface Editor {
  readonly focus: () => Focus | null;
  /** Hears what the assistant has changed. */
  readonly onEdits: (edits: readonly AssistantEdit[]) => void;
}

export function createAssistant(
  { focus, onEdits }: Editor,
  service: Service = { get: getJson, post: postJson },
) {
  const store: Store<Assistant> = createStore(rested);
  let seen = { edits: 0, calls: 0 };
  let notes = 0;
  let timer: ReturnType<typeof setTimeout> | undefined;
  /** Another one for each session: what an earlier one still answers counts no more. */
  let session = 0;

  const change = (next: Partial<Assistant>) => store.set({ ...store.get(), ...next });

  /** `rev`: the number of the last edit that was made before. */
  function begin(rev: number, access: Assistant['access'] = null): void {
    session += 1;
    seen = { edits: rev, calls: 0 };
    store.set({ ...rested, access, live: true });
    void beat(session);
  }

  function end(): void {
    session += 1;
    clearTimeout(timer);
    change({ live: false, access: null });
  }

  async function beat(mine: number): Promise<void> {
    clearTimeout(timer);
    const answer = await service.post<Beat>('/ai/beat', {
      editSeq: seen.edits,
      activitySeq: seen.calls,
      focus: focus(),
    });
    if (mine !== session) return;
    if (answer.ok && !answer.live) return end();
    if (answer.ok) take(answer);
    timer = setTimeout(() => void beat(mine), BEAT_MS);
  }

  function take({ edits, activity, activitySeq, feedbackPending }: Beat): void {
    const now = store.get();
    const calls = activity.filter(({ seq }) => seq > seen.calls);
    const changed = edits.filter(({ seq }) => seq > seen.edits);
    seen = {
      edits: Math.max(seen.edits, ...changed.map(({ seq }) => seq)),
      calls: Math.max(seen.calls, activitySeq, ...calls.map(({ seq }) => seq)),
    };
    const isWaiting = now.feedback.some(({ status }) => status === 'queued');
    if (calls.length + changed.length > 0 || (isWaiting && !feedbackPending))
      change({
        ...(calls.length > 0 && {
          calls: [...calls.toReversed(), ...now.calls].slice(0, KEPT.calls),
          lastCallAt: Date.now(),
        }),
        ...(changed.length > 0 && {
          edits: [...changed.toReversed(), ...now.edits].slice(0, KEPT.edits),
          hasEdited: true,
        }),
        ...(!feedbackPending && {
          feedback: now.feedback.map((note) =>
            note.status === 'queued' ? { ...note, status: 'delivered' as const } : note,
          ),
        }),
      });
    if (changed.length > 0) onEdits(changed);
  }

  const setNote = (id: number, status: Feedback['status'] | null) =>
    change({
      feedback: store
        .get()
        .feedback.flatMap((note) => (note.id !== id ? [note] : status ? [{ ...note, status }] : [])),
    });

  return {
    get: store.get,
    subscribe: store.subscribe,
    /** One that was switched on before the page was loaded goes on. */
    async resume(): Promise<void> {
      if (store.get().live) return;
      const before = session;
      const answer = await service.get<{ live: boolean; rev: number }>('/ai/status');
      if (!answer.ok || !answer.live || session !== before) return;
      begin(answer.rev);
    },
    async enable(): Promise<void> {
      const answer: Answer<{ rev: number; token: string; config: unknown }> = await service.post(
        '/ai/enable',
        {},
      );
      if (!answer.ok) return change({ failed: true });
      begin(answer.rev, { token: answer.token, config: answer.config });
    },
    disable(): void {
      end();
      void service.post('/ai/disable', {});
    },
    clearMarker: () => change({ hasEdited: false }),
    async sendFeedback(typed: string): Promise<void> {
      const text = typed.trim().slice(0, FEEDBACK_LENGTH);
      if (text === '') return;
      notes += 1;
      const id = notes;
      const { feedback } = store.get();
      change({ feedback: [{ id, text, status: 'sending' as const }, ...feedback].slice(0, KEPT.feedback) });
      const answer = await service.post('/ai/feedback', { text });
      setNote(id, answer.ok ? 'queued' : null);
    },
  };
}
