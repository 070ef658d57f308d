/*
 * Renders stages in a fixed frame of 200 × 100 and reads from the DOM where the canvas ended up,
 * since fitting goes on in animation frames and observers after the render. The first test moves
 * the overlay and expects the view to come after it; the second compares the scales of a graphic
 * without a frame and a card with one. The last draws no stage and asks useOwnSource about windows
 * of three sizes.
 */
import type { CSSProperties } from 'react';
import { expect, test, vi } from 'vitest';
import { show } from '../../../../tests/setup/show.tsx';
import { OverlayStage } from './OverlayStage.tsx';
import { useOwnSource } from './useOwnSource.ts';

test('a source follows its overlay to another place, which is as large there', async () => {
  const place = (left: number, theme: string) => (
    <OverlayStage alone={{ w: 200, h: 100 }}>
      <div
        className="layout-root"
        data-theme={theme}
        style={{ position: 'absolute', inset: 0, transform: `translate(${left}px)` }}
      >
        <div
          style={{
            position: 'absolute',
            left: theme === 'b' ? 900 : 0,
            width: 100,
            height: 50,
            background: 'red',
          }}
        />
      </div>
    </OverlayStage>
  );
  const { host, update } = show(place(0, 'a'));
  const stage = host.querySelector('.overlay-stage') as HTMLElement;
  stage.style.cssText = 'position: fixed; inset: auto; left: 0; top: 0; width: 200px; height: 100px';
  const isSeen = () => {
    const { left, right } = (host.querySelector('.layout-root > div') as HTMLElement).getBoundingClientRect();
    return left >= 0 && right <= 200 && right > left;
  };
  await vi.waitFor(() => expect(isSeen()).toBe(true));
  // Its entrance is over: nothing else looks where it is.
  await new Promise((resolve) => setTimeout(resolve, 1600));
  update(place(700, 'a'));
  await vi.waitFor(() => expect(isSeen()).toBe(true));
  await new Promise((resolve) => setTimeout(resolve, 1600));
  // The transform stays as it was, so the changed data-theme has to set off the new fit. The box
  // now starts at 900 + 700 = 1600, nearer to the right edge: the view begins at 1600 - 100 + 12 =
  // 1512, and the box shows from 88 to 188.
  update(place(700, 'b'));
  await vi.waitFor(() => expect(isSeen()).toBe(true));
});

test('an own graphic fills a source of its size, and a card leaves room for the frame around it', async () => {
  const scales = ['custom-overlay', 'air-card'].map(async (className) => {
    const { host } = show(
      <OverlayStage alone={{ w: 200, h: 100 }}>
        <div className="layout-root lay-themed" style={{ '--shade': '0 0 0 5px #000' } as CSSProperties}>
          <div className={className}>
            <div style={{ position: 'absolute', width: 200, height: 100, background: 'red' }} />
          </div>
        </div>
      </OverlayStage>,
    );
    const stage = host.querySelector('.overlay-stage') as HTMLElement;
    stage.style.cssText = 'position: fixed; inset: auto; left: 0; top: 0; width: 200px; height: 100px';
    const canvas = host.querySelector('.overlay-stage-canvas') as HTMLElement;
    await vi.waitFor(() => expect(canvas.style.transform).toContain('scale'));
    await new Promise((resolve) => setTimeout(resolve, 200));
    // The bounding box includes the transform and offsetWidth doesn't, so the quotient is the
    // scale.
    return canvas.getBoundingClientRect().width / canvas.offsetWidth;
  });
  const [graphic, card] = await Promise.all(scales);
  expect(graphic).toBe(1);
  // The spread of 5px makes the box 210 × 110, so the scale is 100 / 110, about 0.91.
  expect(card).toBeLessThan(1);
});

test('a source of an earlier size shows its strip as large as it can, not the whole picture', () => {
  const strip = { w: 1824, h: 150 };
  const Source = () => <>{useOwnSource(strip, { w: 1600, h: 150 }) === strip ? 'strip' : 'picture'}</>;
  const shown = [1600, 1824, 1920].map((width) => {
    // The size is read while rendering, so it must be stubbed before. At 1600 × 150 only the
    // former size matches.
    vi.stubGlobal('innerWidth', width);
    vi.stubGlobal('innerHeight', width === 1920 ? 1080 : 150);
    return show(<Source />).host.textContent;
  });
  vi.unstubAllGlobals();
  expect(shown).toEqual(['strip', 'strip', 'picture']);
});
