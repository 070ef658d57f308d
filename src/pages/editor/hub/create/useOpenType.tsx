/*
 * Decides what a press on a kind of design leads to. It first gathers what exists of that kind:
 * the stored look for a broadcast, else the overlays that are switched on. With nothing there the
 * editor opens at once; otherwise the finding goes into state and `choice` becomes the question,
 * whose answers restyle or begin anew. `onDone` is called after either way, so that whoever uses
 * the hook can close.
 */
import { type ReactNode, useEffect, useRef, useState } from 'react';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { isOverlayOn } from '#common/domain/scene/features.ts';
import { getSceneStore } from '../../../core/scene/sceneStore.ts';
import { overlayDisplayName } from '../../../core/texts/overlayName.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { openLook } from '../../look/openLook.ts';
import { sheetOverlays } from '../../preview/sheet/sheetOverlays.ts';
import { type DesignType, designTypeOfOverlay, findDesignType } from '../../state/designTypes.ts';
import { goTo } from '../../state/intent.ts';
import { enterLook, restyleOverlay } from '../looks/enterLook.ts';
import { TypeChoice } from './TypeChoice.tsx';

interface Asked {
  readonly type: DesignType;
  readonly existing: readonly { readonly id: string; readonly name: string }[];
  readonly anchor: Element;
}

/** Begins a design of some kind. `choice` is drawn while there is something to ask first. */
export function useOpenType(onDone?: () => void): {
  openType: (id: string, anchor: Element) => void;
  choice: ReactNode;
} {
  const t = useTranslate();
  const [asked, ask] = useState<Asked | null>(null);
  /** What was pressed last: the looks take a moment to arrive. */
  const pressed = useRef<string | null>(null);
  // After unmounting no id matches any more, so a look that arrives late neither asks nor opens an
  // editor.
  useEffect(
    () => () => {
      pressed.current = null;
    },
    [],
  );
  const close = () => {
    ask(null);
    onDone?.();
  };

  async function openType(id: string, anchor: Element) {
    const type = findDesignType(id);
    if (!type) return;
    pressed.current = id;
    // The same key once more.
    if (asked?.anchor === anchor) return close();
    const existing =
      id === 'broadcast'
        ? await ownLook()
        : scenesOf(id).map((key) => ({ id: key, name: overlayDisplayName(key, undefined, t) ?? key }));
    // Another kind may have been pressed while the look was awaited: only the last press goes on.
    if (pressed.current !== id) return;
    if (existing.length > 0) return ask({ type, existing, anchor });
    if (id === 'broadcast') void enterLook();
    else beginGraphic(id);
    // Not reached when there is something to ask: then `close` calls it, once the question is
    // answered or left.
    onDone?.();
  }

  return {
    openType: (id, anchor) => void openType(id, anchor),
    choice: asked && (
      <TypeChoice
        {...asked}
        onClose={close}
        onRestyle={(id) => {
          close();
          void (asked.type.id === 'broadcast' ? enterLook() : restyleOverlay(id));
        }}
        onNew={() => {
          close();
          const [first] = asked.existing;
          // `ownLook` gives at most one entry, so the first is the look beside which the new one
          // is made.
          if (asked.type.id === 'broadcast' && first) void beginLook(first.id);
          else beginGraphic(asked.type.id);
        }}
      />
    ),
  };
}

const beginGraphic = (design: string) => void goTo({ editor: { kind: 'graphic', design } });

async function beginLook(beside: string) {
  // The editor opens only if the look could be opened.
  if (await openLook().open({ beside })) await goTo({ editor: { kind: 'broadcast' } });
}

/** What publishing would replace. One that is only made from what is on air is new anyway. */
async function ownLook() {
  const found = await openLook().whichLook();
  // A look that isn't stored counts as none, so `openType` enters the look without asking.
  return found?.isStored ? [found.look] : [];
}

/** What the look draws of this kind and viewers may see. */
function scenesOf(type: string): readonly OverlayKey[] {
  const config = getSceneStore().read();
  // Read at the time of the press: an overlay that is switched off isn't offered, and if all of a
  // kind are off, a new graphic begins at once.
  return sheetOverlays.filter((key) => designTypeOfOverlay(key) === type && isOverlayOn(config, key));
}
