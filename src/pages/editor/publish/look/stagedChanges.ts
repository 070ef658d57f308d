// What goes on air with a look beside the look itself: stings, and settings of the show that wait for it.
import type { Translate } from '#common/lib/translateType.ts';
import { overlayDisplayName } from '../../../core/texts/overlayName.ts';
import type { PendingPatch, StagedChanges } from '../../state/look.ts';
import type { ChangeLine } from '../model.ts';
import '../publishTexts.ts';

export function stagedChanges(staged: StagedChanges, t: Translate): readonly ChangeLine[] {
  return [...stingChanges(staged.sting ?? {}, t), ...raceDayChanges(staged.raceDay ?? {}, t)];
}

type Waiting = Readonly<Record<string, PendingPatch>>;

/** In the order in which the menu names them, with where each begins in the settings of the show. */
const stingAreas = {
  presets: 'stings.takeoverPresets.',
  replay: 'stings.replayTakeover.',
  live: 'stings.liveTakeover.',
  designs: 'stings.designs.',
  flags: 'flagStings.',
  rewind: 'media.',
  // How the band looks that all of them can have.
  band: '',
} as const;

function stingChanges(waiting: Waiting, t: Translate): readonly ChangeLine[] {
  const areas = Object.entries(stingAreas);
  const changed = Object.values(waiting).map(({ path }) => {
    const place = `${path.join('.')}.`;
    return areas.find(([, start]) => place.startsWith(start))?.[0];
  });
  return areas
    .filter(([area]) => changed.includes(area))
    .map(([area]) => ({
      id: `sting:${area}`,
      group: 'stings',
      text: t(`control.publish.look.change.sting.${area}`),
    }));
}

const raceDayTexts = {
  settings: 'control.publish.look.change.raceDay',
  area: 'control.publish.look.change.raceDayArea',
  look: 'control.publish.look.change.raceDayLook',
} as const;

/** One line for all settings of a graphic, and one for its place. */
function raceDayChanges(waiting: Waiting, t: Translate): readonly ChangeLine[] {
  const lines = Object.values(waiting).map(({ path, from }): ChangeLine => {
    const [section = '', key = ''] = path;
    const isOfOne = section === 'regionRules' || section === 'overlayThemes';
    const kind = section === 'regionRules' ? 'area' : section === 'overlayThemes' ? 'look' : 'settings';
    const overlayKey = isOfOne && key ? key : (from ?? section);
    const name =
      overlayDisplayName(overlayKey, undefined, t) ?? t('control.publish.look.change.raceDayGraphic');
    return {
      id: `raceDay:${kind}:${overlayKey}`,
      group: `graphic:${overlayKey}`,
      text: t(raceDayTexts[kind], { name }),
    };
  });
  return [...new Map(lines.map((line) => [line.id, line])).values()];
}
