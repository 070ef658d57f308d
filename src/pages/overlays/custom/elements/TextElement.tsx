import { AnimatedText } from '../look/AnimatedText.tsx';
import { Sheen } from '../look/Sheen.tsx';
import { useElementBox } from '../look/useElementBox.ts';
import { useFitText } from '../look/useFitText.ts';
import type { ElementProps } from './registry.ts';

export function TextElement(props: ElementProps<'text'>) {
  const { el } = props;
  const { box, themed, layers } = useElementBox(props, { text: true });
  const { fitCss, fitRef, linesCss } = useFitText(el, el.text, themed);
  const { textAnimator, enter } = el;
  const text = <span style={linesCss}>{el.text}</span>;
  const animated = textAnimator && !props.exiting && (
    <span style={linesCss}>
      <AnimatedText
        text={el.text}
        animator={textAnimator}
        style={themed}
        enter={enter}
        staggerMs={props.staggerMs}
      />
    </span>
  );
  return (
    <div ref={fitRef} {...box} style={{ ...box.style, ...fitCss }}>
      {animated || text}
      {layers}
      {themed.sheen?.lettersOnly && <Sheen sheen={themed.sheen} letters={text} />}
    </div>
  );
}
