// Brings the changes of one graphic to the service, and says how they stand there.
import type { GraphicDoc } from '#common/document/format/document.ts';
import { editorApi, type Saved } from '../api/editorApi.ts';
import type { Answer } from '../api/requests.ts';
import type { SaveState } from '../state/saving.ts';
import { dated, notePublished, noteSavedDraft } from './designs.ts';
import { markSting } from './markSting.ts';
import { dropOwnCopy, keepCopy } from './recoveryCopies.ts';

export interface Saver {
  /** The graphic has changed. */
  readonly noteChange: () => void;
  /** Answers when the service has all changes. */
  readonly save: () => Promise<Answer>;
  /** Puts the graphic on air as it is at this moment. */
  readonly publish: () => Promise<Answer>;
  /** Somebody has stored another version than this one is based on. Nothing is sent until that is resolved. */
  readonly isInConflict: () => boolean;
  /** Another window has moved it to the trash: nothing is sent until it is back. */
  readonly noteTrashed: () => void;
  readonly isTrashed: () => boolean;
  /** Something would be lost with the page. */
  readonly isAtRisk: () => boolean;
  /** It is out of the trash: what was done meanwhile is sent. */
  readonly resume: () => Promise<Answer>;
  /** The service has this version, which is the graphic now. */
  readonly noteStored: (doc: GraphicDoc) => void;
  /** Nothing is sent any more. Answers when the last request is through. */
  readonly end: () => Promise<void>;
}

/** After a change, so that a word isn't saved letter by letter. */
const saveDelayMs = 800;
/** After the disk has refused it. */
const retryMs = 5000;

export function createSaver(draft: () => GraphicDoc, onState: (state: SaveState) => void): Saver {
  /** What the service has, or what a new graphic began with. */
  let stored = draft();
  let state: SaveState = { kind: 'saved', at: Date.now() };
  let timer: ReturnType<typeof setTimeout> | undefined;
  let lastRequest: Promise<unknown> = Promise.resolve();
  let isSending = false;
  let hasEnded = false;

  function setState(next: SaveState) {
    state = next;
    onState(next);
  }
  const isTrashed = () => state.kind === 'error' && state.error === 'in_trash';
  const isInConflict = () => isTrashed() || (state.kind === 'error' && state.error === 'revision_conflict');

  // Whoever only looked at one that is in the trash may leave.
  const isAtRisk = () => state.kind !== 'saved' && !(isTrashed() && draft() === stored);

  function noteChange() {
    if (!isInConflict()) setState({ kind: 'unsaved' });
    clearTimeout(timer);
    timer = setTimeout(() => {
      // Refused, or on its way for long: until the service has it, a crash of the page would lose it.
      if (isInConflict() || isSending) keepCopy(draft());
      void save();
    }, saveDelayMs);
  }

  /** Requests go one after another: each is based on what the one before has stored. */
  function inTurn(work: () => Promise<Answer>): Promise<Answer> {
    const answer = lastRequest.then(() => {
      if (hasEnded) return { ok: true } as const;
      return state.kind === 'error' && isInConflict() ? refused(state.error) : work();
    });
    lastRequest = answer;
    return answer;
  }

  async function send(doc: GraphicDoc, request: (doc: GraphicDoc) => Promise<Answer<Saved>>) {
    isSending = true;
    setState({ kind: 'saving' });
    const answer = await request(doc);
    isSending = false;
    if (answer.ok) stored = doc;
    return answer;
  }

  function fail(answer: Answer & { readonly ok: false }): Answer {
    if (!hasEnded) keepCopy(draft());
    setState({ kind: 'error', error: answer.error });
    // Another program holds the file, or the disk is full: the service tries again, too.
    if (answer.error === 'write_failed' && !hasEnded) {
      clearTimeout(timer);
      timer = setTimeout(() => void save(), retryMs);
    }
    return answer;
  }

  function finish() {
    if (draft() !== stored) noteChange();
    else noteStored(stored);
  }

  function noteStored(doc: GraphicDoc) {
    clearTimeout(timer);
    stored = doc;
    dropOwnCopy(doc);
    setState({ kind: 'saved', at: Date.now() });
  }

  async function save(): Promise<Answer> {
    if (isTrashed() && !isAtRisk()) return { ok: true };
    return inTurn(async () => {
      if (draft() === stored && state.kind === 'saved') return { ok: true };
      clearTimeout(timer);
      while (draft() !== stored && !hasEnded) {
        const doc = draft();
        const answer = await send(doc, editorApi.saveOverlayDraft);
        if (!answer.ok) return fail(answer);
        noteSavedDraft(dated(doc, answer));
      }
      finish();
      return { ok: true };
    });
  }

  function publish() {
    const doc = draft();
    return inTurn(async () => {
      const published = markSting(doc);
      const answer = await send(doc, () => editorApi.publishOverlay(published, { checkBase: true }));
      if (!answer.ok && (answer.error === 'revision_conflict' || answer.error === 'in_trash'))
        return fail(answer);
      // What the disk refuses is published all the same.
      if (answer.ok || answer.error === 'write_failed') notePublished(dated(published, answer as Saved));
      finish();
      return answer;
    });
  }

  return {
    noteChange,
    save,
    publish,
    isInConflict,
    isTrashed,
    isAtRisk,
    noteTrashed() {
      if (hasEnded || isInConflict()) return;
      clearTimeout(timer);
      // Typed a moment ago, and not sent any more.
      if (draft() !== stored) keepCopy(draft());
      setState({ kind: 'error', error: 'in_trash' });
    },
    resume() {
      setState({ kind: 'unsaved' });
      return save();
    },
    noteStored,
    async end() {
      hasEnded = true;
      clearTimeout(timer);
      await lastRequest;
      // What it is ended for may fail.
      if (draft() !== stored) keepCopy(draft());
    },
  };
}

const refused = (error: string) => ({ ok: false, error }) as const;
