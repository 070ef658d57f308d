/*
 * Mounts the report prompt and the report section on a page and works them as an operator would,
 * pressing buttons by their captions. The bridge is a fake that notes its calls in `said`, so the
 * order of saving, dropping and quitting can be compared. What the race is doing is injected into
 * the shared hub client as payloads, mostly a session that goes from racing to cooldown. The hooks
 * renew the bridge and the mocks but not those payloads, so tests either use a subsession of their
 * own or put the demo's data back.
 */
import { flushSync } from 'react-dom';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { FrozenReport, ReportKey } from '#common/domain/bridge/reports.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { emptyRaceLists, type IncidentRow } from '#common/race/incidents/raceLists.ts';
import { sessionKey } from '#common/race/sessionKeys.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { getBridge, replaceBridges } from '../../core/bridge/getBridge.ts';
import { demoTopicPayload } from '../../core/live/demoPayloads.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { RaceReportPrompt } from './RaceReportPrompt.tsx';
import { RaceReportSection } from './RaceReportSection.tsx';

let said: string[];
/**
 * Set when the prompt subscribes; calling it plays the program asking about the reports that are
 * still open.
 */
let askToQuit: (pending: ReportKey[]) => void;
/**
 * An object without `saved` plays a file dialog that was cancelled.
 */
let saved: { saved?: string };

beforeEach(() => {
  said = [];
  saved = { saved: 'x.md' };
  vi.spyOn(globalThis, 'fetch').mockRejectedValue(new Error('offline'));
  replaceBridges({
    qor: {
      async getFrozenReport(subSessionId, sessionNum) {
        const { cars } = demoTopicPayload.standings;
        return { subSessionId, sessionNum, trackName: 'Ring', sessionKind: 'race', cars } as FrozenReport;
      },
      // `saved` is read at the time of the call, so a test can swap it after the bridge has been
      // set up.
      async saveRaceReport(_, name) {
        said.push(`save ${name}`);
        return saved;
      },
      markReportSaved: async (id) => void said.push(`saved ${id}`),
      discardReport: async (id) => void said.push(`drop ${id}`),
      resolveQuitAfterReport: async (proceed) => void said.push(proceed ? 'quit' : 'stay'),
      onPromptSaveReport(listener) {
        askToQuit = listener;
        return () => {};
      },
    },
  });
});
afterEach(() => {
  replaceBridges(null);
  vi.restoreAllMocks();
});

const key = (name: string) =>
  [...document.querySelectorAll('button')].find(({ textContent }) => textContent === name);
/**
 * A missing button yields undefined, not false, so this waits for it to appear as well as to be
 * enabled. `flushSync` has the update rendered before the next line looks at the page.
 */
const press = async (name: string) => {
  await vi.waitFor(() => expect(key(name)?.disabled).toBe(false));
  flushSync(() => key(name)?.click());
};
const first = { subSessionId: 11, sessionNum: 2 };

test('before the end of the program each open report is saved or dropped, and only then it ends', async () => {
  show(<RaceReportPrompt />);
  // With no report open there is nothing to ask, and the program may end at once.
  flushSync(() => askToQuit([]));
  expect(said).toEqual(['quit']);
  said = [];
  // One report after the other: 11 is marked as saved only after its file has been written, then
  // 12 is dropped, and `quit` comes last.
  flushSync(() => askToQuit([first, { subSessionId: 12, sessionNum: 2 }]));
  await press('Save report');
  await vi.waitFor(() => expect(said).toEqual(['save race-report-Ring-11', 'saved 11']));
  await press('Don’t save');
  await vi.waitFor(() => expect(said.slice(2)).toEqual(['drop 12', 'quit']));
  expect(document.querySelector('[role=dialog]')).toBeNull();
});

test('a file dialog that is cancelled leaves the question, and cancelling that keeps the program', async () => {
  saved = {};
  show(<RaceReportPrompt />);
  flushSync(() => askToQuit([first]));
  await press('Save report');
  // Neither `saved 11` nor `quit` follows: the report is still open, and so is the dialog with its
  // Cancel.
  await vi.waitFor(() => expect(said).toEqual(['save race-report-Ring-11']));
  await press('Cancel');
  expect(said.at(-1)).toBe('stay');
});

test('official results are still waited for when they can’t be asked for once', async () => {
  // A new response for each call, since a body can be read only once. The 404 plays results that
  // are not published yet.
  vi.mocked(fetch).mockImplementation(async () => new Response('{}', { status: 404 }));
  show(<RaceReportPrompt />);
  flushSync(() => askToQuit([first]));
  const words = () => document.querySelector('[role=dialog]')?.textContent;
  await vi.waitFor(() => expect(words()).toContain('Official results are not out yet'));
  vi.mocked(fetch).mockRejectedValue(new Error('offline'));
  // With the file dialog cancelled the prompt stays on the page, so its words can still be read
  // after the failed request.
  saved = {};
  await press('Save report');
  await vi.waitFor(() => expect(said).toHaveLength(1));
  await vi.waitFor(() => expect(key('Save report')?.disabled).toBe(false));
  expect(words()).toContain('Official results are not out yet');
});

test('the report of the last race can be written while the next session runs, as viewers have seen it', async () => {
  const { cars } = demoTopicPayload.standings;
  const [winner, second] = cars;
  const { session } = demoTopicPayload;
  // The winner is taken out by car number, and the second car gets another number by `custId`. So
  // the first row must read place 1 with #777, and the table has one row fewer than there are
  // cars.
  const excludedEntities = { drivers: [winner?.carNumber ?? ''], classes: [] };
  getOverlayHubClient().injectPayload('session', {
    ...session,
    sceneConfig: { ...defaultSceneConfig, excludedEntities },
    displayNumbers: { [second?.custId ?? 0]: '777' },
  });
  // Taken from the bridge before that is replaced below, as `getLastReport` builds on it.
  const { getFrozenReport } = getBridge();
  // The list of incidents is that of the next event by now.
  const ruling = {
    kind: 'dsq',
    lap: 9,
    carNumber: second?.carNumber,
    custId: second?.custId,
    driverName: 'Ada',
  };
  const getLastReport = async () => {
    const frozen = await getFrozenReport?.(11, 2);
    return frozen ? { ...frozen, rulings: [ruling as IncidentRow] } : null;
  };
  replaceBridges({ qor: { getLastReport } });
  show(<RaceReportSection />);
  await press('Report of the last race: Ring');
  await vi.waitFor(() => expect(document.querySelector('.rep-page h1')?.textContent).toBe('Ring'));
  const first = document.querySelector('.rep-page tbody tr');
  expect(first?.textContent).toContain('1#777');
  expect(document.querySelectorAll('.rep-page tbody tr')).toHaveLength(cars.length - 1);
  expect(document.querySelector('.rep-page')?.textContent).toContain('Lap 9: Disqualified, #777 Ada');
  // Put back here, as the hooks don't undo what has been injected.
  getOverlayHubClient().injectPayload('session', session);
});

test('a race that is over is offered once', async () => {
  const client = getOverlayHubClient();
  const tell = (changes: object) =>
    flushSync(() =>
      client.injectPayload('session', { ...demoTopicPayload.session, sessionKind: 'race', ...changes }),
    );
  show(<RaceReportPrompt />);
  tell({ subSessionId: 77, sessionNum: 2, racePhase: 'racing' });
  expect(key('Save report')).toBeUndefined();
  // The change to `cooldown` brings the offer. After "Not now", the same race in the same phase
  // with only another air temperature must not bring it back.
  tell({ subSessionId: 77, sessionNum: 2, racePhase: 'cooldown' });
  await press('Not now');
  tell({ subSessionId: 77, sessionNum: 2, racePhase: 'cooldown', airTempC: 20 });
  expect(key('Save report')).toBeUndefined();
});

test('a report that is read shows the latest result, and stays open when the next session begins', async () => {
  const client = getOverlayHubClient();
  const tell = (sessionNum: number, racePhase: 'racing' | 'cooldown') =>
    flushSync(() =>
      client.injectPayload('session', {
        ...demoTopicPayload.session,
        sessionKind: 'race',
        subSessionId: 80,
        sessionNum,
        racePhase,
      }),
    );
  tell(2, 'racing');
  show(<RaceReportPrompt />);
  tell(2, 'cooldown');
  await vi.waitFor(() => expect(key('Read')).toBeDefined());
  const bridge = getBridge();
  const { getFrozenReport } = bridge;
  // Race control has disqualified the winner since.
  bridge.getFrozenReport = async (...race) => {
    const frozen = await getFrozenReport?.(...race);
    return frozen ? { ...frozen, cars: frozen.cars.slice(1) } : null;
  };
  // The bridge was changed after the offer had appeared, so finding the second car in the first
  // row proves that reading asks for the result anew.
  await press('Read');
  const page = document.querySelector('.rep-page');
  expect(page).not.toBeNull();
  const { cars } = demoTopicPayload.standings;
  const firstRow = () => page?.querySelector('tbody tr')?.textContent;
  await vi.waitFor(() => expect(firstRow()).toContain(`#${cars[1]?.carNumber}`));
  tell(3, 'racing');
  await vi.waitFor(() => expect(key('Save report')).toBeUndefined());
  // The same node, not merely an equal one: the open page outlives the offer without being built
  // again.
  expect(document.querySelector('.rep-page')).toBe(page);
  await press('Close');
  expect(document.querySelector('.rep-page')).toBeNull();
});

test('a result that waits for one’s own championship is told of, until somebody has heard it', async () => {
  const client = getOverlayHubClient();
  // The round id matches the race played below, subsession 79 and session 2.
  getBridge().getPendingCapture = async () => ({ roundId: 'race-79-2', label: 'Race', rows: [] });
  client.injectPayload('championship', { ...demoTopicPayload.championship, championshipId: 'cup' });
  show(<RaceReportPrompt />);
  const race = { ...demoTopicPayload.session, sessionKind: 'race', subSessionId: 79, sessionNum: 2 } as const;
  for (const racePhase of ['racing', 'cooldown'] as const)
    flushSync(() => client.injectPayload('session', { ...race, racePhase }));
  await vi.waitFor(() => expect(key('Check and count')).toBeDefined());
  // This closes the offer only. The result that waits is then told of by itself, until a second
  // "Not now" ends that too.
  flushSync(() => key('Not now')?.click());
  await vi.waitFor(() => expect(document.body.textContent).toContain('waits to be counted'));
  await press('Not now');
  await vi.waitFor(() => expect(document.body.textContent).not.toContain('waits to be counted'));
});

test('a result that waits for its league’s yes is asked about without the report, too, and in the next session', async () => {
  const client = getOverlayHubClient();
  const { session, championship } = demoTopicPayload;
  const submission = { resultSetId: 'r', warnings: [] } as never;
  const summary = {
    seasonName: 'Spring',
    roundLabel: 'Round 2',
    sessionLabel: 'Race',
    drivers: 26,
    winner: '',
  };
  getBridge().leagueResultConfirmCheck = async () => ({
    canConfirm: true,
    reason: 'ready',
    blockers: [],
    scoringSeq: 1,
    submission,
    summary,
  });
  // `captureKey` ties the submission to the race that `tell` plays, subsession 78 and session 2.
  const lastSubmit = { resultSetId: 'r', captureKey: '78-2' };
  client.injectPayload('championship', {
    ...championship,
    championshipId: 'cup',
    cloudSource: { state: 'live', lastSubmit } as never,
  });
  const tell = (sessionNum: number, racePhase: 'cooldown' | 'racing') =>
    flushSync(() =>
      client.injectPayload('session', {
        ...session,
        sessionKind: 'race',
        subSessionId: 78,
        sessionNum,
        racePhase,
      }),
    );
  tell(2, 'racing');
  show(<RaceReportPrompt />);
  tell(2, 'cooldown');
  await press('Confirm the result');
  const dialog = () => document.querySelector('[role=dialog]');
  const question = dialog();
  expect(question?.textContent).toContain('Round 2');
  // Neither this nor the next session may take the open question away; `toBe` below asks for the
  // very same node.
  await press('Not now');
  tell(3, 'racing');
  await vi.waitFor(() => expect(key('Save report')).toBeUndefined());
  expect(dialog()).toBe(question);
  // Cancelling the question decides nothing, so the result can still be confirmed; that button
  // goes only with Close.
  await press('Cancel');
  expect(key('Confirm the result')).toBeDefined();
  flushSync(() => document.querySelector<HTMLElement>('[aria-label=Close]')?.click());
  expect(key('Confirm the result')).toBeUndefined();
});

test('what race control did stands in the report, also offline and when the event is run again', async () => {
  const client = getOverlayHubClient();
  const { session, standings } = demoTopicPayload;
  const offline = { ...session, subSessionId: 0, sessionNum: 2, eventEpoch: 1 };
  // The row carries the key of the very session that is injected, made from the same object, so it
  // belongs to this offline race and no other.
  const row = { id: 1, sessionKey: sessionKey(offline) ?? '', kind: 'meatball', carNumber: '7', lap: 4 };
  client.injectPayload('session', offline);
  client.injectPayload('standings', standings);
  client.injectPayload('incidents', {
    ...emptyRaceLists.incidents,
    rows: [{ driverName: 'Ada', ...row } as IncidentRow],
  });
  show(<RaceReportSection />);
  await press('Write the report');
  await vi.waitFor(() => expect(document.querySelector('.rep-page')?.textContent).toContain('#7 Ada'));
  // Session and incidents go back to the demo's, so that nothing of the offline race stays in the
  // shared client.
  client.injectPayload('session', session);
  client.injectPayload('incidents', emptyRaceLists.incidents);
});
