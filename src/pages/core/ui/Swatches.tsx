import './ui.css';
import './uiTexts.ts';
import type { CSSProperties } from 'react';
import { useTranslate } from '../texts/useTranslate.ts';
import type { useChoicePreview } from './useChoicePreview.ts';

export interface Swatch<C> {
  readonly key: string;
  readonly choice: C;
  /** What it looks like, as CSS. */
  readonly colour: string;
  readonly name: string;
  /** Viewers don't have it yet. */
  readonly isPending?: boolean;
}

interface Props<C> {
  label: string;
  swatches: readonly Swatch<C>[];
  isCurrent?: (choice: C) => boolean;
  preview: Pick<ReturnType<typeof useChoicePreview<C>>, 'bind'>;
}

/** Colours to choose from, eight in a row. The arrow keys are for the group around them. */
export function Swatches<C>({ label, swatches, isCurrent, preview }: Props<C>) {
  return (
    <fieldset className="ui-swatches" aria-label={label}>
      {swatches.map(({ key, choice, colour, name, isPending }) => (
        <button
          key={key}
          type="button"
          className={`ui-swatch ${isPending ? 'pending' : ''}`}
          style={{ '--swatch': colour } as CSSProperties}
          aria-label={name}
          title={name}
          aria-pressed={isCurrent?.(choice)}
          {...preview.bind(choice, name, key)}
        />
      ))}
    </fieldset>
  );
}

/** Names what is being tried out. It keeps its place, so that nothing moves under the pointer. */
export function PreviewPill({ name }: { name: string | null }) {
  const t = useTranslate();
  return (
    <output className="ui-tried" data-on={name ? '' : undefined}>
      {name && t('control.studio.hoverPreview.pill', { name })}
    </output>
  );
}
