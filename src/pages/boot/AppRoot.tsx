// The page of every window and every source in OBS: what it shows is in its address.
import equal from 'fast-deep-equal';
import { type ComponentType, Fragment, type ReactNode } from 'react';
import { findOverlay } from '#common/domain/overlays/lookup.ts';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { isOverlayOn } from '#common/domain/scene/features.ts';
import { CoverProvider } from '../core/frame/covers.tsx';
import { ShowingOverlaysProvider } from '../core/frame/ShowingOverlaysProvider.tsx';
import { lazyPage } from '../core/page/lazyPage.ts';
import { OverlayStage } from '../core/page/OverlayStage.tsx';
import { hasRouteFlag } from '../core/page/pageKind.ts';
import { useOwnSource } from '../core/page/useOwnSource.ts';
import { useSceneValue } from '../core/scene/useSceneValue.ts';
import { MotionFeelProvider } from '../core/theme/motionFeel.tsx';
import { SlotStateStyles } from '../core/theme/SlotStateStyles.tsx';
import { useReducedMotionAttribute } from '../core/theme/useReducedMotionAttribute.ts';
import { useTheme } from '../core/theme/useTheme.ts';
import { OverlayScene } from '../overlays/OverlayScene.tsx';
import { overlayDesignSize } from '../overlays/overlayDesignSize.ts';
import { graphicPageLoader, overlayTable } from '../overlays/overlayTable.ts';
import { MovingLayer } from '../overlays/program/MovingLayer.tsx';
import { controlLoader, findRoute } from './routes.ts';
import { useSessionPreparer } from './useSessionPreparer.ts';

// No source in OBS needs these two.
const loadAddressNotice = () => import('./SourceAddressNotice.tsx').then((m) => m.SourceAddressNotice);
/**
 * OnStage asks for this only when the page sits in a frame, where window.parent differs from
 * window. A page that is its own top window gets a Fragment instead and never fetches the editing
 * code.
 */
const loadLayoutEdit = () => import('../core/edit/LayoutEditProvider.tsx').then((m) => m.LayoutEditProvider);

/** `route` is what follows "#" in the address. */
export function AppRoot({ route }: { route: string }) {
  useReducedMotionAttribute(route);
  useTheme();
  return renderRoute(route);
}

/**
 * A plain function that AppRoot calls while it renders, not a component. It must call no hooks
 * itself: the switch leaves at a different place for each kind of target. Hooks belong in the
 * components that it returns.
 */
function renderRoute(route: string): ReactNode {
  const target = findRoute(route);
  switch (target.kind) {
    case 'custom':
      // With a null key OnStage looks up no overlay and hands useOwnSource a null size.
      return (
        <OnStage route={route} overlayKey={null}>
          <Custom id={target.id} draft={target.draft} />
        </OnStage>
      );
    case 'overlay':
      // An overlay can have an address in the registry and still no code in overlayTable. Such a
      // key ends at the same notice as an unknown address, just as pageLoader has nothing to fetch
      // for it.
      return overlayTable[target.overlayKey] ? (
        <OnStage route={route} overlayKey={target.overlayKey}>
          <SingleOverlay overlayKey={target.overlayKey} interactive={hasRouteFlag(route, 'control=1')} />
        </OnStage>
      ) : (
        <AddressNotice route={route} />
      );
    case 'page': {
      // On a stage this page leaves overlayKey undefined, not null as a custom graphic does.
      // OnStage passes that difference on to useOwnSource and useSessionPreparer, so the two can't
      // be swapped freely.
      const page = <Page load={target.page.load} />;
      return target.page.stage ? <OnStage route={route}>{page}</OnStage> : page;
    }
    case 'unknown':
      return <AddressNotice route={route} />;
    case 'control':
      return <Page load={controlLoader} />;
  }
}

function AddressNotice({ route }: { route: string }) {
  // The loader is a constant of the module, so every render hands lazyPage the same function. A
  // component type that changed between renders would make React drop the mounted tree and build
  // it anew.
  const Notice = lazyPage(loadAddressNotice);
  return <Notice route={route} />;
}

function Page({ load }: { load: () => Promise<ComponentType> }) {
  const Loaded = lazyPage(load);
  return <Loaded />;
}

function Custom(props: { id: string; draft: boolean }) {
  const Graphic = lazyPage(graphicPageLoader);
  return <Graphic {...props} />;
}

/** An overlay comes and goes in OBS as in the program; its own window in the application shows it also while it is off. */
function SingleOverlay({ overlayKey, interactive }: { overlayKey: OverlayKey; interactive: boolean }) {
  // The switch in the scene decides, unless the route has the flag control=1: then interactive is
  // true and the layer is shown whatever isOn says.
  const isOn = useSceneValue((config) => isOverlayOn(config, overlayKey));
  return (
    <MovingLayer overlayKey={overlayKey} isGraphic={false} shown={isOn || interactive}>
      <OverlayScene overlayKey={overlayKey} source="overlay-scene" interactive={interactive} />
    </MovingLayer>
  );
}

interface StageProps {
  route: string;
  /** Of a page that shows one overlay; null for one that shows none of them. */
  overlayKey?: OverlayKey | null;
  children: ReactNode;
}

function OnStage({ route, overlayKey, children }: StageProps) {
  // The size is derived from the scene configuration. It is compared by content, so a new object
  // with the same numbers doesn't count as another size.
  const size = useSceneValue(
    (config) => (overlayKey ? overlayDesignSize(overlayKey, null, config) : null),
    equal,
  );
  // Without a key, null or undefined goes through as it is and findOverlay isn't called. A result
  // of null also keeps the stage from being grounded, even when the route has control=1.
  const alone = useOwnSource(size, overlayKey && findOverlay(overlayKey));
  useSessionPreparer(overlayKey);
  // Only the monitor moves what is in its page.
  const LayoutEdit = window.parent === window ? Fragment : lazyPage(loadLayoutEdit);
  return (
    <LayoutEdit>
      <MotionFeelProvider>
        <ShowingOverlaysProvider>
          <CoverProvider>
            <SlotStates />
            <OverlayStage alone={alone} grounded={alone !== null && hasRouteFlag(route, 'control=1')}>
              {children}
            </OverlayStage>
          </CoverProvider>
        </ShowingOverlaysProvider>
      </MotionFeelProvider>
    </LayoutEdit>
  );
}

/**
 * A component of its own because it takes the whole configuration: every change of the scene
 * renders it again. Read in OnStage, the same value would render the stage and its providers each
 * time.
 */
function SlotStates() {
  const { theme } = useTheme();
  const config = useSceneValue((all) => all);
  return <SlotStateStyles theme={theme} config={config} />;
}
