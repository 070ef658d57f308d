/*
 * Renders graphics that hold built-in overlays in a real layout and checks where they stand, how
 * they are coloured and when they show. The overlay table is imported for its side effect alone,
 * since the registry of loaders is empty until it is provided. Before each test the shared hub
 * client gets demo payloads, and each test then mounts one or more graphics through small
 * builders. Overlays appear some time after the first render, so the tests poll before they
 * measure.
 */
import '../../overlayTable.ts';
import { useState } from 'react';
import { flushSync } from 'react-dom';
import { beforeEach, expect, test, vi } from 'vitest';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { rendered } from '../../../../../tests/setup/rendered.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { measureOverlay } from '../../../core/edit/measureOverlayBox.ts';
import { CoverProvider } from '../../../core/frame/covers.tsx';
import { FrameRootContext } from '../../../core/frame/frameContexts.ts';
import { ShowingOverlaysContext } from '../../../core/frame/ShowingOverlaysContext.ts';
import { demoTopicPayload } from '../../../core/live/demoPayloads.ts';
import { getOverlayHubClient } from '../../../core/live/pageClient.ts';
import { HorizontalLeaderboard } from '../../timing/horizontal/HorizontalLeaderboard.tsx';
import { Graphic } from '../core/Graphic.tsx';
import { EngineArmingContext } from '../EngineArmingContext.ts';

const client = getOverlayHubClient();

// The client is shared by the whole file, so the payloads are put back before each test. flushSync
// applies the resulting React updates before the test renders.
beforeEach(() => {
  flushSync(() => {
    for (const topic of ['session', 'standings', 'liveData', 'director'] as const)
      client.injectPayload(topic, demoTopicPayload[topic]);
    // Replaces the session payload from the loop with one that has the default scene settings, so
    // this call must come second.
    client.injectPayload('session', { ...demoTopicPayload.session, sceneConfig: defaultSceneConfig });
  });
});

/**
 * Only the fields these tests need are given, hence the cast through unknown.
 */
const graphic = (id: string, ...elements: object[]) =>
  ({ id, slug: id, name: id, box: { w: 1920, h: 1080 }, elements }) as unknown as GraphicDoc;
const frame = { x: 300, y: 60, w: 200, h: 100 };
/**
 * Both towers have the same element id and differ only in colour, so a style that reached beyond
 * its own graphic would show in the colour test.
 */
const tower = (color: string) => ({
  id: 'a',
  type: 'leaderboard',
  frame,
  partStyles: { driverName: { color }, nothing: { color } },
});

test('a tower stands at its own size in the corner of its frame, each in the colours of its graphic', async () => {
  const { host } = show(
    <>
      <Graphic def={graphic('one', tower('rgb(1, 2, 3)'))} />
      <Graphic def={graphic('two', tower('rgb(4, 5, 6)'))} />
    </>,
  );
  // The count must exceed two, so the driver rows are drawn before anything is measured.
  await vi.waitFor(
    () => expect(host.querySelectorAll('[data-slot="driverName"]').length).toBeGreaterThan(2),
    5000,
  );
  const [left, top, width] = (() => {
    const box = host.querySelector('.lb-tower')?.getBoundingClientRect();
    return [box?.left, box?.top, box?.width].map((value) => Math.round(value ?? 0));
  })();
  expect([left, top]).toEqual([300, 60]);
  // Only the corner of the frame counts for a tower: it starts at 300, 60 but grows wider than the
  // 200 pixels of the frame.
  expect(width).toBeGreaterThan(frame.w);
  // Measuring must report the drawn width, not that of the frame.
  const seen = measureOverlay(host);
  expect([seen?.x, seen?.y, seen?.w].map((value) => Math.round(value ?? 0))).toEqual([300, 60, width]);
  // One colour is read for each graphic root, in document order, so a mix-up of the two styles
  // fails the comparison.
  const colours = [...host.querySelectorAll('.custom-overlay')].map((root) => {
    const name = root.querySelector('[data-slot="driverName"]');
    return name && getComputedStyle(name).color;
  });
  expect(colours).toEqual(['rgb(1, 2, 3)', 'rgb(4, 5, 6)']);
});

test('an overlay that waits for its moment is empty on air; an editor says what it waits for', async () => {
  const def = graphic(
    'g',
    { id: 'flag', type: 'flagBanner', frame },
    { id: 'led', type: 'raceRecap', frame },
  );
  const { host, update } = show(<Graphic def={def} />);
  const element = () => host.querySelector('[data-testid="flag-banner-flag"]');
  await vi.waitFor(() => expect(element()?.hasAttribute('data-empty')).toBe(true), 5000);
  expect(element()?.textContent).toBe('');
  // The same graphic is rendered again with arming switched on, so the context alone accounts for
  // the text that appears.
  update(
    <EngineArmingContext value={true}>
      <Graphic def={def} />
    </EngineArmingContext>,
  );
  await vi.waitFor(() => expect(element()?.textContent).not.toBe(''), 5000);
});

test('a podium inside a graphic doesn’t send that graphic off air', async () => {
  // Stands in for the page's own reporting, so a call from the podium inside the graphic would be
  // noticed.
  const report = vi.fn();
  const { host } = show(
    <ShowingOverlaysContext value={{ active: false, showing: [], report }}>
      <EngineArmingContext value={true}>
        <Graphic def={graphic('g', { id: 'p', type: 'podium', frame: { x: 0, y: 0, w: 1920, h: 1080 } })} />
      </EngineArmingContext>
    </ShowingOverlaysContext>,
  );
  // Waits for a name on the podium first; otherwise the check below would pass before the podium
  // had been drawn at all.
  await vi.waitFor(() => expect(host.textContent).toContain('Vellanti'), 5000);
  expect(report).not.toHaveBeenCalled();
});

test.each([
  ['relative', '.relative'],
  ['sectorInfo', '.sector-info'],
  ['penalty', '.penalties'],
  ['radio', '.radio'],
  ['pitPopup', '.pit-stack'],
  ['greenLight', '.start-lights'],
])('in a frame smaller than the picture stands all of: %s', async (type, selector) => {
  // Its right edge is at 200 + 1000 = 1200 and its bottom edge at 100 + 600 = 700, well inside the
  // 1920 by 1080 picture.
  const small = { x: 200, y: 100, w: 1000, h: 600 };
  const { host } = show(
    <EngineArmingContext value={true}>
      <Graphic def={graphic('g', { id: 'e', type, frame: small })} />
    </EngineArmingContext>,
  );
  // Until the overlay exists this is an empty rectangle of width 0, which keeps the wait below
  // going. It measures afresh on each call.
  const box = () => host.querySelector(selector)?.getBoundingClientRect() ?? new DOMRect();
  await vi.waitFor(() => expect(box().width).toBeGreaterThan(0), 5000);
  expect(box().left).toBeGreaterThanOrEqual(small.x);
  expect(box().top).toBeGreaterThanOrEqual(small.y);
  expect(box().right).toBeLessThanOrEqual(small.x + small.w);
  expect(box().bottom).toBeLessThanOrEqual(small.y + small.h);
});

test('an overlay is on air by itself and in a graphic at the same time', async () => {
  const strip = { id: 's', type: 'horizontalLeaderboard', frame };
  function Page() {
    // The root is held in state rather than in a ref, so that the context gets the element in a
    // second render once it is mounted.
    const [root, setRoot] = useState<HTMLElement | null>(null);
    return (
      <CoverProvider>
        <div ref={setRoot}>
          <FrameRootContext value={root}>
            <HorizontalLeaderboard />
          </FrameRootContext>
        </div>
        <Graphic def={graphic('g', strip)} />
      </CoverProvider>
    );
  }
  const { host } = show(<Page />);
  await vi.waitFor(() => expect(host.querySelectorAll('.hlb')).toHaveLength(2), 5000);
  // Counts again after another render, so that an overlay which appears and is then taken away by
  // the other one fails the test.
  await rendered();
  expect(host.querySelectorAll('.hlb')).toHaveLength(2);
});
