/*
 * Drives the bridge against a service in memory, with fake timers in place of the two seconds
 * between beats. Each test sets `beat`, which is what the service answers from then on, and moves
 * time on with `next`. `sent` and `edits` record what leaves the bridge on either side, and both
 * are emptied before each test.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { type AssistantEdit, createAssistant } from './assistant.ts';

const rested = { live: true, edits: [], activity: [], activitySeq: 0, feedbackPending: false };
const edit = (seq: number) => ({ seq, tool: 'update_overlay', kind: 'overlay', draftId: 'a', t: '' });
const call = (seq: number) => ({ seq, ts: '', tool: 'update_overlay', ok: true, summary: '' });

let beat: object = rested;
const sent: [path: string, body: unknown][] = [];
const edits: AssistantEdit[] = [];
let isNoteTaken = true;

const service = {
  get: async () => ({ ok: true, live: false, rev: 4 }),
  post: async (path: string, body: unknown) => {
    sent.push([path, body]);
    if (path === '/ai/enable') return { ok: true, rev: 4, token: 'key', config: {} };
    if (path === '/ai/feedback') return { ok: isNoteTaken, error: 'not_active' };
    return { ok: true, ...beat };
  },
} as unknown as Parameters<typeof createAssistant>[1];
const open = () => createAssistant({ focus: () => null, onEdits: (news) => edits.push(...news) }, service);

beforeEach(() => {
  vi.useFakeTimers();
  beat = rested;
  isNoteTaken = true;
  sent.length = 0;
  edits.length = 0;
});
afterEach(() => void vi.useRealTimers());
const next = () => vi.advanceTimersByTimeAsync(2000);

test('each edit reaches the editor once, and none of an earlier session', async () => {
  const assistant = open();
  await assistant.enable();
  // Enabling has answered `rev: 4`, so edits 3 and 4 count as earlier. The second beat brings edit
  // 5 again, and it is dropped because 5 has been seen.
  beat = { ...rested, edits: [edit(3), edit(4), edit(5)], activity: [call(1)], activitySeq: 1 };
  await next();
  await next();
  expect(edits.map(({ seq }) => seq)).toEqual([5]);
  expect(assistant.get().calls).toHaveLength(1);
  expect(sent.at(-1)).toEqual(['/ai/beat', { editSeq: 5, activitySeq: 1, focus: null }]);
});

test('a session that the service has ended stops, and says so', async () => {
  const assistant = open();
  await assistant.enable();
  expect(assistant.get()).toMatchObject({ live: true, access: { token: 'key' } });
  beat = { ...rested, live: false };
  await next();
  expect(assistant.get()).toMatchObject({ live: false, access: null });
  // Ending clears the timer, so two more seconds send nothing.
  const count = sent.length;
  await next();
  expect(sent).toHaveLength(count);
});

test('a note is read once nothing waits any more; a refused one goes', async () => {
  const assistant = open();
  await assistant.enable();
  beat = { ...rested, feedbackPending: true };
  await assistant.sendFeedback('  larger names  ');
  await next();
  expect(assistant.get().feedback).toMatchObject([{ text: 'larger names', status: 'queued' }]);
  beat = rested;
  await next();
  expect(assistant.get().feedback).toMatchObject([{ status: 'delivered' }]);
  // The refused note is taken out again, and the blank one never gets into the list, so only the
  // delivered one is left.
  isNoteTaken = false;
  await assistant.sendFeedback('x');
  await assistant.sendFeedback('   ');
  expect(assistant.get().feedback).toHaveLength(1);
});
