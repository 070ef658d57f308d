import { expect, onTestFinished, test } from 'vitest';
import { refusal, type StandInAnswer, startHostedStandIn } from '../../../../tests/lib/hostedStandIn.ts';
import { createHostedBackend } from '../hosted/createHostedBackend.ts';
import { callLeagueLiveries, type LeagueCar, readManifest } from './leagueLiveries.ts';

// Of these failures only the 403 is final. The 500 has no readable code in its body, so its status
// serves as the code.
test.each<[string, StandInAnswer, object]>([
  ['an answer', { body: { cars: [] } }, { ok: true, body: { cars: [] } }],
  ['no pack', refusal(409, 'PACK_UNAVAILABLE'), { ok: false, code: 'PACK_UNAVAILABLE', refused: false }],
  ['another’s league', refusal(403, 'FORBIDDEN'), { ok: false, code: 'FORBIDDEN', refused: true }],
  ['a broken service', { status: 500, body: 'sorry' }, { ok: false, code: '500', refused: false }],
])('the league’s backend is asked as the operator: %s', async (_name, answer, expected) => {
  const backend = await startHostedStandIn({ 'league-liveries': () => answer });
  onTestFinished(backend.stop);
  const hosted = createHostedBackend({
    account: { getAccessToken: async () => 'operator' },
    backend: () => ({ baseUrl: backend.url, publishableKey: 'key', configured: true }),
    appVersion: '1',
    mock: false,
  });
  const request = { action: 'packManifest', leagueId: 'league', carPath: 'gt3' } as const;
  expect(await callLeagueLiveries(hosted, request)).toEqual(expected);
  // The token must be the operator's own, and the request must arrive as it was given, without
  // added fields.
  expect(backend.asked).toEqual([{ name: 'league-liveries', body: request, token: 'operator' }]);
});

/**
 * With one approved paint, a list without any is incomplete. The cast leaves out fields that
 * readManifest doesn't read.
 */
const car = {
  league: { leagueId: 'a', name: 'A' },
  carPath: 'gt3',
  carName: 'GT3',
  approvedCount: 1,
} as LeagueCar;
const paint = { url: 'https://x/y', hash: 'AB' };
// In the whole pack the custId '7' becomes the number 7 and the hash 'AB' becomes 'ab'; what is
// missing gets its default.
test.each<[string, object, unknown]>([
  ['another car', { car: { carPath: 'gt4' }, drivers: [] }, 'BAD_MANIFEST'],
  ['no drivers', { car: { carPath: 'gt3' } }, 'BAD_MANIFEST'],
  ['too few paints', { car: { carPath: 'gt3' }, drivers: [{ custId: 1, paint: null }] }, 'PACK_INCOMPLETE'],
  [
    'a paint without a hash',
    { car: { carPath: 'gt3' }, drivers: [{ paint: { url: 'x' } }] },
    'PACK_INCOMPLETE',
  ],
  [
    'a whole pack',
    { car: { carPath: 'gt3' }, drivers: [{ custId: '7', paint }] },
    expect.objectContaining({
      banner: null,
      base: null,
      noPaint: 'default',
      leagueName: 'A',
      drivers: [{ custId: 7, name: '', paint: expect.objectContaining({ hash: 'ab', spec: null }) }],
    }),
  ],
])('a list of paints with %s', (_name, body, expected) => {
  expect(readManifest(body as never, car)).toEqual(expected);
});
