/*
 * Drives the session with a clock set by hand and collects the reports of its end, so that expiry,
 * the limit per minute, the feedback queue and the token check need no waiting. Each test opens a
 * session of its own, which stays off until enable() is called.
 */
import { expect, test } from 'vitest';
import { type AiDriveReport, createEditorAiSession } from './createEditorAiSession.ts';

function openSession(fixedToken = '') {
  const clock = { now: 0 };
  const reports: AiDriveReport[] = [];
  const log = { debug() {}, info() {}, warn() {}, error() {} };
  const report = (used: AiDriveReport) => void reports.push(used);
  return {
    clock,
    reports,
    session: createEditorAiSession({ fixedToken, log, report, now: () => clock.now }),
  };
}

test('a session without a heartbeat for four hours has ended', () => {
  const { clock, reports, session } = openSession();
  const token = session.enable();
  // Exactly four hours after the last beat the session still lives, since expiry needs more than
  // that; the beat then starts the span anew.
  clock.now = 4 * 3_600_000;
  expect(session.heartbeat()).toBe(true);
  clock.now *= 2;
  expect(session.checkToken(token)).toBe(true);
  clock.now += 1;
  // checkToken() ends the session and reports it; heartbeat() finds it ended already, so there is
  // one report, not two.
  expect([session.checkToken(token), session.heartbeat()]).toEqual([false, false]);
  expect(reports).toMatchObject([{ end: 'expired' }]);
});

test('a change counts against the next ones for a minute', () => {
  const { clock, reports, session } = openSession();
  session.enable();
  const allowed = () => Array.from({ length: 31 }, () => session.allowMutation('x')).filter(Boolean).length;
  expect(allowed()).toBe(30);
  // The changes made at 0 still fill the window here. Refused tries leave no time behind, so at
  // 60000 all 30 places are free again.
  clock.now = 59_999;
  expect(allowed()).toBe(0);
  clock.now = 60_000;
  expect(allowed()).toBe(30);
  session.disable();
  expect(reports).toMatchObject([{ rateLimited: true, end: 'operator' }]);
});

test('of many notes the last ones wait, none too long', () => {
  const { session } = openSession();
  session.enable();
  expect(session.queueFeedback('  ')).toBe(false);
  // These are 51 notes for 50 places, so note 0 drops out and "1x" comes first.
  for (let n = 0; n <= 50; n++) session.queueFeedback(`${n}${'x'.repeat(600)}`);
  const notes = session.drainFeedback();
  expect([notes.length, notes[0]?.text.slice(0, 2), notes[0]?.text.length]).toEqual([50, '1x', 500]);
  expect(session.feedbackPending()).toBe(false);
});

test('a fixed token stays the same, and opens nothing while the session is off', () => {
  const { session } = openSession('given');
  expect(session.checkToken('given')).toBe(false);
  expect([session.enable(), session.enable()]).toEqual(['given', 'given']);
  expect([session.checkToken('given'), session.checkToken('givem'), session.checkToken('')]).toEqual([
    ...[true, false, false],
  ]);
});
