// Addresses on the local server that pages write and the service answers.

/** Takes the record of one incident as JSON, for developers of the incident detection. */
export function captureUploadPath(name: string): string {
  return `/api/incident-capture/${encodeURIComponent(name)}`;
}

/** The bytes of a stored clip. */
export function clipMediaPath(clipId: string): string {
  return `/assets/clip/${encodeURIComponent(clipId)}`;
}
