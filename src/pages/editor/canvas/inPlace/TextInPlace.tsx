import { type CSSProperties, useEffect, useEffectEvent, useRef, useState } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import type { Point } from '#common/document/format/style.ts';
import type { Rect } from '#common/lib/rects.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useTheme } from '../../../core/theme/useTheme.ts';
import { focusOn } from '../../../core/ui/focusOn.ts';
import { transformCss } from '../../../overlays/custom/look/effects.ts';
import { LINE_FACTOR, roomFor } from '../../../overlays/custom/look/textMeasure.ts';
import { activeElement, changeElements, type ElementRef } from '../../doc/elements.ts';
import { growTexts } from '../../doc/growTexts.ts';
import { originOf } from '../../doc/siblings.ts';
import { walkElements } from '../../doc/walk.ts';
import { useBuilder, useGraphic } from '../../graphic/builder.ts';
import { lettersCss, useTextRuler } from '../../graphic/textRuler.ts';
import { useSay, useShownWords } from '../../preview/useShownWords.ts';
import { notify } from '../../state/notice.ts';
import { useSeenPlace } from '../useSeenPlace.ts';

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
    return list ? originOf(list, of.id) : { x: 0, y: 0 };
  });
  const stack = useGraphic((draft) => {
    const { stackId } = walkElements(draft).find(({ element: { id } }) => id === of.id) ?? {};
    return stackId === undefined ? null : activeElement(draft, selectionOf({ ...of, id: stackId }));
  });
  const seen = useSeenPlace(`[data-el="${CSS.escape(of.id)}"]`);
  const isGone = element?.type !== 'text';
  const end = useEffectEvent(onEnd);
  useEffect(() => {
    if (isGone) end();
  }, [isGone]);
  if (element?.type !== 'text') return null;
  if (!stack) return <Field {...{ of, element, onEnd, origin }} seen={null} />;
  if (seen) return <Field {...{ of, element, onEnd, seen }} origin={{ x: 0, y: 0 }} />;
  // It has no place while it is hidden.
  const { x, y } = stack.frame;
  return <Field {...{ of, element, onEnd, origin }} seen={{ ...element.frame, x, y }} />;
}

/** After the last letter. */
const KEEP_MS = 500;

interface FieldProps extends Props {
  element: Extract<GraphicElement, { type: 'text' }>;
  origin: Point;
  /** Where its stack has put it; null for a text that has a place of its own. */
  seen: Rect | null;
}

function Field({ of, element, origin, seen, onEnd }: FieldProps) {
  const t = useTranslate();
  const builder = useBuilder();
  const { theme } = useTheme();
  const ruler = useTextRuler();
  const { wordsOf, mostOf } = useShownWords();
  const say = useSay();
  /** Null until somebody types: another window may change the words meanwhile. */
  const [entered, enter] = useState<string | null>(null);
  const text = entered ?? wordsOf(element);
  const isOver = useRef(false);
  const [first] = useState(element);
  const mark = `words:${of.id}`;
  const type = (doc: GraphicDoc) =>
    changeElements(doc, selectionOf(of), (one) =>
      one.type === 'text' && wordsOf(one) === text ? one : say(text)(one),
    );

  /** True when the words are others than before. */
  const finish = (): boolean => {
    if (isOver.current) return false;
    isOver.current = true;
    onEnd();
    if (text !== wordsOf(element) && !builder.replace(type, mark)) return false;
    return text !== wordsOf(first);
  };

  // What was typed is saved meanwhile: a crash would lose it. A text that is being emptied gets its next words first.
  const keep = useEffectEvent(() => {
    if (!isOver.current && text.trim() !== '' && text !== wordsOf(element)) builder.replace(type, mark);
  });
  useEffect(() => {
    const timer = setTimeout(keep, KEEP_MS);
    return () => clearTimeout(timer);
  }, [text]);

  // As the text will stand there: its frame grows with its words, or they get smaller. What was kept meanwhile doesn't count.
  const before = changeElements(builder.draft, selectionOf(of), () => first);
  const typed = activeElement(growTexts(type(before), before, ruler), selectionOf(of));
  const { frame: own, fit, maxLines } = typed?.type === 'text' ? typed : element;
  const frame = seen ?? own;
  const { style, size, letters } = ruler.set({ ...element, frame }, text);
  const { transform, origin: transformOrigin } = transformCss(style);
  const above = ((style.lineHeight || size * LINE_FACTOR) - size) / 2;
  const top = Math.min(frame.y, letters.y - above);
  // What is typed stays in sight: a single line grows away from its aligned side, other texts downwards.
  const isLine = seen !== null || (Boolean(fit) && !maxLines);
  const share = isLine ? { left: 0, center: 0.5, right: 1 }[style.align ?? 'left'] : 0;
  const css: CSSProperties = {
    left: origin.x + frame.x + frame.w * share,
    top: origin.y + top,
    minWidth: frame.w,
    minHeight: frame.h,
    paddingBlock: letters.y - above - top,
    paddingInline: (frame.w - roomFor(style, frame.w)) / 2,
    translate: `${-100 * share}%`,
    ...(isLine ? { whiteSpace: 'pre' } : { width: frame.w }),
    transform,
    transformOrigin,
    lineHeight: LINE_FACTOR,
    ...lettersCss(theme, style),
    fontSize: size,
  };
  return (
    <textarea
      ref={focusOn}
      className="ip-text"
      style={css}
      aria-label={t('control.builder.inlineEdit.aria')}
      value={text}
      maxLength={mostOf(element)}
      onChange={({ target }) => enter(target.value)}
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
