/*
 * Lays out the studio for one graphic, with the rail at the start and the inspector in a labelled
 * region at the end. It keeps no state: the builder and the way back go on to the studio as they
 * came.
 */
import { useTranslate } from '../../core/texts/useTranslate.ts';
import type { BuilderController } from '../graphic/builder.ts';
import type { EditorIntent } from '../state/intent.ts';
import { GraphicStudio } from '../studio/GraphicStudio.tsx';
import { Inspector } from '../studio/Inspector.tsx';
import { BuilderRail } from './BuilderRail.tsx';
import './classicTexts.ts';

interface Props {
  builder: BuilderController;
  /**
   * May be left out; the studio then gets undefined.
   */
  back?: EditorIntent;
}

/** One graphic between what can be added and the settings of what is selected. */
export function ClassicBuilder({ builder, back }: Props) {
  const t = useTranslate();
  return (
    <GraphicStudio
      builder={builder}
      back={back}
      sides={{
        start: <BuilderRail />,
        end: (
          <aside className="cl-inspector" aria-label={t('control.studio.classic.settings')} data-region>
            <Inspector />
          </aside>
        ),
      }}
    />
  );
}
