/*
 * Draws the other layers of the program around the edited graphic, as they are on air now.
 * `Layers` builds the list in program order, drops whatever would show the edited graphic, and
 * asks `useOnAir` about the rest.
 */
import { graphicKey } from '#common/domain/overlays/lookup.ts';
import { CUSTOM_GRAPHICS, PROGRAM_ORDER } from '#common/domain/overlays/programOrder.ts';
import { sceneAndPageOverrides } from '../../core/theme/sceneAndPageOverrides.ts';
import { useTheme } from '../../core/theme/useTheme.ts';
import { ProgramLayer } from '../../overlays/program/ProgramLayer.tsx';
import { useOnAir } from '../../overlays/program/useOnAir.ts';
import { type OverlayCatalogueEntry, useGraphicEntries } from '../../overlays/useOverlayCatalogue.ts';
import { InItsLook } from '../preview/InItsLook.tsx';
import '../../overlays/program/program.css';

type Layer = Pick<OverlayCatalogueEntry, 'key' | 'custom'>;

/** The rest of the show, so that the graphic finds its place beside it. `own`: its key. */
export function ProgramBehind({ own }: { own: string }) {
  // `Layers` is a component of its own so that its hooks, `useTheme` among them, run inside
  // `InItsLook` and not outside of it.
  return (
    <InItsLook>
      <Layers own={own} />
    </InItsLook>
  );
}

function Layers({ own }: { own: string }) {
  const graphics = useGraphicEntries();
  const replaced = sceneAndPageOverrides(useTheme().theme);
  // One entry of the order stands for all custom graphics and is replaced by them in its place.
  // The others carry only a key, so `custom` is undefined for them. A layer whose override leads
  // to `own` goes as well, or the edited graphic would be there twice.
  const layers = PROGRAM_ORDER.flatMap((key): readonly Layer[] =>
    key === CUSTOM_GRAPHICS ? graphics : [{ key }],
  ).filter(({ key }) => key !== own && graphicKey(replaced[key] ?? '') !== own);
  const { on, killed } = useOnAir(layers.map(({ key }) => key));
  // Layers that are not shown are still rendered, with `shown` false; a killed one counts as not
  // shown even if it is on.
  return layers.map(({ key, custom }) => (
    <ProgramLayer
      key={key}
      overlayKey={key}
      graphic={custom}
      shown={on.includes(key) && !killed.includes(key)}
      keep={false}
      called={false}
      interactive={false}
    />
  ));
}
