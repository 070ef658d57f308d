/*
 * Looks up the flag for the bound country and centres it in the element's box. The scene can
 * switch flags off, but the design canvas shows them regardless.
 */
import { type CSSProperties, use } from 'react';
import { elementDefaults } from '#common/document/format/defaults.ts';
import { flagImageUrl } from '../../../core/logos/flagImage.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { Picture } from '../../kit/Picture.tsx';
import { useFirstPicture } from '../../kit/pictures.ts';
import { useBindingValue } from '../core/useBindingValue.ts';
import { DesignCanvasContext } from '../DesignCanvasContext.ts';
import { useElementBox } from '../look/useElementBox.ts';
import type { ElementProps } from './registry.ts';

/** The flag of a driver's country, as large as its shape fits into the frame. */
export function NationFlagElement(props: ElementProps<'nationFlag'>) {
  const { el } = props;
  const { shape, fallback } = { ...elementDefaults.nationFlag, ...el };
  const country = useBindingValue(el);
  const flag = useFirstPicture([flagImageUrl(country)]);
  const isDesign = use(DesignCanvasContext);
  const isOff = useSceneValue(({ nationFlags }) => nationFlags === 'hide') && !isDesign;
  const { box, layers } = useElementBox(props);
  // Stands after all hooks, so their order holds. With another fallback than 'hide' a missing flag
  // leaves the empty box with its layers.
  if (isOff || (!flag && fallback === 'hide')) return null;

  const ratio = shape === 'circle' ? 1 : 3 / 2;
  // The largest width at which the height still fits: a 90 × 40 frame at ratio 1.5 gives min(90,
  // 60) = 60, and so a height of 40.
  const width = Math.min(el.frame.w, el.frame.h * ratio);
  const image: CSSProperties = {
    flexShrink: 0,
    width,
    height: width / ratio,
    objectFit: 'cover',
    borderRadius: shape === 'circle' ? '50%' : 'inherit',
  };
  return (
    <div
      {...box}
      style={{ ...box.style, display: 'flex', alignItems: 'center', justifyContent: 'center' }}
      data-nation-flag={flag ? country : ''}
    >
      {flag && <Picture key={flag} sources={[flag]} style={image} />}
      {layers}
    </div>
  );
}
