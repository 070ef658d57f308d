/*
 * Runs the share dialog in a browser against a replaced bridge and a stubbed `fetch`. `open` sets
 * up a creator with a profile and two packages, and its arguments decide which step the dialog
 * starts on. One test walks from the terms to a successful second send, the other checks that an
 * account without permission gets no form.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { QorBridge } from '#common/domain/bridge/qorBridge.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { buildBridges, replaceBridges } from '../../../core/bridge/getBridge.ts';
import type { CustomTheme } from '../../state/look.ts';
import { ShareDialog } from './ShareDialog.tsx';

// Both the bridges and `fetch` are global, so a replacement left in place would leak into the next
// test.
afterEach(() => {
  replaceBridges(null);
  vi.unstubAllGlobals();
});

const accepted = { termsAcceptedAt: '2026-12-01T00:00:00Z', termsVersion: 'new' };
const maker = { displayName: 'Rivermark', bio: null, supportUrl: null };
/**
 * `pendingVersion` decides whether the form offers the package as a target: null does, a number
 * does not.
 */
const own = (id: string, pendingVersion: number | null) => ({
  id,
  name: id,
  status: 'listed',
  reason: null,
  version: 1,
  pendingVersion,
  installCount: 0,
  updatedAt: '',
});
/**
 * The name has 86 characters, 6 for 'Night ' and 80 for the rest, so it has to be cut to fit the
 * limit of 60.
 */
const look = { id: 'look', name: `Night ${'x'.repeat(80)}`, base: 'qor' } as CustomTheme;

/**
 * The defaults land on the terms step: the creator may share and has a profile, but accepted 'old'
 * while 'new' is in force. `termsVersion` must come after the `accepted` spread, which would
 * otherwise set it to 'new'.
 */
function open(qor: Partial<QorBridge>, canShare = true, termsVersion = 'old') {
  const communityCreator = async () => ({
    ok: true as const,
    canShare,
    termsVersion: 'new',
    profile: { ...maker, ...accepted, termsVersion },
    packages: [own('Waiting', 2), own('Listed', null)],
  });
  replaceBridges({ ...buildBridges([], null), qor: { communityCreator, ...qor } });
  const lists = { drafts: [], themes: [] };
  const bundle = { manifest: {}, contents: {} };
  // Each request gets this same body, which holds the drafts, the themes and the bundle at once,
  // so the stub need not look at the address.
  vi.stubGlobal('fetch', async () => Response.json({ ok: true, ...lists, bundle }));
  return show(<ShareDialog dialog={{ kind: 'shareLook', look }} onClose={() => {}} />);
}

test('a look is shared after the new terms, as what was chosen; a refusal keeps what was typed', async () => {
  // Used up in order: the first send is refused, the second succeeds. A third would fail the test
  // through `expect.unreachable`.
  const answers = [
    { ok: false as const, code: 'BUNDLE_TOO_LARGE' },
    { ok: true as const, packageId: 'Listed', version: 2, status: 'pending' as const },
  ];
  const communitySubmit = vi.fn(async () => answers.shift() ?? expect.unreachable());
  const communityAcceptTerms = vi.fn(async () => ({
    ok: true as const,
    profile: { ...maker, ...accepted },
  }));
  open({ communitySubmit, communityAcceptTerms });
  const key = (name: string) => page.getByRole('button', { name, exact: true });

  await expect.element(key('Go on')).toBeDisabled();
  await userEvent.click(page.getByText('I agree'));
  await userEvent.click(key('Go on'));
  expect(communityAcceptTerms).toHaveBeenCalledWith('new');

  const target = page.getByRole('combobox');
  await expect.element(target).toBeVisible();
  // 'Waiting' already has version 2 pending, so it is not on offer.
  expect(target.element().textContent).not.toContain('Waiting');
  await userEvent.selectOptions(target, 'Listed');
  // The sixth tag and the last language have no effect.
  for (const tag of ['Road', 'Oval', 'Dirt', 'GT', 'Bold', 'Retro']) await userEvent.click(key(tag));
  await userEvent.click(page.getByText('English'));
  await userEvent.click(key('Send'));
  await expect.element(page.getByText(/larger than the community takes/)).toBeVisible();
  // Sent again without touching a field, which shows that the refusal did not clear the form.
  await userEvent.click(key('Send'));
  await expect.element(page.getByText(/is sent as version 2/)).toBeVisible();
  // 'Retro' is missing as the sixth tag, and 'en' is still there although English was clicked.
  const meta = {
    packageId: 'Listed',
    name: look.name.slice(0, 60),
    languages: ['en'],
    tags: ['road', 'oval', 'dirt', 'gt', 'bold'],
  };
  expect(communitySubmit).toHaveBeenLastCalledWith(expect.objectContaining(meta), expect.anything());
});

test('who may not share is told before he fills in anything', async () => {
  // The terms are already accepted here, so only `canShare` can be what holds the dialog back.
  open({}, false, 'new');
  await expect.element(page.getByText(/This account can’t share looks/)).toBeVisible();
  expect(page.getByRole('textbox').elements()).toEqual([]);
});
