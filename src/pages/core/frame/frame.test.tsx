/*
 * Mounts overlay frames in the document and checks which of them are seen, and for what reason:
 * the operator's layout, the session, takeovers, region claims, cues, covers and failures. State
 * goes in through `configure` or straight into the page's hub client, `show` renders, and the
 * outcome is read from a frame's root element: its `display`, its opacity and its `data-covered`
 * attributes. What follows from effects, delays or transitions is awaited with `vi.waitFor` or a
 * fixed pause. An assertion directly after an update means that the state has to hold at once, so
 * adding a wait there would weaken the test.
 */
import { use } from 'react';
import { flushSync } from 'react-dom';
import { expect, test, vi } from 'vitest';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig, type ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { rendered } from '../../../../tests/setup/rendered.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { idleLayoutEdit, LayoutEditContext } from '../edit/LayoutEditContext.ts';
import { demoTopicPayload } from '../live/demoPayloads.ts';
import { getOverlayHubClient } from '../live/pageClient.ts';
import { CoverProvider, useCoverReport, useFootOrder } from './covers.tsx';
import type { CoverKey } from './coverTable.ts';
import { FrameRootContext } from './frameContexts.ts';
import { OverlayFrame } from './OverlayFrame.tsx';
import { RegionWaitingContext } from './RegionWaitingContext.ts';
import { SceneErrorBoundary } from './SceneErrorBoundary.tsx';
import { ShowingOverlaysContext } from './ShowingOverlaysContext.ts';
import { ShowingOverlaysProvider } from './ShowingOverlaysProvider.tsx';
import { useFrameCue } from './useOverlayCue.ts';
import { useReportShowing } from './useReportShowing.ts';
import { tellUnreadable } from './yielding.ts';

/**
 * `configure` and the tests write to this one client, so an injected payload also reaches frames
 * that are already mounted.
 */
const client = getOverlayHubClient();

/**
 * Merges into the defaults and not into the last configuration, so each call drops what an earlier
 * one had set, and `configure({})` is a reset. It also puts the demo session back. `flushSync` has
 * React apply the update before the call returns, which lets a test assert on the next line.
 */
function configure(patch: ScenePatch) {
  const sceneConfig = mergeSceneConfig(defaultSceneConfig, patch);
  flushSync(() => client.injectPayload('session', { ...demoTopicPayload.session, sceneConfig }));
}

/**
 * Looks the element up anew on each call, so no test holds on to a stale one. A missing frame
 * throws with its key instead of passing for a hidden one.
 */
function rootOf(key: string) {
  const root = document.querySelector<HTMLElement>(`[data-overlay="${key}"]`);
  if (!root) throw new Error(`no frame for ${key}`);
  return root;
}

/**
 * Reads the inline `display` alone. A frame that a cover has faded out still counts as seen here,
 * which is why the cover tests look at `data-covered` or the opacity instead.
 */
const isSeen = (key: string) => rootOf(key).style.display !== 'none';

test('the monitor leaves out what the operator has hidden there only while he edits the layout', () => {
  configure({});
  // `hiddenKeys` names the overlay in both renders and only `editing` changes, so the second
  // expectation proves that the list alone hides nothing.
  const monitor = (editing: boolean) => (
    <LayoutEditContext value={{ ...idleLayoutEdit, editing, hiddenKeys: ['status'] }}>
      <OverlayFrame overlayKey="status" interactive>
        <p />
      </OverlayFrame>
    </LayoutEditContext>
  );
  const { update } = show(monitor(true));
  expect(isSeen('status')).toBe(false);
  update(monitor(false));
  expect(isSeen('status')).toBe(true);
});

/** Effects that follow a change, and what they change in turn. */
const settled = () => new Promise((done) => setTimeout(done, 50));

test('an overlay stands where the operator put it, and goes with the kill switch everywhere but in the monitor', () => {
  // Only `x` and `scaleX` are given: the missing `y` becomes 0 and the missing `scaleY` 1, hence
  // `translate(10px, 0px) scale(2, 1)` below.
  configure({ layout: { status: { x: 10, scaleX: 2, opacity: 0.5 } }, overlaysHidden: false });
  const frames = (interactive: boolean) => (
    <OverlayFrame overlayKey="status" interactive={interactive}>
      bar
    </OverlayFrame>
  );
  const { update } = show(frames(false));
  expect(rootOf('status').style).toMatchObject({
    transform: 'translate(10px, 0px) scale(2, 1)',
    opacity: '0.5',
  });
  // This starts from the defaults again, so the layout from above is gone and the kill switch is
  // the only thing left that can hide the frame.
  configure({ overlaysHidden: true });
  expect(isSeen('status')).toBe(false);
  update(frames(true));
  expect(isSeen('status')).toBe(true);
});

test('without any session the frames and headings of the race are gone, and what is no part of it stays', () => {
  const overlays = ['status', 'sponsors'];
  show(
    overlays.map((key) => (
      <OverlayFrame key={key} overlayKey={key}>
        {key}
      </OverlayFrame>
    )),
  );
  // Both payloads go in within one flush, so no render sees the new session with the old cars.
  // `configure` never touches the standings, so the test has to put the demo cars back itself at
  // its end.
  const tell = (session: object, cars: StandingsCar[]) =>
    flushSync(() => {
      client.injectPayload('session', { ...demoTopicPayload.session, ...session });
      client.injectPayload('standings', { cars });
    });
  tell({ subSessionId: 0, sessionKind: 'unknown', trackId: 0, trackName: '' }, []);
  expect(overlays.filter(isSeen)).toEqual(['sponsors']);
  // Before the drivers join.
  tell({}, []);
  // The car list is still empty here. The session alone, with its demo ids, is enough to bring the
  // race frames back.
  expect(overlays.filter(isSeen)).toEqual(overlays);
  client.injectPayload('standings', demoTopicPayload.standings);
});

/**
 * Reports itself as showing for as long as it is mounted, so a test starts and ends a takeover by
 * rendering or dropping it. `keepUp` names the overlays that may stay beside it.
 */
function Board({ name, keepUp, hasWindows }: { name: string; keepUp: string[]; hasWindows?: boolean }) {
  useReportShowing(name, true, keepUp, hasWindows);
  return <p>{name}</p>;
}

test('a takeover hides the others, but neither itself nor what it keeps up, until the last one has left', async () => {
  configure({ takeoverKeepUp: ['status'] });
  // Exactly one frame holds a reporting board, the one whose key equals `board`; the others hold
  // plain text. `status` is kept up by the operator's `takeoverKeepUp` and `ticker` by the board's
  // own list, so both sources are tested.
  const page = (board: string) => (
    <ShowingOverlaysProvider>
      {['status', 'ticker', 'relative', 'podium', 'grid', 'stings'].map((key) => (
        <OverlayFrame key={key} overlayKey={key}>
          {key === board ? <Board name={key} keepUp={['ticker']} /> : <p>{key}</p>}
        </OverlayFrame>
      ))}
    </ShowingOverlaysProvider>
  );
  const { update } = show(page('podium'));
  await vi.waitFor(() => expect(isSeen('relative')).toBe(false));
  // The operator hears from here what hides it.
  expect(document.querySelector('[data-overlay="relative"]')).toHaveAttribute('data-covered-by', 'podium');
  expect(['status', 'ticker', 'podium', 'grid', 'stings'].filter(isSeen)).toHaveLength(5);
  // One board unmounts and the other mounts in the same update. `relative` has to stay hidden
  // across that handover, and the pause gives a wrong release the time to show.
  update(page('grid'));
  await settled();
  expect(isSeen('relative')).toBe(false);
  // The empty key matches no frame, so no board is left and the takeover ends.
  update(page(''));
  await vi.waitFor(() => expect(isSeen('relative')).toBe(true));
});

test.each<[string, ScenePatch, boolean]>([
  ['one that is seen', {}, false],
  ['one that its layout hides', { layout: { podium: { hidden: true } } }, true],
  [
    'one that a rule hides',
    { features: { ticker: true }, autoHideRules: [{ enabled: true, when: 'ticker', hide: ['podium'] }] },
    true,
  ],
])('what viewers don’t see takes the picture from nobody: %s', async (_, patch, expected) => {
  // `expected` says whether `relative` stays seen. Only in the first case is the podium itself
  // seen, and so only there may it hide the other.
  configure(patch);
  show(
    <ShowingOverlaysProvider>
      <OverlayFrame overlayKey="podium">
        <Board name="podium" keepUp={[]} />
      </OverlayFrame>
      <OverlayFrame overlayKey="relative">relative</OverlayFrame>
    </ShowingOverlaysProvider>,
  );
  // A fixed pause instead of `waitFor`: in two of the cases nothing changes, and `waitFor` would
  // pass on its first try, before a takeover has had the time to act.
  await new Promise((done) => setTimeout(done, 400));
  expect(isSeen('relative')).toBe(expected);
});

test('no board is seen in part through the windows of an advert', async () => {
  configure({});
  // The flag reaches `bumper` alone. `results` reports without windows in both renders, so what
  // changes between them is due to the advert.
  const page = (hasWindows: boolean) => (
    <ShowingOverlaysProvider>
      {['results', 'bumper'].map((key) => (
        <OverlayFrame key={key} overlayKey={key}>
          <Board name={key} keepUp={[]} hasWindows={hasWindows && key === 'bumper'} />
        </OverlayFrame>
      ))}
    </ShowingOverlaysProvider>
  );
  const { update } = show(page(false));
  await new Promise((done) => setTimeout(done, 400));
  expect(['results', 'bumper'].filter(isSeen), 'it is still there when the advert leaves').toHaveLength(2);
  // Both boards stay mounted and only the flag flips, which has to be enough to hide `results`.
  update(page(true));
  await vi.waitFor(() => expect(['results', 'bumper'].filter(isSeen)).toEqual(['bumper']));
});

test('beside an advert with windows only the operator keeps something up, not what plays over a tower meanwhile', async () => {
  // The leaderboard's own list below names all three overlays, the ticker included, yet the ticker
  // has to go. The leaderboard survives because it is named here, by the operator.
  configure({ takeoverKeepUp: ['leaderboard'] });
  const overlays = ['leaderboard', 'ticker', 'bumper'];
  show(
    <ShowingOverlaysProvider>
      {overlays.map((key) => (
        <OverlayFrame key={key} overlayKey={key}>
          {key === 'ticker' && key}
          {key === 'leaderboard' && <Board name={key} keepUp={overlays} />}
          {key === 'bumper' && <Board name={key} keepUp={[]} hasWindows />}
        </OverlayFrame>
      ))}
    </ShowingOverlaysProvider>,
  );
  await new Promise((done) => setTimeout(done, 400));
  expect(overlays.filter(isSeen)).toEqual(['leaderboard', 'bumper']);
});

test('a board that has gone before it covered the picture redraws nobody', async () => {
  // Counts the draws of a component that reads the context and nothing else.
  const draw = vi.fn(() => null);
  const Reader = () => {
    use(ShowingOverlaysContext);
    return draw();
  };
  // Created once and outside of `page`, so React skips it when the page renders again with the
  // same element, and only a changed context value can draw it. Built inside `page` it would be
  // drawn with each update, and the count would prove nothing.
  const reader = <Reader />;
  const page = (isUp: boolean) => (
    <ShowingOverlaysProvider>
      {reader}
      {isUp && <Board name="podium" keepUp={[]} />}
    </ShowingOverlaysProvider>
  );
  const { update } = show(page(true));
  // The board leaves right after it came. The pause that follows is long enough for a late report
  // to arrive, and the count of 1 shows that none did.
  update(page(false));
  await new Promise((done) => setTimeout(done, 400));
  expect(draw).toHaveBeenCalledTimes(1);
});

/**
 * Turns the context into text, so that the test can read from the frame what its content has been
 * told.
 */
function Waiting() {
  return use(RegionWaitingContext) ? 'waits' : 'on';
}

test('an overlay with something to show claims its place, hides until it has it, and gives it back', async () => {
  // The claim ends in this mock, so nobody answers it. The test plays the other side itself and
  // hands out the region with `place`.
  const claims = vi.spyOn(client, 'setRegionClaim').mockImplementation(() => {});
  const rule = { region: 'lowerThird', priority: 50 } as const;
  configure({ features: { status: true }, regionRules: { status: rule } });
  const place = (onAir: string, queue: string[]) =>
    flushSync(() =>
      client.injectPayload('regions', { regions: { lowerThird: { onAir, queue } }, skips: [] }),
    );
  // The region is taken by another overlay before the frame mounts, so `status` can't go on air at
  // once.
  place('ticker', []);
  const frame = (hasContent: boolean) => (
    <OverlayFrame overlayKey="status">
      {hasContent && (
        <p>
          <Waiting />
        </p>
      )}
    </OverlayFrame>
  );
  const { update } = show(frame(false));
  await settled();
  // A feature that is switched on and a rule for its region don't suffice: without content there
  // is no claim.
  expect(claims).not.toHaveBeenCalled();
  update(frame(true));
  // It takes no room while it is hidden, and claims all the same.
  await vi.waitFor(() => expect(claims).toHaveBeenLastCalledWith('status', true));
  expect(isSeen('status')).toBe(false);
  // The content stays mounted while its frame is hidden, so its text can be read: `waits` in the
  // queue, and `on` once `status` itself is on air.
  place('ticker', ['status']);
  expect(rootOf('status').textContent).toBe('waits');
  place('status', []);
  expect([isSeen('status'), rootOf('status').textContent]).toEqual([true, 'on']);
  update(frame(false));
  await vi.waitFor(() => expect(claims).toHaveBeenLastCalledWith('status', false));
});

/**
 * Prints the cue as one line. Without `held` its place stays empty, which leaves two spaces in a
 * row: `off  0`.
 */
function Cue() {
  const { on, held, shot } = useFrameCue();
  return `${on ? 'on' : 'off'} ${held ? 'held' : ''} ${shot}`;
}

test('a cue counts from the moment that the page is open, and ends after its time', async () => {
  vi.useFakeTimers();
  const cue = (mode: 'show' | 'hold', nonce: number) =>
    configure({ features: { penalty: true }, overlayCues: { penalty: { mode, nonce } } });
  // This cue is there before the page renders, so its nonce counts as already known: the first
  // reading is `off  0`, and only nonce 5 becomes shot 1.
  cue('show', 4);
  const { host } = show(
    <OverlayFrame overlayKey="penalty">
      <Cue />
    </OverlayFrame>,
  );
  // The first `rendered` lets effects start their timers before the clock moves, the second lets
  // React draw what those timers changed. Without the first, time would pass before there is a
  // timer to run out.
  const after = async (ms: number) => {
    await rendered();
    vi.advanceTimersByTime(ms);
    await rendered();
    return host.textContent;
  };
  expect(await after(0)).toBe('off  0');
  cue('show', 5);
  expect(await after(3000)).toBe('on  1');
  // Comes 3000 ms into the running cue and starts the time anew. It is still on 5000 ms later,
  // 8000 ms after nonce 5, and off after another 1000 ms, so a timer left over from the first cue
  // would fail the test.
  cue('show', 6);
  expect(await after(5000)).toBe('on  2');
  expect(await after(1000)).toBe('off  2');
  // Holding turns the cue on with `held`, but it is no new shot: the number stays 2 although the
  // nonce has risen.
  cue('hold', 7);
  expect(await after(0)).toBe('on held 2');
});

interface CoverProps {
  overlay?: CoverKey;
  active?: boolean;
  left?: number;
  top?: number;
  width?: number;
  height?: number;
}

/**
 * Draws a box and reports it as a cover for the frame around it. By default it spans 0 to 200
 * across and 0 to 100 down, and the positions in the tests are reckoned from that. `active`
 * changes only the report: the box is drawn either way.
 */
function Cover({
  overlay = 'stewards',
  active = true,
  left = 0,
  top = 0,
  width = 200,
  height = 100,
}: CoverProps) {
  useCoverReport(overlay, use(FrameRootContext), active);
  return <div style={{ position: 'absolute', left, top, width, height, background: 'red' }} />;
}

test('a cover fades out only the overlays that it lies over and means', async () => {
  configure({});
  // `ticker` and `status` have the same box, 150 to 350 across and 50 to 150 down, which shares 50
  // by 50 pixels with the cover. That only `ticker` goes is therefore not a matter of position.
  const page = (active: boolean) => (
    <CoverProvider>
      <OverlayFrame overlayKey="stewards">
        <Cover active={active} />
      </OverlayFrame>
      {['ticker', 'status'].map((key) => (
        <OverlayFrame key={key} overlayKey={key}>
          <div
            style={{ position: 'absolute', left: 150, top: 50, width: 200, height: 100, background: 'red' }}
          />
        </OverlayFrame>
      ))}
    </CoverProvider>
  );
  const { update } = show(page(true));
  await vi.waitFor(() => expect(rootOf('ticker').style.opacity).toBe('0'));
  expect(rootOf('status').hasAttribute('data-covered')).toBe(false);
  // Nobody has seen it yet.
  const opacity = () => Number(getComputedStyle(rootOf('ticker')).opacity);
  // The computed value is 0 as soon as the inline one is. A fade that had started from 1 would
  // still be on its way.
  expect(opacity()).toBe(0);
  update(page(false));
  await vi.waitFor(() => expect(opacity()).toBe(1));
  await new Promise((done) => setTimeout(done, 300));
  update(page(true));
  // The attributes are set at once while the computed opacity still runs down, since this time the
  // ticker has been in view. Only the computed value shows the fade; the inline one would not.
  expect(rootOf('ticker').hasAttribute('data-covered')).toBe(true);
  expect(rootOf('ticker').dataset.coveredBy).toBe('stewards');
  expect(opacity()).toBeGreaterThan(0);
  await vi.waitFor(() => expect(opacity()).toBe(0));
});

test('what has become shorter gives its place back with the next session', async () => {
  // Changes `sessionNum` within the same `subSessionId`, so the new session is told by that number
  // alone.
  const race = (sessionNum: number) =>
    flushSync(() =>
      client.injectPayload('session', { ...demoTopicPayload.session, subSessionId: 5, sessionNum }),
    );
  race(1);
  // The ticker begins at 150. A cover 200 high reaches it, while one of 100 ends 50 pixels above
  // it.
  const page = (height: number) => (
    <CoverProvider>
      <OverlayFrame overlayKey="stewards">
        <Cover height={height} />
      </OverlayFrame>
      <OverlayFrame overlayKey="ticker">
        <div style={{ position: 'absolute', left: 0, top: 150, width: 200, height: 50 }}>Cars</div>
      </OverlayFrame>
    </CoverProvider>
  );
  const { update } = show(page(200));
  const isCovered = () => rootOf('ticker').hasAttribute('data-covered');
  await vi.waitFor(() => expect(isCovered()).toBe(true));
  update(page(100));
  // Long enough for a new measurement to take effect. The ticker stays covered although the box no
  // longer touches it, until the session changes.
  await new Promise((done) => setTimeout(done, 100));
  expect(isCovered()).toBe(true);
  race(2);
  await vi.waitFor(() => expect(isCovered()).toBe(false));
});

test.each([
  [
    'a card',
    () => (
      <div style={{ position: 'absolute', left: 150, top: 50, width: 200, height: 100, background: 'red' }} />
    ),
  ],
  // Its own cover is news to all frames, its own included.
  ['one that covers others', () => <Cover overlay="laps-led" left={150} top={50} />],
])('%s that comes up below a cover is hidden before the next picture', async (_, Card) => {
  configure({});
  const page = (hasCard: boolean) => (
    <CoverProvider>
      <OverlayFrame overlayKey="race-info">
        <Cover overlay="race-info" />
      </OverlayFrame>
      <OverlayFrame overlayKey="laps-led">{hasCard && <Card />}</OverlayFrame>
    </CoverProvider>
  );
  const { update } = show(page(false));
  // Its frame stands there for longer than it takes to be seen.
  await new Promise((done) => setTimeout(done, 350));
  update(page(true));
  // Only microtasks run between the update and the check, so the browser can't have painted in
  // between. The cover has to be in force by then without any timer, and the computed opacity also
  // rules out a fade.
  await Promise.resolve();
  expect(getComputedStyle(rootOf('laps-led')).opacity).toBe('0');
});

test('cards side by side keep some air, while strips may stand on each other', async () => {
  configure({});
  // Only the title fight is an active cover. The other two draw their boxes but report nothing
  // that could hide it.
  const place = (overlay: CoverKey, left: number, top: number) => (
    <OverlayFrame overlayKey={overlay}>
      <Cover overlay={overlay} active={overlay === 'yazrek-title-fight'} left={left} top={top} />
    </OverlayFrame>
  );
  // Both neighbours are a single pixel away. The card ends at 99 + 200 = 299 beside the cover's
  // left edge at 300 and is hidden; the strip begins at 101 below its foot at 100 and stays.
  show(
    <CoverProvider>
      {place('yazrek-title-fight', 300, 0)}
      {place('driver-card', 99, 0)}
      {place('horizontal-leaderboard', 300, 101)}
    </CoverProvider>,
  );
  await vi.waitFor(() => expect(rootOf('driver-card').hasAttribute('data-covered')).toBe(true));
  expect(rootOf('horizontal-leaderboard').hasAttribute('data-covered')).toBe(false);
});

test('a running order makes the tower above it shorter, not one that it stands beside', async () => {
  configure({});
  const Foot = () => <output>{useFootOrder().toFixed(2)}</output>;
  // The tower spans 0 to 200 across. With `left` 0 the running order lies below it and its top,
  // 0.8 of the window's height, becomes the foot: `0.80`. With 210 it stands clear of the tower,
  // and the foot stays at `1.00`.
  const footWith = async (left: number) => {
    const { host } = show(
      <CoverProvider>
        <OverlayFrame overlayKey="leaderboard">
          <Cover overlay="pylon-tower" />
        </OverlayFrame>
        <OverlayFrame overlayKey="horizontal-leaderboard">
          <Cover overlay="horizontal-leaderboard" left={left} top={0.8 * innerHeight} />
        </OverlayFrame>
        <Foot />
      </CoverProvider>,
    );
    await new Promise((done) => setTimeout(done, 100));
    const foot = host.querySelector('output')?.textContent;
    // Takes the first page out of the document, so that its frames aren't there when the second
    // call renders the same keys.
    host.remove();
    return foot;
  };
  expect([await footWith(0), await footWith(210)]).toEqual(['0.80', '1.00']);
});

test('a cover that has moved hides nothing any more where it was, and one that shrinks keeps its place', async () => {
  configure({});
  const page = (cover: CoverProps) => (
    <CoverProvider>
      <OverlayFrame overlayKey="stewards">
        <Cover {...cover} />
      </OverlayFrame>
      <OverlayFrame overlayKey="ticker">
        <div style={{ position: 'absolute', left: 150, top: 50, width: 200, height: 100 }} />
      </OverlayFrame>
    </CoverProvider>
  );
  const isCovered = () => rootOf('ticker').hasAttribute('data-covered');
  const { update } = show(page({}));
  await vi.waitFor(() => expect(isCovered()).toBe(true));
  // The cover now ends at 100, short of the ticker at 150, but it has only shrunk and not moved,
  // so it keeps its place. With `left` at 400 it spans 400 to 600, and that releases the ticker.
  update(page({ width: 100 }));
  expect(isCovered()).toBe(true);
  update(page({ left: 400 }));
  await vi.waitFor(() => expect(isCovered()).toBe(false));
});

test('a look that leaves and the one that follows it cover together, and the second goes on alone', async () => {
  configure({});
  // The key gives each look a `Cover` of its own, so two of them report for the same overlay
  // during the change.
  const page = (looks: readonly (readonly [string, number])[]) => (
    <CoverProvider>
      <OverlayFrame overlayKey="stewards">
        {looks.map(([look, width]) => (
          <Cover key={look} width={width} />
        ))}
      </OverlayFrame>
      <OverlayFrame overlayKey="ticker">
        <div style={{ position: 'absolute', left: 150, top: 50, width: 200, height: 100 }} />
      </OverlayFrame>
    </CoverProvider>
  );
  const isCovered = () => rootOf('ticker').hasAttribute('data-covered');
  const { update } = show(page([['old', 300]]));
  await vi.waitFor(() => expect(isCovered()).toBe(true));
  // Both looks end at 200 and so still reach the ticker at 150. Neither this check nor the last
  // one waits, so a release between the two looks would be caught, as would the leaving look
  // taking the other's report with it.
  update(
    page([
      ['old', 200],
      ['new', 200],
    ]),
  );
  expect(isCovered()).toBe(true);
  update(page([['new', 200]]));
  expect(isCovered()).toBe(true);
});

test('what is covered itself covers nothing', async () => {
  configure({});
  // `race-info` reaches to 200 and so over `status`, which begins at 150. `green-light` ends at
  // 100: it covers `race-info` but can't touch `status` itself.
  const page = (isStarting: boolean) => (
    <CoverProvider>
      <OverlayFrame overlayKey="race-info">
        <Cover overlay="race-info" />
      </OverlayFrame>
      <OverlayFrame overlayKey="green-light">
        <Cover overlay="green-light" active={isStarting} width={100} />
      </OverlayFrame>
      <OverlayFrame overlayKey="status">
        <div style={{ position: 'absolute', left: 150, top: 50, width: 200, height: 100 }} />
      </OverlayFrame>
    </CoverProvider>
  );
  const covered = () => ['race-info', 'status'].map((key) => rootOf(key).hasAttribute('data-covered'));
  const { update } = show(page(false));
  await vi.waitFor(() => expect(covered()).toEqual([false, true]));
  update(page(true));
  // `status` comes back although the box of `race-info` hasn't moved. The only change is that
  // `race-info` is now covered.
  await vi.waitFor(() => expect(covered()).toEqual([true, false]));
});

test('of two boards the one that came last is seen, and the other again once it has left', async () => {
  configure({});
  const boards = ['position-chart', 'weather-banner'] as const;
  const page = (...shown: CoverKey[]) => (
    <CoverProvider>
      {boards.map((key) => (
        <OverlayFrame key={key} overlayKey={key}>
          <Cover overlay={key} active={shown.includes(key)} />
        </OverlayFrame>
      ))}
      {/* In a design of the operator's own, which tells nobody where it is. */}
      <OverlayFrame overlayKey="ones-to-watch">
        <div style={{ position: 'absolute', left: 0, top: 0, width: 200, height: 100 }} />
      </OverlayFrame>
    </CoverProvider>
  );
  const covered = () =>
    [...boards, 'ones-to-watch'].filter((key) => rootOf(key).hasAttribute('data-covered'));
  const { update } = show(page('weather-banner'));
  // `position-chart` becomes active second but stands first in the document, so it is the order of
  // arrival that decides. The same step is repeated at the end, after it has left, to show that
  // coming back counts as arriving anew.
  update(page(...boards));
  await vi.waitFor(() => expect(covered()).toEqual(['weather-banner']));
  update(page('weather-banner'));
  await vi.waitFor(() => expect(covered()).toEqual([]));
  update(page(...boards));
  await vi.waitFor(() => expect(covered()).toEqual(['weather-banner']));
});

test('an operator’s own graphic gives way to a board, unless it spreads over the picture', async () => {
  configure({});
  const own = ['custom:small', 'custom:large'];
  // The first graphic gets a fixed size of 200 by 100 and the second fills its frame. The board
  // overlaps both, so only their extent tells them apart.
  const page = (isUp: boolean) => (
    <CoverProvider>
      <OverlayFrame overlayKey="championship-standings">
        <Cover overlay="championship-standings" active={isUp} width={300} height={300} />
      </OverlayFrame>
      {own.map((key, index) => (
        <OverlayFrame key={key} overlayKey={key}>
          <div style={{ position: 'absolute', inset: 0, ...(index === 0 && { width: 200, height: 100 }) }} />
        </OverlayFrame>
      ))}
    </CoverProvider>
  );
  const covered = () => own.filter((key) => rootOf(key).hasAttribute('data-covered'));
  const { update } = show(page(true));
  await vi.waitFor(() => expect(covered()).toEqual(['custom:small']));
  update(page(false));
  await vi.waitFor(() => expect(covered()).toEqual([]));
});

test('what an unseen cover would hide keeps its own place, but for the seconds of a call', async () => {
  configure({});
  const keys = ['relative', 'race-recap', 'restart-grid', 'flag-banner', 'zeb-safety-car'] as const;
  // The first three are active throughout, the last two only while they are the `call`. All boxes
  // have the same size and place, so position explains none of the results.
  const page = (call?: CoverKey) => (
    <CoverProvider>
      {keys.map((key, index) => (
        <OverlayFrame key={key} overlayKey={key}>
          <Cover overlay={key} active={index < 3 || key === call} width={1500} height={700} />
        </OverlayFrame>
      ))}
    </CoverProvider>
  );
  const covered = () => keys.slice(0, 3).map((key) => rootOf(key).hasAttribute('data-covered'));
  const { update } = show(page());
  await vi.waitFor(() => expect(covered()).toEqual([true, true, false]));
  update(page('zeb-safety-car'));
  // The call hides `restart-grid`, and `race-recap` returns in the same step, since what had stood
  // over it is now unseen. The `flag-banner` below hides all three instead.
  await vi.waitFor(() => expect(covered()).toEqual([true, false, true]));
  update(page('flag-banner'));
  await vi.waitFor(() => expect(covered()).toEqual([true, true, true]));
});

test('cards stand below a short tower, and stay beside one that has reached the foot', async () => {
  configure({});
  // `null` takes the tower away altogether, which is not the same as a tower of another height.
  const page = (height: number | null) => (
    <CoverProvider>
      <OverlayFrame overlayKey="leaderboard">
        {height !== null && <Cover overlay="pylon-tower" height={height} />}
      </OverlayFrame>
      <OverlayFrame overlayKey="status">{null}</OverlayFrame>
    </CoverProvider>
  );
  // Reads the inline variable, which is an empty string when the frame doesn't set it.
  const left = (edge = '--machine-left') => rootOf('status').style.getPropertyValue(edge);
  const { update } = show(page(innerHeight / 2));
  await vi.waitFor(() => expect(left()).toBe('48px'));
  update(page(null));
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(left(), 'the tower has gone').toBe('48px');
  // The page is drawn smaller than the picture: a strap at the edge still has room below.
  update(page(innerHeight));
  await vi.waitFor(() => expect([left(), left('--strap-left')]).toEqual(['', '48px']));
  // The tower is as short as in the first render, but the cards don't move back below it: the
  // result depends on how far it has reached before, not on its present height alone.
  update(page(innerHeight / 2));
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(left()).toBe('');
});

test('an overlay that fails leaves the others on air, is told, and comes back', () => {
  vi.useFakeTimers();
  // React logs errors that a boundary catches; this keeps the expected ones out of the test
  // output.
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const report = vi.fn();
  // Read on each render, so the test repairs the component by changing it, and the next retry
  // succeeds.
  let broken = true;
  function Ticker() {
    if (broken) throw new Error('no cars');
    return 'ticker';
  }
  const { host } = show(
    <>
      <SceneErrorBoundary label="scene ticker" source="program-scene" report={report}>
        <Ticker />
      </SceneErrorBoundary>
      <SceneErrorBoundary label="scene status" source="program-scene" report={report}>
        status
      </SceneErrorBoundary>
    </>,
  );
  expect(host.textContent).toBe('status');
  expect(report.mock.calls[0]?.[0]).toMatchObject({
    message: 'scene ticker: no cars',
    source: 'program-scene',
  });
  // The first retry comes after 1000 ms, fails again and is reported again. The next one takes
  // 2000 ms: nothing has changed at 1999, and the ticker is back one millisecond later.
  flushSync(() => vi.advanceTimersByTime(1000));
  expect(report).toHaveBeenCalledTimes(2);
  broken = false;
  flushSync(() => vi.advanceTimersByTime(1999));
  expect(host.textContent).toBe('status');
  flushSync(() => vi.advanceTimersByTime(1));
  expect(host.textContent).toBe('tickerstatus');
});

test('a card of which an own graphic leaves nothing to read makes room for it as long as that is on; a tower stays', () => {
  configure({ features: { 'custom:mine': true } });
  const keys = ['driver-card', 'leaderboard', 'custom:mine'];
  show(keys.map((key) => <OverlayFrame key={key} overlayKey={key} children={<p>{key}</p>} />));
  // Maps an overlay to the graphic that lies over it. Both entries name the same graphic, yet only
  // the card is expected to give way.
  const under = { 'driver-card': 'custom:mine', leaderboard: 'custom:mine' };
  const told = () => keys.map((key) => rootOf(key).dataset.coveredBy ?? null);
  // Passes one reading of the picture: what can't be read and because of what, which overlays are
  // drawn, and which are covered by something else.
  const look = (unreadable: Record<string, string>, drawn: string[], covered: string[] = []) =>
    flushSync(() => tellUnreadable(unreadable, new Set(drawn), new Set(covered)));
  look(under, keys);
  expect(told()).toEqual(['custom:mine', null, null]);
  expect(rootOf('driver-card').style.opacity).toBe('0');
  // The next driver's card isn't there yet.
  look({}, ['leaderboard', 'custom:mine']);
  expect(told()).toEqual(['custom:mine', null, null]);
  // A board stands in the place of both, and both come back after it.
  look({}, ['leaderboard'], ['driver-card', 'custom:mine']);
  expect(told()).toEqual(['custom:mine', null, null]);
  // The card is drawn again, not covered, and no longer named as unreadable. Only such a reading
  // releases it; the two before it, where the card was missing or covered, settled nothing.
  look({}, keys);
  expect(told()).toEqual([null, null, null]);
  look(under, keys);
  // Switching the graphic off releases the card without another reading.
  configure({ features: {} });
  expect(told()).toEqual([null, null, null]);
});
