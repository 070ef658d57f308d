// What stands in the addresses at which the simulator draws cars.
import { existsSync } from 'node:fs';
import { stat } from 'node:fs/promises';
import { isAbsolute, relative } from 'node:path';
import { carRenderUrl } from '../../sim/iracing/carRenderUrl.ts';

/** The paint file is the last parameter, and not escaped but for its blanks. */
const paintParameter = /([?&]carCustPaint=)(.*)$/;

/**
 * The paint file that the address names. Null when it names none, or one outside the paints folder: the address may
 * come from another machine.
 */
export function paintFileOf(renderUrl: string, paintsDir: string | null): string | null {
  const path = paintParameter.exec(renderUrl)?.[2]?.replaceAll('%20', ' ');
  if (!path || !paintsDir) return null;
  const within = relative(paintsDir, path);
  return within.startsWith('..') || isAbsolute(within) ? null : path;
}

/** Whether the picture shows more than the model in its driver's colours. */
export function isPainted(renderUrl: string): boolean {
  return paintParameter.exec(renderUrl)?.[2] !== '';
}

/** Changes with the paint file that the address names. Empty when it names none. */
export async function paintStamp(renderUrl: string, paintsDir: string | null): Promise<string> {
  if (withoutPaint(renderUrl) === renderUrl) return '';
  const path = paintFileOf(renderUrl, paintsDir);
  const file = path && (await stat(path).catch(() => null));
  return file ? `|${file.mtimeMs}|${file.size}` : '|?';
}

/** The same car as the simulator draws it without a paint file. */
export function withoutPaint(renderUrl: string): string {
  return withPaint(renderUrl, '');
}

/** The same car in another paint file. */
export function withPaint(renderUrl: string, path: string): string {
  return renderUrl.replace(paintParameter, (_, parameter) => parameter + path.replaceAll(' ', '%20'));
}

const plainCar = {
  userId: 0,
  teamId: 0,
  clubId: 0,
  carNumber: '',
  carSponsor1: 0,
  carSponsor2: 0,
  carDesignStr: '0,e6e9ec,20262c,c8102e',
  carNumberDesignStr: '0,0,ffffff,20262c,20262c',
};

/** Where a picture of the model can be had: the simulator draws it in plain colours. */
export function modelUrls(carPath: string): string[] {
  const url = carRenderUrl({ ...plainCar, carPath }, null, () => false);
  return url ? [url] : [];
}

/** The car of a driver who isn't in the field; null when this machine doesn't have the paint. */
export function absentDriverUrl(
  custId: number,
  carPath: string,
  paintsDir: string | null,
  fileExists: (path: string) => boolean = existsSync,
): string | null {
  const url = carRenderUrl({ ...plainCar, carPath, userId: custId }, paintsDir, fileExists);
  return url && isPainted(url) ? url : null;
}
