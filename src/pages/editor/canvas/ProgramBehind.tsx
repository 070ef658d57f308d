import { CUSTOM_GRAPHICS, PROGRAM_ORDER } from '#common/domain/overlays/programOrder.ts';
import { ProgramLayer } from '../../overlays/program/ProgramLayer.tsx';
import { useOnAir } from '../../overlays/program/useOnAir.ts';
import { type OverlayCatalogueEntry, useGraphicEntries } from '../../overlays/useOverlayCatalogue.ts';
import '../../overlays/program/program.css';

type Layer = Pick<OverlayCatalogueEntry, 'key' | 'custom'>;

/** The rest of the show as it is on air, so that the graphic finds its place beside it. `own`: its key. */
export function ProgramBehind({ own }: { own: string }) {
  const graphics = useGraphicEntries();
  const layers = PROGRAM_ORDER.flatMap((key): readonly Layer[] =>
    key === CUSTOM_GRAPHICS ? graphics : [{ key }],
  ).filter(({ key }) => key !== own);
  const { on, killed } = useOnAir(layers.map(({ key }) => key));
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
