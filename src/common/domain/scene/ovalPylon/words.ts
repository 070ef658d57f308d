/** The words of the tower's header that an operator can replace. */
export const PYLON_WORDS = [
  'unofficial',
  'finalLap',
  'overtime',
  'stageComplete',
  'caution',
  'oneToGreen',
  'lapsToGo',
  'progress',
  'progressStage',
  'race',
  'restart',
  'progressPipe',
  'stageOf',
  'stagePipe',
  'stageToGo',
  'lapWord',
] as const;
export type PylonWord = (typeof PYLON_WORDS)[number];
