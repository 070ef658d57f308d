/*
 * Drives `createQuit` through forced, asked, interrupted and restarting exits and checks the exact
 * order of what happens. `start` builds a quit whose callbacks all write into one `done` list, so
 * saves, log messages, finished steps and the exit code can be compared as one sequence. Its
 * question stays open until a test calls `answer`, which lets signals arrive while the operator is
 * still being asked.
 */
import { setTimeout as wait } from 'node:timers/promises';
import { expect, onTestFinished, test, vi } from 'vitest';
import { createQuit } from './quit.ts';

function start({ save = async () => {} } = {}) {
  const done: (string | number)[] = [];
  // Does nothing until `mayQuit` has been called, so a test must let the quit reach its question
  // before it answers.
  let answer = (_may: boolean) => {};
  const quit = createQuit({
    save: async () => {
      done.push('save');
      await save();
    },
    mayQuit: () =>
      new Promise((resolve) => {
        answer = resolve;
      }),
    tellAsked: () => done.push('asked'),
    steps: [
      { name: 'first', run: () => Promise.reject(new Error('broken')) },
      { name: 'second', run: () => new Promise(() => {}), mostMs: 5 },
      { name: 'third', run: () => done.push('third') },
    ],
    exit: (code) => done.push(code),
    log: { error: (message) => done.push(message) },
  });
  // The wrapper looks up `answer` at each call, because every new question replaces it; handing
  // out the variable itself would leave tests with the empty first function.
  return { ...quit, done, answer: (may: boolean) => answer(may) };
}

/**
 * `second` never settles and leaves no entry: its 5 ms limit ends the wait without an error.
 */
const stopped = ['save', '[shutdown] first() failed:', 'third'];

test('what fails or hangs keeps no other service from stopping, and a restart says so', async () => {
  const { quit, done } = start({ save: () => Promise.reject(new Error('disk full')) });
  await quit({ force: true, restart: true });
  // The save notes itself before it rejects, so its failure comes right after it and the steps
  // still run. 75 is the restart code.
  expect(done).toEqual(['save', '[shutdown] settings.flushSave() failed:', ...stopped.slice(1), 75]);
});

test('services of one step stop side by side', async () => {
  const relay = Promise.withResolvers<void>();
  const done: unknown[] = [];
  const quit = createQuit({
    save: async () => {},
    mayQuit: async () => true,
    tellAsked() {},
    steps: [
      [
        { name: 'video', run: () => relay.promise.then(() => done.push('video')) },
        { name: 'relay', run: relay.resolve },
      ],
      { name: 'runtime', run: () => done.push('runtime') },
    ],
    exit() {},
    log: { error() {} },
  });
  await quit.quit();
  expect(done).toEqual(['video', 'runtime']);
});

test('the operator may stay, and may quit later', async () => {
  const { quit, done, answer } = start();
  const first = quit();
  await wait(5);
  // A question is already open and this request has no force, so it returns at once and its
  // restart is not remembered: the later exit code is 0.
  await quit({ restart: true });
  answer(false);
  await first;
  expect(done).toEqual(['save']);

  const second = quit();
  await wait(5);
  answer(true);
  await second;
  // Two saves: one before the question, one as the first act of stopping.
  expect(done.slice(1)).toEqual(['save', ...stopped, 0]);
});

test('a stop signal ends a quit that waits for an answer, once', async () => {
  const { quit, interrupt, done, answer } = start();
  const asking = interrupt();
  await wait(5);
  // Comes within 1000 ms of the first interrupt and so counts as the same key press.
  await interrupt();
  expect(done).toEqual(['save']);
  // The first call sets the state to stopping before it awaits anything, so the second returns and
  // the steps run once.
  await Promise.all([quit({ force: true }), quit({ force: true })]);
  // Too late to matter: the waiting quit sees that the state has moved on and gives up.
  answer(true);
  await asking;
  expect(done.slice(1)).toEqual([...stopped, 0]);
});

test('the terminal tells of a question that nobody answers, and Ctrl+C again ends it', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] });
  onTestFinished(() => void vi.useRealTimers());
  const { interrupt, done } = start();
  void interrupt();
  // Passes both limits: 2000 ms until the terminal is told, and 1000 ms after which another
  // interrupt forces the quit.
  await vi.advanceTimersByTimeAsync(2500);
  expect(done).toEqual(['save', 'asked']);
  await interrupt();
  expect(done.slice(2)).toEqual([...stopped, 0]);
});

test('a stop signal in the middle of a restart ends the system for good', async () => {
  const { quit, terminate, done } = start();
  const restarting = quit({ force: true, restart: true });
  // Its own quit returns at once, but it has cleared the restart mark, which is read only at the
  // exit: 0 instead of 75.
  await terminate();
  await restarting;
  expect(done).toEqual([...stopped, 0]);
});
