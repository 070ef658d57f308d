import type { CustomFieldType } from '../../domain/data/customFields.ts';
import { isColourToken } from '../../domain/themes/colours.ts';
import { customDataLimits } from './customDataLimits.ts';
import type { CustomCellValue } from './types.ts';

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
  if (type === 'image') return isImage(value);
  return value.length <= customDataLimits.textLength;
}

/** "brand:accent": a colour of the theme that is on air. Calculations may give one; cells don't hold them. */
export function isBrandColour(value: unknown): boolean {
  return typeof value === 'string' && value.startsWith('brand:') && isColourToken(value.slice(6));
}

/** Pages ask for the pictures of a whole field many times a second, and each test reads 350,000 characters. */
const knownImages = new Set<string>();
const MAX_KNOWN_IMAGES = 64;

function isImage(text: string): boolean {
  if (knownImages.has(text)) return true;
  if (text.length > CELL_IMAGE_LENGTH || !imageForm.test(text)) return false;
  if (knownImages.size === MAX_KNOWN_IMAGES) knownImages.clear();
  knownImages.add(text);
  return true;
}
