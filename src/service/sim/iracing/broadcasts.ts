// The simulator's remote commands, by the numbers of its interface.

export const broadcasts = {
  camSwitchPos: 0,
  camSwitchNum: 1,
  camSetState: 2,
  replaySetPlaySpeed: 3,
  replaySetPlayPosition: 4,
  replaySearch: 5,
  reloadTextures: 7,
  chatCommand: 8,
  replaySearchSessionTime: 12,
  videoCapture: 13,
} as const;

export const replaySearches = { toEnd: 1, prevLap: 4, nextLap: 5, prevIncident: 8, nextIncident: 9 } as const;
/**
 * Follows the number of `chatCommand` in a message: 8, 1 opens the chat and 8, 3 cancels it.
 */
export const chatCommands = { begin: 1, cancel: 3 } as const;
export const REPLAY_FROM_BEGINNING = 0;
export const ALL_TEXTURES = 0;
/**
 * These zeros aren't interchangeable: each goes with another command.
 */
export const SCREENSHOT = 0;
