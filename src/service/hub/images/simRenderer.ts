// What stands in the addresses at which the simulator draws cars.
import { stat } from 'node:fs/promises';
import { isAbsolute, relative } from 'node:path';
import { carRenderUrl } from '../../sim/iracing/carRenderUrl.ts';

/** The paint file is the last parameter, and not escaped but for its blanks. */
const paintParameter = /([?&]carCustPaint=)(.*)$/;

/**
 * Changes with the paint file that the address names. Empty when it names none. Files outside the paints folder are not
 * looked up: the address may come from another machine.
 */
export async function paintStamp(renderUrl: string, paintsDir: string | null): Promise<string> {
  const path = paintParameter.exec(renderUrl)?.[2]?.replaceAll('%20', ' ');
  if (!path) return '';
  const within = paintsDir ? relative(paintsDir, path) : '..';
  if (within.startsWith('..') || isAbsolute(within)) return '|?';
  const file = await stat(path).catch(() => null);
  return file ? `|${file.mtimeMs}|${file.size}` : '|?';
}

/** The same car as the simulator draws it without a paint file. */
export function withoutPaint(renderUrl: string): string {
  return renderUrl.replace(paintParameter, '$1');
}

/** Where a picture of the model can be had: the simulator draws it in plain colours. */
export function modelUrls(carPath: string): string[] {
  const plain = {
    ...{ carPath, userId: 0, teamId: 0, clubId: 0, carNumber: '', carSponsor1: 0, carSponsor2: 0 },
    carDesignStr: '0,e6e9ec,20262c,c8102e',
    carNumberDesignStr: '0,0,ffffff,20262c,20262c',
  };
  const url = carRenderUrl(plain, null, () => false);
  return url ? [url] : [];
}
