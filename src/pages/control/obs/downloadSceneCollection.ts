import { obsSceneCollection, type ProgramSource } from './obsSceneCollection.ts';

const FILE_NAME = 'QOR-TV.json';

/** Hands the operator a file that OBS imports. */
export function downloadSceneCollection(source: ProgramSource): void {
  const text = JSON.stringify(obsSceneCollection(source), null, 2);
  const address = URL.createObjectURL(new Blob([text], { type: 'application/json' }));
  const link = document.createElement('a');
  link.href = address;
  link.download = FILE_NAME;
  link.click();
  URL.revokeObjectURL(address);
}
