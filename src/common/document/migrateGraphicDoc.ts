import { type Fields, isRecord } from '../lib/isRecord.ts';
import { readFallback } from './format/readFallback.ts';

export const overlaySchemaVersion = 46;

/**
 * A graphic of an older version in today's form; the same object when it is up to date. Never fails: what can't be read
 * comes back as it is, and the validator judges it.
 */
export function migrateGraphicDoc<T>(document: T): T {
  if (!isRecord(document) || !Array.isArray(document.elements)) return document;
  const { schemaVersion, elements } = document;
  if (typeof schemaVersion === 'number' && schemaVersion >= overlaySchemaVersion) return document;
  try {
    return { ...document, schemaVersion: overlaySchemaVersion, elements: elements.map(migrateFallback) };
  } catch {
    return document;
  }
}

/** Before version 46 the fallback of a value was a plain text. */
function migrateFallback(element: Fields): Fields {
  const { type, fallback, row, children } = element;
  if (type === 'dataText' && typeof fallback === 'string')
    return { ...element, fallback: readFallback(fallback) };
  if (type === 'repeater') return { ...element, row: (row as Fields[]).map(migrateFallback) };
  if (type === 'stack' && Array.isArray(children)) {
    return { ...element, children: children.map(migrateFallback) };
  }
  return element;
}
