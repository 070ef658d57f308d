/*
 * Draws an icon as a picture, as a gradient cut to the icon's shape, or as plain lines. An icon
 * given by name goes straight to `Drawn`; a weather icon passes through `Sky`, which turns the
 * live session into a name, a picture and a motion first. `Drawn` then adds the box, falling
 * particles and sheen, and leaves out motion while the surrounding switch is off.
 */
import { type CSSProperties, use, useMemo } from 'react';
import type { IconElement as Icon } from '#common/document/format/elements.ts';
import { isNight } from '#common/domain/enums.ts';
import { Picture } from '../../../kit/Picture.tsx';
import { useFirstPicture } from '../../../kit/pictures.ts';
import { MotionSwitchContext } from '../../contexts.ts';
import { useLiveValue } from '../../core/useLiveValue.ts';
import { tokenCss } from '../../look/colourCss.ts';
import { maskCss } from '../../look/effects.ts';
import { gradientCss, gradientMotionStyle, isGradient } from '../../look/gradients.ts';
import { Sheen } from '../../look/Sheen.tsx';
import { useElementBox } from '../../look/useElementBox.ts';
import { withoutSheen } from '../../look/withoutSheen.ts';
import { iconMaskStyle } from '../../shapes/vectorMask.ts';
import { useImageSource } from '../imageSource.ts';
import type { ElementProps } from '../registry.ts';
import './icon.css';
import { ICON_BOX, type LineIcon, lineIcon } from './lineIcons.ts';
import { type SkyIcon, skyIcon, skyMotions } from './skyIcon.ts';

/** A line icon, or the sky over the track. */
export function IconElement(props: ElementProps<'icon'>) {
  const { icon } = props.el;
  // A string is the name of a line icon; an object describes the weather icon.
  return typeof icon === 'string' ? <Drawn {...props} name={icon} /> : <Sky {...props} icon={icon} />;
}

function Sky({ icon, ...props }: ElementProps<'icon'> & { icon: Exclude<Icon['icon'], string> }) {
  const sky = useLiveValue(['session'], ({ session }) => session && skyIcon(session));
  // The picture is looked up by the sky itself, so one chosen for "sun" is also used at night,
  // when only the line icon changes.
  const image = useImageSource(sky ? icon.images?.[sky] : undefined, props.assets);
  const isDark = useLiveValue(['session'], ({ session }) => isNight(session?.solarAltitudeRad ?? null));
  // Comes after the hooks, which have to run on every render, also while the sky is unknown.
  if (!sky) return null;
  const { animate = 'none' } = icon;
  // Rain and plain cloud have no night form and keep their name.
  const name = isDark ? (atNight[sky] ?? sky) : sky;
  return (
    <Drawn {...props} name={name} image={image} motion={animate === 'auto' ? skyMotions[sky] : animate} />
  );
}

/** Without the sun. */
const atNight: Partial<Record<SkyIcon, string>> = { sun: 'moon', 'partly-cloudy': 'cloud' };

interface DrawnProps extends ElementProps<'icon'> {
  name: string;
  image?: string;
  motion?: keyof typeof particles | 'none' | 'pulse' | 'float' | 'spin';
}

/**
 * How many particles fall; the keys are also the motions that have any.
 */
const particles = { rain: 14, snow: 12 } as const;

function Drawn({ name, image: wanted = '', motion: moving = 'none', ...props }: DrawnProps) {
  const moves = use(MotionSwitchContext);
  const motion = moves ? moving : 'none';
  // The sheen is taken out of the element so that the box doesn't draw it; it is added below,
  // clipped to the icon instead of the whole box.
  const [boxed, sheen] = useMemo(() => withoutSheen(props.el), [props.el]);
  const { box, themed, colour, layers } = useElementBox({ ...props, el: boxed });
  const image = useFirstPicture([wanted]);
  const glyph = lineIcon(name);
  // An unknown name can still show a picture; nothing is drawn only when both are absent.
  if (!image && !glyph) return null;

  const gradient = isGradient(themed.textGradient) ? themed.textGradient : undefined;
  const first = gradient?.stops[0];
  // The box's own colour wins, then the first colour of a gradient, then the theme's text colour.
  const ink = box.style.color ?? (first ? colour(first.color) : tokenCss('text'));
  // A double quote in the address is encoded, as it could end a quoted CSS string too early.
  const shape = image ? maskCss(image.replaceAll('"', '%22'), 'contain') : glyph && iconMask(glyph);
  return (
    <div
      {...box}
      style={{ ...box.style, color: ink }}
      data-icon={name}
      data-anim={motion === 'none' ? undefined : motion}
    >
      <div className={`qor-wx-anim qor-wx-${motion}`}>
        {image ? (
          <Picture sources={[image]} />
        ) : gradient ? (
          <span
            data-icon-gradient=""
            style={{
              backgroundImage: gradientCss(gradient, colour),
              ...(moves && gradientMotionStyle(gradient, colour)),
              ...shape,
            }}
          />
        ) : (
          glyph && <Glyph {...glyph} />
        )}
      </div>
      {(motion === 'rain' || motion === 'snow') && <Particles kind={motion} />}
      {layers}
      {sheen && <Sheen sheen={sheen} clip={shape} />}
    </div>
  );
}

/**
 * The solid part is filled with the current colour and has no stroke, so it doesn't grow beyond
 * its outline.
 */
function Glyph({ line, solid }: LineIcon) {
  return (
    <svg viewBox={ICON_BOX} aria-hidden focusable={false}>
      <path d={line} />
      {solid && <path d={solid} fill="currentColor" stroke="none" />}
    </svg>
  );
}

function iconMask({ line, solid }: LineIcon): CSSProperties {
  const body = `<path d="${line}"/>${solid ? `<path d="${solid}" fill="#000" stroke="none"/>` : ''}`;
  // The background image is dropped because this style is spread after the gradient's own and
  // would replace it.
  const { backgroundImage: _, ...mask } = iconMaskStyle({ viewBox: ICON_BOX, body }, '');
  return mask;
}

/**
 * Place and delay follow from the index, so they are the same on each render: the first three
 * stand at 5%, 42% and 79%. Negative delays start each particle partway through its fall.
 */
function Particles({ kind }: { kind: keyof typeof particles }) {
  return (
    <div className={`qor-wx-particles qor-wx-${kind}`} data-testid={`wx-particles-${kind}`} aria-hidden>
      {Array.from({ length: particles[kind] }, (_, index) => (
        // Spread without a pattern that the eye would find.
        <i
          key={index}
          style={{ left: `${(index * 37 + 5) % 100}%`, animationDelay: `${-((index * 29) % 100) / 100}s` }}
        />
      ))}
    </div>
  );
}
