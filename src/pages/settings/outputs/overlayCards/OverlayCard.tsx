/*
 * Draws one graphic of the list as a card with a grip for moving it, a pin, a layout button and a
 * checkbox for showing it, and below these the reasons why it isn't on air. What it shows comes
 * from the cell; the pin and the checkbox write to the scene, while opening and moving are passed
 * to the list through callbacks. The card itself remembers only whether a drag is over it.
 */
import equal from 'fast-deep-equal';
import { memo, useState } from 'react';
import { engineType } from '#common/domain/overlays/lookup.ts';
import { dismissReason } from '../../../control/availability/availabilityMarks.ts';
import { SceneFireButton } from '../../../control/availability/fire/SceneFireButton.tsx';
import { explainBlock } from '../../../control/availability/reasons.ts';
import { UnhideButton } from '../../../control/availability/UnhideButton.tsx';
import type { BoardCell } from '../../../control/board/boardCell.ts';
import { CellWords, PlayedStings } from '../../../control/board/OverlayBoardCell.tsx';
import { OverlayCueButtons } from '../../../control/board/OverlayCueButtons.tsx';
import { WhyCard } from '../../../control/board/WhyCard.tsx';
import { useSceneStore } from '../../../core/scene/sceneStore.ts';
import { useSceneControls } from '../../../core/scene/useSceneConfig.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Badge } from '../../../core/ui/Badge.tsx';
import { Button } from '../../../core/ui/Button.tsx';
import { Icon } from '../../../core/ui/Icon.tsx';
import { OverlayQuickSettings } from '../../../forms/quick/OverlayQuickSettings.tsx';
import { engineTypeInfo } from '../../../overlays/custom/engine/engineTypes.ts';
import './cardListTexts.ts';
import './cardList.css';

interface Props {
  cell: BoardCell;
  /** As the operator reads it: "420 × 884". */
  size: string;
  isOpen: boolean;
  isDragged: boolean;
  /** Another card can be dropped here. */
  isTarget: boolean;
  /**
   * Functions are compared by reference even in the deep comparison, so this and the callbacks
   * below must stay the same between renders, or each card is drawn again every time.
   */
  labelOf: (overlayKey: string) => string;
  onToggleOpen: (key: string) => void;
  /**
   * Called with the key when a drag starts and with null when it ends, whether or not it was
   * dropped on a card.
   */
  onDrag: (key: string | null) => void;
  /**
   * Gets only the card that was dropped on; which card was dragged has to be remembered from
   * onDrag.
   */
  onDrop: (target: string) => void;
  /**
   * Steps are -1 for up and 1 for down.
   */
  onMove: (key: string, steps: number) => void;
}

/** One graphic of the list; drawn again only when something about it changes. */
export const OverlayCard = memo(Card, equal);

function Card({ cell, size, isOpen, isDragged, isTarget, labelOf, ...place }: Props) {
  const t = useTranslate();
  const { actions, setters } = useSceneControls();
  const store = useSceneStore();
  // Counts only together with isTarget, so a card that can't take the drop isn't marked.
  const [isOver, setOver] = useState(false);
  const { key, label, on, lamp, state, pinnedTop } = cell;

  const togglePin = () => {
    // The list is read at the click, not from the last render. The key is taken out first and then
    // put at the end, so it can't be listed twice: pinning c gives a, b, c, and unpinning a gives
    // b, c.
    const others = store.read().quickToggles.filter((entry) => entry !== key);
    setters.setQuickToggles(pinnedTop ? others : [...others, key]);
  };
  return (
    <li
      className={`oc ${isDragged ? 'dragged' : ''} ${isTarget && isOver ? 'target' : ''}`}
      data-overlay-key={key}
      onDragOver={(event) => {
        // A browser allows a drop only where dragover is cancelled, so returning early here also
        // keeps onDrop from being called on this card.
        if (!isTarget) return;
        event.preventDefault();
        setOver(true);
      }}
      onDragLeave={() => setOver(false)}
      onDrop={(event) => {
        // Stops the browser from handling the dropped text in its own way. The mark is cleared
        // here because no dragleave follows a drop.
        event.preventDefault();
        setOver(false);
        place.onDrop(key);
      }}
    >
      <div className="oc-head">
        <button
          type="button"
          draggable
          className="oc-grip"
          aria-label={t('control.overlays.card.gripAria', { label })}
          title={t('control.overlays.card.gripTitle')}
          onDragStart={(event) => {
            event.dataTransfer.effectAllowed = 'move';
            // The label is only what other programs would receive; the list learns the dragged
            // card through onDrag.
            event.dataTransfer.setData('text/plain', label);
            place.onDrag(key);
          }}
          onDragEnd={() => place.onDrag(null)}
          onKeyDown={(event) => {
            // The way to move a card without a mouse, with Shift and an arrow key. Other keys give
            // undefined and keep their usual effect, so Tab and Enter still work on the grip.
            const steps = event.shiftKey ? { ArrowUp: -1, ArrowDown: 1 }[event.key] : undefined;
            if (steps === undefined) return;
            // Otherwise the arrow key could scroll the page as well.
            event.preventDefault();
            place.onMove(key, steps);
          }}
        >
          <Icon name="grip-vertical" />
        </button>
        <span className="oc-name ui-cut">{label}</span>
        <span className="oc-size">{size}</span>
        <Button
          icon="pin"
          on={pinnedTop}
          aria-pressed={pinnedTop}
          aria-label={`${t(pinnedTop ? 'control.overlays.card.pin.on' : 'control.overlays.card.pin.off')}: ${label}`}
          title={t(pinnedTop ? 'control.overlays.card.pin.onTitle' : 'control.overlays.card.pin.offTitle')}
          onClick={togglePin}
        >
          <span className="oc-word">
            {t(pinnedTop ? 'control.overlays.card.pin.on' : 'control.overlays.card.pin.off')}
          </span>
        </Button>
        <Button
          kind="quiet"
          iconEnd={isOpen ? 'chevron-up' : 'chevron-down'}
          aria-expanded={isOpen}
          aria-label={t('control.overlays.card.layoutAria', { label })}
          onClick={() => place.onToggleOpen(key)}
        >
          <span className="oc-word">{t('control.overlays.card.layout')}</span>
        </Button>
        <label className="ui-check oc-state" title={cell.hint}>
          <input
            type="checkbox"
            aria-label={t('control.overlays.card.onAria', { label })}
            checked={on}
            onChange={() => actions.setFeatureManual(key, !on)}
          />
          <Badge tone={lamp === 'air' ? 'air' : state === 'warn' ? 'warn' : 'plain'}>
            <CellWords cell={{ ...cell, stings: noStings }} labelOf={labelOf} />
          </Badge>
        </label>
      </div>
      <Reasons cell={cell} />
      {isOpen && (
        <div className="oc-body">
          <OverlayCueButtons overlayKey={key} label={label} />
          {key === 'race-info' && <p className="form-note">{t('control.overlays.card.raceInfoContent')}</p>}
          <OverlayQuickSettings overlayKey={key} openAll />
        </div>
      )}
    </li>
  );
}

/**
 * The badge leaves the stings out because they have a line of their own below the head. One
 * constant serves all cards, so no new array is made for each render.
 */
const noStings: BoardCell['stings'] = [];

/** Why it doesn't show, and what helps. */
function Reasons({ cell }: { cell: BoardCell }) {
  const t = useTranslate();
  // The state picks at most one of the first four notes. The notes after them don't depend on it
  // and can stand beside any state.
  const { key, label, state, block, hint, stings } = cell;
  // A waiting cell without a block has no reason to explain, so it gets no line.
  const isWaiting = state === 'wait' && block !== null;
  return (
    <>
      {state === 'lh' && <UnhideButton overlayKey={key} label={label} className="oc-say" />}
      {state === 'warn' && block && (
        <WhyCard
          overlayKey={key}
          label={label}
          block={block}
          onIgnore={() => dismissReason(key, block.reason)}
        />
      )}
      {isWaiting && <p className="oc-say form-note">{explainBlock(t, block).reason}</p>}
      {state === 'moment' && <p className="oc-say form-note">{hint}</p>}
      <WhenItShows overlayKey={key} />
      {key === 'grid' && (
        <div className="oc-say">
          <SceneFireButton cue="grid" />
        </div>
      )}
      {stings.length > 0 && (
        <p className="oc-say form-note">
          <PlayedStings stings={stings} />
        </p>
      )}
    </>
  );
}

/** Nothing for what shows all the time. */
function WhenItShows({ overlayKey }: { overlayKey: string }) {
  const t = useTranslate();
  // An overlay without engine info gets no line either, the same as one whose arm is 'live'.
  const info = engineTypeInfo(engineType(overlayKey) ?? '');
  return info && info.arm !== 'live' && <p className="oc-say form-note">{t(info.armingKey)}</p>;
}
