import { useEffect, useMemo, useState } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { DesignSting } from '#common/domain/scene/stings/designs.ts';
import { motionReduced } from '../../../core/page/pageKind.ts';
import { AlwaysShowContext } from '../../custom/contexts.ts';
import { Graphic } from '../../custom/core/Graphic.tsx';

interface Props {
  def: GraphicDoc;
  entry: DesignSting;
  /** Stays as it is. */
  still?: boolean;
}

/** A graphic of the operator's own as a sting: when its cover ends, its parts leave as they were designed to. */
export function DesignStingFx({ def, entry, still = false }: Props) {
  const [isLeaving, setLeaving] = useState(false);
  const [reduced] = useState(() => motionReduced());
  const stays = still || reduced;
  useEffect(() => {
    if (stays) return;
    const timer = setTimeout(setLeaving, entry.coverEndMs, true);
    return () => clearTimeout(timer);
  }, [stays, entry.coverEndMs]);
  // The renderer shows the way out of whatever is taken away.
  const shown = useMemo(() => (isLeaving ? { ...def, elements: [] } : def), [def, isLeaving]);
  return (
    <div
      className="st-design"
      data-testid="design-sting"
      data-design-id={def.id}
      data-leaving={isLeaving || undefined}
      data-still={still || undefined}
    >
      <AlwaysShowContext value>
        <Graphic def={shown} {...(stays && { motion: 'reduced' })} />
      </AlwaysShowContext>
    </div>
  );
}
