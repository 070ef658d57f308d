/*
 * Plays adverts through the mounted overlay and checks what viewers would see and what the service
 * is told at the end. Tests fire a break by injecting a session payload into the page's own
 * client, then read the document, the computed styles and the calls to bumperEnded. The client is
 * shared by all tests, so each one starts by clearing the advert that the last one left. Layout,
 * loading and fades are real; only some tests replace the timers.
 */
import { flushSync } from 'react-dom';
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import type { ActiveBumper } from '#common/domain/live/payloads.ts';
import type { MediaItem } from '#common/domain/scene/media/item.ts';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { ShowingOverlaysContext } from '../../../core/frame/ShowingOverlaysContext.ts';
import { demoTopicPayload } from '../../../core/live/demoPayloads.ts';
import { getOverlayHubClient } from '../../../core/live/pageClient.ts';
import { AdCard } from './AdCard.tsx';
import { BumperOverlay } from './BumperOverlay.tsx';

const client = getOverlayHubClient();
const ended = vi.fn();

/**
 * The id doubles as name and template, so a break can name the layout it wants. Later properties
 * win over these.
 */
const card = (id: string, more = {}) => ({ id, name: id, role: 'ad', kind: 'card', template: id, ...more });
/**
 * The hold times matter: 'logo' has none and so shows the default, and the picture's minute is far
 * longer than the wait for a file that doesn't come. Neither file exists.
 */
const sceneConfig = mergeSceneConfig(defaultSceneConfig, {
  media: {
    items: [
      card('logo'),
      card('logo-tagline', { holdMs: 1000 }),
      card('split'),
      card('squeeze'),
      { ...card('film'), kind: 'media', mediaUrl: '/no/such/film.mp4' },
      { ...card('picture'), kind: 'media', mediaUrl: '/no/such/picture.png', holdMs: 60_000 },
    ],
  },
});

/**
 * Flushed at once, so the document already shows the new state when this returns. A null clears
 * the advert.
 */
function fire(activeBumper: ActiveBumper | null) {
  flushSync(() =>
    client.injectPayload('session', { ...demoTopicPayload.session, sceneConfig, activeBumper }),
  );
}
/** Those that fade out stand before it. */
const onScreen = () => [...document.querySelectorAll('.bmp-card, .bmp-media')].at(-1)?.className ?? null;

/** Nobody hears that there is no such file: it seems to be still on its way. */
function keepLoading() {
  // Error events of pictures and videos don't bubble, but they do pass the document on their way
  // down. Stopped there, they never reach the handlers on the element. Removing the listener needs
  // the same function and the same capture flag.
  const hush = (event: Event) => event.stopPropagation();
  document.addEventListener('error', hush, true);
  onTestFinished(() => document.removeEventListener('error', hush, true));
}

// The spy is in place before the old advert is cleared, so nothing reaches the real client.
beforeEach(() => {
  ended.mockClear();
  vi.spyOn(client, 'bumperEnded').mockImplementation(ended);
  fire(null);
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

test('a break skips what was deleted, holds each card, and says at its end that it is over', () => {
  // Only the timeouts are faked; animation frames and intervals run on as usual.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  show(<BumperOverlay isOnAir />);
  // Renders what the timers have set before the next line looks at the document.
  const wait = (ms: number) => flushSync(() => vi.advanceTimersByTime(ms));
  fire({ ids: ['deleted', 'logo', 'logo-tagline'], nonce: 7 });
  wait(0);
  expect(onScreen()).toBe('bmp-card t-logo');
  expect(document.querySelector('.bmp-card')?.textContent, 'it has no logo').toBe('logo');
  // A card without a hold time stays 4000 ms in a break: still there after 3999, gone with one
  // more.
  wait(3999);
  expect(onScreen()).toBe('bmp-card t-logo');
  wait(1);
  expect(onScreen()).toBe('bmp-card t-logo-tagline');
  expect(ended).not.toHaveBeenCalled();
  wait(1000);
  // The nonce says which break is over. The second value is false here, where the cards were
  // shown, and true below, where the files fail.
  expect(ended.mock.calls).toEqual([[7, false]]);
  // Fired again, it begins anew; alone it stays.
  fire({ ids: ['logo'], nonce: 8 });
  // An hour passes: a single card without a hold time has nothing that ends it, so the count stays
  // at the one call from the break before.
  wait(3_600_000);
  expect(onScreen()).toBe('bmp-card t-logo');
  expect(ended).toHaveBeenCalledOnce();
});

test('files that are missing hold up nothing, and are in the log; the end is told again when the service is back', async () => {
  // Collects the listeners for the connection, so the test can play its return by hand.
  const reopen: ((isOpen: boolean) => void)[] = [];
  vi.spyOn(client, 'onOpenChange').mockImplementation((listener) => {
    reopen.push(listener);
    return () => reopen.splice(reopen.indexOf(listener), 1);
  });
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  show(<BumperOverlay isOnAir />);
  fire({ ids: ['film', 'picture'], nonce: 3 });
  // Both files fail in real time, one after the other, and only then is the break reported as
  // over.
  await vi.waitFor(() => expect(ended.mock.calls).toEqual([[3, true]]));
  expect(log.mock.calls.map(([line]) => line)).toEqual(
    ['film', 'picture'].map((name) => expect.stringContaining(`"${name}" can't be shown`)),
  );
  // Goes through a copy, as a listener may unsubscribe while it is being called.
  const comesBack = () => {
    for (const hear of [...reopen]) hear(true);
  };
  comesBack();
  expect(ended.mock.calls).toEqual([
    [3, true],
    [3, true],
  ]);
  // With no advert active there is no end left to tell, so a further return of the service adds no
  // call.
  fire(null);
  comesBack();
  expect(ended).toHaveBeenCalledTimes(2);
});

// The last value reported says whether the race is still visible, which is so for a squeeze but
// not for a split that fills the picture.
test.each([
  ['split', false],
  ['squeeze', true],
])('whether the race is seen beside an advert: %s, %s', async (id, hasWindows) => {
  const report = vi.fn();
  show(
    <ShowingOverlaysContext value={{ active: true, showing: [], report }}>
      <BumperOverlay isOnAir />
    </ShowingOverlaysContext>,
  );
  fire({ ids: [id], nonce: 9 });
  await vi.waitFor(() => expect(report).toHaveBeenCalledWith('bumper', true, [], hasWindows));
});

test('a video comes in with its first picture: until then viewers see the advert before, or the race', async () => {
  // In whole percent and in document order, so an advert on its way out comes before the one that
  // replaces it.
  const opacities = () =>
    [...document.querySelectorAll('.bmp')].map((advert) =>
      Math.round(+getComputedStyle(advert).opacity * 100),
    );
  keepLoading();
  const report = vi.fn();
  show(
    <ShowingOverlaysContext value={{ active: false, showing: [], report }}>
      <BumperOverlay isOnAir />
    </ShowingOverlaysContext>,
  );
  fire({ ids: ['film'], nonce: 5 });
  // As long as the whole fade takes: an advert that wrongly came in without its picture would be
  // visible by now.
  await new Promise((resolve) => setTimeout(resolve, 400));
  expect(opacities()).toEqual([0]);
  expect(report, 'the other graphics stay').not.toHaveBeenCalled();

  // A card has no file to wait for, so it comes in at once.
  fire({ ids: ['logo'], nonce: 6 });
  await vi.waitFor(() => expect(opacities()).toEqual([100]));
  fire({ ids: ['deleted', 'film'], nonce: 7 });
  await new Promise((resolve) => setTimeout(resolve, 200));
  // The card stays fully visible while the film is mounted above it, still hidden.
  expect(opacities()).toEqual([100, 0]);
  // No file will ever load here, so the first picture is announced by hand.
  document.querySelector('.bmp-media')?.dispatchEvent(new Event('loadeddata'));
  // The race never shows between them.
  const least: number[] = [];
  // Each look notes the most opaque advert. If both were ever half faded the least of these would
  // fall below 100, and the race would show through.
  await vi.waitFor(() => {
    least.push(Math.max(...opacities()));
    expect(opacities()).toEqual([100]);
  });
  expect(Math.min(...least)).toBe(100);
  expect(onScreen()).toBe('bmp-media');
});

test('a picture that neither comes nor fails gives its place away', () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  vi.spyOn(console, 'error').mockImplementation(() => {});
  keepLoading();
  show(<BumperOverlay isOnAir />);
  fire({ ids: ['picture'], nonce: 9 });
  // The picture would hold for 60,000 ms, so an end after 5000 can only come from the limit on
  // waiting.
  flushSync(() => vi.advanceTimersByTime(5000));
  expect(ended.mock.calls).toEqual([[9, true]]);
});

// The monitor still moves on from a failed file to the next and then goes empty, but leaves it to
// the page on air to report the end.
test("the operator's monitor ends no advert", async () => {
  show(<BumperOverlay isOnAir={false} />);
  fire({ ids: ['picture', 'film'], nonce: 4 });
  await vi.waitFor(() => expect(document.querySelector('video.bmp-media')).not.toBeNull());
  await vi.waitFor(() => expect(onScreen()).toBeNull());
  expect(ended).not.toHaveBeenCalled();
});

test.each(['logo', 'sponsor-winner'])(
  'a tall logo stands in the middle of its paper: %s',
  async (template) => {
    // Higher than wide, so the height of the paper limits it. Encoded, as raw markup isn't valid
    // in a data address.
    const logo = `data:image/svg+xml,${encodeURIComponent('<svg xmlns="http://www.w3.org/2000/svg" width="500" height="900"/>')}`;
    const { host } = show(
      <div style={{ position: 'relative', width: 1920, height: 1080 }}>
        <AdCard item={{ ...card(template), logo } as unknown as MediaItem} />
      </div>,
    );
    const image = await vi.waitUntil(() => host.querySelector<HTMLImageElement>('img.bmp-logo'));
    // Until the picture has loaded it has no size of its own, and its middle would mean nothing.
    await expect.poll(() => image.naturalHeight).toBe(900);
    const middle = (element: Element | null) => {
      const { y = 0, height = 0 } = element?.getBoundingClientRect() ?? {};
      return Math.round(y + height / 2);
    };
    expect(middle(image)).toBe(middle(image.closest('.bmp-paper')));
  },
);

test('without a photo an advert around the race leaves nothing empty beside it', () => {
  const { host } = show(<AdCard item={{ ...card('squeeze'), slogan: 'Grip' } as unknown as MediaItem} />);
  // One child each, side first and then base: the logo has moved beside the race and the slogan
  // stands below it.
  const held = [...host.querySelectorAll('.bmp-region')].map((region) => region.children.length);
  expect(held).toEqual([1, 1]);
});

test('cuts between drivers with and without a photo move the logo of an advert only once', () => {
  const { session, standings, director } = demoTopicPayload;
  const [pictured, other] = standings.cars;
  const follow = (car = pictured) =>
    flushSync(() => client.injectPayload('director', { ...director, focusedCarIdx: car?.carIdx ?? null }));
  // Only the first of the two drivers has a photo.
  const driverProfiles = { [pictured?.custId ?? 0]: { photoHash: 'demo' } };
  // Profiles and standings are there before the advert mounts: a known driver without a photo,
  // even for one render, would put the logo in its place for good.
  flushSync(() => {
    client.injectPayload('session', { ...session, driverProfiles });
    client.injectPayload('standings', standings);
  });
  follow();
  const item = { ...card('squeeze'), slogan: 'Grip', photo: { source: 'focus', custId: null } };
  const { host } = show(<AdCard item={item as unknown as MediaItem} />);
  const hasPhoto = () => host.querySelector('.bmp-photo') !== null;
  const seen = [hasPhoto()];
  for (const car of [other, pictured]) {
    follow(car);
    seen.push(hasPhoto());
  }
  // Back at the driver with the photo, the logo stays where it went on the first cut.
  expect(seen).toEqual([true, false, false]);
});
