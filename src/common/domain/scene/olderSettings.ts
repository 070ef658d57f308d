import { isRecord } from '../../lib/isRecord.ts';

type Raw = Readonly<Record<string, unknown>>;

/** Settings that older versions kept elsewhere, put where they stand now. */
export function foldOlderSettings(raw: Raw): Raw {
  const { customOverlays, pitCardMaxStopSec, ...current } = raw;
  const pylon = current.ovalPylon;
  return {
    ...current,
    ...(isRecord(customOverlays) && { features: withOldSwitches(customOverlays, current.features) }),
    ...(pitCardMaxStopSec !== undefined && {
      pitPopup: { maxStopSec: pitCardMaxStopSec, ...(isRecord(current.pitPopup) && current.pitPopup) },
    }),
    ...(isRecord(pylon) &&
      isRecord(pylon.raceRecapAuto) && { ovalPylon: withRecapRule(pylon, pylon.raceRecapAuto) }),
  };
}

/** Custom graphics had a switch of their own: {id: {visible}}. */
function withOldSwitches(customOverlays: Raw, features: unknown): Raw {
  const switches = Object.entries(customOverlays).map(([id, overlay]) => [
    `custom:${id}`,
    isRecord(overlay) && overlay.visible === true,
  ]);
  return { ...Object.fromEntries(switches), ...(isRecord(features) && features) };
}

/** The race recap knew two moments, each with a field of its own. */
function withRecapRule(pylon: Raw, { onCaution, everyMin, holdSec }: Raw): Raw {
  if (isRecord(pylon.raceRecapShow)) return pylon;
  const timed = typeof everyMin === 'number' && everyMin > 0;
  const moments = [...(onCaution === true ? ['caution'] : []), ...(timed ? ['everyMin'] : [])];
  const show = moments.length > 0 ? 'fired' : 'always';
  return { ...pylon, raceRecapShow: { show, moments, everyMin, holdSec } };
}
