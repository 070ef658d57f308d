/*
 * Draws the toolbar for the part that was pressed, built from the groups in partTools. A group
 * appears only if the slot takes at least one of its properties, and its controls open in a float
 * through ToolKey. One style object from usePartStyle is shared by the floats and the reset
 * button, so they all read and change the same declarations. After the separator come keys that
 * get only the overlay key, then the way to all settings, and a close key that empties pickedPart.
 */
import { useRef } from 'react';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { useArrowKeys } from '../../../core/ui/useArrowKeys.ts';
import type { SlotPick } from '../../preview/sheet/PartPicker.tsx';
import { openStudioPanel } from '../../state/panels.ts';
import { Chips } from '../../style/parts/Chips.tsx';
import { PartProperties } from '../../style/parts/PartProperties.tsx';
import { PartTextControls } from '../../style/parts/PartTextControls.tsx';
import type { PartStyle } from '../../style/parts/partStyle.ts';
import { EditDesignKey } from './EditDesignKey.tsx';
import { pickedPart } from './lookView.ts';
import { LayoutKey, TowerColumnsKey } from './PageToolbar.tsx';
import { PartRules } from './PartRules.tsx';
import { type PartShadow, partShadows, partTools } from './partTools.ts';
import { ToolKey } from './ToolKey.tsx';
import { usePartStyle } from './usePartStyle.ts';
import { useRoomForWords } from './useRoomForWords.ts';
import './sceneTexts.ts';
import './scenes.css';

/** Above the page: what is set most about the part that was pressed. */
export function PartToolbar({ pick }: { pick: SlotPick }) {
  const t = useTranslate();
  const bar = useRef<HTMLDivElement>(null);
  useRoomForWords(bar);
  const { overlayKey, slot } = pick;
  const part = usePartStyle(pick);
  const name = t(slot.labelKey);
  // Reset is enabled as soon as either set holds a property: nothing in `declared` and one in
  // `even` gives 1, so there is something to take back.
  const isSet = Object.keys(part.declared).length + Object.keys(part.even).length > 0;
  return (
    <div
      ref={bar}
      role="toolbar"
      aria-label={t('control.studio.part.aria', { name })}
      className="sc-tools"
      {...useArrowKeys(bar, 'row')}
    >
      <b>{name}</b>
      {partTools.map(({ id, icon, props }) => {
        // An empty list leaves the group out. The key of the ToolKey below holds the slot id as
        // well as the group id, so another part gets fresh keys, and a float that was open for the
        // last part does not stay open for the next.
        const own = props.filter((prop) => slot.props.includes(prop));
        return (
          own.length > 0 && (
            <ToolKey key={`${slot.id}.${id}`} label={t(`control.studio.part.group.${id}`)} icon={icon}>
              {() => {
                // Text and shadow have controls of their own and take no list of properties; the
                // other groups share the general fields, limited to what the slot takes.
                if (id === 'text') return <PartTextControls part={part} />;
                if (id === 'shadow') return <ShadowChoices part={part} />;
                return <PartProperties part={part} props={own} />;
              }}
            </ToolKey>
          )
        );
      })}
      <ToolKey key={slot.id} label={t('control.studio.partRules.head')} icon="sparkles">
        {() => <PartRules overlayKey={overlayKey} slot={slot.id} />}
      </ToolKey>
      <Button
        kind="quiet"
        icon="arrow-back-up"
        title={t('control.studio.part.reset')}
        disabled={!isSet}
        onClick={part.reset}
      >
        <span className="sc-word">{t('control.studio.part.reset')}</span>
      </Button>
      <i className="sc-sep" />
      <LayoutKey overlayKey={overlayKey} />
      <EditDesignKey overlayKey={overlayKey} isTool />
      <TowerColumnsKey overlayKey={overlayKey} />
      <Button
        kind="quiet"
        icon="adjustments-horizontal"
        title={t('control.studio.part.settings')}
        onClick={() => openStudioPanel('allSettings', undefined, { focus: true })}
      >
        <span className="sc-word">{t('control.studio.part.settings')}</span>
      </Button>
      <Button
        kind="quiet"
        icon="x"
        label={t('control.studio.part.close')}
        onClick={() => pickedPart.set(null)}
      />
    </div>
  );
}

function ShadowChoices({ part }: { part: PartStyle }) {
  const t = useTranslate();
  const declared = part.declared['box-shadow'];
  const ids = Object.keys(partShadows) as PartShadow[];
  // Found by comparing the whole value, so a shadow that differs in any character from the presets
  // counts as none of them: `chosen` is undefined, the chips get 'own' as their value, and the
  // hint appears.
  const chosen = ids.find((id) => partShadows[id] === declared);
  return (
    <>
      <Chips
        label={t('control.studio.part.shadow')}
        value={chosen ?? 'own'}
        options={ids.map((value) => ({ value, label: t(`control.studio.part.shadow.${value}`) }))}
        onChange={(id) => part.set({ 'box-shadow': partShadows[id as PartShadow] })}
      />
      {!chosen && <p className="ui-section-hint">{t('control.studio.part.shadowOwn')}</p>}
    </>
  );
}
