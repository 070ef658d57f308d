// What a director can ask of the simulator: ids and parameters as outside controllers send them.

export const DIRECTOR_ACTIONS = [
  'cam-position',
  'cam-number',
  'focus-number',
  'cam-leader',
  'cam-exiting',
  'cam-incident',
  'play',
  'pause',
  'live',
  'speed',
  'search',
  'seek',
  'jump',
  'chat-send',
  'grab-shot',
] as const;

export type DirectorAction = (typeof DIRECTOR_ACTIONS)[number];

export const SEARCH_TARGETS = ['prevLap', 'nextLap', 'prevIncident', 'nextIncident'] as const;
export type SearchTarget = (typeof SEARCH_TARGETS)[number];

/** Positions that stand for a car that the simulator picks. */
export const cameraPosition = { leader: -2, exciting: -1, incident: -3 } as const;
