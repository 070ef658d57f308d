/*
 * Mounts the account sections in a browser against a faked bridge, then checks what is on the
 * screen and what the bridge was asked. The tests click and type like a person and poll for
 * whatever arrives after a promise. The bridge is put back after each test, but drafts outlive a
 * component and are kept by user id, so a test that needs a fresh draft needs another id. The
 * photo test uses no bridge.
 */
import { flushSync } from 'react-dom';
import { afterEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import type { OwnProfile, OwnProfileAnswer } from '#common/domain/bridge/account.ts';
import type { QorBridge } from '#common/domain/bridge/qorBridge.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { buildBridges, replaceBridges } from '../../core/bridge/getBridge.ts';
import { AccountSection } from './AccountSection.tsx';
import { DriverProfileSection } from './DriverProfileSection.tsx';
import { encodeProfilePhoto } from './encodeProfilePhoto.ts';

const offer = (qor: Partial<QorBridge>) => replaceBridges({ ...buildBridges([], null), qor });
afterEach(() => replaceBridges(null));

const signedIn = { loggedIn: true, firstRunPending: false, email: 'a@b.c', userId: 'me' };
/**
 * Takes the last button with exactly these words, as the button of an open dialog may share them
 * with one further up. If there is none, nothing happens and a later expectation has to notice.
 * `flushSync` has React render the result before the next line runs.
 */
const press = (words: string) =>
  flushSync(() =>
    [...document.querySelectorAll('button')].findLast(({ textContent }) => textContent === words)?.click(),
  );

test.each([
  ['NOT_SIGNED_IN', 'You weren’t signed in any more.'],
  ['REJECTED', 'The account service refused. Sign in again, then try once more.'],
  ['OFFLINE', 'The account service doesn’t answer. You are still signed in.'],
])('signing out everywhere asks first, and tells why it failed: %s', async (code, text) => {
  // The answer carries a code but no words, so the text looked for below has to be chosen by the
  // code.
  const logout = vi.fn(async () => ({ ok: false, code }));
  offer({ getSession: async () => signedIn, login: vi.fn(), logout });
  const { host } = show(<AccountSection />);
  await expect.poll(() => host.textContent).toContain('a@b.c');
  press('On all devices');
  press('Cancel');
  expect(logout).not.toHaveBeenCalled();
  press('On all devices');
  press('Sign out');
  await expect.poll(() => host.querySelector('[role=alert]')?.textContent).toBe(text);
  expect(logout).toHaveBeenCalledWith(true);
});

/**
 * Without a version the key is left out altogether, not set to undefined.
 */
const own = (team: string, profileVersion?: number): OwnProfile => ({
  custId: 1,
  disputed: false,
  published: true,
  photoHash: null,
  signedPhotoUrl: null,
  profile: { team },
  ...(profileVersion !== undefined && { profileVersion }),
});

test('what is typed into the profile stays until it is saved; what was changed elsewhere is shown, not overwritten', async () => {
  // Refuses each save and answers with version 2 and another team, as if somebody had saved in
  // between.
  const saveMyDriverProfile = vi.fn(async () => ({
    ok: false as const,
    code: 'VERSION_CONFLICT',
    ...own('Newer', 2),
  }));
  offer({
    getSession: async () => signedIn,
    getMyDriverProfile: async () => ({ ok: true, ...own('Old') }),
    saveMyDriverProfile,
  });
  const { host, update } = show(<DriverProfileSection />);
  const field = () => host.querySelector<HTMLInputElement>('input[aria-label="Team"]');
  const team = () => field()?.value;
  await expect.poll(team).toBe('Old');
  await userEvent.fill(field() as HTMLInputElement, 'Typed');
  // A look at another section.
  update(null);
  // Mounted anew, so the component's own state is gone and 'Typed' can only come from the kept
  // draft.
  update(<DriverProfileSection />);
  await expect.poll(team).toBe('Typed');
  press('Save');
  await expect.poll(team).toBe('Newer');
  // The loaded profile had no version, for which 1 is sent.
  expect(saveMyDriverProfile).toHaveBeenCalledWith({ profile: { team: 'Typed' }, expectedProfileVersion: 1 });
  // The refused save made version 2 the stored one, so this save builds on it. No polling is
  // needed: `save` calls the bridge before its first `await`.
  press('Save');
  expect(saveMyDriverProfile).toHaveBeenLastCalledWith(
    expect.objectContaining({ expectedProfileVersion: 2 }),
  );
});

test('what is typed while the profile is being saved stays to be saved', async () => {
  // Resolved by hand further down, which keeps the save on its way while the second field is
  // filled.
  const answer = Promise.withResolvers<OwnProfileAnswer>();
  offer({
    getSession: async () => ({ ...signedIn, userId: 'slow' }),
    getMyDriverProfile: async () => ({ ok: true, ...own('Old') }),
    saveMyDriverProfile: () => answer.promise,
  });
  const { host } = show(<DriverProfileSection />);
  const field = (label: string) => host.querySelector(`input[aria-label="${label}"]`) as HTMLInputElement;
  await expect.poll(() => field('Team')?.value).toBe('Old');
  await userEvent.fill(field('Team'), 'Sent');
  press('Save');
  await userEvent.fill(field('Home town'), 'Late');
  // The team is still what was sent, so the stored answer replaces it; the home town was typed
  // after sending and has to stay.
  answer.resolve({ ok: true, ...own('Stored', 2) });
  await expect.poll(() => field('Team').value).toBe('Stored');
  expect(field('Home town').value).toBe('Late');
});

test('a photo becomes a square of a useful size', async () => {
  // The square cut from 2000 × 1500 has a side of 1500 and is scaled down to 800.
  const canvas = new OffscreenCanvas(2000, 1500);
  canvas.getContext('2d')?.fillRect(0, 0, 9, 9);
  const { previewUrl, mime } = await encodeProfilePhoto(await canvas.convertToBlob());
  const picture = new Image();
  picture.src = previewUrl;
  await picture.decode();
  expect([mime, picture.naturalWidth, picture.naturalHeight]).toEqual(['image/jpeg', 800, 800]);
  await expect(encodeProfilePhoto(new Blob(['no picture']))).rejects.toThrow('ENCODE_FAILED');
});
