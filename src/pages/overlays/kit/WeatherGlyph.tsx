/*
 * Draws the sky as an SVG chosen by its icon key. The drawings are put together once, when the
 * module loads, from a few shared shapes, and each glyph only looks its own up. Shapes are listed
 * from back to front, since SVG paints later ones over earlier ones. Colours are left to the style
 * sheet, through the classes on the shapes and on the root.
 */
import './weather.css';
import type { ReactNode } from 'react';
import type { WeatherIconKey } from './skyIconKey.ts';

interface Props {
  icon: WeatherIconKey;
  /** "line" draws outlines in the colour of the text. */
  iconStyle?: 'full' | 'colour' | 'line';
  /** What the picture says to those who can't see it; without one it is decoration. */
  label?: string;
  className?: string;
}

/** The sky in a picture. It comes in with one short move and then stands still. */
export function WeatherGlyph({ icon, iconStyle = 'full', label, className }: Props) {
  const classes = ['ri-wx', `ri-wx--${iconStyle}`, className].filter(Boolean).join(' ');
  return (
    <svg
      viewBox="0 0 56 48"
      className={classes}
      data-wx-icon={icon}
      focusable="false"
      role={label ? 'img' : undefined}
      aria-label={label}
      aria-hidden={!label}
    >
      {pictures[icon]}
    </svg>
  );
}

/**
 * Scales about the shape's own origin and then moves it, so `x` and `y` stay in units of the view
 * box at any scale.
 */
const place = (x: number, y: number, scale = 1) => `translate(${x} ${y}) scale(${scale})`;

/**
 * Drawn around its origin, so `at` gives its centre. The place sits on a group of its own because
 * a CSS transform on the same element would override the attribute.
 */
function Sun({ at }: { at: string }) {
  return (
    <g transform={at}>
      <g className="wx-sun">
        <path
          className="wx-rays"
          d="M0-19v6M0 13v6M-19 0h6M13 0h6M-13.4-13.4l4.2 4.2M9.2 9.2l4.2 4.2M-13.4 13.4l4.2-4.2M9.2-9.2l4.2-4.2"
        />
        <circle r="9.5" />
      </g>
    </g>
  );
}

function Moon({ at }: { at: string }) {
  return (
    <g transform={at}>
      <path className="wx-moon" d="M-2-14A14.5 14.5 0 1 0 14 5 12.5 12.5 0 0 1-2-14z" />
    </g>
  );
}

/** 38 wide and 24 high. */
function Cloud({ at, isBehind = false }: { at: string; isBehind?: boolean }) {
  return (
    <g transform={at}>
      <path
        className={isBehind ? 'wx-cloud is-behind' : 'wx-cloud'}
        d="M9.5 24H29a9 9 0 0 0 1.6-17.8A12 12 0 0 0 8.3 5.3 9.4 9.4 0 0 0 9.5 24z"
      />
    </g>
  );
}

/**
 * Every second drop starts 2 lower: for 18, 27 and 36 the tops are at 37, 39 and 37. The `xs` are
 * also the keys, so they must differ within one call.
 */
function Drops({ xs }: { xs: readonly number[] }) {
  return xs.map((x, index) => (
    <path
      key={x}
      className={index % 2 ? 'wx-drop is-late' : 'wx-drop'}
      d={`M${x} ${index % 2 ? 39 : 37}l-2.6 7`}
    />
  ));
}

const fogBars = <path className="wx-fog" d="M9 36h30M15 42h32" />;

/**
 * The cast is needed because computed keys are typed as plain strings; it also means that the
 * compiler won't report a key that is absent here.
 */
function picturesOf<T extends 'day' | 'night'>(time: T) {
  const body = (at: string) => (time === 'day' ? <Sun at={at} /> : <Moon at={at} />);
  // Its horns stand free of the cloud, or the moon would look like a sun.
  const half = (y: number, scale: number) =>
    time === 'day' ? body(place(37, y, scale)) : body(`${place(43, y - 3, scale)} scale(-1 1)`);
  // Shared by fog and the two lighter rains: the sun's centre is at 37, 14, the moon's at 43, 11.
  const behind = half(14, 0.68);
  return {
    [`clear-${time}`]: body(place(28, 24, 1.12)),
    [`cloudy-1-${time}`]: (
      <>
        {body(place(24, 20, 0.98))}
        <Cloud at={place(25, 25, 0.78)} />
      </>
    ),
    [`cloudy-2-${time}`]: (
      <>
        {half(15, 0.74)}
        <Cloud at={place(7, 15, 1.12)} />
      </>
    ),
    [`fog-${time}`]: (
      <>
        {behind}
        <Cloud at={place(8, 8)} />
        {fogBars}
      </>
    ),
    [`rainy-1-${time}`]: (
      <>
        {behind}
        <Cloud at={place(8, 9)} />
        <Drops xs={[24, 34]} />
      </>
    ),
    [`rainy-2-${time}`]: (
      <>
        {behind}
        <Cloud at={place(8, 9)} />
        <Drops xs={[18, 27, 36]} />
      </>
    ),
    [`rainy-3-${time}`]: (
      <>
        <Cloud at={place(20, 3, 0.9)} isBehind />
        <Cloud at={place(6, 9)} />
        <Drops xs={[12, 19, 26, 33, 40]} />
      </>
    ),
  } as Record<Extract<WeatherIconKey, `${string}-${T}`>, ReactNode>;
}

/**
 * Only `cloudy` is the same by day and by night, as its clouds hide the whole sky.
 */
const pictures: Readonly<Record<WeatherIconKey, ReactNode>> = {
  ...picturesOf('day'),
  ...picturesOf('night'),
  cloudy: (
    <>
      <Cloud at={place(20, 6, 0.9)} isBehind />
      <Cloud at={place(5, 15, 1.1)} />
    </>
  ),
};
