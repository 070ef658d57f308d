/*
 * Shows the entrances as a group of toggle buttons and lets each be tried before it is chosen. A
 * tile that is tried or applied is turned into an edit by the caller's `edit`, and that edit goes
 * through `usePlayedChanges`, which makes the canvas play it. The section keeps no choice of its
 * own: what is pressed follows from `current` and `inUse`, so the caller has to pass new values
 * after a change.
 */
import { type ReactNode, useRef } from 'react';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Icon } from '../../../core/ui/Icon.tsx';
import { PanelSection } from '../../../core/ui/PanelSection.tsx';
import { PreviewPill } from '../../../core/ui/Swatches.tsx';
import { useArrowKeys } from '../../../core/ui/useArrowKeys.ts';
import { useChoicePreview } from '../../../core/ui/useChoicePreview.ts';
import type { Edit } from '../../doc/edit.ts';
import { type EntranceTileId, entranceName, entranceTiles } from './entrances.ts';
import { usePlayedChanges } from './usePlayedChanges.ts';
import './motion.css';

interface Props {
  /** What all that is meant has; null when they differ. */
  current: EntranceTileId | null;
  /** What some of them have. */
  inUse?: ReadonlySet<EntranceTileId>;
  /** Gives it to them. */
  edit: (tile: EntranceTileId) => Edit;
  /** Settings of the chosen one. */
  children?: ReactNode;
}

/** Entrances to choose from; the canvas plays the one under the pointer. */
export function EntranceSection({ current, inUse, edit, children }: Props) {
  const t = useTranslate();
  const title = t('control.studio.animate.entrance');
  const played = usePlayedChanges();
  const group = useRef<HTMLFieldSetElement>(null);
  const { bind, tried } = useChoicePreview<EntranceTileId>({
    onApply: (tile) => played.change(edit(tile)),
    // A null tile ends the trial: it is passed on as null, without a call of `edit`, which takes
    // only real tiles.
    onTry: (tile) => played.tryOut(tile && edit(tile)),
    isCurrent: (tile) => tile === current,
  });
  return (
    <PanelSection title={title}>
      <fieldset ref={group} aria-label={title} className="sty-entrances" {...useArrowKeys(group, 'grid')}>
        {entranceTiles.map(({ id, icon }) => {
          const name = entranceName(id, t);
          // The current tile is never partly chosen. If some elements have "fade" and others
          // "pop", `current` is null and both tiles are shown as mixed; with `current` at "fade",
          // that one is simply pressed.
          const isPartly = id !== current && inUse?.has(id) === true;
          return (
            <button
              key={id}
              type="button"
              className={`${id === current ? 'on' : ''} ${isPartly ? 'some' : ''}`}
              aria-pressed={isPartly ? 'mixed' : id === current}
              {...bind(id, name, id)}
            >
              <Icon name={icon} size={20} />
              <span>{name}</span>
            </button>
          );
        })}
      </fieldset>
      <PreviewPill name={tried} />
      {children}
    </PanelSection>
  );
}
