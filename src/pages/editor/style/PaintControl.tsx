import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Segments } from '../../core/ui/Segments.tsx';
import { ColourControl } from './ColourControl.tsx';
import { ColourPanel, type ColourProps } from './ColourPanel.tsx';
import { type ColourKind, colourOf, colourPatch } from './colourValue.ts';
import { GradientEditor } from './GradientEditor.tsx';
import { beginGradient, gradientOf, gradientPatch } from './paint.ts';
import type { StyleEdit } from './styleEdit.ts';
import './styleTexts.ts';
import './style.css';

const labelKeys = {
  text: { paint: 'control.builder.style.glyphPaint', colour: 'control.builder.style.colour' },
  border: { paint: 'control.builder.style.borderPaint', colour: 'control.builder.style.borderColour' },
} as const;

interface Props {
  edit: StyleEdit;
  kind: ColourKind;
  /** The colours stand there at once, without a key that opens them. */
  open?: boolean;
}

/** What letters or a border are drawn with: one colour, or several that run into each other. */
export function PaintControl({ edit: { style, patch, tryOut }, kind, open = false }: Props) {
  const t = useTranslate();
  const gradient = gradientOf(style, kind);
  const keys = labelKeys[kind];
  const colour: ColourProps & { label: string } = {
    label: t(keys.colour),
    value: colourOf(style, kind),
    onChange: (next) => patch(colourPatch(kind, next), kind),
    ...(tryOut && { onTry: (next) => tryOut(next && colourPatch(kind, next)) }),
  };
  return (
    <div className="sty-part">
      <Segments
        size="s"
        label={t(keys.paint)}
        value={gradient ? 'gradient' : 'solid'}
        choices={(['solid', 'gradient'] as const).map((value) => ({
          value,
          label: t(`control.builder.style.fill.${value}`),
        }))}
        onChange={(mode) => {
          if ((mode === 'gradient') === (gradient !== null)) return;
          patch(gradientPatch(style, kind, mode === 'gradient' ? beginGradient(style, kind) : null));
        }}
      />
      {gradient && (
        <GradientEditor
          gradient={gradient}
          onChange={(next, mark) => patch(gradientPatch(style, kind, next), mark)}
          onTry={tryOut && ((next) => tryOut(next && gradientPatch(style, kind, next)))}
        />
      )}
      {!gradient && (open ? <ColourPanel {...colour} /> : <ColourControl {...colour} />)}
    </div>
  );
}
