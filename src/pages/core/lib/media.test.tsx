/*
 * Tests what rests on the browser itself: decoded pictures, local storage, a measured SVG path and
 * a camera's frame. Small components write a hook's answer into the page as text, and the tests
 * read it there. What comes in its own time is polled with `vi.waitFor`, while a check straight
 * after `update` shows what holds before the picture has loaded.
 */
import { flushSync } from 'react-dom';
import { expect, test, vi } from 'vitest';
import { show } from '../../../../tests/setup/show.tsx';
import { useTrackGeometry } from '../../logic/trackMap/useTrackGeometry.ts';
import { RelayCamFrame } from './RelayCamFrame.tsx';
import { probeSponsorBay } from './sponsorBay.ts';
import { useStableCarImage } from './useStableCarImage.ts';
import { useStoredState } from './useStoredState.ts';

/**
 * The markup is encoded because its quotes and angle brackets don't belong in an address as they
 * are.
 */
const picture = (colour: string, size = 8) =>
  `data:image/svg+xml,${encodeURIComponent(
    `<svg xmlns="http://www.w3.org/2000/svg" width="${size}" height="${size}"><rect width="${size}" height="${size}" fill="${colour}"/></svg>`,
  )}`;

// The ground is the opposite of the logo's brightness. With nothing to measure, in a transparent
// picture or one that can't be decoded, the answer is dark, and the promise still resolves.
test.each([
  ['a white logo', picture('white', 300), 'dark'],
  ['a black logo', picture('black'), 'light'],
  ['a logo that nobody can see', picture('transparent'), 'dark'],
  ['a logo that is none', 'data:image/png;base64,AAAA', 'dark'],
])('%s stands on a ground on which it can be seen', async (_, logo, bay) => {
  expect(await probeSponsorBay(logo)).toBe(bay);
});

test("a car keeps its picture until the next one has come; another car's picture comes at once", async () => {
  const Car = ({ src, car }: { src: string; car: string }) => useStableCarImage(src, car) ?? 'none';
  const [red, blue, green] = ['red', 'blue', 'green'].map((colour) => picture(colour)) as [
    string,
    string,
    string,
  ];
  const { host, update } = show(<Car src={red} car="c1" />);
  update(<Car src={blue} car="c1" />);
  // Blue has yet to load, and the car is the same, so red stays up instead of a gap.
  expect(host.textContent).toBe(red);
  await vi.waitFor(() => expect(host.textContent).toBe(blue));
  update(<Car src={green} car="c2" />);
  // For another car there is no waiting: the old picture would show the wrong car.
  expect(host.textContent).toBe(green);
  update(<Car src="data:image/png;base64,AAAA" car="c2" />);
  // A picture that can't be decoded ends in none; the last good one doesn't stay for ever.
  await vi.waitFor(() => expect(host.textContent).toBe('none'));
});

test('stored state is one for all who use it', () => {
  const read = (text: string | null) => text ?? 'empty';
  const write = (text: string) => text;
  let set: (text: string) => void = () => {};
  function Reader() {
    const [value, setValue] = useStoredState('qor.test', read, write);
    // Both readers overwrite `set`, so the test holds the setter of just one of them, and its
    // change must still reach the other.
    set = setValue;
    return value;
  }
  const { host } = show([<Reader key="a" />, ' ', <Reader key="b" />]);
  expect(host.textContent).toBe('empty empty');
  // `flushSync` has React draw before the text is read on the next line.
  flushSync(() => set('full'));
  expect(host.textContent).toBe('full full');
  localStorage.setItem('qor.test', 'elsewhere');
  // A browser sends the storage event only to other windows, never to the one that wrote, so the
  // test sends it by hand to play the part of another window.
  flushSync(() => dispatchEvent(new StorageEvent('storage', { key: 'qor.test' })));
  expect(host.textContent).toBe('elsewhere elsewhere');
  localStorage.removeItem('qor.test');
});

test('a track is measured where it is drawn', () => {
  const entry = { trackId: 1, label: '', path: 'M0 0H100V100H0Z', offset: 0.25, direction: -1 as const };
  function Track() {
    const { pathRef, metrics, pointAtLapPct, startFinishLine } = useTrackGeometry(entry);
    const [line] = startFinishLine(5) ?? [];
    // A path can be measured only once it stands in the page, so there may be no point and no
    // metrics yet; hence the checks below.
    const point = pointAtLapPct(0.25);
    return (
      <>
        <svg viewBox={metrics?.viewBox} aria-hidden="true">
          <path ref={pathRef} d={entry.path} />
        </svg>
        {metrics?.viewBox} {point && `${Math.round(point.x)} ${Math.round(point.y)}`}{' '}
        {line && Math.round(line.x)}
      </>
    );
  }
  const { host } = show(<Track />);
  // The outline is 400 long. The start lies a quarter along it, at 100 0, and the lap runs
  // backwards, so a quarter of a lap later the car is at 0 0. The view box adds 140 on each side
  // of the square: 100 + 280 = 380. The line's first end lies 5 beyond x 100.
  expect(host.textContent).toBe('-140 -140 380 380 0 0 105');
});

test('the test picture is live as soon as it is there; without a camera stands what the caller wants', async () => {
  const online = vi.fn();
  const { host, update } = show(
    <RelayCamFrame entry={{ streamId: 'mock' }} held onOnlineChange={online} aspect="4:3" />,
  );
  const frame = () => host.querySelector<HTMLElement>('.dcam')?.dataset;
  // The caller hears "offline" first, even for the test picture, and "online" only when it is
  // there.
  expect(online).toHaveBeenLastCalledWith(false);
  await vi.waitFor(() => expect(online).toHaveBeenLastCalledWith(true));
  expect(frame()).toMatchObject({ state: 'live', held: 'true', aspect: '4:3' });
  update(<RelayCamFrame entry={{ streamId: 'none' }} fallback="photo" />);
  expect(host.textContent).toBe('photo');
  expect(host.querySelector('iframe')).toBeNull();
  update(<RelayCamFrame entry={null} collapse />);
  expect(host.textContent).toBe('');
});
