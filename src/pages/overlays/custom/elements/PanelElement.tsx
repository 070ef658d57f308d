/*
 * Draws an empty box: its look and layers come from useElementBox alone.
 */
import { useElementBox } from '../look/useElementBox.ts';
import type { ElementProps } from './registry.ts';

export function PanelElement(props: ElementProps<'panel'>) {
  const { box, layers } = useElementBox(props);
  return <div {...box}>{layers}</div>;
}
