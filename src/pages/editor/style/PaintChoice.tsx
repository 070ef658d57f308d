/*
 * Lets the user switch a paint between one colour and a gradient, and shows the editor for
 * whichever it is. It doesn't know which fields of the style are meant: the caller gives the
 * present values, and `asColour` and `asGradient` turn new ones into patches. Those go to
 * `edit.patch` when they are set and to `edit.tryOut`, where there is one, while they are tried.
 */
import type { ColourValue, GradientFill, StyleSpec } from '#common/document/format/style.ts';
import type { Patch } from '#common/lib/patched.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Line } from '../../core/ui/Line.tsx';
import { Segments } from '../../core/ui/Segments.tsx';
import { ColourControl } from './ColourControl.tsx';
import { ColourPanel } from './ColourPanel.tsx';
import { GradientEditor } from './GradientEditor.tsx';
import { gradientFrom } from './paint.ts';
import type { StyleEdit } from './styleEdit.ts';
import './styleTexts.ts';
import './style.css';

interface Props {
  edit: StyleEdit;
  /** What is drawn with it. */
  label: string;
  colourLabel: string;
  colour: ColourValue | undefined;
  /** Null: it is one colour. */
  gradient: GradientFill | null;
  /**
   * Must be able to build the patch from the colour alone, since it serves both for trying and for
   * setting.
   */
  asColour: (colour: ColourValue) => Patch<StyleSpec>;
  /** Null goes back to one colour. */
  asGradient: (gradient: GradientFill | null) => Patch<StyleSpec>;
  /** Changes of the colour with the same mark are one step. */
  mark: string;
  /** The colours stand there at once, without a key that opens them. */
  open?: boolean;
}

/** One colour, or several that run into each other. */
export function PaintChoice(props: Props) {
  const { edit, label, colourLabel, colour, gradient, asColour, asGradient, mark, open = false } = props;
  const { patch, tryOut } = edit;
  const t = useTranslate();
  // Shared by the compact control and the open panel, so both write the same patches with the same
  // mark.
  const solid = {
    label: colourLabel,
    value: colour,
    onChange: (next: ColourValue) => patch(asColour(next), mark),
    ...(tryOut && { onTry: (next: ColourValue | null) => tryOut(next && asColour(next)) }),
  };
  return (
    <div className="sty-part">
      <div>
        <Line label={label} size="s">
          <Segments
            tries
            value={gradient ? 'gradient' : 'solid'}
            choices={(['solid', 'gradient'] as const).map((value) => ({
              value,
              label: t(`control.builder.style.fill.${value}`),
            }))}
            onChange={(mode) => {
              // Choosing the mode that is already on must do nothing. With a gradient present,
              // "gradient" gives true === true and returns; otherwise a fresh gradient would
              // replace the edited one.
              if ((mode === 'gradient') === (gradient !== null)) return;
              // The new gradient starts from the present colour. No mark is given here, so the
              // switch isn't joined with the colour changes around it.
              patch(asGradient(mode === 'gradient' ? gradientFrom(colour) : null));
            }}
          />
        </Line>
        {!gradient && !open && (
          <Line label="" size="s">
            <ColourControl {...solid} />
          </Line>
        )}
      </div>
      {!gradient && open && <ColourPanel {...solid} />}
      {gradient && (
        <GradientEditor
          gradient={gradient}
          onChange={(next, step) => patch(asGradient(next), step)}
          onTry={tryOut && ((next) => tryOut(next && asGradient(next)))}
        />
      )}
    </div>
  );
}
