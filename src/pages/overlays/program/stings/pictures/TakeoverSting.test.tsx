/*
 * Runs real takeovers in a browser page, since the checks need layout, computed styles and
 * animations. They cover four promises: the picture is hidden for the whole cover, a sting reports
 * its end, flags show no replay words, and colours reach the layers in full. Most cases use
 * `still`, which keeps the sting from ending while it is examined.
 */
import { expect, test, vi } from 'vitest';
import { read } from '#common/domain/scene/section.ts';
import { takeoverPreset } from '#common/domain/scene/stings/presets.ts';
import { TAKEOVER_STYLES, type TakeoverStyle } from '#common/domain/stings.ts';
import { show } from '../../../../../../tests/setup/show.tsx';
import type { TakeoverStingProps } from '../contracts.ts';
import { TakeoverSting } from './TakeoverSting.tsx';

/**
 * Read from the table of styles, so a style added there is tested as well.
 */
const styles = Object.keys(TAKEOVER_STYLES) as TakeoverStyle[];
const preset = (style: string) => read(takeoverPreset, { id: style, name: style, style });
const root = () => document.querySelector('.tk-root');
/**
 * Painters are fetched when the sting begins, so the root is empty at first and the layers have to
 * be waited for.
 */
const built = () => vi.waitFor(() => expect(root()?.childElementCount).toBeGreaterThan(0));

test.each(styles)(
  '%s: a ground covers the whole picture from the first to the last moment of its cover',
  async (style) => {
    const box = { position: 'relative', width: '960px', height: '540px' } as const;
    show(
      <div style={box}>
        <TakeoverSting preset={preset(style)} partners={[]} dir="replay" still onDone={() => {}} />
      </div>,
    );
    await built();
    const { durationMs, coverMs } = TAKEOVER_STYLES[style];
    // The cover lies in the middle of the sting: with a duration of 1200 ms and a cover of 400 it
    // runs from 400 to 800.
    const from = Math.round((durationMs - coverMs) / 2);
    const picture = root()?.getBoundingClientRect();
    for (const ms of [from, from + coverMs]) {
      // Moves the animations of all layers, nested ones included, to the same moment, so the test
      // needs no waiting and does not depend on the speed of the machine.
      for (const animation of root()?.getAnimations({ subtree: true }) ?? []) animation.currentTime = ms;
      // A ground is a direct child of the root that reaches all four edges, is fully opaque and
      // has a colour or an image of its own. A layer drawn as a masked rectangle counts too, as
      // its paint does not show in the background styles.
      const grounds = [...(root()?.children ?? [])].filter((layer) => {
        const { left, right, top, bottom } = layer.getBoundingClientRect();
        const isWhole =
          picture &&
          left <= picture.left &&
          right >= picture.right &&
          top <= picture.top &&
          bottom >= picture.bottom;
        const { opacity, backgroundColor, backgroundImage } = getComputedStyle(layer);
        const isPainted = backgroundColor !== 'rgba(0, 0, 0, 0)' || backgroundImage !== 'none';
        return isWhole && Number(opacity) === 1 && (isPainted || layer.querySelector('rect[mask]'));
      });
      // Its columns cover the picture together.
      if (style === 'datawipe') {
        const columns = [...document.querySelectorAll<HTMLElement>('.tk-root > [style*="height: 104%"]')];
        // No single column is wide enough to pass as a ground, so their number is checked, and
        // that each is at least as high as the box of 540 px.
        expect(columns).toHaveLength(24);
        expect(columns.every((column) => column.getBoundingClientRect().height >= 540)).toBe(true);
      } else expect(grounds, `at ${ms} ms`).not.toEqual([]);
    }
  },
);

test('ends by itself, and at once when its style is unknown', async () => {
  const onDone = vi.fn();
  const startedAt = performance.now();
  show(<TakeoverSting preset={preset('lightrip')} partners={[]} dir="live" onDone={onDone} />);
  await built();
  await vi.waitFor(() => expect(onDone).toHaveBeenCalled(), 3000);
  // A painter that fails to load also calls `onDone`, only much sooner. The lower bound tells a
  // sting that has played from one that gave up.
  expect(performance.now() - startedAt).toBeGreaterThan(800);

  const atOnce = vi.fn();
  // No painter is known for this name, so the end has to come without any playing time.
  show(<TakeoverSting preset={preset('of-tomorrow')} partners={[]} dir="live" onDone={atOnce} />);
  await vi.waitFor(() => expect(atOnce).toHaveBeenCalled(), 300);
});

test.each(['lettermask', 'timecode'])('%s: at a flag nothing speaks of replays', async (style) => {
  const words = async (about: Pick<TakeoverStingProps, 'dir' | 'moment'>) => {
    const { host } = show(
      <TakeoverSting preset={preset(style)} partners={[]} still onDone={() => {}} {...about} />,
    );
    // Looks inside its own host, because the second call runs while the first sting may still be
    // in the document.
    await vi.waitFor(() => expect(host.querySelector('.tk-root')?.childElementCount).toBeGreaterThan(0));
    return host.textContent;
  };
  const tape = /one more time|rew|back to the race|recording/i;
  // Shows that the pattern does match the replay words of this style; without it the next check
  // could pass for the wrong reason.
  expect(await words({ dir: 'replay' })).toMatch(tape);
  expect(await words({ dir: 'live', moment: 'caution' })).not.toMatch(tape);
});

test('a colour in any notation reaches the layers that add their transparency to it', async () => {
  // The short form stands for #ffcc00, that is 255, 204, 0. Adding two digits of transparency to
  // the short form itself would not give a valid colour.
  const short = { ...preset('timecode'), accent: '#fc0' };
  const { host } = show(<TakeoverSting preset={short} partners={[]} dir="replay" still onDone={() => {}} />);
  await vi.waitFor(() => expect(host.innerHTML).toContain('rgba(255, 204, 0, 0.5'));
});
