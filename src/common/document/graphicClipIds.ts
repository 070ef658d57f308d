import { isClipId } from '../domain/clips.ts';
import { isRecord } from '../lib/isRecord.ts';

/** The clips that custom graphics play, wherever in them: in stacks, rows and pop-outs too. */
export function graphicClipIds(overlays: readonly unknown[]): Set<string> {
  const ids = new Set<string>();
  const open: unknown[] = [...overlays];
  while (open.length > 0) {
    const part = open.pop();
    if (Array.isArray(part)) {
      for (const item of part) open.push(item);
    } else if (isRecord(part)) {
      if (isRecord(part.animation) && isClipId(part.animation.id)) ids.add(part.animation.id);
      for (const value of Object.values(part)) if (typeof value === 'object') open.push(value);
    }
  }
  return ids;
}
