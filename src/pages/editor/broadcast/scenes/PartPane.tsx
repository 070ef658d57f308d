/*
 * Shows the properties of the one picked part and lets the operator hide it, reset it or close the
 * pane. The pick names an overlay and a slot, and usePartStyle turns it into the values the look
 * declares, along with the functions that change them. Those values decide the hint, the eye
 * button and the reset button. Closing the pane and jumping to an overlapping part change no
 * style: they write to the pickedPart store.
 */
import { hideableSlots } from '#common/domain/themes/styleRules.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { isSignalSlot } from '../../../core/theme/surfaces/slotKinds.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { PanelSection } from '../../../core/ui/PanelSection.tsx';
import type { SlotPick } from '../../preview/sheet/PartPicker.tsx';
import { OverlapNote } from '../../style/parts/OverlapNote.tsx';
import { PartProperties } from '../../style/parts/PartProperties.tsx';
import { ThemeColourNames } from '../../style/ThemeColourNames.tsx';
import { EditDesignKey } from './EditDesignKey.tsx';
import { pickedPart } from './lookView.ts';
import { PartRules } from './PartRules.tsx';
import { usePartStyle } from './usePartStyle.ts';
import './sceneTexts.ts';
import './scenes.css';

/**
 * onWhole also tells where the pane stands. When it is given, the lower section offers
 * EditDesignKey; when it is left out, the rules of the part stand there.
 */
interface Props {
  pick: SlotPick;
  /** Leads to the colours of all parts at once. Beside the sheet of all graphics they stand below, and no toolbar has the rules. */
  onWhole?: () => void;
}

/** One part of a built-in graphic, and how the look draws it. */
export function PartPane({ pick, onWhole }: Props) {
  const t = useTranslate();
  // A jump from OverlapNote copies the pick and swaps only the slot, so the overlay and the stack
  // stay as they were picked.
  const { overlayKey, slot, stack } = pick;
  // PartProperties is keyed by overlay and slot below, so its local state starts anew for another
  // part.
  const part = usePartStyle(pick);
  // An overlay without an entry gives undefined, which the comparison turns into false. In the
  // hint this comes before the test for signal slots: a slot that is both gets the note about
  // hiding.
  const isHideable = hideableSlots[overlayKey]?.includes(slot.id) === true;
  // Hiding is a declared style like the others: the button sets display to "none", and to
  // undefined to show the part again.
  const isHidden = part.declared.display === 'none';
  // Counts both groups: nothing declared and one value in even make 0 + 1, so the reset button
  // shows. A hidden part has display declared and can therefore be reset too. Keys are counted,
  // not values, so a key left with undefined would count as well.
  const isSet = Object.keys(part.declared).length + Object.keys(part.even).length > 0;
  return (
    <ThemeColourNames>
      <PanelSection
        title={t(slot.labelKey)}
        hint={t(
          isHidden
            ? 'control.te.slot.hiddenNote'
            : isHideable
              ? 'control.te.slot.hideNote'
              : isSignalSlot(overlayKey, slot.id)
                ? 'control.te.slot.signalNote'
                : 'control.te.slot.hint',
        )}
        end={
          <span className="sc-end">
            {isHideable && (
              <Button
                kind="quiet"
                size="s"
                icon={isHidden ? 'eye' : 'eye-off'}
                onClick={() => part.set({ display: isHidden ? undefined : 'none' })}
              >
                {t(isHidden ? 'control.te.slot.show' : 'control.te.slot.hide')}
              </Button>
            )}
            <Button
              kind="quiet"
              size="s"
              icon="x"
              label={t('control.studio.part.close')}
              onClick={() => pickedPart.set(null)}
            />
          </span>
        }
      >
        <OverlapNote slot={slot} stack={stack} onJump={(next) => pickedPart.set({ ...pick, slot: next })} />
        <PartProperties key={`${overlayKey}.${slot.id}`} part={part} props={slot.props} />
        <div className="sc-keys">
          {isSet && (
            <Button size="s" icon="arrow-back-up" onClick={part.reset}>
              {t('control.te.slot.resetAll')}
            </Button>
          )}
          {onWhole && (
            <Button size="s" icon="palette" onClick={onWhole}>
              {t('control.te.studio.wholeSceneColours')}
            </Button>
          )}
        </div>
      </PanelSection>
      {onWhole ? (
        <PanelSection
          title={t('control.te.studio.motionGroup')}
          hint={t('control.te.studio.motionUnavailable')}
        >
          <EditDesignKey overlayKey={overlayKey} />
        </PanelSection>
      ) : (
        <PanelSection title={t('control.studio.partRules.head')}>
          <PartRules overlayKey={overlayKey} slot={slot.id} />
        </PanelSection>
      )}
    </ThemeColourNames>
  );
}
