/*
 * Renders small components that return the hook's answer as text, so the address in use can be
 * read from the page. The first test lets the browser load real data addresses; the second
 * replaces `Image` and the hub's open signal to decide when loading fails and when the service
 * returns.
 */
import { expect, test, vi } from 'vitest';
import { listeners } from '#common/lib/listeners.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { getOverlayHubClient } from '../live/pageClient.ts';
import { useStableCarImage } from './useStableCarImage.ts';

const picture = (colour: string, size = 8) =>
  `data:image/svg+xml,${encodeURIComponent(
    `<svg xmlns="http://www.w3.org/2000/svg" width="${size}" height="${size}"><rect width="${size}" height="${size}" fill="${colour}"/></svg>`,
  )}`;

test("a car keeps its picture until the next one has come; another car's picture comes at once", async () => {
  const Car = ({ src, car }: { src: string; car: string }) => useStableCarImage(src, car) ?? 'none';
  const [red, blue, green] = ['red', 'blue', 'green'].map((colour) => picture(colour)) as [
    string,
    string,
    string,
  ];
  const { host, update } = show(<Car src={red} car="c1" />);
  update(<Car src={blue} car="c1" />);
  expect(host.textContent).toBe(red);
  await vi.waitFor(() => expect(host.textContent).toBe(blue));
  update(<Car src={green} car="c2" />);
  expect(host.textContent).toBe(green);
  // Data that can't be loaded as a picture, for the car already shown: its old picture doesn't
  // stay for good.
  update(<Car src="data:image/png;base64,AAAA" car="c2" />);
  await vi.waitFor(() => expect(host.textContent).toBe('none'));
});

test('a picture that the service has owed comes once it is back, and is not asked for again', async () => {
  const returns = listeners<boolean>();
  vi.spyOn(getOverlayHubClient(), 'onOpenChange').mockImplementation(returns.subscribe);
  // One entry is used up per request. The third is there to be left over: a needless request after
  // the second return would take it.
  const answers = ['error', 'load', 'error'];
  class Picture {
    onload = () => {};
    onerror = () => {};
    set src(_: string) {
      const answer = answers.shift();
      // Answers only after the running code is done, so handlers set after `src` are still called.
      queueMicrotask(() => (answer === 'load' ? this.onload() : this.onerror()));
    }
  }
  vi.stubGlobal('Image', Picture);
  const Car = () => useStableCarImage('/car.png', 'c1') ?? 'none';
  const { host } = show(<Car />);
  await vi.waitFor(() => expect(host.textContent).toBe('none'));
  returns.emit(true);
  await vi.waitFor(() => expect(host.textContent).toBe('/car.png'));
  returns.emit(true);
  expect(answers).toEqual(['error']);
});
