import { useElementBox } from '../look/useElementBox.ts';
import type { ElementProps } from './registry.ts';

export function TextElement(props: ElementProps<'text'>) {
  const { box, layers } = useElementBox(props, { text: true });
  return (
    <div {...box}>
      {props.el.text}
      {layers}
    </div>
  );
}
