// The program: every overlay that is on air, each on a layer of its own. OBS, the operator's monitor and the video output
// show this page.
import { keepMounted } from '#common/domain/overlays/lookup.ts';
import { CUSTOM_GRAPHICS, PROGRAM_ORDER } from '#common/domain/overlays/programOrder.ts';
import { useLayoutEdit } from '../../core/edit/useLayoutEdit.ts';
import { hasRouteFlag } from '../../core/page/pageKind.ts';
import { type OverlayCatalogueEntry, useGraphicEntries } from '../useOverlayCatalogue.ts';
import { ProgramLayer } from './ProgramLayer.tsx';
import { SignalTestPattern } from './SignalTestPattern.tsx';
import { useBodyClass } from './useBodyClass.ts';
import { useOnAir } from './useOnAir.ts';
import { useOpening } from './useOpening.ts';
import { usePreparedOverlays } from './usePreparedOverlays.ts';

export function Program() {
  useBodyClass('program');
  useBodyClass('pm-monitor-bg', hasRouteFlag(location.hash, 'monitor=1'));
  return hasRouteFlag(location.hash, 'pattern=1') ? <SignalTestPattern /> : <Layers />;
}

type Layer = Pick<OverlayCatalogueEntry, 'key' | 'custom'>;

function Layers() {
  useBodyClass('program-opens', useOpening());
  const hasStarted = usePreparedOverlays();
  const interactive = hasRouteFlag(location.hash, 'control=1');
  const graphics = useGraphicEntries();
  const layers = PROGRAM_ORDER.flatMap((key): readonly Layer[] =>
    key === CUSTOM_GRAPHICS ? graphics : [{ key }],
  );
  const { on, killed } = useOnAir(layers.map(({ key }) => key));
  const called = useCalled();
  return layers.map(({ key, custom }) => {
    const isCalled = interactive && called(key);
    const isKilled = killed.includes(key);
    return (
      <ProgramLayer
        key={key}
        overlayKey={key}
        graphic={custom}
        shown={(on.includes(key) || isCalled) && !isKilled}
        keep={hasStarted && keepMounted.has(key) && !isKilled}
        called={isCalled}
        interactive={interactive}
      />
    );
  });
}

/** Whether the operator has picked the overlay to see it or to place it, also while it is off. */
function useCalled(): (key: string) => boolean {
  const { editing, forcedKeys, previewKey } = useLayoutEdit();
  return (key) => key === previewKey || (editing && forcedKeys.includes(key));
}
