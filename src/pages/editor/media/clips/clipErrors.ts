import { clipLimits as limits } from '#common/domain/clipLimits.ts';
import type { Translate } from '#common/lib/translateType.ts';

/** By the code of the check or of the service. The rest are files that are broken in one way or another. */
const texts: Readonly<Record<string, string>> = {
  clip_size_or_type: 'size',
  clip_size: 'size',
  clip_not_vp9: 'codec',
  clip_vp9_only: 'codec',
  clip_silent_video_only: 'sound',
  clip_streaming: 'live',
  clip_metadata: 'times',
  clip_duration: 'duration',
  clip_dimensions: 'dimensions',
  clip_frame_rate: 'frameRate',
  clip_library_full: 'full',
  clip_in_use: 'inUse',
  clip_missing: 'missing',
  clip_store_unreadable: 'store',
  store_unavailable: 'store',
  write_failed: 'store',
  network: 'network',
  studio_read_only: 'readOnly',
};

export function clipErrorText(code: string, t: Translate): string {
  const { bytes, durationMs, width, height, fps, libraryItems } = limits;
  return t(`control.builder.animGraphics.error.${texts[code] ?? 'broken'}`, {
    mb: bytes / 1024 / 1024,
    sec: durationMs / 1000,
    width,
    height,
    fps,
    max: libraryItems,
  });
}
