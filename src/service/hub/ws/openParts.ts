// Operations whose parts aren't built yet. Each fails aloud instead of pretending to have worked.
import type { OverlayHub } from '../contracts.ts';

/**
 * The `Pick` takes names and signatures from `OverlayHub`, so a renamed operation or one left out
 * of the object below shows up when compiling.
 */
export function openParts(): Pick<
  OverlayHub,
  | 'toggleGrid'
  | 'setPitLane'
  | 'setTestReplayState'
  | 'pushStewardCue'
  | 'fireStewardCue'
  | 'forgetDesignStings'
  | 'listStings'
  | 'fireSting'
  | 'listBumpers'
  | 'triggerBumper'
  | 'triggerAdBreak'
  | 'clearBumper'
  | 'getAutoDirectorState'
  | 'setAutoDirectorConfig'
> {
  return {
    // The calls are wrapped in functions so that making the object throws nothing; only using an
    // operation does.
    toggleGrid: () => notBuilt('the starting grid'),
    setPitLane: () => notBuilt('the pit lane'),
    setTestReplayState: () => notBuilt('tests'),
    pushStewardCue: () => notBuilt('steward cues'),
    fireStewardCue: () => notBuilt('steward cues'),
    forgetDesignStings: () => notBuilt('stings'),
    listStings: () => notBuilt('stings'),
    fireSting: () => notBuilt('stings'),
    listBumpers: () => notBuilt('bumpers'),
    triggerBumper: () => notBuilt('bumpers'),
    triggerAdBreak: () => notBuilt('bumpers'),
    clearBumper: () => notBuilt('bumpers'),
    getAutoDirectorState: () => notBuilt('the automatic director'),
    setAutoDirectorConfig: () => notBuilt('the automatic director'),
  };
}

/**
 * `never` fits whatever an operation should return. The error is thrown at the call itself, even
 * where the operation promises a result for later.
 */
export function notBuilt(what: string): never {
  throw new Error(`The hub can't handle ${what} yet`);
}
