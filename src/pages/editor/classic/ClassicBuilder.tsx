import type { BuilderController } from '../graphic/builder.ts';
import type { EditorIntent } from '../state/intent.ts';
import { GraphicStudio } from '../studio/GraphicStudio.tsx';
import { Inspector } from '../studio/Inspector.tsx';
import { BuilderRail } from './BuilderRail.tsx';

interface Props {
  builder: BuilderController;
  back?: EditorIntent;
}

/** One graphic between what can be added and the settings of what is selected. */
export function ClassicBuilder({ builder, back }: Props) {
  return (
    <GraphicStudio
      builder={builder}
      back={back}
      sides={{
        start: <BuilderRail />,
        end: (
          <aside className="cl-inspector" data-region>
            <Inspector />
          </aside>
        ),
      }}
    />
  );
}
