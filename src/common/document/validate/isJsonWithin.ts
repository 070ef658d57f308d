import { jsonLength } from '../../lib/jsonPieces.ts';
import { isDeeper, MAX_DOCUMENT_DEPTH } from '../isDeeper.ts';

/** Whether the value's JSON has at most so many characters. False for what JSON can't hold, or nests without end. */
export function isJsonWithin(value: unknown, characters: number): boolean {
  try {
    return jsonLength(value) <= characters && !isDeeper(value, MAX_DOCUMENT_DEPTH);
  } catch {
    return false;
  }
}
