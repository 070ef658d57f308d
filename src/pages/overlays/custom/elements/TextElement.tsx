import { type CSSProperties, use } from 'react';
import type { StyleSpec } from '#common/document/format/style.ts';
import { useLanguage, useTranslate } from '../../../core/texts/useTranslate.ts';
import { LapFigure } from '../../kit/LastLap.tsx';
import { DeletedLapContext } from '../contexts.ts';
import { AnimatedText } from '../look/AnimatedText.tsx';
import type { ElementProps } from './registry.ts';
import { TextBox } from './TextBox.tsx';
import { wordsIn } from './wordsIn.ts';

/** A text that stays, in the language of the broadcast where it is known. */
export function TextElement(props: ElementProps<'text'>) {
  const { i18nKey, versions, text } = props.el;
  return i18nKey || versions ? <Translated {...props} /> : <Fixed {...props} text={text} />;
}

function Translated(props: ElementProps<'text'>) {
  // Drawn again when the texts of the language arrive.
  useTranslate();
  return <Fixed {...props} text={wordsIn(props.el, useLanguage())} />;
}

function Fixed({ text, drawChild: _, ...props }: ElementProps<'text'> & { text: string }) {
  const { textAnimator: animator, enter } = props.el;
  const { staggerMs } = props;
  const isDeleted = use(DeletedLapContext);
  const deleted = isDeleted ? () => <LapFigure isDeleted>{text}</LapFigure> : undefined;
  const draw =
    animator && !props.exiting
      ? (style: StyleSpec) => <AnimatedText {...{ text, animator, style, enter, staggerMs }} />
      : deleted;
  return <TextBox {...props} text={text} draw={draw} base={wholeLines} />;
}

/** Line breaks that somebody has typed are seen. */
const wholeLines: CSSProperties = { whiteSpace: 'pre-line' };
