/*
 * Renders a hidden, muted video for each clip that an armed replay or live sting would play, and
 * renders again only when the list of addresses differs in content.
 */
import equal from 'fast-deep-equal';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { resolveMediaPath } from '../../../core/server/serverAddress.ts';
import { mediaStingFor } from '../../../logic/stings/stingItems.ts';

/** Has the browser fetch the videos that will cover the next cut. */
export function ArmedClips() {
  const addresses = useSceneValue(armedClips, equal);
  return addresses.map((address) => (
    <video key={address} src={resolveMediaPath(address)} preload="auto" muted hidden />
  ));
}

function armedClips(config: SceneConfig): readonly string[] {
  const { replaySting, liveSting, items } = config.media;
  const ids = [
    replaySting.armed && mediaStingFor(config, 'replay')?.id,
    liveSting.armed && mediaStingFor(config, 'live')?.id,
  ];
  // An unarmed sting leaves false in ids, which matches no item. The set keeps addresses unique,
  // as they serve as React keys.
  const clips = items.filter(({ id }) => ids.includes(id));
  return [...new Set(clips.flatMap(({ mediaUrl }) => mediaUrl ?? []))];
}
