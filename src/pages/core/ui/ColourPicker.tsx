/*
 * Lets an operator set one colour by plane, sliders, code, screen, system picker or swatches.
 * Changes go through `show`, which updates the state and offers the code to `onTry`; `commit` then
 * reports it to `onCommit`. A drag calls `show` many times and `commit` at its end. The `latest`
 * ref links the two, as both can run before the next render. A token skips `commit` and is
 * reported by its own value. On closing, the trial ends, the last committed code joins the recent
 * colours and the focus goes back.
 */
import './uiTexts.ts';
import '../texts/themeColours/themeColourTexts.ts';
import {
  type CSSProperties,
  type KeyboardEvent,
  type PointerEvent,
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useRef,
  useState,
} from 'react';
import { themeColourTokens } from '#common/domain/themes/colours.ts';
import { clamp } from '#common/lib/clamp.ts';
import { useTranslate } from '../texts/useTranslate.ts';
import { colourToHex, parseCssColour } from '../theme/colour.ts';
import { resolveThemeColours } from '../theme/resolveThemeColours.ts';
import { useTheme } from '../theme/useTheme.ts';
import { Button } from './Button.tsx';
import type { ColourToken } from './ColourField.tsx';
import { isSameColour, withHash } from './canonicalColour.ts';
import { Float, type FloatAnchor } from './Float.tsx';
import { type Hsv, hsvToRgb, rgbToHsv } from './hsv.ts';
import { Icon } from './Icon.tsx';
import { useRecentColours } from './recentColours.ts';
import { Slider } from './Slider.tsx';
import { PreviewPill, type Swatch, Swatches } from './Swatches.tsx';
import { TextField } from './TextField.tsx';
import { useArrowKeys } from './useArrowKeys.ts';
import { useChoicePreview } from './useChoicePreview.ts';
import { useCommitted } from './useCommitted.ts';

interface Props {
  label: string;
  /** What it begins with. */
  colour: string;
  /** Offers transparency. */
  transparent?: boolean;
  /** Offered in place of the theme's colours, and stored by their values. */
  tokens?: readonly ColourToken[];
  anchor: FloatAnchor;
  /** Hears "#rrggbb", "#rrggbbaa" or the value of a token, each time something is let go. */
  onCommit: (colour: string) => void;
  /** Shows a colour while it is only looked at; null ends that. */
  onTry?: (colour: string | null) => void;
  onClose: () => void;
}

/**
 * Kept as hue, saturation and value, not as a code: a drag through grey or black keeps the hue,
 * which a code would lose.
 */
type Picked = Hsv & { readonly a: number };

/** Not in all browsers. */
declare global {
  interface Window {
    readonly EyeDropper?: new () => { open: () => Promise<{ sRGBHex: string }> };
  }
}

/** A colour by its shade, hue and transparency, by its code, from the screen, the theme or the last ones. Escape closes it. */
export function ColourPicker(props: Props) {
  const { label, colour, transparent = false, tokens, anchor, onTry, onClose } = props;
  const t = useTranslate();
  const plane = useRef<HTMLDivElement>(null);
  const [picked, setPicked] = useState<Picked>(() => read(colour));
  // Ahead of `picked` until the next render; a `commit` right after `show` would otherwise report
  // the colour before the change.
  const latest = useRef(picked);
  const [typed, setTyped] = useState<string | null>(null);
  const noteLast = useNoteLast();
  const show = (change: Partial<Picked>) => {
    latest.current = { ...latest.current, ...change };
    setPicked(latest.current);
    onTry?.(written(latest.current));
  };
  const commit = () => {
    const code = written(latest.current);
    noteLast(code);
    props.onCommit(code);
  };
  // The effect below returns this as its cleanup, so it runs once, on unmount, and still calls the
  // `onTry` of the last render.
  const endTry = useEffectEvent(() => onTry?.(null));
  useEffect(() => endTry, []);
  useLayoutEffect(() => {
    // Noted before the plane takes the focus, so that closing can give it back.
    const before = document.activeElement;
    plane.current?.focus();
    return () => (before as HTMLElement | null)?.focus();
  }, []);

  const follow = ({ clientX, clientY, currentTarget }: PointerEvent<HTMLElement>) => {
    const { left, top, width, height } = currentTarget.getBoundingClientRect();
    // A pointer 50 px into a plane 200 px wide gives `s` 0.25; 30 px down one 120 px high gives
    // `v` 0.75. Clamped because a captured pointer can be outside the plane.
    show({ s: clamp((clientX - left) / width, 0, 1), v: 1 - clamp((clientY - top) / height, 0, 1) });
  };
  const onPlaneKey = (event: KeyboardEvent) => {
    // One percent a press, ten with Shift. Each press is committed at once, unlike the moves of a
    // drag.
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
    // Arrow keys would scroll what is around the picker as well.
    event.preventDefault();
    show({ s: clamp(move.s ?? s, 0, 1), v: clamp(move.v ?? v, 0, 1) });
    commit();
  };
  const pickFromScreen = async () => {
    // The cast is needed because not all browsers have it; the button that leads here is shown
    // only where it exists.
    const seen = await new (window.EyeDropper as NonNullable<Window['EyeDropper']>)()
      .open()
      .catch(() => null);
    // Escape gives none.
    if (!seen) return;
    // A colour from the screen has no transparency and would be read as opaque, so the one already
    // set is kept.
    show({ ...read(seen.sRGBHex), a: latest.current.a });
    commit();
  };
  const systemPicker = useCommitted((code) => {
    show({ ...read(code), a: latest.current.a });
    commit();
  });
  /** A whole code counts at once, a short one when it is left; what is none stays to be mended. */
  const type = (text: string, isLeft = false) => {
    const code = withHash(text);
    // "#abc" may be the start of "#abcdef", so three digits count only on leaving the field.
    const isCode = /^#(?:[\da-f]{6}|[\da-f]{8})$/i.test(code) || (isLeft && /^#[\da-f]{3}$/i.test(code));
    // A valid code that is left gives the field back to the picked colour. Until then the text
    // stays as typed, so that it isn't rewritten under the cursor.
    setTyped(isCode && isLeft ? null : text);
    if (!isCode || isSameColour(code, written(latest.current))) return;
    // Where transparency isn't offered, "#11223380" counts as the opaque "#112233".
    show(transparent ? read(code) : { ...read(code), a: 1 });
    commit();
  };
  // Runs on Enter and on blur; null means that nothing typed is waiting.
  const leaveCode = () => typed !== null && type(typed, true);

  const { h, s, v, a } = picked;
  // Without transparency, as a colour input takes only "#rrggbb".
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
        // Escape closes only the picker, not also a dialog around it that listens for the key.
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
          // With the pointer captured, moves outside the plane still arrive, and losing the
          // capture on release commits the drag once.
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
      <div className="ui-picker-code">
        <TextField
          wide
          size="s"
          label={t('control.builder.colour.hex')}
          spellCheck={false}
          value={typed ?? (transparent ? written(picked) : solid)}
          onFocus={(event) => event.target.select()}
          onChange={(text) => type(text)}
          onBlur={leaveCode}
          onKeyDown={({ key }) => key === 'Enter' && leaveCode()}
        />
        {window.EyeDropper && (
          <Button
            size="s"
            kind="quiet"
            icon="color-picker"
            label={t('ui.colour.screen')}
            onClick={() => void pickFromScreen()}
          />
        )}
        <label className="ui-btn quiet s i ui-picker-system" title={t('control.builder.colour.nativePicker')}>
          <Icon name="palette" />
          <input
            ref={systemPicker}
            type="color"
            aria-label={t('control.builder.colour.nativePicker')}
            value={solid}
            onChange={(event) => show({ ...read(event.target.value), a: latest.current.a })}
          />
        </label>
      </div>
      <Chips
        colour={colour}
        tokens={tokens}
        onTry={onTry}
        onPick={({ token, hex }) => {
          // Moves plane and sliders to the colour of the swatch. A token is then reported by its
          // value, so that what is stored follows the theme; `commit` would report a fixed code
          // and note it among the recent colours.
          show(read(hex));
          if (token === undefined) commit();
          else props.onCommit(token);
        }}
      />
    </Float>
  );
}

interface Choice {
  readonly hex: string;
  /** What is stored in place of the colour. */
  readonly token?: string;
}

interface ChipsProps extends Pick<Props, 'colour' | 'tokens' | 'onTry'> {
  onPick: (choice: Choice) => void;
}

function Chips({ colour, tokens, onPick, onTry }: ChipsProps) {
  const t = useTranslate();
  const group = useRef<HTMLDivElement>(null);
  const { theme } = useTheme();
  const [recent] = useRecentColours();
  // Compared with the colour that the caller holds, not with the one being tried.
  const isCurrent = ({ hex }: Choice) => isSameColour(hex, colour);
  // A token is tried by its value, as it would be stored. A null choice is passed on as null,
  // which ends the trial.
  const preview = useChoicePreview<Choice>({
    onApply: onPick,
    onTry: onTry && ((choice) => onTry(choice && (choice.token ?? choice.hex))),
  });
  const ofTheme = resolveThemeColours(theme.colors, theme.themeId);
  // The caller's tokens take the place of the theme's colours. The latter carry no token, so
  // picking one stores its present code, which stays when the theme changes.
  const named: readonly Swatch<Choice>[] = tokens
    ? tokens.map(({ value, label, colour: hex }) => ({
        key: `token-${value}`,
        name: label,
        colour: hex,
        choice: { hex, token: value },
      }))
    : themeColourTokens.map(({ key }) => ({
        key: `token-${key}`,
        name: t(`control.themes.colour.${key}`),
        colour: ofTheme[key],
        choice: { hex: ofTheme[key] },
      }));
  const last = recent.map((hex) => ({ key: `recent-${hex}`, name: hex, colour: hex, choice: { hex } }));
  return (
    <div ref={group} className="ui-picker-chips" {...useArrowKeys(group, 'grid')}>
      <span>{t('control.builder.colour.themeTokens')}</span>
      <Swatches
        label={t('control.builder.colour.themeTokens')}
        swatches={named}
        isCurrent={isCurrent}
        preview={preview}
      />
      {last.length > 0 && (
        <>
          <span>{t('control.builder.colour.recent')}</span>
          <Swatches
            label={t('control.builder.colour.recent')}
            swatches={last}
            isCurrent={isCurrent}
            preview={preview}
          />
        </>
      )}
      {onTry && <PreviewPill name={preview.tried} />}
    </div>
  );
}

/** Remembers the colour that the operator ends with, not each one on the way. */
function useNoteLast(): (colour: string) => void {
  const [, note] = useRecentColours();
  // The cleanup below is made once, on mount, and would keep the first `note`; through the ref it
  // calls the newest.
  const noteNow = useRef(note);
  const last = useRef<string | null>(null);
  useEffect(() => {
    noteNow.current = note;
  });
  useEffect(
    () => () => {
      // Ten commits while the picker is open leave one recent colour, the tenth; none leaves the
      // list alone.
      if (last.current) noteNow.current(last.current);
    },
    [],
  );
  return (colour) => {
    last.current = colour;
  };
}

function read(colour: string): Picked {
  // A text that can't be parsed as a colour starts the picker at opaque black.
  const { rgb, a } = parseCssColour(colour) ?? { rgb: [0, 0, 0] as const, a: 1 };
  return { ...rgbToHsv(rgb), a };
}

function written({ a, ...hsv }: Picked): string {
  // Transparency is added only below 255: 0.5 becomes 128 and "80", 0.02 becomes 5 and "05", while
  // 1 leaves six digits. The padding keeps the code at eight digits.
  const alpha = Math.round(a * 255);
  return `${colourToHex(hsvToRgb(hsv))}${alpha < 255 ? alpha.toString(16).padStart(2, '0') : ''}`;
}
