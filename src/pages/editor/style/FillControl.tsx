/*
 * Lets the user pick the kind of fill of an element and shows the editor that belongs to it. The
 * fill is read from the style on each render, and nothing is kept here. Every change goes out
 * through one patch function, every trial through another, so the colour, gradient and texture
 * editors need to know fills but not styles. Changing the kind starts a new fill that takes over a
 * colour from the old one where there is one; pressing the current kind again changes nothing, so
 * an edited fill isn't reset.
 */
import { fillOf } from '#common/document/format/paints.ts';
import type { ColourValue, FillSpec, StyleSpec } from '#common/document/format/style.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Segments } from '../../core/ui/Segments.tsx';
import type { Assets } from '../../overlays/custom/elements/registry.ts';
import { ColourControl } from './ColourControl.tsx';
import { fillPatch } from './colourValue.ts';
import { GradientEditor } from './GradientEditor.tsx';
import { fullestColour, usualGradient } from './paint.ts';
import type { StyleEdit } from './styleEdit.ts';
import { TexturePicker } from './TexturePicker.tsx';
import './styleTexts.ts';
import './style.css';

/**
 * The order is that of the segments on screen. Each value also ends the key of its text, so a new
 * one needs a text as well as a case in beginFill.
 */
const modes = ['none', 'solid', 'gradient', 'texture'] as const;
type Mode = (typeof modes)[number];

interface Props {
  edit: StyleEdit;
  /** The pictures that the graphic carries. */
  assets: Assets;
  /** Takes a picture of one's own as the fill. Without it only known ones can be chosen. */
  onImport?: (file: File) => void;
}

/** What an element is filled with: nothing, a colour, several that run into each other, or a texture. */
export function FillControl({ edit: { style, patch, tryOut }, assets, onImport }: Props) {
  const t = useTranslate();
  const fill = fillOf(style);
  const mode = modeOf(fill);
  // An undefined fill stands for none. The mark is handed on as the editors give it; a change of
  // kind comes without one.
  const set = (next: FillSpec | undefined, mark?: string) => patch(fillPatch(next), mark);
  // Stays undefined when the edit can't try things out, so that the editors below get no onTry
  // either. Null is passed on as null and not made into a patch, since it ends the trial.
  const show = tryOut && ((next: FillSpec | null) => tryOut(next && fillPatch(next)));
  return (
    <div className="sty-part">
      <Segments
        tries
        size="s"
        label={t('control.builder.style.fillMode')}
        value={mode}
        choices={modes.map((value) => ({ value, label: t(`control.builder.style.fill.${value}`) }))}
        onChange={(next) => next !== mode && set(beginFill(next, style))}
      />
      {fill?.kind === 'solid' && (
        <ColourControl
          label={t('control.builder.style.fillColour')}
          value={fill.color}
          onChange={(color) => set({ kind: 'solid', color }, 'fill')}
          onTry={show && ((color) => show(color && { kind: 'solid', color }))}
        />
      )}
      {(fill?.kind === 'linear' || fill?.kind === 'radial') && (
        <GradientEditor gradient={fill} onChange={set} onTry={show} />
      )}
      {fill?.kind === 'image' && (
        <TexturePicker fill={fill} assets={assets} onChange={set} onTry={show} onImport={onImport} />
      )}
    </div>
  );
}

function modeOf(fill: FillSpec | undefined): Mode {
  if (!fill) return 'none';
  // Linear and radial share one mode here; which of the two it is gets chosen inside the gradient
  // editor.
  return fill.kind === 'solid' ? 'solid' : fill.kind === 'image' ? 'texture' : 'gradient';
}

/** Whoever comes from another fill keeps its colour; of a gradient the one that shows most, not the shine over it. */
function beginFill(mode: Mode, style: StyleSpec): FillSpec | undefined {
  const before = fillOf(style);
  // Stays undefined for no fill and for a texture, as neither has a colour to hand on. The cases
  // below then fall back to their own usual colours.
  const first: ColourValue | undefined =
    before?.kind === 'solid' ? before.color : before && 'stops' in before ? fullestColour(before) : undefined;
  switch (mode) {
    case 'none':
      return undefined;
    case 'solid':
      return { kind: 'solid', color: first ?? { token: 'panel' } };
    case 'texture':
      return { kind: 'image', assetId: 'builtin:carbonFibre', mode: 'tile' };
    default: {
      // The colour brought along becomes the stop at 0 and the second stop of the usual gradient
      // follows it. From solid red, that gives red at 0 running into that second stop. Without a
      // colour the usual gradient is taken whole.
      const [, last] = usualGradient.stops;
      return first && last ? { ...usualGradient, stops: [{ at: 0, color: first }, last] } : usualGradient;
    }
  }
}
