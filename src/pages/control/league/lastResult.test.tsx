/*
 * Checks how a league's answer about the last finish turns into a state, warnings and the outcome
 * of a yes, first on the pure functions and then on mounted controls. The table tests vary one
 * ready check; the mounted ones set a fake bridge before rendering, press buttons by their words
 * and poll the data-state attribute, because answers arrive asynchronously. The bridge is shared
 * by the whole module, so it is reset after each test.
 */
import { flushSync } from 'react-dom';
import { afterEach, expect, test } from 'vitest';
import type { ConfirmAnswer, ConfirmCheck } from '#common/domain/bridge/league.ts';
import type { QorBridge } from '#common/domain/bridge/qorBridge.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { buildBridges, replaceBridges } from '../../core/bridge/getBridge.ts';
import { AutoConfirmControl } from './AutoConfirmControl.tsx';
import { LastResultConfirm } from './LastResultConfirm.tsx';
import { confirmOutcome, lastResultState, lastResultWarnings } from './lastResult.ts';

afterEach(() => replaceBridges(null));

/**
 * Gives back the key without its common prefix, followed by the values as JSON: the unmatched
 * warning with n = 2 reads warn.unmatched{"n":2}. Expectations thus don't depend on wording.
 */
const t = (key: string, values?: object) =>
  `${key.replace('control.champ.lastResult.', '')}${values ? JSON.stringify(values) : ''}`;

/**
 * Two warnings share a code and must come out as one line with a count; 'odd' has no text of its
 * own and is dropped.
 */
const submission = {
  resultSetId: 'r',
  leagueId: 'l',
  seasonId: 's',
  eventId: null,
  sessionId: null,
  at: '',
  warnings: [{ code: 'unmatched-driver' }, { code: 'odd' }, { code: 'unmatched-driver' }],
};
/**
 * scoringSeq 4 is what a yes to this check has to send along.
 */
const ready: ConfirmCheck = {
  ...{
    canConfirm: true,
    reason: 'ready',
    role: 'owner',
    blockers: [],
    pending: [],
    scoringSeq: 4,
    submission,
  },
  summary: { seasonName: 'Spring', roundLabel: 'Round 2', sessionLabel: 'Race', drivers: 26, winner: 'Kim' },
};
/**
 * Role and submission stay those of the ready check, so the outcome hangs on the blocker's code
 * alone.
 */
const blocked = (code: string, message = ''): ConfirmCheck => ({
  ...ready,
  canConfirm: false,
  reason: 'blocked',
  blockers: [{ code, message }],
});
/**
 * Still ready and confirmable, but about another result set, so it must not be offered for 'r'.
 */
const ofOther = { ...ready, submission: { ...submission, resultSetId: 'older' } };

// A ROLE blocker means viewer even for an owner, while LATE does so only when the role is neither
// owner nor manager.
test.each([
  ['loading', null],
  ['allowed', ready],
  ['unavailable', ofOther],
  ['reviewed', blocked('NOT_SUBMITTED')],
  ['viewer', blocked('ROLE')],
  ['viewer', { ...blocked('LATE'), role: 'driver' }],
  ['blocked', blocked('LATE')],
  ['signedOut', { canConfirm: false, reason: 'signedOut' }],
  ['checkFailed', { canConfirm: false, reason: 'rateLimited' }],
  ['unavailable', { canConfirm: false, reason: 'noSubmission' }],
] satisfies [string, ConfirmCheck | null][])('what the league says means: %s', (state, check) => {
  expect(lastResultState(check, 'r')).toBe(state);
});

test('names its doubts, those about the schedule first', () => {
  const doubts = (check: ConfirmCheck) =>
    lastResultWarnings(t, check, { resultSetId: 'r', unscheduledEvent: true });
  expect(doubts(ready)).toEqual(['warn.unscheduled', 'warn.unmatched{"n":2}']);
  // The league's warnings belong to the older finish and are ignored; the doubt about the schedule
  // comes with the submitted result itself and stays.
  expect(doubts(ofOther)).toEqual(['warn.unscheduled']);
});

// An uncertain answer is settled by the check that came with it: already decided means the yes
// probably arrived, still ready means it didn't and may be repeated, and a check about another
// finish leaves it open without a retry.
test.each([
  [{ ok: true, standingsVersion: 2, synced: true }, { as: 'confirmed' }],
  [
    { ok: false, reason: 'stale', check: ready },
    { check: ready, isStale: true },
  ],
  [
    { ok: false, reason: 'notAllowed', check: blocked('LATE', 'Too late.') },
    { check: blocked('LATE', 'Too late.'), refusal: 'Too late.' },
  ],
  [{ ok: false, reason: 'refused', message: 'No.' }, { refusal: 'No.' }],
  [
    { ok: false, reason: 'uncertain', check: blocked('NOT_SUBMITTED') },
    { as: 'probablyConfirmed', check: blocked('NOT_SUBMITTED') },
  ],
  [
    { ok: false, reason: 'uncertain', check: ready },
    { check: ready, refusal: 'confirm.uncertainNotConfirmed', canRetry: true },
  ],
  [
    { ok: false, reason: 'uncertain', check: ofOther },
    { check: ofOther, refusal: 'confirm.uncertain' },
  ],
  [
    { ok: false, reason: 'failed' },
    { refusal: 'refused.network', canRetry: true },
  ],
] satisfies [ConfirmAnswer, object][])('what became of a yes (%#)', (answer, outcome) => {
  expect(confirmOutcome(t, answer, 'r')).toEqual(outcome);
});

function offer(qor: Partial<QorBridge>) {
  // qor is replaced as a whole, so a method not given here is undefined to the code that calls it.
  replaceBridges({ ...buildBridges([], null), qor });
}
/**
 * flushSync commits the state changes of the click before returning, so the next line can already
 * look for the dialog. If no button has these words nothing is clicked, and a later expectation
 * has to notice.
 */
const press = (within: ParentNode | null, words: string) =>
  flushSync(() =>
    [...(within?.querySelectorAll('button') ?? [])].find((key) => key.textContent?.includes(words))?.click(),
  );
const dialog = () => document.querySelector('[role=dialog]');

test('confirms what was read, once, and everywhere in the window', async () => {
  const asked: unknown[][] = [];
  // Replaced by the resolver of the newest request, which lets the test decide when and how the
  // league answers.
  let answer = (_: ConfirmAnswer) => {};
  let check = ready;
  offer({
    leagueResultConfirmCheck: async () => check,
    leagueResultConfirm: (...args) => {
      asked.push(args);
      return new Promise((resolve) => {
        answer = resolve;
      });
    },
  });
  const props = { championshipId: 'cup', submit: { resultSetId: 'r' }, lastSyncAt: null };
  // Both have their own hook state; what one confirms reaches the other through the window event.
  const { host } = show(
    <>
      <LastResultConfirm {...props} variant="popup" />
      <LastResultConfirm {...props} variant="panel" />
    </>,
  );
  const states = () => [...host.querySelectorAll<HTMLElement>('.lrc')].map(({ dataset }) => dataset.state);
  await expect.poll(states).toEqual(['allowed', 'allowed']);
  press(host, 'Confirm');
  expect(dialog()?.textContent).toContain('26 drivers, winner: Kim');
  press(dialog(), 'Confirm the result');
  // Pressed while the first request is still open, this must not send a second one.
  press(dialog(), 'Confirm the result');
  expect(asked).toEqual([['cup', 4, 'r']]);

  // Meanwhile somebody has corrected a place.
  check = { ...ready, scoringSeq: 5 };
  // check was changed first, so a fresh look and this answer agree on sequence 5.
  answer({ ok: false, reason: 'stale', check });
  await expect.poll(() => dialog()?.textContent).toContain('has changed in the meantime');
  press(dialog(), 'Confirm the result');
  // The second yes carries 5, from the check shown after the stale answer, not the 4 that was read
  // first.
  expect(asked[1]).toEqual(['cup', 5, 'r']);
  // Hearing of the confirmation makes both look again, and the league now reports it as decided.
  // What was done here outranks that, so they say confirmed and not reviewed.
  check = blocked('NOT_SUBMITTED');
  answer({ ok: true, standingsVersion: 1, synced: true });
  await expect.poll(states).toEqual(['confirmed', 'confirmed']);
  expect(dialog()).toBeNull();
});

test('an answer about the last finish says nothing of the next one', async () => {
  // Kept open until the page has moved on to the next finish.
  const answer = Promise.withResolvers<ConfirmAnswer>();
  const checkOf = (resultSetId: string) => ({ ...ready, submission: { ...submission, resultSetId } });
  let check = checkOf('r');
  offer({ leagueResultConfirmCheck: async () => check, leagueResultConfirm: () => answer.promise });
  const page = (resultSetId: string) => (
    <LastResultConfirm championshipId="cup" submit={{ resultSetId }} lastSyncAt={null} variant="panel" />
  );
  const { host, update } = show(page('r'));
  const state = () => host.querySelector<HTMLElement>('.lrc')?.dataset.state;
  await expect.poll(state).toBe('allowed');
  press(host, 'Confirm');
  press(dialog(), 'Confirm the result');
  check = checkOf('next');
  update(page('next'));
  answer.resolve({ ok: false, reason: 'refused', message: 'Too late.' });
  await expect.poll(state).toBe('allowed');
  // Lets the callbacks of the late answer run first; without this turn the check below could pass
  // before they had a chance to do harm.
  await new Promise((resolve) => setTimeout(resolve));
  expect([state(), host.textContent?.includes('Too late.')]).toEqual(['allowed', false]);
});

test('a refusal ends when the league thinks otherwise', async () => {
  let check: ConfirmCheck = ready;
  const signedOut: ConfirmCheck = { canConfirm: false, reason: 'signedOut' };
  offer({
    leagueResultConfirmCheck: async () => check,
    leagueResultConfirm: async () => ({ ok: false, reason: 'notAllowed', check: signedOut }),
  });
  const page = (lastSyncAt: number) => (
    <LastResultConfirm
      {...{ championshipId: 'cup', submit: { resultSetId: 'r' }, lastSyncAt, variant: 'panel' }}
    />
  );
  const { host, update } = show(page(1));
  const state = () => host.querySelector<HTMLElement>('.lrc')?.dataset.state;
  await expect.poll(state).toBe('allowed');
  press(host, 'Confirm');
  press(dialog(), 'Confirm the result');
  await expect.poll(state).toBe('refused');
  press(dialog(), 'Cancel');
  // The refusal holds the very check that is now the current one, so closing the dialog alone
  // doesn't lift it.
  expect(state()).toBe('refused');
  check = { ...ready };
  // A new sync time makes the hook look again, and a check other than the one the refusal came
  // from ends it.
  update(page(2));
  await expect.poll(state).toBe('allowed');
});

test('takes over from another machine only after a second question', async () => {
  const asked: unknown[] = [];
  const holder = {
    machineLabel: 'Studio 2',
    enabledBy: 'Bo',
    enabledAt: '2026-12-01T18:00:00Z',
    postToDiscord: false,
    thisMachine: false,
  };
  const info = { status: 'held', holder, movedAway: null, canManage: true } as const;
  offer({
    leagueAutoConfirmGet: async () => ({ ok: true, info: { ...info, status: 'none', holder: null } }),
    async leagueAutoConfirmSet(request) {
      asked.push(request);
      // Without the time of the present holder the request changes nothing and reports who holds
      // it.
      if (!request.moveFromEnabledAt) return { ok: true, info };
      return { ok: true, info: { ...info, status: 'on', holder: { ...holder, thisMachine: true } } };
    },
  });
  const { host } = show(<AutoConfirmControl championshipId="cup" leagueName="" />);
  const state = () => host.querySelector<HTMLElement>('.lac')?.dataset.state;
  await expect.poll(state).toBe('off');
  flushSync(() => host.querySelector('input')?.click());
  press(dialog(), 'Turn on');
  await expect.poll(() => host.querySelector('.lac-rival')?.textContent).toContain('Studio 2');
  press(host, 'Let this machine do it');
  press(dialog(), 'Take over');
  await expect.poll(state).toBe('on');
  // The second request names the enabledAt of the holder that was shown, which ties the take-over
  // to that holder.
  expect(asked).toEqual([
    { championshipId: 'cup', postToDiscord: false },
    { championshipId: 'cup', postToDiscord: false, moveFromEnabledAt: holder.enabledAt },
  ]);
  expect(host.querySelector('.lac-rival')).toBeNull();
});
