// What overlays need before they show anything: adverts, partners, cameras.

import { mediaItem } from '#common/domain/scene/media/item.ts';
import type { ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { read } from '#common/domain/scene/section.ts';
import { mockDriver } from '../../src/service/sim/mock/drivers.ts';

/**
 * Holds the made-up content that a meeting is configured with, built once when the module loads.
 * The same three pictures serve as advert logo, partner logos and sponsor images. The adverts go
 * into the scene's media and are also what switches.ts names by id when it triggers a break.
 */
const pictures = ['/brand/qor.svg', '/brand/zeb-lockup.svg', '/brand/norvane-logo-red.svg'];
/**
 * Spread before each advert's own fields, which therefore win: the third one replaces the kind
 * "card" by "media" and still carries this logo and text.
 */
const usual = { logo: pictures[0], tagline: 'Built to last', slogan: 'Since 1962', url: 'example.com' };

/** In the order in which a break plays them. */
export const adverts = [
  { template: 'logo' },
  { template: 'logo-tagline' },
  { kind: 'media', mediaUrl: '/pictures/race.svg', fit: 'cover' },
  { template: 'sponsor-race-moment' },
  { template: 'split' },
  { template: 'squeeze' },
  { template: 'windows' },
].map((item, index) =>
  read(mediaItem, {
    id: `ad-${index}`,
    name: `Advert ${index}`,
    kind: 'card',
    holdMs: 900,
    ...usual,
    ...item,
  }),
);

/** Of a partner, beside the driver's card. */
export const clip = { url: '/clips/sponsor-reveal.webm', durationMs: 2500 };

/**
 * Ids tie the sections together: the takeover's preset "piece" names "partner-0", which is the
 * first of the partners made here. The cameras are keyed by the customer id of the first 26 mock
 * drivers.
 */
export const scene: ScenePatch = {
  media: { items: adverts },
  partners: pictures.map((logo, index) => ({
    id: `partner-${index}`,
    name: `Partner ${index}`,
    logo,
    knockout: false,
  })),
  flagStings: { enabled: true },
  sponsors: { enabled: true, intervalMs: 3000, images: pictures },
  driverCamCard: { offline: 'photo' },
  driverCamCard2: { offline: 'photo' },
  boardTakeover: {
    ...{ enabled: true, anyBoard: true, presetId: 'piece' },
    presets: [
      {
        ...{ id: 'piece', name: 'Piece', style: 'panel', label: 'Partner' },
        sponsors: [{ partnerId: 'partner-0', slot: 'plate' }],
      },
    ],
  },
  driverCamWall: { fill: 'battle', offline: 'photo' },
  driverCams: Object.fromEntries(
    Array.from({ length: 26 }, (_, index) => [mockDriver(index).custId, { streamId: `cam${index}` }]),
  ),
};
