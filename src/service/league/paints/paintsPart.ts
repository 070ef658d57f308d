import type { CarComposite, LiveryBridge } from '#common/domain/bridge/liveries.ts';
import { isPainted } from '../../hub/images/simRenderer.ts';
import { settingsSaved } from '../../shell/bridge/handlers/setups.ts';
import type { Handlers } from '../../shell/bridge/server.ts';
import type { RoomDeps } from '../../shell/rooms.ts';
import type { LeaguePart } from '../createLeagueServices.ts';
import { createCompositeThread } from './createCompositeThread.ts';
import { createPaintPreparer } from './createPaintPreparer.ts';

/** The paints of the field's cars, with the decals that lie beside them. */
export function paintsPart({ env, folders, settings, links, log }: RoomDeps): LeaguePart {
  const paintsDir = env.paintFolder || null;
  const preparer = createPaintPreparer({
    folder: folders.carComposites,
    paintsDir: () => paintsDir,
    isOn: () => settings.get().carCompositeEnabled,
    run: createCompositeThread(),
    log,
  });
  links.images?.setPreparePaint(preparer.prepare);

  return {
    register(bridge, runtime) {
      const composite = (): CarComposite => ({
        setting: settings.get().carCompositeEnabled,
        override: null,
        receiver: runtime.forwardDirector !== undefined,
      });
      const refresh = async () => {
        await preparer.clear();
        return runtime.refreshCarImages();
      };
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
            (error) => ({ error: error instanceof Error ? error.message : String(error) }),
          ),
        getCarComposite: composite,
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
