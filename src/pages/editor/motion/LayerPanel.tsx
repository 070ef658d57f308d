/*
 * Sets entrance, exit and emphasis for the layers that are selected. The last one selected
 * supplies the values that are shown, while entrance and exit edits go to the whole selection.
 * Times for new movements come from the feel found in the draft. Emphasis, text animation and
 * keyframes appear only for a single layer, as their editors take one element.
 */
import { motionLimits } from '#common/document/format/limits.ts';
import { patched } from '#common/lib/patched.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Empty } from '../../core/ui/Empty.tsx';
import { PanelSection } from '../../core/ui/PanelSection.tsx';
import { changeElements } from '../doc/elements.ts';
import { exitFor } from '../doc/exits.ts';
import { useBuilder, useGraphic } from '../graphic/builder.ts';
import { useSelected } from '../graphic/useSelected.ts';
import { DurationField } from '../style/motion/DurationField.tsx';
import { EntranceSection } from '../style/motion/EntranceSection.tsx';
import { tileOfEntrance, withEntrance } from '../style/motion/entrances.ts';
import { EmphasisFields } from './EmphasisFields.tsx';
import { ExitChips } from './ExitChips.tsx';
import { KeyframesSection } from './keyframes/KeyframesSection.tsx';
import { TextAnimationSection } from './keyframes/TextAnimationSection.tsx';
import { detectFeel, feelTimings, moves } from './recipes/feels.ts';
import { usePickedExits } from './usePickedExits.ts';
import './motionTexts.ts';
import './motion.css';

/** Shorter, nobody sees that anything moves, ms. */
const SHORTEST_MS = 50;

/** How the selected layers come, go and draw the eye. */
export function LayerPanel() {
  const t = useTranslate();
  const builder = useBuilder();
  const { elements, inRow } = useSelected();
  // The selector works on the whole document, not on the selection, so a layer gets times that fit
  // the rest of the graphic. Broadcast stands in when no feel is found.
  const feel = useGraphic(detectFeel) ?? 'broadcast';
  // Tells for a layer which exit was picked for it, so that a new entrance leaves a chosen exit
  // alone and takes the other kind along.
  const { exitOf } = usePickedExits();
  // Undefined for an empty selection, which the next line catches.
  const active = elements.at(-1);
  // Has to come after the hooks above, which must run in the same order on each render. Rows of a
  // list get the same hint as no selection.
  if (!active || inRow) return <Empty icon="player-play" fact={t('control.studio.animate.layerEmpty')} />;
  // Used when a tile or an exit is chosen; the fields for delay and duration write their own
  // numbers.
  const { enterMs, exitMs } = feelTimings[feel];
  const { enter } = active;
  const isAlone = elements.length === 1;
  // Sets the same time on each selected layer instead of shifting it: delays of 100 and 400 both
  // become 200 when 200 is entered. Layers whose entrance doesn't move are returned as they are,
  // so none gains an entrance by this. The exit is not touched. A delay of 0 comes in as
  // undefined.
  const retime = (change: { delayMs?: number | undefined; durationMs?: number }) =>
    builder.change(
      (doc, selection) =>
        changeElements(doc, selection, (element) =>
          moves(element.enter) ? patched(element, { enter: patched(element.enter, change) }) : element,
        ),
      'enterTime',
    );
  return (
    <>
      <EntranceSection
        current={tileOfEntrance(enter)}
        edit={(tile) => (doc, selection) =>
          changeElements(doc, selection, (element) => withEntrance(element, tile, enterMs, exitOf(element)))
        }
      >
        {moves(enter) && (
          <>
            <DurationField
              label={t('control.studio.animate.delay')}
              value={enter.delayMs ?? 0}
              max={motionLimits.delayMs[1]}
              onChange={(ms) => retime({ delayMs: ms || undefined })}
            />
            <DurationField
              label={t('control.studio.animate.duration')}
              value={enter.durationMs}
              min={SHORTEST_MS}
              max={motionLimits.durationMs[1]}
              onChange={(durationMs) => retime({ durationMs })}
            />
          </>
        )}
      </EntranceSection>
      <PanelSection title={t('control.studio.animate.exit')}>
        <ExitChips
          elements={[active]}
          targets={elements}
          edit={(choice) => (doc, selection) =>
            changeElements(doc, selection, (element) =>
              patched(element, { exit: exitFor(element.enter, choice, exitMs) }),
            )
          }
        />
      </PanelSection>
      {isAlone && (
        <>
          <PanelSection title={t('control.studio.animate.while')}>
            <EmphasisFields element={active} />
          </PanelSection>
          {(active.type === 'text' || active.type === 'dataText') && (
            <TextAnimationSection element={active} />
          )}
          <KeyframesSection element={active} />
        </>
      )}
    </>
  );
}
