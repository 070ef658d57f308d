const RESERVE_BYTES = 512 * 1024 * 1024;

/** Whether an upload leaves the disk enough room for recordings and logs of the running show. */
export function hasRoomForUpload(freeBytes: number, uploadBytes: number): boolean {
  return freeBytes >= uploadBytes + RESERVE_BYTES;
}
