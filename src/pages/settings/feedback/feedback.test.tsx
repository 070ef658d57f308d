/*
 * Tests the checks and the reading of answers as tables, then the whole way through button, dialog
 * and form. That last test replaces the bridge with one whose answers it gives by hand, so it can
 * act while a message is still on its way.
 */
import { flushSync } from 'react-dom';
import { afterEach, expect, test } from 'vitest';
import type { Feedback, FeedbackAnswer } from '#common/domain/bridge/app.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { buildBridges, replaceBridges } from '../../core/bridge/getBridge.ts';
import { checkFeedbackText, feedbackResultView } from './checkFeedback.ts';
import { FeedbackButton } from './FeedbackButton.tsx';

// The replaced bridge is shared by the module, so it must not reach the next test.
afterEach(() => replaceBridges(null));

// Blanks alone pass with a category, and exactly 2000 letters pass inside blanks.
test.each([
  ['', '  ', 'empty'],
  ['bug', '  ', null],
  ['', ` ${'x'.repeat(2000)} `, null],
  ['bug', 'x'.repeat(2001), 'tooLong'],
] as const)('category "%s" with a text like "%.4s" is %s', (category, text, problem) => {
  expect(checkFeedbackText(category, text)).toBe(problem);
});

// Waits round up to whole minutes: 1 ms gives 1, and 90,000 ms gives 2. No wait gives null.
test.each([
  [null, { kind: 'failed' }],
  [{ ok: false, reason: 'offline' }, { kind: 'failed' }],
  [{ ok: false, reason: 'invalid' }, { kind: 'invalid' }],
  [
    { ok: false, reason: 'rate_limited' },
    { kind: 'rate_limited', minutes: null },
  ],
  [
    { ok: false, reason: 'rate_limited', retryAfterMs: 1 },
    { kind: 'rate_limited', minutes: 1 },
  ],
  [
    { ok: false, reason: 'rate_limited', retryAfterMs: 90_000 },
    { kind: 'rate_limited', minutes: 2 },
  ],
] as const)('the answer %j means %j', (answer, result) => {
  expect(feedbackResultView(answer)).toEqual(result);
});

test('what didn’t arrive says so, keeps the text, and can be sent again', async () => {
  const sent: Feedback[] = [];
  // Each call of `submitFeedback` puts the resolver of its own promise here.
  let answer = (_: FeedbackAnswer) => {};
  const submitFeedback = (feedback: Feedback) => {
    sent.push(feedback);
    return new Promise<FeedbackAnswer>((resolve) => {
      answer = resolve;
    });
  };
  replaceBridges({ ...buildBridges([], null), qor: { submitFeedback } });
  show(<FeedbackButton />);
  const find = (selector: string) => document.querySelector<HTMLElement>(selector);
  const press = (selector: string) => flushSync(() => find(selector)?.click());
  // Falls back to any alert, because the complaint about missing input has no test id.
  const status = () =>
    find('[data-testid="feedback-status"]')?.textContent ?? find('[role=alert]')?.textContent;
  press('[data-testid="send-feedback-open"]');
  press('.fbk .primary');
  expect([status(), sent]).toEqual(['Choose what it is about, or write something.', []]);

  press('.fbk input[type=radio]');
  press('.fbk .primary');
  expect(sent).toEqual([{ kind: 'feedback', category: 'bug', message: '', contactOk: false }]);
  const backdrop = find('[data-testid="feedback-backdrop"]');
  const pressBeside = () =>
    flushSync(() => backdrop?.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true })));
  // No answer has come yet, so this press must leave the dialog open for the status that is read
  // next.
  pressBeside();
  answer({ ok: false, reason: 'offline' });
  await expect.poll(status).toContain('It didn’t arrive');
  // The click calls `submitFeedback` before the form first waits, so `answer` already belongs to
  // the second message.
  press('.fbk .primary');
  answer({ ok: true, linked: false });
  await expect.poll(status).toBe('Thank you, it has arrived.');
  pressBeside();
  expect(find('[role=dialog]')).toBeNull();
});
