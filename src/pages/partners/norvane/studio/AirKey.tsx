import { useState } from 'react';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { pressOverlay } from '../../../control/availability/pressOverlay.ts';
import { type BoardFacts, boardCell, cellWord } from '../../../control/board/boardCell.ts';
import '../../../control/board/boardTexts.ts';
import { CueBlockPopover } from '../../../control/shell/quickCues/CueBlockPopover.tsx';
import { useSceneControls } from '../../../core/scene/useSceneConfig.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { CueKey } from '../../../core/ui/Lamp.tsx';

interface Props {
  overlay: OverlayKey;
  /** The card's name. */
  title: string;
  facts: BoardFacts;
  large?: boolean;
}

/** Puts a card on air or takes it off, and says whether viewers see it, as the board of graphics does. */
export function AirKey({ overlay, title, facts, large = false }: Props) {
  const t = useTranslate();
  const { setFeatureManual } = useSceneControls().actions;
  const [asked, ask] = useState<HTMLElement | null>(null);
  const cell = boardCell(overlay, title, facts);
  const { on, lamp, state, block, hint } = cell;
  // Nothing is left to explain, and the key that asked may be gone.
  if (asked && (!block || lamp === 'air' || lamp === 'hidden')) ask(null);
  return (
    <div className="nvst-air-keys">
      {state === 'warn' && block && (
        <Button
          kind="quiet"
          size="s"
          icon="help-circle"
          aria-label={t('control.air.why.aria', { label: title })}
          title={hint}
          aria-expanded={asked !== null}
          onClick={({ currentTarget }) => ask(asked ? null : currentTarget)}
        />
      )}
      <CueKey
        state={lamp}
        label={cellWord(t, cell) ?? t('control.air.chip.moment')}
        className={`nvst-air ${large ? 'large' : ''}`}
        aria-pressed={on}
        aria-label={t('control.nv.onAirAria', { label: title })}
        // The box at the key says the same, and the tip would lie over it.
        title={asked ? undefined : hint}
        onClick={({ currentTarget }) =>
          pressOverlay(
            { key: overlay, isOn: on, isWaiting: state === 'wait', isBlocked: block !== null },
            { setFeatureManual, explain: (why) => ask(why === null ? null : currentTarget), from: 'board' },
          )
        }
      />
      {asked && on && block && (
        <CueBlockPopover
          overlayKey={overlay}
          label={title}
          block={block}
          anchor={asked}
          onClose={() => ask(null)}
        />
      )}
    </div>
  );
}
