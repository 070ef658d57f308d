import { saveJson } from '../../core/storage/saveFile.ts';
import { obsSceneCollection, type ProgramSource } from './obsSceneCollection.ts';

const FILE_NAME = 'QOR-TV.json';

/** Hands the operator a file that OBS imports. */
export function downloadSceneCollection(source: ProgramSource): void {
  saveJson(FILE_NAME, obsSceneCollection(source));
}
