/*
 * Shows one car's picture inside an overlay element and decides what appears when no picture can
 * be had. On live updates the element picks a car with its selector and reduces it to a key, a
 * number, a class colour and an ordered list of picture addresses. An inner component tries the
 * first two addresses of that list in turn. If neither gives a picture, it draws a number badge,
 * or nothing at all when the fallback is hidden.
 */
import equal from 'fast-deep-equal';
import { type CSSProperties, useCallback } from 'react';
import { elementDefaults } from '#common/document/format/defaults.ts';
import type { CarRenderElement as CarRender } from '#common/document/format/elements.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { BindingContext } from '#common/race/dataPoints/context.ts';
import { selectCar } from '#common/race/dataPoints/selectCar.ts';
import { BLANK_IMAGE, carAssetUrl, carImageKey, carImageUrl } from '../../../../core/cars/carImage.ts';
import { useStableCarImage } from '../../../../core/cars/useStableCarImage.ts';
import { resolveMediaPath } from '../../../../core/server/serverAddress.ts';
import { useLiveValue } from '../../core/useLiveValue.ts';
import { useElementBox } from '../../look/useElementBox.ts';
import { followCarRender, useFollowed } from '../followOverlay.ts';
import type { ElementProps } from '../registry.ts';
import { selectorTopics } from '../selectorTopics.ts';
import { CarNumberBadge } from './CarNumberBadge.tsx';

/** A car as it is painted, or as its league has drawn it. */
export function CarRenderElement(props: ElementProps<'carRender'>) {
  // Settings switch no car off.
  const el = useFollowed(props.el, followCarRender) ?? props.el;
  const { car: selector, sources, replayEnter } = el;
  // Builds a new object and a new list on each call, so the result has to be compared by content
  // with `equal`; by identity it would look changed each time.
  const read = useCallback(
    (context: BindingContext) => {
      const car = selectCar(selector, context);
      if (!car) return null;
      const { carIdx, carNumber, classColor } = car;
      const images = carRenderImages(sources, car, context.session?.sceneConfig ?? null);
      return { key: carImageKey(car), carIdx, carNumber, classColor, images };
    },
    [selector, sources],
  );
  const topics = [...new Set([...selectorTopics(selector), 'session' as const])];
  const car = useLiveValue(topics, read, equal);
  // With `replayEnter` another car means another React key, so the component mounts afresh.
  // Without it the same instance stays and only its props change.
  return car && <Car key={replayEnter ? `car-${car.carIdx}` : undefined} {...props} el={el} car={car} />;
}

/** The addresses to try, in their order; null for a picture that isn't there now, and may come back. */
export function carRenderImages(
  sources: CarRender['sources'],
  car: Pick<StandingsCar, 'carIdx' | 'custId' | 'paintUrl'>,
  config: Pick<SceneConfig, 'carRenderOverrides'> | null,
): (string | null)[] {
  const art = config?.carRenderOverrides?.[car.custId];
  const images = sources?.map((source) =>
    source === 'livery' ? carImageUrl(car) : art ? resolveMediaPath(art) : BLANK_IMAGE,
  ) ?? [carAssetUrl(config, car)];
  // Duplicates go first, so the second try never repeats the first. A missing league drawing
  // becomes null but holds its index: `leagueArt, livery` without art gives null, then the paint.
  return [...new Set(images)].map((image) => (image === BLANK_IMAGE ? null : image));
}

interface Shown extends Pick<StandingsCar, 'carNumber' | 'classColor'> {
  key: string;
  images: readonly (string | null)[];
}

function Car({ car, ...props }: ElementProps<'carRender'> & { car: Shown }) {
  const { el } = props;
  const { fit, fallback } = { ...elementDefaults.carRender, ...el };
  const { box, layers } = useElementBox(props);
  const { key, images } = car;
  // Only the first two entries are used; a missing one is passed on as null.
  const first = useStableCarImage(images[0] ?? null, key);
  // Under a key of its own it stands in at once: the badge is for cars without any picture.
  const second = useStableCarImage(first ? null : (images[1] ?? null), first ? key : `${key} stand-in`);
  const src = first ?? second;
  // This return has to stay below the hooks, as React needs the same hooks in the same order on
  // each render.
  if (!src && fallback === 'hidden') return null;
  const shadow = el.shadow ? 'drop-shadow(0 8px 10px rgba(0,0,0,0.45))' : undefined;
  const image: CSSProperties = {
    display: 'block',
    width: '100%',
    height: '100%',
    objectFit: fit,
    filter: shadow,
  };
  return (
    <div {...box}>
      {src ? (
        <img src={src} alt="" draggable={false} style={image} />
      ) : (
        <CarNumberBadge
          number={car.carNumber}
          classColour={car.classColor}
          w={el.frame.w}
          h={el.frame.h}
          style={{ filter: shadow }}
        />
      )}
      {layers}
    </div>
  );
}
