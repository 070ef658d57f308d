// Pictures that come from elsewhere: cars in their paint, drivers, logos and art of the season.
import { extname } from 'node:path';
import type { SimCar } from '#common/domain/live/simState.ts';
import type { Route } from '../contracts.ts';
import { sendText } from '../http.ts';
import type { CarPaints, ImageCache, Picture } from '../images/contracts.ts';
import { fileSize, sendFile } from './files.ts';

export interface PictureOptions {
  /** The field as it is now. */
  cars(): readonly SimCar[];
  carPaints?: Pick<CarPaints<SimCar>, 'resolve'>;
  images?: Pick<ImageCache, 'get' | 'getRendered' | 'getRemote'>;
  /** The file of a driver's photo, unless it has changed since. */
  headshotFile?(custId: number, photoHash: string): string | null;
  /** Addresses of pictures; null without one. */
  leagueLogo?(seasonId: string): string | null;
  eventArt?(round: string, isDark: boolean): string | null;
  /** Asks the machine whose race is shown here: its operator may be the one who is signed in. */
  linkArt?: FindArt | undefined;
}

/** Of the season that is shown: its league's logo, or the art of a round. */
export type FindArt = (kind: string, name: string) => Promise<Picture | null>;

type Found = Picture | null | undefined;

const open = { 'Access-Control-Allow-Origin': '*' };
const nosniff = { 'X-Content-Type-Options': 'nosniff' };
const photoTypes: Readonly<Record<string, string>> = {
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.jpeg': 'image/jpeg',
  '.webp': 'image/webp',
};

/** What this machine's own services know. */
export function artFinder({
  images,
  leagueLogo,
  eventArt,
}: Pick<PictureOptions, 'images' | 'leagueLogo' | 'eventArt'>): FindArt {
  const addressOf = (kind: string, name: string) => {
    if (kind === 'league-logo') return leagueLogo?.(name);
    return kind === 'event' || kind === 'event-dark' ? eventArt?.(name, kind === 'event-dark') : null;
  };
  return async (kind, name) => {
    const address = addressOf(kind, name);
    return (address && (await images?.getRemote(address))) || null;
  };
}

export function pictureRoutes(options: PictureOptions): Route[] {
  const { images } = options;
  const findOwnArt = artFinder(options);
  // Each machine may follow another season, whose rounds have the same numbers.
  const findArt: FindArt = async (kind, name) =>
    (await options.linkArt?.(kind, name)) ?? (await findOwnArt(kind, name));

  async function carPicture(carIdx: number, custId: number): Promise<Found> {
    const car = options.carPaints?.resolve(options.cars(), carIdx, custId);
    if (!car) return null;
    const painted = car.paintUrl ? await images?.getRendered(car.paintUrl) : null;
    return painted ?? images?.get(car.carPath, car.carId);
  }

  return [
    picture(
      '/assets/car/:carIdx',
      'No car image',
      { 'Cache-Control': 'public, max-age=30' },
      (params, query) => carPicture(Number(params.carIdx), Number(query.get('cust'))),
    ),
    picture('/assets/league-logo', 'No league logo', artHeaders, (_, query) =>
      findArt('league-logo', query.get('s') ?? ''),
    ),
    picture('/assets/yazrek/event/:round', 'No Yazrek art', artHeaders, ({ round = '' }, query) =>
      findArt(query.get('dark') === '1' ? 'event-dark' : 'event', round),
    ),
    {
      method: 'GET',
      path: '/assets/headshot/:custId',
      async handle({ response, params, url }) {
        const { custId = '' } = params;
        const hash = url.searchParams.get('v') ?? '';
        const isAsked = /^\d+$/.test(custId) && /^[\w-]+$/.test(hash);
        const path = isAsked ? options.headshotFile?.(Number(custId), hash) : null;
        const size = path ? await fileSize(path) : null;
        if (!path || size === null) return sendText(response, 404, 'No headshot', { ...open, ...nosniff });
        sendFile(response, path, size, {
          ...open,
          ...nosniff,
          'Content-Type': photoTypes[extname(path).toLowerCase()] ?? 'application/octet-stream',
          // A photo that its driver or league withdraws may stay in no browser's files.
          'Cache-Control': 'no-store',
        });
      },
    },
  ];
}

const artHeaders = { ...nosniff, 'Cache-Control': 'public, max-age=3600' };

function picture(
  path: string,
  missing: string,
  headers: Readonly<Record<string, string>>,
  find: (params: Record<string, string>, query: URLSearchParams) => Promise<Found>,
): Route {
  return {
    method: 'GET',
    path,
    async handle({ response, params, url }) {
      const found = await find(params, url.searchParams);
      if (!found) return sendText(response, 404, missing, open);
      response.writeHead(200, {
        ...open,
        ...headers,
        'Content-Type': found.contentType,
        'Content-Length': found.buffer.length,
      });
      response.end(found.buffer);
    },
  };
}
