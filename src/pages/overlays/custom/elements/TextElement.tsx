import type { TextElement as Text } from '#common/document/format/elements.ts';
import type { StyleSpec } from '#common/document/format/style.ts';
import { useLanguage, useTranslate } from '../../../core/texts/useTranslate.ts';
import { AnimatedText } from '../look/AnimatedText.tsx';
import type { ElementProps } from './registry.ts';
import { TextBox } from './TextBox.tsx';

/** A text that stays, in the language of the broadcast where it is known. */
export function TextElement(props: ElementProps<'text'>) {
  const { i18nKey, versions, text } = props.el;
  return i18nKey || versions ? <Translated {...props} /> : <Fixed {...props} text={text} />;
}

function Translated(props: ElementProps<'text'>) {
  const t = useTranslate();
  const { i18nKey, versions, text }: Text = props.el;
  const own = versions?.[useLanguage()];
  return <Fixed {...props} text={i18nKey ? t(i18nKey) : own?.trim() ? own : text} />;
}

function Fixed({ text, drawChild: _, ...props }: ElementProps<'text'> & { text: string }) {
  const { textAnimator: animator, enter } = props.el;
  const { staggerMs } = props;
  const draw =
    animator && !props.exiting
      ? (style: StyleSpec) => <AnimatedText {...{ text, animator, style, enter, staggerMs }} />
      : undefined;
  return <TextBox {...props} text={text} draw={draw} />;
}
