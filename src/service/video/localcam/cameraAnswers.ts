// What the page with the cameras answers, cleaned: names and pictures come from devices and travel to the settings.
import type { LocalCamDevices, LocalCamSnapshots } from '#common/domain/bridge/video.ts';
import { CAM_REASONS } from '#common/domain/localCams.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { MOST_IMAGE_LENGTH, MOST_SHOTS } from './constants.ts';

/**
 * An id beyond this length drops its whole entry, while a long label is only cut: a shortened id
 * would no longer name its device.
 */
const MOST_ID_LENGTH = 512;
const MOST_LABEL_LENGTH = 256;
const jpeg = /^data:image\/jpeg;base64,[A-Za-z\d+/]+={0,2}$/;

export function normalizeDevices(devices: unknown): LocalCamDevices['devices'] {
  return listOf(devices).flatMap((entry) =>
    isRecord(entry) && isDeviceId(entry.deviceId)
      ? [{ deviceId: entry.deviceId, label: labelOf(entry.label) }]
      : [],
  );
}

/**
 * The limit counts raw entries, before the unusable ones fall out: of 40 entries with 10 bad ones
 * among the first 32, 22 remain.
 */
export function normalizeSnapshots(shots: unknown): LocalCamSnapshots['shots'] {
  return listOf(shots)
    .slice(0, MOST_SHOTS)
    .flatMap((entry) => {
      if (!isRecord(entry) || !isDeviceId(entry.deviceId)) return [];
      const { deviceId, image } = entry;
      // A reason that isn't on the list is left out, but the entry stays. In the same way a
      // refused picture becomes null and keeps its device and label.
      const reason = CAM_REASONS.find((known) => known === entry.reason);
      return [
        {
          deviceId,
          label: labelOf(entry.label),
          image: isImage(image) ? image : null,
          ...(reason && { reason }),
        },
      ];
    });
}

function listOf(value: unknown): readonly unknown[] {
  return Array.isArray(value) ? value : [];
}

function isDeviceId(value: unknown): value is string {
  return typeof value === 'string' && value !== '' && value.length <= MOST_ID_LENGTH;
}

function labelOf(value: unknown): string {
  return typeof value === 'string' ? value.slice(0, MOST_LABEL_LENGTH) : '';
}

function isImage(value: unknown): value is string {
  // The length comes first, so the pattern doesn't run over an oversized string.
  return typeof value === 'string' && value.length <= MOST_IMAGE_LENGTH && jpeg.test(value);
}
