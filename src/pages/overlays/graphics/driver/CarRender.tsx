/*
 * Draws a picture of the current car, or its number on a plate when there is no picture and the
 * scene's fallback is the number. The image address comes from the car and the scene's overrides,
 * and an image that fails to load is reported through markPictureFailed. With neither picture nor
 * plate nothing is drawn.
 */
import './carRender.css';
import equal from 'fast-deep-equal';
import { AnimatePresence, motion } from 'motion/react';
import { BLANK_IMAGE, carAssetUrl } from '../../../core/cars/carImage.ts';
import { FrameCover } from '../../../core/frame/FrameCover.tsx';
import { motionReduced } from '../../../core/page/pageKind.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useSceneMotion } from '../../../core/theme/useSceneMotion.ts';
import { useClassStyle } from '../../kit/classStyle.ts';
import { NumberPlate } from '../../kit/NumberPlate.tsx';
import { markPictureFailed, useFirstPicture } from '../../kit/pictures.ts';
import { useCardCar } from './useCardCar.ts';

/** The car in the picture, in its paint. */
export function CarRender() {
  const car = useCardCar();
  const { shadow, fallback } = useSceneValue(({ carRender }) => carRender, equal);
  const overrides = useSceneValue(({ carRenderOverrides }) => carRenderOverrides);
  const source = car && carAssetUrl({ carRenderOverrides: overrides }, car);
  // The blank image is handed on as null, so it isn't taken for a picture of the car and the plate
  // can still stand in.
  const image = useFirstPicture([source === BLANK_IMAGE ? null : source]);
  const classStyle = useClassStyle();
  const scene = useSceneMotion();
  const away = { opacity: 0, scale: motionReduced() ? 1 : 0.98 };
  // Also part of the key below: when a picture arrives for a car shown as a plate, the plate
  // leaves before the picture comes in. A new picture for the same car and driver changes in
  // place.
  const hasPlate = !image && fallback === 'number';
  return (
    <AnimatePresence mode="wait">
      {car && (image || hasPlate) && (
        <motion.div
          key={`${car.carIdx} ${car.custId} ${hasPlate}`}
          className="car-render"
          style={classStyle(car.classColor) as Record<string, string>}
          data-shadow={shadow && image ? '' : undefined}
          data-slot="card"
          initial={away}
          animate={{ opacity: 1, scale: 1 }}
          exit={away}
          transition={scene.transition({ duration: 0.25, ease: 'easeOut' } as const)}
        >
          <FrameCover overlay="car-render" />
          {image ? (
            <img src={image} alt="" data-slot="carImage" onError={() => markPictureFailed(image)} />
          ) : (
            <NumberPlate carNumber={`#${car.carNumber}`} />
          )}
        </motion.div>
      )}
    </AnimatePresence>
  );
}
