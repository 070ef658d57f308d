// Addresses on the local server that pages write and the service answers.

/** Takes the record of one incident as JSON, for developers of the incident detection. */
export function captureUploadPath(name: string): string {
  return `/api/incident-capture/${encodeURIComponent(name)}`;
}

/** What a control window has listed of the race so far; windows on other machines begin with it. */
export const raceLists = ['events', 'incidents'] as const;
export type RaceList = (typeof raceLists)[number];
export function raceListPath(list: RaceList): string {
  return `/api/race-lists/${list}`;
}

/** The bytes of a stored clip. */
export function clipMediaPath(clipId: string): string {
  return `/assets/clip/${encodeURIComponent(clipId)}`;
}
