/*
 * Renders the strip of quick cues and its single key in a real layout, with payloads injected into
 * the page's hub client in place of a running service. The tests cover the places of the keys,
 * which graphics get one, and the pressed state that a key reports.
 */
import { expect, test } from 'vitest';
import { simCar } from '../../../../../tests/lib/simCar.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { demoTopicPayload } from '../../../core/live/demoPayloads.ts';
import { getOverlayHubClient } from '../../../core/live/pageClient.ts';
import { CueKey } from '../../../core/ui/Lamp.tsx';
import { QuickCueStrip } from './QuickCueStrip.tsx';

test('no key moves when the race brings more of them, and a small screen shows the boards of the finish', async () => {
  const client = getOverlayHubClient();
  client.injectPayload('session', demoTopicPayload.session);
  client.injectPayload('standings', { cars: [simCar(0)] });
  // The width of 900 pixels plays the small screen; the last checks measure against it.
  const { host } = show(
    <div style={{ display: 'grid', width: 900 }}>
      <QuickCueStrip />
    </div>,
  );
  const keys = () => [...host.querySelectorAll<HTMLElement>('.qcs .ui-cue')];
  await expect.poll(() => keys().length).toBeGreaterThan(10);
  // Rounded to whole pixels, so that fractions from the layout don't count as a move.
  const places = () => keys().map((key) => Math.round(key.getBoundingClientRect().left));
  const before = places();

  // A second car of class 77 makes the field one of several classes, which brings up the class
  // menu. Waiting for its button makes sure that the places are compared after the change.
  client.injectPayload('standings', {
    cars: [simCar(0), { ...simCar(1), classId: 77, className: 'GT3' }],
  });
  await expect.poll(() => host.querySelector('.qcs-dd-btn')).not.toBeNull();
  expect(places()).toEqual(before);

  const podium = keys().find(({ textContent }) => textContent === 'Podium');
  // A missing key gives 0, which the next check refuses.
  const { right = 0 } = podium?.getBoundingClientRect() ?? {};
  expect(right).toBeGreaterThan(0);
  expect(right).toBeLessThan(host.querySelector('.qcs')?.getBoundingClientRect().right ?? 0);
});

test('a graphic of one’s own has a key, a sting has none: it would cover the race until the next press', async () => {
  const client = getOverlayHubClient();
  const graphic = (id: string, more = {}) => ({
    id,
    name: id,
    box: { w: 1920, h: 1080 },
    revision: '1',
    ...more,
  });
  client.injectPayload('session', demoTopicPayload.session);
  client.injectPayload('graphics', {
    graphics: [graphic('Doors', { isSting: true }), graphic('Entry list')],
  });
  const { host } = show(<QuickCueStrip />);
  // Waits for the graphic that should appear first; without this, the absence of the sting would
  // also hold before the graphics had arrived.
  await expect.poll(() => host.textContent).toContain('Entry list');
  expect(host.textContent).not.toContain('Doors');
});

// Only "off" is unpressed: "ready" and "wait" are switched on although viewers see nothing.
test.each([
  ['off', 'false'],
  ['ready', 'true'],
  ['wait', 'true'],
] as const)('a key whose next press takes it off counts as pressed, seen or not: %s', (state, pressed) => {
  const { host } = show(<CueKey state={state} label="Ticker" />);
  expect(host.querySelector('button')?.ariaPressed).toBe(pressed);
});
