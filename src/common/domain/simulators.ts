// The simulators that can be connected, and what each of them can deliver.

export const simIds = ['iracing', 'assetto-corsa', 'acc', 'ac-evo'] as const;
export type SimId = (typeof simIds)[number];

export const simLabels: Readonly<Record<SimId, string>> = {
  iracing: 'iRacing',
  'assetto-corsa': 'Assetto Corsa',
  acc: 'Assetto Corsa Competizione',
  'ac-evo': 'Assetto Corsa EVO',
};

/** They are read over the network, from an address in the settings. */
export const linkedSims = ['assetto-corsa', 'acc'] as const satisfies readonly SimId[];
export type LinkedSim = (typeof linkedSims)[number];

/** They are read from the memory that they share on Windows. */
export const windowsSims: readonly SimId[] = ['iracing', 'ac-evo'];

const capabilityFlags = [
  /** A live field of cars. */
  'liveField',
  /** The running order is worked out here, not given by the simulator. */
  'derivedOrder',
  'cameraControl',
  'replay',
  'instantReplay',
  /** Pages of the simulator's own display. */
  'hudPages',
  'cautions',
  'penalties',
  'incidentPoints',
  'pitStatus',
  'sectors',
  'raceNumbers',
  'radio',
  /** Ratings and the like from the simulator's web service. */
  'iracingData',
  /** Chat commands for race administrators. */
  'adminCommands',
  'startLights',
] as const;
export type SimCapability = (typeof capabilityFlags)[number];
export type SimCapabilities = Record<SimCapability, boolean>;

const delivers: Readonly<Record<SimId, readonly SimCapability[]>> = {
  iracing: capabilityFlags.filter((flag) => flag !== 'derivedOrder'),
  'assetto-corsa': ['liveField', 'adminCommands'],
  acc: ['liveField', 'cameraControl', 'instantReplay', 'hudPages', 'pitStatus', 'sectors', 'raceNumbers'],
  'ac-evo': ['derivedOrder', 'raceNumbers'],
};

/** What each simulator can do at least; a source copies its record and may switch more on. */
export const simCapabilities = Object.fromEntries(
  simIds.map((id) => [id, capabilitiesOf(delivers[id])]),
) as Readonly<Record<SimId, Readonly<SimCapabilities>>>;

export function isSimId(value: unknown): value is SimId {
  return simIds.includes(value as SimId);
}

export function isLinkedSim(value: unknown): value is LinkedSim {
  return linkedSims.includes(value as LinkedSim);
}

/** A stored simulator; one that isn't known reads as iRacing. */
export function readSimId(value: unknown): SimId {
  return isSimId(value) ? value : 'iracing';
}

function capabilitiesOf(flags: readonly SimCapability[]): Readonly<SimCapabilities> {
  const entries = capabilityFlags.map((flag) => [flag, flags.includes(flag)]);
  return Object.freeze(Object.fromEntries(entries));
}
