/*
 * Shows the short list of settings for the current selection: the inspector sections that pass a
 * filter, then the tool lines, then one section with size, text fit and opacity if something is
 * selected. The selection comes in as a prop, while opacity is written back through the builder.
 */
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Line } from '../../core/ui/Line.tsx';
import { PanelSection } from '../../core/ui/PanelSection.tsx';
import { Slider } from '../../core/ui/Slider.tsx';
import { FitLine } from '../appearance/TextFit.tsx';
import { patchStyle } from '../doc/elements.ts';
import { useBuilder } from '../graphic/builder.ts';
import type { Selected } from '../graphic/useSelected.ts';
import { FrameFields } from '../style/FrameFields.tsx';
import { InspectorSections } from './InspectorSections.tsx';
import { inspectorSections } from './sections.ts';
import { ToolLines } from './ToolLines.tsx';

/** What is changed most about the selected elements, one a line. */
export function Essentials({ selected }: { selected: Selected }) {
  // The first element decides whether the lines below appear at all; it is undefined when nothing
  // is selected.
  const [element, ...others] = selected.elements;
  const isText = element?.type === 'text' || element?.type === 'dataText';
  // A section whose `essential` is true passes whatever is selected, another truthy value passes
  // only while nothing is; `shows` has to agree in both cases. The fit line needs a single text,
  // and opacity is read from the last selected element.
  return (
    <>
      <InspectorSections
        sections={inspectorSections.filter(
          ({ essential, shows }) => (essential === true || (essential && !element)) && shows(selected),
        )}
      />
      <ToolLines />
      {element && (
        <PanelSection>
          <FrameLine />
          {isText && others.length === 0 && <FitLine fit={element.fit} />}
          <OpacityLine opacity={selected.elements.at(-1)?.style?.opacity} />
        </PanelSection>
      )}
    </>
  );
}

function FrameLine() {
  const t = useTranslate();
  return (
    <Line label={t('control.studio.arrange.size')} size="s">
      <FrameFields />
    </Line>
  );
}

/**
 * Stored from 0 to 1 and shown in percent: 0.35 appears as 35, and sliding to 40 stores 0.4. At
 * 100 it stores undefined, which reads back as the default of 1.
 */
function OpacityLine({ opacity = 1 }: { opacity?: number }) {
  const t = useTranslate();
  const builder = useBuilder();
  return (
    <Line label={t('control.studio.allSettings.opacity')} size="s">
      <Slider
        min={0}
        max={100}
        step={5}
        value={Math.round(opacity * 100)}
        unit="%"
        onChange={(percent) =>
          builder.change(patchStyle({ opacity: percent === 100 ? undefined : percent / 100 }), 'opacity')
        }
      />
    </Line>
  );
}
