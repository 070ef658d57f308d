import type { CSSProperties, ReactNode } from 'react';
import type { DataTextElement, TextElement } from '#common/document/format/elements.ts';
import type { StyleSpec } from '#common/document/format/style.ts';
import { inOwnDirection } from '../../kit/inOwnDirection.tsx';
import { LetterLayer } from '../look/LetterLayer.tsx';
import { Sheen } from '../look/Sheen.tsx';
import { useElementBox } from '../look/useElementBox.ts';
import { useFitText } from '../look/useFitText.ts';
import type { ElementProps } from './registry.ts';

interface Props extends Omit<ElementProps<'text'>, 'el' | 'drawChild'> {
  el: TextElement | DataTextElement;
  /** What is measured. */
  text: string;
  /** What stands there, where that isn't the plain text; the style is the one of the box. */
  draw?: ((style: StyleSpec) => ReactNode) | undefined;
  /** Counts where the element's style says nothing else. */
  base?: CSSProperties | undefined;
}

/** A text in its frame. */
export function TextBox({ el, text, draw, base, ...place }: Props) {
  const { box, themed, layers, letters } = useElementBox({ el, ...place }, { text: true });
  const { fitCss, fitRef, linesCss } = useFitText(el, text, themed);
  const words = <span style={linesCss}>{inOwnDirection(text, draw?.(themed))}</span>;
  return (
    <div ref={fitRef} {...box} style={{ ...base, ...box.style, ...fitCss }}>
      {words}
      {layers}
      <LetterLayer paint={letters}>{words}</LetterLayer>
      {themed.sheen?.lettersOnly && (
        <Sheen sheen={themed.sheen} letters={<span style={linesCss}>{inOwnDirection(text)}</span>} />
      )}
    </div>
  );
}
