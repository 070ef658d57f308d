import type { ImgHTMLAttributes, ReactNode } from 'react';
import { markPictureFailed, type PictureSource, useFirstPicture } from './pictures.ts';

interface Props extends Omit<ImgHTMLAttributes<HTMLImageElement>, 'src' | 'children'> {
  /** In the order in which they are tried. */
  sources: readonly PictureSource[];
  /** Stands in its place when there is none to be had. */
  children?: ReactNode;
}

/** A picture on air is whole or absent: never broken. */
export function Picture({ sources, children, alt = '', onError, ...rest }: Props) {
  const src = useFirstPicture(sources);
  if (!src) return children;
  return (
    <img
      {...rest}
      src={src}
      alt={alt}
      draggable={false}
      onError={(event) => {
        markPictureFailed(src);
        onError?.(event);
      }}
    />
  );
}
