import type { CustomCellValue, CustomFieldType } from './types.ts';

export const CELL_TEXT_LENGTH = 512;
const CELL_IMAGE_LENGTH = 350_000;

const colourForm = /^#(?:[\da-f]{6}|[\da-f]{8})$/i;
const imageForm = /^data:image\/(?:png|jpeg|webp);base64,[a-z\d+/]+={0,2}$/i;

/** Whether a cell of the type may hold the value; null is always allowed. */
export function isCustomCellValue(type: CustomFieldType, value: unknown): value is CustomCellValue {
  if (value === null) return true;
  if (type === 'number') return typeof value === 'number' && Number.isFinite(value);
  if (type === 'boolean') return typeof value === 'boolean';
  if (typeof value !== 'string') return false;
  if (type === 'color') return colourForm.test(value);
  if (type === 'image') return value.length <= CELL_IMAGE_LENGTH && imageForm.test(value);
  return value.length <= CELL_TEXT_LENGTH;
}
