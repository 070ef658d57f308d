/*
 * Builds the choices of a sting menu in a fixed order: clips, takeover presets, designs. A clip is
 * chosen by its plain id, while presets and designs get theirs from helpers of the domain. Presets
 * whose style isn't known are left out.
 */
import type { MediaItem } from '#common/domain/scene/media/item.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { designStingId, isTakeoverStyle, takeoverStingId } from '#common/domain/stings.ts';
import type { Translate } from '#common/lib/translateType.ts';
import type { SelectOption } from '../../core/ui/Select.tsx';
import { coverWindow } from '../../logic/stings/stingTimingPlan.ts';

/** Those that are set up to cover a cut come first. */
export function stingOptions(
  clips: readonly MediaItem[],
  { takeoverPresets, designs = [] }: Pick<SceneConfig['stings'], 'takeoverPresets' | 'designs'>,
  t: Translate,
): SelectOption[] {
  const isReady = (clip: MediaItem) => Boolean(clip.mediaUrl && coverWindow(clip));
  // Both passes keep the given order: a (not ready), b, c become b, c, a.
  const sorted = [...clips.filter(isReady), ...clips.filter((clip) => !isReady(clip))];
  // A missing name and one of mere spaces both end as the unnamed text.
  const name = (text = '') => text.trim() || t('control.stings.unnamed');
  return [
    ...sorted.map((clip) => ({
      value: clip.id,
      label: name(clip.name),
      group: t('control.stings.customSection'),
    })),
    ...takeoverPresets
      .filter(({ style }) => isTakeoverStyle(style))
      .map((preset) => ({
        value: takeoverStingId(preset.id),
        label: name(preset.name),
        group: t('control.stings.takeoverPresets'),
      })),
    ...designs.map((design) => ({
      value: designStingId(design.id),
      label: name(design.name),
      group: t('control.stings.designSection'),
    })),
  ];
}
