/*
 * Shows the headshot of the driver in the selected car, or a silhouette, the car's number or the
 * initials in its place. The live context is cut down to number, name and picture address, and
 * useFirstPicture answers with a picture or null. Null leads to the fallback that the element has
 * chosen, all within the same shape and ring.
 */
import equal from 'fast-deep-equal';
import { type CSSProperties, useCallback, useId } from 'react';
import { elementDefaults } from '#common/document/format/defaults.ts';
import { type BindingContext, carsOf } from '#common/race/dataPoints/context.ts';
import { selectCar } from '#common/race/dataPoints/selectCar.ts';
import { isInventedRace } from '../../../core/cars/carImage.ts';
import { profileOf } from '../../../core/drivers/driverProfiles.ts';
import { demoDriverProfiles, driverSilhouette, headshotUrl } from '../../../core/drivers/headshot.ts';
import { nameInitials } from '../../../core/drivers/names.ts';
import { Picture } from '../../kit/Picture.tsx';
import { useFirstPicture } from '../../kit/pictures.ts';
import { useLiveValue } from '../core/useLiveValue.ts';
import { tokenCss } from '../look/colourCss.ts';
import { PhotoTreatmentFilter } from '../look/PhotoTreatmentFilter.tsx';
import { useElementBox } from '../look/useElementBox.ts';
import { CutOut } from './CutOut.tsx';
import type { ElementProps } from './registry.ts';
import { selectorTopics } from './selectorTopics.ts';

/** The face of a driver, or what stands in for it. */
export function DriverPhotoElement(props: ElementProps<'driverPhoto'>) {
  const { el } = props;
  const { car: selector, shape, ring, treatment } = el;
  const { photo, fallback, focus } = { ...elementDefaults.driverPhoto, ...el };
  // Kept while the selector is the same. Without a car it gives null, and then nothing is drawn at
  // all.
  const read = useCallback(
    (context: BindingContext) => {
      const car = selectCar(selector, context);
      if (!car) return null;
      const { custId, carNumber, driverName } = car;
      const hash = profileOf(profilesOf(context), custId)?.photoHash;
      return { carNumber, driverName, src: headshotUrl(custId, hash) };
    },
    [selector],
  );
  // Each reading is a new object, so it is compared by content; otherwise every update of the
  // standings would redraw the photo.
  const driver = useLiveValue([...new Set([...selectorTopics(selector), 'session' as const])], read, equal);
  const src = useFirstPicture([driver?.src]);
  const { box, layers } = useElementBox(props);
  // The id is used within url(#…), so characters other than letters, digits, underscores and
  // hyphens are taken out: ':r1:' ends as 'qor-photo-r1'.
  const filterId = `qor-photo-${useId().replace(/[^\w-]/g, '')}`;
  if (!driver) return null;

  const whole: CSSProperties = { display: 'block', width: '100%', height: '100%', objectFit: 'cover' };
  const text = fallback === 'number' ? driver.carNumber : nameInitials(driver.driverName);
  // A silhouette counts as a picture, so that fallback never gets to the text.
  const isPictured = src !== null || fallback === 'silhouette';
  // An empty number or name would leave a bare plate, so the element goes instead.
  if (!isPictured && (fallback === 'hidden' || !text)) return null;
  return (
    <div {...box} {...(src ? { 'data-photo': photo } : { 'data-photo-fallback': fallback })}>
      <CutOut shape={shape} ring={ring}>
        {src && treatment && (
          <svg width="0" height="0" style={{ position: 'absolute' }} aria-hidden>
            <PhotoTreatmentFilter id={filterId} treatment={treatment} />
          </svg>
        )}
        {isPictured ? (
          <Picture
            sources={[src, fallback === 'silhouette' ? driverSilhouette() : null]}
            style={{
              ...whole,
              objectPosition: `${focus.x}% ${focus.y}%`,
              ...(src && treatment && { filter: `url(#${filterId})` }),
            }}
          />
        ) : (
          <div style={{ ...whole, ...plate, fontSize: Math.round(Math.min(el.frame.w, el.frame.h) * 0.4) }}>
            {text}
          </div>
        )}
      </CutOut>
      {layers}
    </div>
  );
}

function profilesOf(context: BindingContext) {
  // An invented race gets demo profiles made for the ids of its cars; otherwise the session brings
  // them.
  return isInventedRace()
    ? demoDriverProfiles(carsOf(context).map(({ custId }) => custId))
    : context.session?.driverProfiles;
}

/**
 * Spread after the common style, so its grid replaces the block display and centres the text. The
 * letters are 0.4 of the shorter side: 48 pixels in a frame of 200 by 120.
 */
const plate: CSSProperties = {
  display: 'grid',
  placeItems: 'center',
  background: tokenCss('panel'),
  color: tokenCss('text'),
  fontWeight: 800,
  lineHeight: 1,
};
