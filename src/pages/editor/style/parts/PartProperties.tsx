/*
 * Draws the editing lines of one part, picked by the property groups that the part has. Each line
 * shows what is declared, in many cases falls back to what is drawn, and writes through part.set
 * or, for every second row, part.setEven. Changes that need companions, such as a ground with its
 * letters, pass through a patch function first, and the way back uses the same function or clears
 * the same properties. A trial goes to part.tryOut where the part offers it.
 */
import { type ReactNode, useState } from 'react';
import { builtInFonts } from '#common/domain/themes/fonts.ts';
import { isSafeCssValue } from '#common/domain/themes/styleRules.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import type { SlotProp } from '../../../core/theme/surfaces/slotKinds.ts';
import { Slider } from '../../../core/ui/Slider.tsx';
import { TextField } from '../../../core/ui/TextField.tsx';
import { clipPoints, clipShapes, findClipShape } from '../clipShapes.ts';
import { KitColourField } from '../KitColourField.tsx';
import { clipText, readClip } from './clipText.ts';
import { filterEffects, findFilterEffect } from './filterEffects.ts';
import { ChoiceLine, ColourLine, EffectLines, PropertyLine, PxLine } from './partLines.tsx';
import { borderPatch, groundPatch, type PartStyle } from './partStyle.ts';
import '../styleTexts.ts';
import './partTexts.ts';
import './parts.css';

interface Props {
  part: PartStyle;
  /** The groups of properties that the part has. */
  props: readonly SlotProp[];
}

/** All that can be changed about a part, one property a line. What is set there has a way back. */
export function PartProperties({ part, props }: Props) {
  // The order on screen is that of groups, whatever the order in props.
  return groups.map(([group, Lines]) => props.includes(group) && <Lines key={group} part={part} />);
}

type Lines = (props: { part: PartStyle }) => ReactNode;

/**
 * The components are made once, outside of rendering. Made anew on each render they would be new
 * types to React, which would mount them again and lose state such as the error of ShadowLine.
 */
const groups: readonly (readonly [SlotProp, Lines])[] = [
  ['fill', GroundLine],
  ['textColor', ({ part }) => <ColourLine part={part} name="textColor" css="color" />],
  ['font', FontLines],
  ['radius', ({ part }) => <PxLine part={part} name="radius" css="border-radius" max={100} />],
  ['border', BorderLines],
  ['shadow', ShadowLine],
  ['spacing', SpacingLines],
  ['opacity', OpacityLine],
  ['blur', BlurLine],
  ['clip', ClipLines],
  ['filter', FilterLines],
  ['stripe', StripeLine],
];

function GroundLine({ part }: { part: PartStyle }) {
  // The reset passes through here with undefined as well, so letters that became readable ink for
  // the old ground leave together with it.
  const patch = (colour: string | undefined) => groundPatch(colour, part);
  return <ColourLine part={part} name="fill" css="background-color" patch={patch} />;
}

/**
 * Kept as strings because they are compared with declared CSS text and written as they are.
 * PartTextControls offers the same two lists.
 */
export const fontWeights = ['300', '400', '500', '600', '700', '800', '900'] as const;
export const letterCases = ['uppercase', 'lowercase', 'capitalize', 'none'] as const;

function FontLines({ part }: { part: PartStyle }) {
  const t = useTranslate();
  const usual = t('control.te.slot.themeValue');
  return (
    <>
      <ChoiceLine
        part={part}
        name="font"
        css="font-family"
        usual={t('control.te.slot.themeFont')}
        options={builtInFonts.map(({ stack, label }) => ({ value: stack, label }))}
      />
      <PxLine part={part} name="fontSize" css="font-size" min={4} />
      <ChoiceLine
        part={part}
        name="fontWeight"
        css="font-weight"
        usual={usual}
        options={fontWeights.map((value) => ({ value, label: value }))}
      />
      <PxLine part={part} name="letterSpacing" css="letter-spacing" min={-5} max={20} step={0.1} />
      <ChoiceLine
        part={part}
        name="textTransform"
        css="text-transform"
        usual={usual}
        options={letterCases.map((value) => ({ value, label: t(`control.te.slot.transform.${value}`) }))}
      />
    </>
  );
}

/**
 * The width goes through borderPatch, which adds a solid style to it: 3px gives border-width 3px
 * and border-style solid. Resetting the width clears both, while the colour has its own way back.
 */
function BorderLines({ part }: { part: PartStyle }) {
  return (
    <>
      <PxLine part={part} name="borderWidth" css="border-width" max={20} patch={borderPatch} />
      <ColourLine part={part} name="borderColor" css="border-color" />
    </>
  );
}

function ShadowLine({ part }: { part: PartStyle }) {
  const t = useTranslate();
  // Belongs to the last committed text, not to the declared shadow, and is judged anew at each
  // commit.
  const [isWrong, setWrong] = useState(false);
  const declared = part.declared['box-shadow'];
  return (
    <PropertyLine
      name="shadow"
      isSet={declared !== undefined}
      onReset={() => part.set({ 'box-shadow': undefined })}
    >
      <TextField
        value={declared ?? ''}
        placeholder="0 4px 18px rgba(0,0,0,.5)"
        spellCheck={false}
        error={isWrong ? t('control.te.slot.shadowWrong') : null}
        onCommit={(typed) => {
          const shadow = typed.trim();
          // The text has to pass both tests: the app's own rule for values, and the browser's
          // parser, which knows whether it is a box-shadow at all.
          const isShadow = isSafeCssValue(shadow) && CSS.supports('box-shadow', shadow);
          setWrong(shadow !== '' && !isShadow);
          // Leaves before part.set, so the shadow declared earlier stays. Empty text gets past
          // this and removes the declaration.
          if (shadow !== '' && !isShadow) return false;
          part.set({ 'box-shadow': shadow || undefined });
        }}
      />
    </PropertyLine>
  );
}

function SpacingLines({ part }: { part: PartStyle }) {
  return (
    <>
      <PxLine part={part} name="padding" css="padding" max={80} />
      <PxLine part={part} name="height" css="height" max={400} />
    </>
  );
}

function OpacityLine({ part }: { part: PartStyle }) {
  const declared = part.declared.opacity;
  // Full opacity is stored as no declaration: 0.5 writes "0.5", while 1 writes undefined. That is
  // why the reset can simply call patch(1).
  const patch = (opacity: number) => ({ opacity: opacity === 1 ? undefined : String(opacity) });
  return (
    <PropertyLine name="opacity" isSet={declared !== undefined} onReset={() => part.set(patch(1))}>
      <Slider
        value={Number(declared ?? part.drawn.opacity ?? 1)}
        min={0}
        max={1}
        step={0.05}
        format={(opacity) => `${Math.round(opacity * 100)}\u202f%`}
        onCommit={(opacity) => part.set(patch(opacity), 'opacity')}
        onTry={(opacity) => part.tryOut?.(opacity === null ? null : patch(opacity))}
      />
    </PropertyLine>
  );
}

/**
 * PxLine hands over a length such as 6px, which becomes blur(6px); undefined passes through and
 * clears the filter. For display PxLine takes the first number in the text, so blur(6px) reads as
 * 6 again.
 */
function BlurLine({ part }: { part: PartStyle }) {
  return (
    <PxLine
      part={part}
      name="blur"
      css="backdrop-filter"
      max={40}
      patch={(value) => ({ 'backdrop-filter': value && `blur(${value})` })}
    />
  );
}

function ClipLines({ part }: { part: PartStyle }) {
  const t = useTranslate();
  // The shape is not stored anywhere but recognised from the declared polygon. With no declaration
  // the empty text gives null, and so no shape.
  const points = readClip(part.declared['clip-path'] ?? '');
  const found = points && findClipShape(points);
  return (
    <EffectLines
      part={part}
      name="clip"
      css="clip-path"
      found={found && { id: found.shape.id, amount: found.amount }}
      effects={clipShapes.map((shape) => ({
        ...shape,
        label: t(`control.builder.style.clip.${shape.id}`),
        step: 0.5,
        unit: '%',
        // What is written here must be readable by readClip and findClipShape, or the line would
        // show the shape as custom on the next render.
        write: (amount) => clipText(clipPoints(shape, amount)),
      }))}
    />
  );
}

function FilterLines({ part }: { part: PartStyle }) {
  const t = useTranslate();
  // Recognises a single effect in exactly the form that its css function writes: blur(4px) is blur
  // with 4. Two filters in a row match none and show as custom.
  const found = findFilterEffect(part.declared.filter ?? '');
  return (
    <EffectLines
      part={part}
      name="filter"
      css="filter"
      found={found && { id: found.effect.id, amount: found.amount }}
      effects={filterEffects.map((effect) => ({
        ...effect,
        label: t(`control.te.slot.filter.${effect.id}`),
        write: effect.css,
      }))}
    />
  );
}

/**
 * Works on part.even instead of part.declared, so commits go to setEven, and a trial passes true
 * to tryOut to mean the second rows.
 */
function StripeLine({ part }: { part: PartStyle }) {
  const declared = part.even['background-color'];
  // Whether letters can be read is judged by the colour declared for these rows, and by the drawn
  // one of the part where they have none.
  const patch = (colour: string | undefined) =>
    groundPatch(colour, { declared: part.even, drawn: part.drawn });
  // A stripe can carry a background image and a letter colour besides its ground, so every
  // property set for these rows is cleared.
  const reset = Object.fromEntries(Object.keys(part.even).map((css) => [css, undefined]));
  return (
    <PropertyLine name="stripe" isSet={Object.keys(part.even).length > 0} onReset={() => part.setEven(reset)}>
      <KitColourField
        value={declared ?? ''}
        transparent
        onCommit={(colour) => part.setEven(patch(colour || undefined), 'stripe')}
        onTry={(colour) => part.tryOut?.(colour === null ? null : patch(colour), true)}
      />
    </PropertyLine>
  );
}
