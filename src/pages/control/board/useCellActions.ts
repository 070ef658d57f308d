/*
 * Builds the handlers that the cells of the board call when a button is pressed. Switching goes
 * through pressOverlay, which gets the cell's state and may answer with a reason card instead.
 * Pins go to one of two lists: the scene's quick toggles or the board's own. The open card and the
 * open drawer are each a single key held by the caller, so opening one closes the one before.
 */
import { type Dispatch, type SetStateAction, useMemo, useRef } from 'react';
import { useSceneStore } from '../../core/scene/sceneStore.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { completeTourStep } from '../../core/windows/tourSteps.ts';
import { dismissReason } from '../availability/availabilityMarks.ts';
import { pressOverlay } from '../availability/pressOverlay.ts';
import type { CellActions } from './OverlayBoardCell.tsx';
import type { useBoardView } from './useBoardView.ts';

type SetOpen = Dispatch<SetStateAction<string | null>>;

/** What the buttons of the cells do. `setWhy` and `setDrawer` hold the one cell whose card or drawer is open. */
export function useCellActions(
  { pinned, setPinned }: Pick<ReturnType<typeof useBoardView>, 'pinned' | 'setPinned'>,
  setWhy: SetOpen,
  setDrawer: SetOpen,
): CellActions {
  const store = useSceneStore();
  const { actions, setters } = useSceneControls();
  // The ref lets `pinTab` read the pins of the last render without `pinned` among the
  // dependencies, so a new pin doesn't rebuild the handlers of the whole board.
  const pins = useRef(pinned);
  pins.current = pinned;
  return useMemo(() => {
    // Clears only its own card: when another cell's card is open by now, that one stays.
    const close = (key: string) => setWhy((open) => (open === key ? null : open));
    return {
      press({ key, on, state, block }) {
        const isNowOn = pressOverlay(
          { key, isOn: on, isWaiting: state === 'wait', isBlocked: block !== null },
          {
            setFeatureManual: actions.setFeatureManual,
            explain: (why) => (why === null ? close(key) : setWhy(why)),
            from: 'board',
          },
        );
        if (isNowOn) completeTourStep('overlays-toggle');
      },
      toggleWhy: ({ key }) => setWhy((open) => (open === key ? null : key)),
      ignore({ key, block }) {
        if (block) dismissReason(key, block.reason);
        close(key);
      },
      pinTop({ key }) {
        // Read at the moment of the press, so the list is the current one although this hook
        // doesn't subscribe to it.
        const { quickToggles } = store.read();
        setters.setQuickToggles(toggled(quickToggles, key));
        completeTourStep('overlays-pin');
      },
      pinTab: ({ key }) => setPinned(toggled(pins.current, key)),
      toggleDrawer({ key }) {
        setDrawer((open) => (open === key ? null : key));
        completeTourStep('overlays-gear');
      },
    };
  }, [store, actions, setters, setPinned, setWhy, setDrawer]);
}

/** Without the key when it is there, else with it at the end. */
function toggled(keys: readonly string[], key: string): readonly string[] {
  return keys.includes(key) ? keys.filter((entry) => entry !== key) : [...keys, key];
}
