/*
 * Wires the composites of the cars' paints and the windscreen banners into the room's image links,
 * and answers the bridge's calls about them. One preparer and one set of banners are made per
 * room, and both read carCompositeEnabled at the time of use, so a switch takes effect without
 * building them anew. A refresh empties the two before the runtime is told to refresh its car
 * images.
 */
import { Worker } from 'node:worker_threads';
import type { CarComposite, LiveryBridge } from '#common/domain/bridge/liveries.ts';
import { messageOf } from '#common/lib/messageOf.ts';
import { isPainted } from '../../hub/images/simRenderer.ts';
import { settingsSaved } from '../../shell/bridge/handlers/setups.ts';
import type { Handlers } from '../../shell/bridge/server.ts';
import type { RoomDeps } from '../../shell/room.ts';
import { createImageThread } from '../images/createImageThread.ts';
import type { LeaguePart } from '../leaguePart.ts';
import { carOfRender, createWindscreenBanners } from '../windscreens/createWindscreenBanners.ts';
import type { WindscreenJob, WindscreenResult } from '../windscreens/windscreenJob.ts';
import { createCompositeThread } from './createCompositeThread.ts';
import { createPaintPreparer } from './createPaintPreparer.ts';

/** The paints of the field's cars, with the decals that lie beside them and the league's banner. */
export function paintsPart({ env, folders, settings, simulator, links, log }: RoomDeps): LeaguePart {
  const paintsDir = env.paintFolder || null;
  const preparer = createPaintPreparer({
    folder: folders.carComposites,
    paintsDir: () => paintsDir,
    isOn: () => settings.get().carCompositeEnabled,
    run: createCompositeThread(),
    log,
  });
  links.images?.setPreparePaint(preparer.prepare);
  /** The addresses of made-up cars don't name their paint. */
  const madeUpCarOf = (url: string) => {
    // Null before the first snapshot, and for an address that no car in the latest one has.
    const car = simulator.telemetry.getSnapshot()?.cars.find(({ paintUrl }) => paintUrl === url);
    return car ? { carPath: car.carPath, custId: car.custId } : null;
  };
  const banners = createWindscreenBanners({
    carOf: simulator.mockField ? madeUpCarOf : carOfRender,
    // Switched off, the link isn't even asked; no link or no banner for the car ends in
    // 'no-banner' too.
    bannerFor: async (car) =>
      (settings.get().carCompositeEnabled && (await links.banner?.(car))) || 'no-banner',
    run: createImageThread<WindscreenJob, WindscreenResult>({
      spawn: () => new Worker(new URL('../windscreens/windscreenWorker.ts', import.meta.url)),
    }),
    log,
  });
  links.images?.setBannerOverlay(banners);

  return {
    diagnostics: { 'car-banners.json': banners.outcomes },
    register(bridge, runtime) {
      const composite = (): CarComposite => ({
        setting: settings.get().carCompositeEnabled,
        override: null,
        receiver: runtime.forwardDirector !== undefined,
      });
      // Both stores are emptied before the images are asked for again, else old results could be
      // used once more. If clear rejects, the other two steps are skipped and refreshCarImages
      // answers with the error.
      const refresh = async () => {
        await preparer.clear();
        banners.clear();
        return runtime.refreshCarImages();
      };
      // Cars without a carPath don't count, and before the first snapshot the list is empty, so
      // the status then says 0 of 0.
      const field = () => runtime.telemetry.getSnapshot()?.cars.filter(({ carPath }) => carPath) ?? [];
      const handlers: Handlers<LiveryBridge> = {
        getLiveryStatus() {
          const cars = field();
          const found = cars.filter(({ paintUrl }) => paintUrl && isPainted(paintUrl)).length;
          return { total: cars.length, found, paintsDir, link: null };
        },
        refreshCarImages: () =>
          refresh().then(
            (cleared) => ({ cleared }),
            (error) => ({ error: messageOf(error) }),
          ),
        getCarComposite: composite,
        // Anything but a plain true switches off. The answer waits until the setting is saved, but
        // not for the prewarming.
        async setCarComposite(_caller, on) {
          settings.setCarCompositeEnabled(on === true);
          await settingsSaved(settings);
          // Else each car would first be shown without its decal.
          if (on === true) {
            void links.images?.prewarm(field());
            links.refreshBanners?.();
          }
          return composite();
        },
      };
      bridge.register<LiveryBridge>(handlers);
    },
  };
}
