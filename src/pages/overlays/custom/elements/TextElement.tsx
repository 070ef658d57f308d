import { frameBox } from '../look/frameBox.ts';
import { useElementMotion } from '../look/useElementMotion.ts';
import { useElementStyle } from '../look/useElementStyle.tsx';
import type { ElementProps } from './registry.ts';

export function TextElement({ el, assets, staggerMs, exiting }: ElementProps<'text'>) {
  const { css, layers } = useElementStyle(el.style, assets, { text: true, size: el.frame });
  const motion = useElementMotion(el, staggerMs, exiting);
  const box = frameBox(el);
  return (
    <div {...box} style={{ ...box.style, ...css, ...motion }}>
      {el.text}
      {layers}
    </div>
  );
}
