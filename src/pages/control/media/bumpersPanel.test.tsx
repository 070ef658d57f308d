/*
 * Drives the rendered panel in a browser: settings come in as session payloads through the hub
 * client, presses go to the buttons found in the document, and the panel's answers are caught by
 * spies on that client. A change makes a loop, since the spy on setSceneConfig merges the patch
 * into the shared config and injects the result, so that the panel shows it again. The config and
 * the log of calls are module variables, set afresh before each test.
 */
import { flushSync } from 'react-dom';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { noNotes } from '#common/domain/live/showNotes.ts';
import { mediaItem } from '#common/domain/scene/media/item.ts';
import { MAX_AD_BREAK } from '#common/domain/scene/media/section.ts';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig, type ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { read } from '#common/domain/scene/section.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { demoTopicPayload } from '../../core/live/demoPayloads.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { BumpersPanel } from './BumpersPanel.tsx';
import { probeVideoDuration } from './probeVideoDuration.ts';

/**
 * The spies and the injected payloads reach the panel only if it works with this same client.
 */
const client = getOverlayHubClient();
let config = defaultSceneConfig;
/**
 * Calls in the order in which the panel made them: "change" for new settings, "clear" for taking a
 * bumper off the air.
 */
let said: string[] = [];

/**
 * Patches add up within a test, because each is merged into the config left by the one before.
 * What is on air doesn't: a call without ids takes it off, and so does every change that comes
 * through the spy below.
 */
function configure(patch: ScenePatch, onAir: string[] = []) {
  config = mergeSceneConfig(config, patch);
  const activeBumper = onAir.length > 0 ? { ids: onAir, nonce: 1 } : null;
  // Renders at once, so a test can look at the document on its next line without waiting.
  flushSync(() =>
    client.injectPayload('session', { ...demoTopicPayload.session, sceneConfig: config, activeBumper }),
  );
}

beforeEach(() => {
  config = defaultSceneConfig;
  said = [];
  // Returns true for a change that was sent; one test makes it false once to see what the editor
  // does then.
  vi.spyOn(client, 'setSceneConfig').mockImplementation((patch) => {
    said.push('change');
    configure(patch);
    return true;
  });
  // push returns the new length of the log, so the comparison gives the true that the client's
  // caller expects.
  vi.spyOn(client, 'clearBumper').mockImplementation(() => said.push('clear') > 0);
});
afterEach(() => vi.restoreAllMocks());

const ad = (id: string, role = 'ad') => read(mediaItem, { id, name: id, role, kind: 'card' });
/**
 * Searches the whole document and not only the host, and afresh on each call, as buttons come and
 * go. An icon button is found by its aria-label.
 */
const named = (name: string) =>
  [...document.querySelectorAll('button')].filter(
    (button) => button.textContent === name || button.ariaLabel === name,
  );
/**
 * Takes the last match, which matters when a name occurs more than once. A name that isn't found
 * presses nothing, so only the expectations after it can notice.
 */
const press = (name: string) => flushSync(() => named(name).at(-1)?.click());

test('an advert that is on air leaves it before it is deleted, and every place in the break', () => {
  configure({ media: { items: [ad('a'), ad('b'), ad('sting', 'sting')], adBreak: ['a', 'b', 'a'] } }, ['a']);
  show(<BumpersPanel />);
  press('Delete a');
  press('Delete');
  // The order counts: the advert is taken off the air while the settings still hold it.
  expect(said).toEqual(['clear', 'change']);
  expect(config.media.items.map(({ id }) => id)).toEqual(['b', 'sting']);
  expect(config.media.adBreak).toEqual(['b']);
});

test('one advert may stand in the break twice; each of its places is moved and removed alone', () => {
  configure({ media: { items: [ad('a'), ad('b')], adBreak: ['a', 'b'] } });
  show(<BumpersPanel />);
  // Both adverts have this button; the first belongs to "a", which is then added at the end of the
  // break.
  flushSync(() => named('To the break')[0]?.click());
  expect(config.media.adBreak).toEqual(['a', 'b', 'a']);
  // Two places carry this name and press takes the last: a, b, a becomes a, b. Removing by id
  // would have left b alone.
  press('a: Remove');
  expect(config.media.adBreak).toEqual(['a', 'b']);
  configure({ media: { adBreak: Array(MAX_AD_BREAK).fill('a') } });
  expect(named('To the break').every((button) => button.disabled)).toBe(true);
});

test('tells how long ago the last break was, and stops one that runs also when adverts are disarmed', async () => {
  configure({ media: { items: [ad('a')], adBreak: ['a'] } });
  // Half a second short of five minutes; the poll looks repeatedly, so the text may still change
  // after the first rendering.
  flushSync(() => client.injectPayload('showNotes', { ...noNotes, adBreakAt: Date.now() - 299_500 }));
  show(<BumpersPanel />);
  await expect.poll(() => document.body.textContent).toContain('5 min ago');
  // Disarmed, a running break can still be stopped.
  configure({ media: { enabled: false } });
  expect(named('Play the break')[0]?.disabled).toBe(true);
  // The empty patch keeps the adverts disarmed and only puts "a" on air.
  configure({}, ['a']);
  press('Stop');
  expect(said).toEqual(['clear']);
});

test('the list outlasts the editor of an advert', () => {
  const { host } = show(<BumpersPanel />);
  press('New advert');
  expect(host.querySelector('.adv-editor')).not.toBeNull();
  press('Cancel');
  expect(host.querySelector('.adv-editor')).toBeNull();
  expect(named('New advert')).toHaveLength(1);
});

test('an advert takes the logo of a partner, and his name while it has none', () => {
  configure({ partners: [{ id: 'red', name: 'Red Oil', logo: '/assets/bumper/red.png', knockout: true }] });
  show(<BumpersPanel />);
  press('New advert');
  press('From a partner');
  flushSync(() => document.querySelector<HTMLElement>('[role=menuitem]')?.click());
  // Holds for the first Save alone and skips the merge; the second goes through the spy of
  // beforeEach again.
  vi.mocked(client.setSceneConfig).mockReturnValueOnce(false);
  press('Save');
  expect(named('Save'), 'it could not be sent: nothing is lost').toHaveLength(1);
  press('Save');
  expect(named('Save')).toHaveLength(0);
  expect(config.media.items).toMatchObject([{ name: 'Red Oil', logo: '/assets/bumper/red.png' }]);
});

test('an advert whose file stayed on another PC says so, and one that no page can play', async () => {
  const answers: Record<string, number> = { 'old.mp4': 404, 'new.mp4': 206 };
  // Answers by the last part of the address. The bodies are empty because only the status is read;
  // the video element loads its address without this function.
  vi.spyOn(globalThis, 'fetch').mockImplementation(async (address) => {
    return new Response(null, { status: answers[String(address).split('/').at(-1) ?? ''] ?? 500 });
  });
  const film = (name: string) =>
    read(mediaItem, { id: name, name, role: 'ad', kind: 'media', mediaUrl: `/assets/bumper/${name}` });
  configure({ media: { items: [film('old.mp4'), film('new.mp4')] } });
  const { host } = show(<BumpersPanel />);
  const rows = () => [...host.querySelectorAll('.adv-row .stg-name')].map(({ textContent }) => textContent);
  await expect.poll(rows).toEqual(['old.mp4File missing', 'new.mp4Can’t be played']);
});

test('a file that no page can play is known before it goes on air', async () => {
  // The type passes as video, so the probe hands the content to a video element, which fails on
  // it.
  const file = new File(['no film'], 'spot.mov', { type: 'video/quicktime' });
  expect(await probeVideoDuration(file)).toBe('unplayable');
});

test('an advert takes a whole picture, and says that a damaged one can’t be shown', async () => {
  const canvas = new OffscreenCanvas(60, 40);
  canvas.getContext('2d')?.fillRect(0, 0, 60, 40);
  const bytes = await canvas.convertToBlob();
  const choose = (part: Blob) =>
    userEvent.upload(
      host.querySelector('input[type=file]') as HTMLInputElement,
      new File([part], 'spot.png', { type: 'image/png' }),
    );
  // Even an empty patch injects the session, now with the config that beforeEach has reset.
  configure({});
  const { host } = show(<BumpersPanel />);
  press('New advert');
  press('Video or picture');
  const address = () => (host.querySelector('[placeholder="https://"]') as HTMLInputElement).value;
  // The second one is a real PNG without its last 20 bytes: its beginning is intact, so only
  // decoding it to the end shows the damage.
  for (const damaged of [new Blob(['no picture']), bytes.slice(0, bytes.size - 20)]) {
    await choose(damaged);
    await expect.poll(() => host.textContent).toContain('can’t be shown as a picture');
    expect(address()).toBe('');
  }
  await choose(bytes);
  await expect.poll(() => host.querySelector<HTMLImageElement>('img.adv-logo')?.src).toMatch(/^data:image/);
  expect(address(), 'not its bytes').toBe('');
  expect(host.textContent).not.toContain('can’t be shown as a picture');
});
