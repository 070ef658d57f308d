/*
 * Draws a picture whose address comes by one of two routes: from the element's own source, or from
 * live data when the element has a binding. Both routes hand a list of candidate addresses to
 * Drawn, which takes the one that useFirstPicture settles on and draws nothing without one. Framed
 * then puts that address into the element's box as a clip with the picture as its poster, as a
 * colour cut out by the picture's shape, or as the plain picture, in that order of preference.
 */
import equal from 'fast-deep-equal';
import { type CSSProperties, use, useCallback, useMemo } from 'react';
import { elementDefaults } from '#common/document/format/defaults.ts';
import type { ImageElement as Image } from '#common/document/format/elements.ts';
import { bindingTopics } from '#common/domain/data/bindingTopics.ts';
import type { BindingContext } from '#common/race/dataPoints/context.ts';
import { resolveDataPoint } from '#common/race/dataPoints/resolveDataPoint.ts';
import { selectCar } from '#common/race/dataPoints/selectCar.ts';
import { useCarLogoUrl } from '../../../core/cars/carLogo.ts';
import { useMotionFeel } from '../../../core/theme/motionFeel.tsx';
import { builtInNumberArt } from '../../kit/numberArt.ts';
import { Picture } from '../../kit/Picture.tsx';
import { useFirstPicture } from '../../kit/pictures.ts';
import { useNumberArt } from '../../kit/useNumberArt.ts';
import { MotionSwitchContext } from '../contexts.ts';
import { useLiveValue } from '../core/useLiveValue.ts';
import { maskCss } from '../look/effects.ts';
import { assetUrl } from '../look/fillCss.ts';
import { Sheen } from '../look/Sheen.tsx';
import { useColours } from '../look/useColours.ts';
import { useElementBox } from '../look/useElementBox.ts';
import { enterDelayMs } from '../look/useElementMotion.ts';
import { withoutSheen } from '../look/withoutSheen.ts';
import { useImageSource } from './imageSource.ts';
import { pictureAddress } from './pictureAddress.ts';
import type { Assets, ElementProps } from './registry.ts';
import { VideoClip } from './VideoClip.tsx';

/** A picture: of the document, of the theme, or one that live data names. */
export function ImageElement(props: ElementProps<'image'>) {
  const { binding } = props.el;
  // The two routes are components of their own because they call different hooks; a binding that
  // comes or goes swaps the component and keeps the order of hooks intact.
  return binding ? <Bound {...props} binding={binding} /> : <FromSource {...props} />;
}

function FromSource(props: ElementProps<'image'>) {
  const source = useImageSource(props.el.source, props.assets);
  return <Drawn {...props} sources={[source]} />;
}

function Bound({ binding, ...props }: ElementProps<'image'> & { binding: NonNullable<Image['binding']> }) {
  const { field } = binding;
  // Stays empty for other scopes, so a field of the same name outside 'car' is resolved as an
  // ordinary data point.
  const ofCar = binding.scope === 'car' ? field : '';
  const read = useCallback(
    (context: BindingContext) => {
      const isWorkedOut = ofCar === 'makeLogo' || ofCar === 'numberPlate';
      if (!isWorkedOut) return { value: resolveDataPoint(binding, context) };
      // Without a car the defaults apply, and the empty number later leads to an empty list of
      // sources.
      const { carId = null, custId = 0, carNumber = '' } = selectCar(binding.selector, context) ?? {};
      return { value: null, carId, custId, carNumber };
    },
    [binding, ofCar],
  );
  // The reader builds a new object on every call, so the values are compared by content; by
  // identity each reading would count as a change.
  const { value, carId, custId = 0, carNumber } = useLiveValue(bindingTopics(binding), read, equal);
  // Hooks can't be skipped, so both run for every binding, and the one that isn't needed gets null
  // or is switched off.
  const makeLogo = useCarLogoUrl(ofCar === 'makeLogo' ? carId : null);
  const numberArt = useNumberArt({ enabled: ofCar === 'numberPlate' });
  if (ofCar === 'makeLogo') return <Drawn {...props} sources={[makeLogo]} />;
  if (ofCar === 'numberPlate') {
    // A graphic that asks for them has them, also while the tower shows plain numbers.
    const sources = carNumber ? [...numberArt({ custId, carNumber }), builtInNumberArt(carNumber)] : [];
    return <Drawn {...props} sources={sources} />;
  }
  // Numbers, null and the empty string name no picture and give null.
  const named = typeof value === 'string' && value ? pictureOf(value, props.assets) : null;
  return <Drawn {...props} sources={[named]} />;
}

/**
 * The document's assets come first; a value that yields no asset address is tried as a picture
 * address of its own.
 */
function pictureOf(value: string, assets: Assets): string | null {
  return assetUrl(value, assets) ?? pictureAddress(value);
}

interface DrawnProps extends ElementProps<'image'> {
  /** In the order in which they are tried. */
  sources: readonly (string | null)[];
}

function Drawn({ sources, ...props }: DrawnProps) {
  const src = useFirstPicture(sources);
  return src && <Framed {...props} src={src} />;
}

function Framed({ src, ...props }: ElementProps<'image'> & { src: string }) {
  const { el, staggerMs, exiting } = props;
  const { fit = elementDefaults.image.fit, animation, enter } = el;
  // The box gets the element without its sheen, because the sheen is drawn further down, clipped
  // to the shape of the picture.
  const [boxed, sheen] = useMemo(() => withoutSheen(el), [el]);
  const { box, layers } = useElementBox({ ...props, el: boxed });
  const tint = el.tintMode === 'tinted' ? el.tint : undefined;
  const colour = useColours(tint ? [tint] : []);
  const moves = use(MotionSwitchContext);
  const feel = useMotionFeel();
  // A double quote is percent-encoded so that it can't end a quoted CSS address. Mask sizes know
  // 'contain' and 'cover' but not 'fill', hence the two percentages.
  const shape = maskCss(src.replaceAll('"', '%22'), fit === 'fill' ? '100% 100%' : fit);
  const whole: CSSProperties = { display: 'block', width: '100%', height: '100%', borderRadius: 'inherit' };
  // An entrance of kind 'none' or of no length must not delay the clip, which then starts with a
  // delay of 0.
  const comesIn = enter !== undefined && enter.kind !== 'none' && enter.durationMs > 0;
  return (
    <div {...box}>
      {animation ? (
        <VideoClip
          clip={animation}
          poster={src}
          enabled={moves && !exiting}
          fit={fit}
          startDelayMs={comesIn ? enterDelayMs(enter, staggerMs, feel) : 0}
        />
      ) : tint ? (
        <div style={{ ...whole, backgroundColor: colour(tint), ...shape }} />
      ) : (
        <Picture sources={[src]} style={{ ...whole, objectFit: fit }} />
      )}
      {layers}
      {sheen && <Sheen sheen={sheen} clip={shape} />}
    </div>
  );
}
