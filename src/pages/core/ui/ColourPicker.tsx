import './uiTexts.ts';
import {
  type CSSProperties,
  type KeyboardEvent,
  type PointerEvent,
  useLayoutEffect,
  useRef,
  useState,
} from 'react';
import { clamp } from '#common/lib/clamp.ts';
import { useTranslate } from '../texts/useTranslate.ts';
import { colourToHex, parseCssColour } from '../theme/colour.ts';
import { Button } from './Button.tsx';
import { Float, type FloatAnchor } from './Float.tsx';
import { type Hsv, hsvToRgb, rgbToHsv } from './hsv.ts';
import { Slider } from './Slider.tsx';

interface Props {
  label: string;
  /** What it begins with. */
  colour: string;
  /** Offers transparency. */
  transparent?: boolean;
  anchor: FloatAnchor;
  /** Hears "#rrggbb", or "#rrggbbaa", each time something is let go. */
  onCommit: (colour: string) => void;
  onClose: () => void;
}

type Picked = Hsv & { readonly a: number };

/** Not in all browsers. */
declare global {
  interface Window {
    readonly EyeDropper?: new () => { open: () => Promise<{ sRGBHex: string }> };
  }
}

/** A colour by its shade, hue and transparency, or from the screen. Escape closes it. */
export function ColourPicker({ label, colour, transparent = false, anchor, onCommit, onClose }: Props) {
  const t = useTranslate();
  const plane = useRef<HTMLDivElement>(null);
  const [picked, setPicked] = useState<Picked>(() => read(colour));
  const latest = useRef(picked);
  const show = (change: Partial<Picked>) => {
    latest.current = { ...latest.current, ...change };
    setPicked(latest.current);
  };
  const commit = () => onCommit(written(latest.current));
  useLayoutEffect(() => {
    const before = document.activeElement;
    plane.current?.focus();
    return () => (before as HTMLElement | null)?.focus();
  }, []);

  const follow = ({ clientX, clientY, currentTarget }: PointerEvent<HTMLElement>) => {
    const { left, top, width, height } = currentTarget.getBoundingClientRect();
    show({ s: clamp((clientX - left) / width, 0, 1), v: 1 - clamp((clientY - top) / height, 0, 1) });
  };
  const onPlaneKey = (event: KeyboardEvent) => {
    const size = event.shiftKey ? 0.1 : 0.01;
    const { s, v } = latest.current;
    const moves: Readonly<Record<string, Partial<Picked>>> = {
      ArrowLeft: { s: s - size },
      ArrowRight: { s: s + size },
      ArrowUp: { v: v + size },
      ArrowDown: { v: v - size },
    };
    const move = moves[event.key];
    if (!move) return;
    event.preventDefault();
    show({ s: clamp(move.s ?? s, 0, 1), v: clamp(move.v ?? v, 0, 1) });
    commit();
  };
  const pickFromScreen = async () => {
    const seen = await new (window.EyeDropper as NonNullable<Window['EyeDropper']>)()
      .open()
      .catch(() => null);
    // Escape gives none.
    if (!seen) return;
    show({ ...read(seen.sRGBHex), a: latest.current.a });
    commit();
  };

  const { h, s, v, a } = picked;
  const solid = colourToHex(hsvToRgb(picked));
  return (
    <Float
      anchor={anchor}
      onClose={onClose}
      className="ui-picker"
      role="dialog"
      aria-label={label}
      style={{ '--hue': colourToHex(hsvToRgb({ h, s: 1, v: 1 })), '--solid': solid } as CSSProperties}
      onKeyDown={(event) => {
        if (event.key !== 'Escape') return;
        event.stopPropagation();
        onClose();
      }}
    >
      <div
        ref={plane}
        className="ui-picker-plane"
        role="slider"
        tabIndex={0}
        aria-label={t('ui.colour.shade')}
        aria-valuenow={Math.round(v * 100)}
        aria-valuetext={solid}
        onKeyDown={onPlaneKey}
        onPointerDown={(event) => {
          event.currentTarget.setPointerCapture(event.pointerId);
          follow(event);
        }}
        onPointerMove={(event) => event.currentTarget.hasPointerCapture(event.pointerId) && follow(event)}
        onLostPointerCapture={commit}
      >
        <i style={{ left: `${s * 100}%`, top: `${(1 - v) * 100}%` }} />
      </div>
      <Slider
        className="ui-picker-hue"
        label={t('ui.colour.hue')}
        value={Math.round(h)}
        min={0}
        max={359}
        format={(degrees) => `${degrees}°`}
        onChange={(hue) => show({ h: hue })}
        onCommit={commit}
      />
      {transparent && (
        <Slider
          className="ui-picker-alpha"
          label={t('ui.colour.opacity')}
          value={Math.round(a * 100)}
          min={0}
          max={100}
          format={(percent) => `${percent} %`}
          onChange={(percent) => show({ a: percent / 100 })}
          onCommit={commit}
        />
      )}
      {window.EyeDropper && (
        <Button size="s" icon="color-picker" onClick={() => void pickFromScreen()}>
          {t('ui.colour.screen')}
        </Button>
      )}
    </Float>
  );
}

function read(colour: string): Picked {
  const { rgb, a } = parseCssColour(colour) ?? { rgb: [0, 0, 0] as const, a: 1 };
  return { ...rgbToHsv(rgb), a };
}

function written({ a, ...hsv }: Picked): string {
  const alpha = Math.round(a * 255);
  return `${colourToHex(hsvToRgb(hsv))}${alpha < 255 ? alpha.toString(16).padStart(2, '0') : ''}`;
}
