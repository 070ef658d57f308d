// Drawings through which something else shows: a light that runs over a vector, a gradient that fills an icon.
import type { CSSProperties } from 'react';
import type { VectorElement, VectorPath } from '#common/document/format/elements.ts';
import { isPathData } from '#common/document/format/isPathData.ts';
import { maskCss } from '../look/effects.ts';

type Drawing = Pick<VectorElement, 'viewBox' | 'preserveAspect' | 'paths'>;

export function hasViewBox({ viewBox }: Pick<VectorElement, 'viewBox'>): boolean {
  return [viewBox?.w, viewBox?.h].every((side) => Number.isFinite(side) && (side as number) > 0);
}

export function aspectRatio({ preserveAspect }: Pick<VectorElement, 'preserveAspect'>): string {
  return preserveAspect === 'stretch' ? 'none' : 'xMidYMid meet';
}

const known = new WeakMap<readonly VectorPath[], readonly VectorPath[]>();

/** Those that a browser can draw whole. All rows of a list share the answer: long paths take time to read. */
export function drawablePaths(paths: readonly VectorPath[]): readonly VectorPath[] {
  const drawable = known.get(paths) ?? paths.filter(({ d }) => isPathData(d));
  known.set(paths, drawable);
  return drawable;
}

/** Cuts a layer out along the drawing; undefined where nothing is drawn. */
export function vectorMaskStyle(drawing: Drawing): CSSProperties | undefined {
  const paths = hasViewBox(drawing) ? drawablePaths(drawing.paths) : [];
  if (paths.length === 0) return undefined;
  const { w, h } = drawing.viewBox;
  const shapes = paths.map(({ d, fill, stroke, fillRule }) => {
    const width = stroke?.width;
    const line = width && Number.isFinite(width) && width > 0 ? ` stroke="#000" stroke-width="${width}"` : '';
    const rule = fillRule === 'evenodd' || fillRule === 'nonzero' ? ` fill-rule="${fillRule}"` : '';
    return `<path d="${d}" fill="${fill?.kind === 'none' ? 'none' : '#000'}"${line}${rule}/>`;
  });
  const frame = `viewBox="0 0 ${w} ${h}" preserveAspectRatio="${aspectRatio(drawing)}"`;
  return maskCss(svgUrl(frame, shapes.join('')), '100% 100%');
}

export interface LineIcon {
  readonly viewBox: string;
  /** The markup of its strokes. */
  readonly body: string;
}

/** Paints the background through the strokes of the icon. */
export function iconMaskStyle({ viewBox, body }: LineIcon, backgroundImage: string): CSSProperties {
  const stroke =
    'fill="none" stroke="#000" color="#000" stroke-width="2" stroke-linecap="round" stroke-linejoin="round"';
  return {
    display: 'block',
    width: '100%',
    height: '100%',
    backgroundImage,
    ...maskCss(svgUrl(`viewBox="${viewBox}" ${stroke}`, body), 'contain'),
  };
}

function svgUrl(attributes: string, body: string): string {
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" ${attributes}>${body}</svg>`;
  return `data:image/svg+xml,${encodeURIComponent(svg).replace(/[()']/g, (sign) => `%${sign.charCodeAt(0).toString(16)}`)}`;
}
