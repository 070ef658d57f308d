// Pictures of the simulated cars: each with its number and its team's colours.
import { mkdir, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import type { Route } from '../../hub/contracts.ts';
import { CAR_PICTURE, drawCar, type Livery } from './carDrawing.ts';
import { FIRST_CUST_ID, MAX_DRIVERS, mockDriver, SECOND_DRIVER_ID_STEP } from './drivers.ts';
import { rasterise } from './rasterise.ts';

/**
 * The car is 440 high, so from 430 it ends at 870, inside the 900 of the shot.
 */
const SHOT = { width: 1600, height: 900, carTop: 430, quality: 82 } as const;

// biome-ignore format: one team a line
const colours: readonly Omit<Livery, 'pattern'>[] = [
  { paint: '#eef0f2', second: '#d9322c', accent: '#14181c' },
  { paint: '#1f5fc4', second: '#eef2f6', accent: '#d9322c' },
  { paint: '#f2c21d', second: '#14181c', accent: '#d9322c' },
  { paint: '#12824a', second: '#f2f4f5', accent: '#f2c21d' },
  { paint: '#7a3fd0', second: '#eef2f6', accent: '#ff9f1c' },
  { paint: '#14181c', second: '#e8c14a', accent: '#eef2f6' },
  { paint: '#e8752a', second: '#14181c', accent: '#eef2f6' },
  { paint: '#c81e3a', second: '#f2f4f5', accent: '#1d2a44' },
  { paint: '#19a7b8', second: '#10243a', accent: '#ff6f59' },
  { paint: '#d0d6dc', second: '#1f8f8a', accent: '#14181c' },
  { paint: '#21304f', second: '#7fd1ff', accent: '#f4f6f8' },
];
const patterns: readonly Livery['pattern'][] = ['wedge', 'sweep', 'tail', 'sill', 'blades', 'roof'];

/** Pictures that are being drawn. Who asked for one keeps it, so it is not kept here as well. */
const underway = new Map<number, Promise<Buffer>>();

/** Answers any car of the simulated race at the address of its `paintUrl`. */
export const carPictureRoutes: Route[] = [
  {
    method: 'GET',
    path: '/mock/car/:custId.png',
    async handle({ params, response }) {
      // Text that is no number becomes NaN, which `driverIndex` answers with null, so it ends as a
      // 404 like an unknown id.
      const index = driverIndex(Number(params.custId));
      if (index === null) {
        response.writeHead(404).end();
        return;
      }
      // Drawn before any header is written: the length has to be known, and a failed drawing must
      // not follow a reply that already said 200.
      const picture = await carPicture(index);
      response.writeHead(200, {
        'Content-Type': 'image/png',
        'Content-Length': picture.length,
        'Cache-Control': 'public, max-age=3600',
      });
      response.end(picture);
    },
  },
];

/**
 * Has to match the path of the route above, which answers this address.
 */
export function carPictureUrl(port: number, custId: number): string {
  return `http://127.0.0.1:${port}/mock/car/${custId}.png`;
}

/** Saves a picture of the car on the track, as the simulator's screenshot would be. */
export async function saveShot(folder: string, name: string, custId: number): Promise<void> {
  // An id that belongs to no driver shows the car of index 0 instead of failing. `sharp` is
  // imported here only once a shot is wanted, side by side with the drawing.
  const [car, { default: sharp }] = await Promise.all([
    carPicture(driverIndex(custId) ?? 0),
    import('sharp'),
  ]);
  // The car is centred, (1600 - 1200) / 2 = 200 from the left, over the background.
  const shot = await sharp(Buffer.from(trackside))
    .composite([{ input: car, left: (SHOT.width - CAR_PICTURE.width) / 2, top: SHOT.carTop }])
    .jpeg({ quality: SHOT.quality })
    .toBuffer();
  // The folder may not exist before the first shot; with `recursive` an existing one is no error.
  await mkdir(folder, { recursive: true });
  await writeFile(join(folder, `${name}.jpg`), shot);
}

/**
 * Callers who ask for the same car while it is being drawn share one promise; after that the next
 * call draws anew.
 */
function carPicture(index: number): Promise<Buffer> {
  const running = underway.get(index);
  if (running) return running;
  const picture = rasterise(drawCar(mockDriver(index).carNumber, liveryOf(index)));
  underway.set(index, picture);
  const forget = () => underway.delete(index);
  // Forgets on failure too, so a later request can try again. Handling both outcomes here keeps
  // this side chain from becoming an unhandled rejection, while the callers still see the error
  // through `picture`.
  picture.then(forget, forget);
  return picture;
}

/** Two cars a team: the same colours, the accent exchanged. */
function liveryOf(index: number): Livery {
  // Indexes 0 and 1 are team 0, 2 and 3 are team 1, and so on.
  const team = Math.floor(index / 2);
  // After the eleven colour sets the list starts over.
  const own = colours[team % colours.length] as (typeof colours)[number];
  const pattern = patterns[(team + Math.floor(team / colours.length)) % patterns.length] ?? 'sill';
  // The first car of team 0 has red as second colour and near-black as accent; its sister car has
  // them the other way round.
  return index % 2 === 0 ? { ...own, pattern } : { ...own, second: own.accent, accent: own.second, pattern };
}

/** Both drivers of a shared car drive the same one. */
function driverIndex(custId: number): number | null {
  // The second driver's id lies one step above the first one's, so the remainder gives both the
  // same index. Two steps are the whole range, and within each only the first `MAX_DRIVERS` ids
  // are in use.
  const number = custId - FIRST_CUST_ID;
  const index = number % SECOND_DRIVER_ID_STEP;
  const isKnown = Number.isInteger(number) && number >= 0 && number < 2 * SECOND_DRIVER_ID_STEP;
  return isKnown && index < MAX_DRIVERS ? index : null;
}

/**
 * The blurred group is widened to 1600 * 1.125 = 1800 and moved left by 100, so it runs from -100
 * to 1700 and its faded ends fall outside the picture. Colours, heights and widths vary by
 * remainders instead of chance, so the background is the same each time.
 */
const trackside = `<svg xmlns="http://www.w3.org/2000/svg" width="${SHOT.width}" height="${SHOT.height}">
<defs>
  <linearGradient id="sky" x2="0" y2="1"><stop stop-color="#5d93c6"/><stop offset="1" stop-color="#d9e6ec"/></linearGradient>
  <linearGradient id="road" x2="0" y2="1"><stop stop-color="#6c7073"/><stop offset="1" stop-color="#3b3f43"/></linearGradient>
  <filter id="speed" x="-20%" width="140%"><feGaussianBlur stdDeviation="26 1"/></filter>
</defs>
<rect width="1600" height="430" fill="url(#sky)"/>
<g filter="url(#speed)" transform="translate(-100) scale(1.125 1)">
  <path d="M0 300 C200 250 420 270 640 286 C900 230 1160 250 1600 290 V430 H0 Z" fill="#3c5f48"/>
  ${Array.from({ length: 40 }, (_, i) => `<rect x="${i * 40}" y="${330 + (i % 3) * 14}" width="${18 + (i % 5) * 5}" height="60" fill="${['#b4483e', '#d8d2c4', '#3d6ea8', '#e0b04a'][i % 4]}"/>`).join('')}
  <rect y="404" width="1600" height="70" fill="#c9ced2"/><rect y="470" width="1600" height="60" fill="#5b8a4a"/>
  ${Array.from({ length: 20 }, (_, i) => `<rect x="${i * 80}" y="528" width="40" height="24" fill="#d9322c"/>`).join('')}
</g>
<rect y="552" width="1600" height="348" fill="url(#road)"/><rect y="866" width="1600" height="9" fill="#e9ecee"/>
</svg>`;
