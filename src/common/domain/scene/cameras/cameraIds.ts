// What stands for a camera.

/** Commentators beside each other. */
export const MAX_BOOTH_CAMS = 4;

/** Stands for the built-in test picture instead of a stream. */
export const MOCK_STREAM_ID = 'mock';
/** Says that there is no camera on purpose. */
export const NO_CAMERA_ID = 'none';

/** What the camera relay takes as the name of a stream; the mock and the no-camera id are such names too. */
export function isStreamId(value: unknown): value is string {
  return typeof value === 'string' && /^[A-Za-z0-9_-]{1,64}$/.test(value);
}
