import { isOverlayOn } from '#common/domain/scene/features.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';

export interface WeatherBannerHold {
  follow(config: SceneConfig): void;
  stop(): void;
}

/** Takes the weather banner off air after its time, counted from the last change of either. */
export function createWeatherBannerHold(turnOff: () => void): WeatherBannerHold {
  let timer: NodeJS.Timeout | undefined;
  let holdSec = 0;
  return {
    follow(config) {
      const next = isOverlayOn(config, 'weather-banner') ? config.weatherBanner.holdSec : 0;
      if (next === holdSec) return;
      holdSec = next;
      clearTimeout(timer);
      if (holdSec > 0) timer = setTimeout(turnOff, holdSec * 1000);
    },
    stop: () => clearTimeout(timer),
  };
}
