/*
 * Mounts small components that read topics through the hooks, pushes payloads into the page's hub
 * client and compares the text or the number of renders. Payloads are variations of the demo
 * session, so each test changes only the fields it is about. The client and the demo switch belong
 * to the page and outlast a single test, which is why tests set the state they start from.
 */
import { Component, type ReactNode } from 'react';
import { flushSync } from 'react-dom';
import { expect, onTestFinished, test, vi } from 'vitest';
import type { SessionPayload, Topic, TopicPayloads } from '#common/domain/live/payloads.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { demoTopicPayload } from './demoPayloads.ts';
import { setDemoData } from './demoSwitch.ts';
import { LiveDataOverrideContext } from './LiveDataOverrideContext.ts';
import { LiveDataPausedContext } from './LiveDataPausedContext.ts';
import { getOverlayHubClient } from './pageClient.ts';
import { useSessionReset } from './sessionHooks.ts';
import { useTopic, useTopicFresh, useTopicPayload } from './topicHooks.ts';

const { session, director } = demoTopicPayload;

function publish<T extends Topic>(topic: T, payload: TopicPayloads[T]) {
  // flushSync makes React finish rendering before it returns, so the next line can check the page
  // without waiting.
  flushSync(() => getOverlayHubClient().injectPayload(topic, payload));
}

test('renders again only when the selected part has changed', () => {
  let renders = 0;
  function Track() {
    renders += 1;
    return useTopic('session', ({ trackName }) => trackName.toUpperCase());
  }
  publish('session', { ...session, trackName: 'Hoshikawa' });
  const { host } = show(<Track />);
  expect(host.textContent).toBe('HOSHIKAWA');
  // Counted from here, so it doesn't matter how many renders mounting took. The next payload
  // changes only the temperature, and the selected name stays equal.
  const before = renders;
  publish('session', { ...session, trackName: 'Hoshikawa', airTempC: 3 });
  expect(renders).toBe(before);
  publish('session', { ...session, trackName: 'Port Kestrel' });
  expect(host.textContent).toBe('PORT KESTREL');
});

test('reads samples, stands still while paused, and falls silent when switched off', () => {
  // Object.is is passed only to reach the fourth argument, the switch.
  const Track = ({ enabled = true }) => useTopic('session', (live) => live.trackName, Object.is, enabled);
  const Whole = () => useTopicPayload('session')?.trackName;
  const page = (paused: boolean) => (
    <>
      <LiveDataOverrideContext value={{ session: { ...session, trackName: 'sample ' } }}>
        <Track />
        <Whole />
      </LiveDataOverrideContext>
      <LiveDataPausedContext value={paused}>
        <Track />
        <Whole />
      </LiveDataPausedContext>
      <Track enabled={false} />
    </>
  );
  publish('session', { ...session, trackName: 'one ' });
  const { host, update } = show(page(false));
  publish('session', { ...session, trackName: 'two ' });
  // Two samples, then two live readers; the component that is switched off adds no text.
  expect(host.textContent).toBe('sample sample two two ');
  update(page(true));
  publish('session', { ...session, trackName: 'three ' });
  expect(host.textContent).toBe('sample sample two two ');
  update(page(false));
  // Nothing was published since the pause ended, so the readers must catch up with the latest
  // payload by themselves.
  expect(host.textContent).toBe('sample sample three three ');
});

test('a graphic that fails leaves the others running', () => {
  // React reports errors that a boundary catches on the console, which would clutter the test
  // output.
  vi.spyOn(console, 'error').mockImplementation(() => {});
  class Boundary extends Component<{ children: ReactNode }> {
    state = { failed: false };
    static getDerivedStateFromError = () => ({ failed: true });
    render() {
      return this.state.failed ? 'failed ' : this.props.children;
    }
  }
  const Broken = () =>
    useTopic('session', ({ seriesName }) => (seriesName as string).length > 0) ? 'fine ' : 'empty ';
  const Track = () => useTopic('session', (live) => live.trackName);
  publish('session', { ...session, trackName: 'one' });
  const { host } = show([
    <Boundary key="a">
      <Broken />
    </Boundary>,
    <Track key="b" />,
  ]);
  expect(host.textContent).toBe('fine one');
  // The null makes the selector of Broken throw on length, in the same payload that brings Track
  // its new name.
  publish('session', { ...session, seriesName: null, trackName: 'two' });
  expect(host.textContent).toBe('failed two');
});

test('the demo switch fills the page', async () => {
  const Cars = () => useTopic('standings', ({ cars }) => cars.length);
  publish('standings', { cars: [] });
  const { host } = show(<Cars />);
  expect(host.textContent).toBe('0');
  // Registered before the switch is turned on, so demo data goes off again even if an expectation
  // fails.
  onTestFinished(() => setDemoData(false));
  flushSync(() => setDemoData(true));
  // The invented race arrives through a dynamic import, so its 18 cars appear some time after the
  // switch.
  await vi.waitFor(() => expect(host.textContent).toBe('18'));
});

test('a topic is fresh while the session clock moves, not while frames keep coming', () => {
  // Must come before mounting, so that timers started by the hook are fake ones too.
  vi.useFakeTimers();
  const Fresh = () => String(useTopicFresh('director'));
  const { host } = show(<Fresh />);
  const wait = (ms: number) => flushSync(() => void vi.advanceTimersByTime(ms));
  publish('director', director);
  wait(500);
  expect(host.textContent).toBe('true');
  // A new object with the same content: a frame arrives, but no session payload moves the clock.
  publish('director', { ...director });
  wait(2000);
  expect(host.textContent).toBe('false');
});

test('calls back when another session begins, not for the first and not for none', () => {
  const onReset = vi.fn();
  function Watch() {
    useSessionReset(onReset);
    return null;
  }
  const enter = (patch: Partial<SessionPayload>) => publish('session', { ...session, ...patch });
  enter({ subSessionId: 5 });
  show(<Watch />);
  enter({ subSessionId: 5, trackTempC: 40 });
  // A gap without a session is not a new one: coming back to 5 afterwards must stay silent as
  // well.
  enter({ subSessionId: 0, sessionKind: 'unknown' });
  enter({ subSessionId: 5 });
  expect(onReset).not.toHaveBeenCalled();
  // The session number alone, from 0 to 1, is enough within the same subsession.
  enter({ subSessionId: 5, sessionNum: 1 });
  expect(onReset).toHaveBeenCalledOnce();
});
