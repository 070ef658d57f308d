import { type CSSProperties, useEffect, useEffectEvent, useRef, useState } from 'react';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { fontStack } from '#common/domain/themes/fonts.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { focusOn } from '../../../core/ui/focusOn.ts';
import { transformCss } from '../../../overlays/custom/look/effects.ts';
import type { Edit } from '../../doc/edit.ts';
import { activeElement, changeElements, type ElementRef } from '../../doc/elements.ts';
import { resolvedStyle, textSizeOf } from '../../doc/place/textRoles.ts';
import { rowOrigin } from '../../doc/siblings.ts';
import { useBuilder, useGraphic } from '../../graphic/builder.ts';
import { useBrandKit } from '../../look/brandKit.ts';
import { useShownWords } from '../../preview/useShownWords.ts';
import { notify } from '../../state/notice.ts';

interface Props {
  of: ElementRef;
  onEnd: () => void;
}

const selectionOf = ({ id, listId }: ElementRef) => ({ ids: [id], ...(listId !== undefined && { listId }) });

/** The words of a text where they stand. Whatever ends the typing keeps them. */
export function TextInPlace({ of, onEnd }: Props) {
  const element = useGraphic((draft) => activeElement(draft, selectionOf(of)));
  const origin = useGraphic((draft) => {
    const list = draft.elements.find(({ id }) => id === of.listId);
    return list ? rowOrigin(list) : { x: 0, y: 0 };
  });
  const isGone = element?.type !== 'text';
  const end = useEffectEvent(onEnd);
  useEffect(() => {
    if (isGone) end();
  }, [isGone]);
  return element?.type === 'text' ? <Field {...{ of, element, origin, onEnd }} /> : null;
}

interface FieldProps extends Props {
  element: Extract<GraphicElement, { type: 'text' }>;
  origin: { readonly x: number; readonly y: number };
}

function Field({ of, element, origin, onEnd }: FieldProps) {
  const t = useTranslate();
  const builder = useBuilder();
  const { fontId, textStyles } = useBrandKit();
  const { wordsOf, mostOf, say } = useShownWords();
  const [text, setText] = useState(wordsOf(element));
  const isOver = useRef(false);
  const { frame, style } = element;
  const look = resolvedStyle(style, textStyles);

  /** True when the words are others than before. */
  const finish = (): boolean => {
    if (isOver.current) return false;
    isOver.current = true;
    onEnd();
    if (text === wordsOf(element)) return false;
    const edit: Edit = (doc) => changeElements(doc, selectionOf(of), say(text));
    return builder.change(edit);
  };

  const { transform, origin: transformOrigin } = transformCss(look);
  // What is typed stays in sight: a single line grows away from its aligned side, other texts downwards.
  const isLine = Boolean(element.fit) && !element.maxLines;
  const share = isLine ? { left: 0, center: 0.5, right: 1 }[look.align ?? 'left'] : 0;
  const css: CSSProperties = {
    left: origin.x + frame.x + frame.w * share,
    top: origin.y + frame.y,
    minWidth: frame.w,
    minHeight: frame.h,
    translate: `${-100 * share}%`,
    ...(isLine ? { whiteSpace: 'pre' } : { width: frame.w }),
    transform,
    transformOrigin,
    fontFamily: fontStack(look.fontId ?? fontId),
    fontSize: Math.min(textSizeOf(element, look), frame.h),
    fontWeight: look.fontWeight,
    fontStyle: look.italic ? 'italic' : undefined,
    letterSpacing: look.letterSpacing,
    textAlign: look.align,
    textTransform: look.uppercase ? 'uppercase' : look.textTransform,
  };
  return (
    <textarea
      ref={focusOn}
      className="ip-text"
      style={css}
      aria-label={t('control.builder.inlineEdit.aria')}
      value={text}
      maxLength={mostOf(element)}
      onChange={({ target }) => setText(target.value)}
      onPointerDown={(event) => event.stopPropagation()}
      onDoubleClick={(event) => event.stopPropagation()}
      onBlur={finish}
      onKeyDown={(event) => {
        event.stopPropagation();
        const isEnter = event.key === 'Enter' && !event.shiftKey && !event.nativeEvent.isComposing;
        if (!isEnter && event.key !== 'Escape') return;
        event.preventDefault();
        // The canvas goes on with the keyboard.
        const canvas = event.currentTarget.closest<HTMLElement>('[role=application]');
        const isChanged = finish();
        canvas?.focus({ preventScroll: true });
        if (isChanged && event.key === 'Escape') notify('control.builder.inlineEdit.keptOnEscape');
      }}
    />
  );
}
