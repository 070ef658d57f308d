import { type ReactNode, useState } from 'react';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { isOverlayOn } from '#common/domain/scene/features.ts';
import { getSceneStore } from '../../../core/scene/sceneStore.ts';
import { sheetOverlays } from '../../preview/sheet/sheetOverlays.ts';
import { type DesignType, designTypeOfOverlay, findDesignType } from '../../state/designTypes.ts';
import { goTo } from '../../state/intent.ts';
import { enterLook, restyleOverlay } from '../looks/enterLook.ts';
import { TypeChoice } from './TypeChoice.tsx';

interface Asked {
  readonly type: DesignType;
  readonly scenes: readonly OverlayKey[];
  readonly anchor: Element;
}

/** Begins a design of some kind. `choice` is drawn while there is something to ask first. */
export function useOpenType(onDone?: () => void): {
  openType: (id: string, anchor: Element) => void;
  choice: ReactNode;
} {
  const [asked, ask] = useState<Asked | null>(null);
  const close = () => {
    ask(null);
    onDone?.();
  };
  const begin = (design: string) => void goTo({ editor: { kind: 'graphic', design } });

  function openType(id: string, anchor: Element) {
    const type = findDesignType(id);
    if (!type) return;
    // The same key once more.
    if (asked?.anchor === anchor) return close();
    const scenes = scenesOf(id);
    if (scenes.length > 0) return ask({ type, scenes, anchor });
    if (id === 'broadcast') void enterLook();
    else begin(id);
    onDone?.();
  }

  return {
    openType,
    choice: asked && (
      <TypeChoice
        {...asked}
        onClose={close}
        onRestyle={(overlayKey) => {
          close();
          void restyleOverlay(overlayKey);
        }}
        onNew={() => {
          close();
          begin(asked.type.id);
        }}
      />
    ),
  };
}

/** What the look draws of this kind and viewers may see. */
function scenesOf(type: string): readonly OverlayKey[] {
  const config = getSceneStore().read();
  return sheetOverlays.filter((key) => designTypeOfOverlay(key) === type && isOverlayOn(config, key));
}
