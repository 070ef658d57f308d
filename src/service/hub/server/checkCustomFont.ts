/*
 * Checks an uploaded font field by field and answers either the first error or the record to
 * store. The file has to be WOFF2 by its data URL and by its first bytes, and the stored record
 * has a trimmed family and fresh time stamps.
 */
import { bundleLimits } from '#common/domain/bundles.ts';
import { customFontId, isCustomFontId } from '#common/domain/themes/fonts.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import type { DesignCheck } from './designStore.ts';

const MAX_FAMILY = 80;
const DATA_URL = /^data:font\/woff2;base64,([A-Za-z0-9+/]+={0,2})$/;

/** Whether an uploaded font may be stored: one file, in the form that all pages read. */
export const checkCustomFont: DesignCheck = (font) => {
  const refuse = (error: string) => ({ ok: false, error }) as const;
  if (!isRecord(font)) return refuse('not_an_object');
  const { id, family, dataUrl, weight, style, createdAt } = font;
  // The id must also be what customFontId makes of its own tail, so that one font can't be stored
  // under two spellings.
  if (!isCustomFontId(id) || customFontId(id.slice('font-'.length)) !== id) return refuse('font_id_invalid');
  const name = typeof family === 'string' ? family.trim() : '';
  if (!name || name.length > MAX_FAMILY) return refuse('family_invalid');
  const data = typeof dataUrl === 'string' ? DATA_URL.exec(dataUrl)?.[1] : undefined;
  if (!data) return refuse('data_url_invalid');
  const bytes = Buffer.from(data, 'base64');
  // Measured on the decoded bytes: the base64 text is about a third longer.
  if (bytes.length > bundleLimits.fontBytes) return refuse('font_too_large');
  if (bytes.toString('latin1', 0, 4) !== 'wOF2') return refuse('not_woff2');
  const isWeight = Number.isInteger(weight) && (weight as number) >= 100 && (weight as number) <= 900;
  if (weight !== undefined && !isWeight) return refuse('weight_invalid');
  if (style !== undefined && style !== 'normal' && style !== 'italic') return refuse('style_invalid');
  const now = new Date().toISOString();
  // The checked values come after the spread, so they win over what was sent.
  return {
    ok: true,
    value: {
      ...font,
      id,
      family: name,
      createdAt: typeof createdAt === 'string' ? createdAt : now,
      updatedAt: now,
    },
  };
};
