// Whose logos, videos and cameras a show has on air.
import type { ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { MAX_DRIVERS, mockDriver, SECOND_DRIVER_ID_STEP } from '../../src/service/sim/mock/drivers.ts';
import { adverts } from '../motion/scene.ts';
import { type Lot, picker } from './lot.ts';

/** Letters in a plate: long ones, a square and a high one. */
const logos = [
  { id: 'long', name: 'Autohaus Wimmer', w: 640, h: 90, colour: '#d7263d' },
  { id: 'square', name: 'QX', w: 200, h: 200, colour: '#1b998b' },
  { id: 'high', name: 'Z', w: 120, h: 300, colour: '#f4f4f4' },
].map(({ id, name, w, h, colour }) => ({ id, name, logo: logoOf(name, w, h, colour), knockout: false }));
const partners = [...logos, { id: 'own', name: 'QOR', logo: '/brand/qor.svg', knockout: true }];
const clip = { url: '/clips/sponsor-reveal.webm', durationMs: 6000 };
/** A test picture, one that is away, none. */
const cameras = [{ streamId: 'mock' }, { streamId: 'mock' }, { streamId: 'away' }, null];
const takeoverStyles = ['wipe', 'panel', 'ribbon', 'signature'] as const;
/** Of all shows: the tower tells nothing meanwhile. */
const TAKEN_OVER = 0.1;
const WITH_VIDEO = 0.2;

/** On top of the settings that the show has drawn. */
export function partnersAndCameras(settings: ScenePatch, lot: Lot): ScenePatch {
  // Each draw takes the next number of the lot, so a draw that is added, dropped or moved changes
  // those after it for the same seed.
  const pick = picker(lot);
  // Each partner comes in at even odds, so there can be none or all four. The championship and the
  // takeover's preset share these ids.
  const shown = partners.filter(() => lot() < 0.5).map(({ id }) => id);
  const style = pick(takeoverStyles);
  // Only `driverCard` carries over what `settings` holds. The caller spreads this patch last, so
  // each section here replaces the drawn one whole.
  return {
    partners,
    // They stay until they are taken off.
    media: { items: adverts.map((advert) => ({ ...advert, holdMs: 0 })) },
    sponsors: { enabled: true, images: lot() < 0.5 ? [] : partners.map(({ logo }) => logo) },
    driverSponsors: {
      byDriver: {},
      event: null,
      byChampionship: { summer: { default: shown, drivers: {} } },
    },
    boardTakeover: {
      ...{ enabled: true, anyBoard: true, presetId: 'piece', held: lot() < TAKEN_OVER },
      presets: [
        {
          ...{
            id: 'piece',
            name: 'Piece',
            style,
            label: pick(['', 'Fastest lap by']),
            ...(lot() < 0.5 && { rotate: true }),
          },
          sponsors: shown.map((partnerId) => ({ partnerId, slot: pick(['corner', 'plate']) })),
        },
      ],
    },
    driverCams: Object.fromEntries(
      Array.from({ length: MAX_DRIVERS }, (_, index) => mockDriver(index).custId)
        .flatMap((custId) => [custId, custId + SECOND_DRIVER_ID_STEP])
        .flatMap((id) => {
          // One draw for each id, the second drivers' included. `mock` stands twice among the
          // four, so on average half of the ids get it, a quarter get `away`, and a quarter get no
          // entry.
          const camera = pick(cameras);
          return camera ? [[id, camera] as const] : [];
        }),
    ),
    driverCard: { ...settings.driverCard, sponsorVideo: { enabled: lot() < WITH_VIDEO, clips: [clip] } },
  };
}

function logoOf(name: string, w: number, h: number, colour: string): string {
  // SVG places text by its baseline, so 20 below the middle brings letters of size 56 roughly to
  // the centre: on a plate of 640 × 90 they stand at 320, 65.
  const letters = `<text x="${w / 2}" y="${h / 2 + 20}" text-anchor="middle" font-family="sans-serif" font-weight="700" font-size="56">${name}</text>`;
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${w} ${h}" width="${w}" height="${h}"><rect width="${w}" height="${h}" rx="12" fill="${colour}"/>${letters}</svg>`;
  // Encoded, because the `#` of a colour would otherwise end the data and begin a fragment.
  return `data:image/svg+xml,${encodeURIComponent(svg)}`;
}
