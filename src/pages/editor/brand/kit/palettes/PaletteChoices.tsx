import { type CSSProperties, useRef } from 'react';
import { PreviewPill } from '../../../../core/ui/Swatches.tsx';
import { useArrowKeys } from '../../../../core/ui/useArrowKeys.ts';
import { useChoicePreview } from '../../../../core/ui/useChoicePreview.ts';
import '../kit.css';

export interface PaletteChoice {
  readonly id: string;
  readonly name: string;
  /** What the palette makes of them, by their names. */
  readonly colours: Readonly<Record<string, string>>;
}

interface Props<C extends PaletteChoice> {
  label: string;
  choices: readonly C[];
  isCurrent: (choice: C) => boolean;
  onApply: (choice: C) => void;
  onTry: (choice: C | null) => void;
}

/** The first is seen most in graphics, too. */
const shown = ['accent', 'panel', 'accent2'] as const;

/** Colours that go together, three in a row. One shows in all pictures while the pointer rests on it. */
export function PaletteChoices<C extends PaletteChoice>(props: Props<C>) {
  const { label, choices, isCurrent, onApply, onTry } = props;
  const group = useRef<HTMLFieldSetElement>(null);
  const { bind, tried } = useChoicePreview<C>({ onApply, onTry, isCurrent });
  return (
    <>
      <fieldset ref={group} aria-label={label} className="kit-palettes" {...useArrowKeys(group, 'grid')}>
        {choices.map((choice) => (
          <button
            key={choice.id}
            type="button"
            aria-pressed={isCurrent(choice)}
            data-tried={tried === choice.name ? '' : undefined}
            {...bind(choice, choice.name, choice.id)}
          >
            <span>
              {shown.map((key) => (
                <i key={key} style={{ '--c': choice.colours[key] } as CSSProperties} />
              ))}
            </span>
            {choice.name}
          </button>
        ))}
      </fieldset>
      <PreviewPill name={tried} />
    </>
  );
}
