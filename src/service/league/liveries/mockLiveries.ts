// A league's paints without a league: for tests, and for trying the sync by hand.
import { hash } from 'node:crypto';
import type { PaintImage } from '../images/contracts.ts';
import { encodeTga } from '../images/tga.ts';
import type { CallLiveries } from './leagueLiveries.ts';

/**
 * Both methods serve the same generated pictures: the hashes that call reports are taken over the
 * very bytes that fetchBytes returns, so a download checked against its manifest entry matches.
 */
export interface MockLiveries {
  call: CallLiveries;
  fetchBytes(url: string): Promise<Uint8Array>;
}

type Colour = readonly [red: number, green: number, blue: number, alpha: number];

const LEAGUE = { leagueId: 'mock-league', name: 'Mock League' };
const FIRST_CUST_ID = 100_000;
const SIDE = 256;
/** Of the banner, in rows. */
const BAND = { from: 32, to: 64 };
const CLEAR: Colour = [0, 0, 0, 0];

/** `carPath`: what the league drives, asked with every call. */
export function createMockLiveries(
  carPath: () => string,
  { drivers: driverCount = 6, approved = 3 } = {},
): MockLiveries {
  // Rows 32 to 63 are opaque red and the others fully transparent, so only that strip covers a
  // paint below it.
  const banner = picture((y) => (y >= BAND.from && y < BAND.to ? [230, 30, 30, 255] : CLEAR));
  const base = picture(() => [120, 120, 120, 255]);
  // Drawn anew on each call, yet the same index gives the same colour. Index 4 gives red 320 % 256
  // = 64 and blue 40; from index 5 on blue stays at 0, and red repeats every 16 drivers.
  const paint = (index: number) =>
    picture(() => [(80 * index) % 256, 60, Math.max(0, 200 - 40 * index), 255]);
  const custIds = Array.from({ length: driverCount }, (_, index) => FIRST_CUST_ID + index);
  const paintHash = (index: number) => (index < approved ? hash('sha256', paint(index)) : '');
  const image = (url: string, bytes: Uint8Array) => ({ url, hash: hash('sha256', bytes), size: SIDE });

  // The car path is asked once per call, so the state hash and the listed car agree even if the
  // answer changes later. The state hash covers the car, both shared pictures and each driver's
  // paint hash, so it stays the same between calls until one of them changes.
  const syncCars = () => {
    const car = carPath();
    const paints = custIds.map((custId, index) => [custId, paintHash(index)]);
    const made = [car, hash('sha256', banner), hash('sha256', base), paints];
    return {
      league: LEAGUE,
      role: 'owner',
      cars: [
        {
          carPath: car,
          carName: 'Mock car',
          noPaint: 'base',
          custIds,
          rosterCount: driverCount,
          approvedCount: Math.min(approved, driverCount),
          stateHash: hash('sha256', JSON.stringify(made)),
        },
      ],
      drivers: custIds.map((custId, index) => ({
        custId,
        name: `Mock Driver ${index + 1}`,
        carNumber: String(index + 1),
        flag: 'NZ',
        team: index % 2 === 0 ? 'Mock Racing' : null,
      })),
    };
  };
  // Drivers from index `approved` on have a null paint, which leaves them to the base paint. The
  // fixed time keeps repeated manifests for one car identical.
  const packManifest = () => ({
    league: LEAGUE,
    car: { carPath: carPath(), carName: 'Mock car' },
    banner: { ...image('mock:banner', banner), format: 'tga' },
    base: { ...image('mock:base', base), bits: 32 },
    noPaint: 'base',
    drivers: custIds.map((custId, index) => ({
      custId,
      name: `Mock Driver ${index + 1}`,
      paint:
        index < approved ? { ...image(`mock:paint:${custId}`, paint(index)), kind: 'car', bits: 32 } : null,
    })),
    generatedAt: new Date(0).toISOString(),
  });

  return {
    async call({ action, leagueId }) {
      // The league is checked before the action, so a wrong league is refused even for an unknown
      // action.
      if (leagueId !== LEAGUE.leagueId) return { ok: false, code: 'FORBIDDEN', refused: true };
      if (action === 'syncCars') return { ok: true, body: syncCars() };
      if (action === 'packManifest') return { ok: true, body: packManifest() };
      return { ok: false, code: 'BAD_REQUEST' };
    },
    async fetchBytes(url) {
      if (url === 'mock:banner') return banner;
      if (url === 'mock:base') return base;
      const index = custIds.findIndex((custId) => url === `mock:paint:${custId}`);
      // An unknown address gives -1. With the defaults, mock:paint:100002 is served, while 100003
      // rejects because that driver has no approved paint.
      if (index < 0 || index >= approved) throw new Error('mock 404');
      return paint(index);
    },
  };
}

function picture(colourOf: (y: number) => Colour): Uint8Array {
  const pixels = new Uint8Array(SIDE * SIDE * 4);
  for (let y = 0; y < SIDE; y++) {
    const colour = colourOf(y);
    // Steps by four bytes, one pixel; row 32 fills bytes 32768 up to 33792.
    for (let at = y * SIDE * 4; at < (y + 1) * SIDE * 4; at += 4) pixels.set(colour, at);
  }
  const image: PaintImage = { width: SIDE, height: SIDE, bits: 32, alphaBits: 8, pixels };
  return encodeTga(image);
}
