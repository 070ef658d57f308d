/*
 * Shows the quick settings of the open graphic with the race day section below them, and lets the
 * user switch the settings between plain use and managing. OptionsPanel owns that switch, because
 * a request from outside can turn it on just as the pencil key can. QuickSettings reads the
 * settings from the draft and writes suggested ones back with builder.change. When an own option
 * is kept or stopped, NewOptionCard reports back and the keyboard is led on from there.
 */
import { useEffect, useRef, useState } from 'react';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Empty } from '../../core/ui/Empty.tsx';
import { useBuilder, useGraphic } from '../graphic/builder.ts';
import type { PanelRequest } from '../state/panels.ts';
import { AddSettings } from './settings/AddSettings.tsx';
import { ManageRow, MostLetters } from './settings/ManageRow.tsx';
import { setControls } from './settings/manage.ts';
import { ManageOptions, NewOptionCard } from './settings/OwnChoice.tsx';
import { newOption } from './settings/ownChoice.ts';
import { QuickSetting } from './settings/QuickSetting.tsx';
import { RaceDaySection } from './show/RaceDaySection.tsx';
import { suggestQuickSettings } from './suggest/suggestQuickSettings.ts';
import { useSuggestOptions } from './suggest/useSuggestOptions.ts';
import './raceDayTexts.ts';
import './raceDay.css';

/** Whoever asked is taken there once: the panel opens again as it was left. */
let taken: PanelRequest | undefined;

/** What others may change about the graphic without its layers, and what of it during a show. */
export function OptionsPanel({ request }: { request?: PanelRequest }) {
  const { draft } = useBuilder();
  // Whoever comes back with a changed graphic goes on where he began.
  const [isManaging, setManaging] = useState(() => newOption.get()?.before.id === draft.id);
  const raceDay = useRef<HTMLDivElement>(null);
  useEffect(() => {
    // Requests are compared by identity: the same object does nothing when the panel mounts again,
    // while a new object for the same tab counts as a new request.
    if (!request || request === taken) return;
    taken = request;
    // A request can only turn managing on; one for another tab leaves it as it is.
    if (request.tab === 'manage') setManaging(true);
    if (request.tab !== 'raceDay') return;
    // The panel itself gives the keyboard to its first control.
    const frame = requestAnimationFrame(() => {
      // The scrolling is done here with the section's top edge at the top, so the focus below must
      // not scroll a second time. The section can take the focus only because of its tabIndex of
      // -1.
      raceDay.current?.scrollIntoView({ block: 'start' });
      raceDay.current?.focus({ preventScroll: true });
    });
    // Drops a frame still waiting when the panel goes or another request comes, so that an older
    // request can't take the focus later.
    return () => cancelAnimationFrame(frame);
  }, [request]);
  return (
    <>
      <QuickSettings isManaging={isManaging} onManage={setManaging} />
      <div ref={raceDay} tabIndex={-1} className="opt-race-day">
        <RaceDaySection />
      </div>
    </>
  );
}

/**
 * The state lies in OptionsPanel, which also sets it from a request or an option that was begun.
 */
interface Props {
  isManaging: boolean;
  onManage: (on: boolean) => void;
}

/**
 * While managing, each setting gets its ManageRow above it. That row has the name in a field, so
 * QuickSetting hides its own label.
 */
function QuickSettings({ isManaging, onManage }: Props) {
  const t = useTranslate();
  const builder = useBuilder();
  const options = useSuggestOptions();
  const controls = useGraphic((draft) => draft.controls ?? []);
  // Undefined in a graphic without layers; the key that selects the last layer is then disabled.
  const last = useGraphic((draft) => draft.elements.at(-1)?.id);
  const [isNothing, setNothing] = useState(false);
  const manageKey = useRef<HTMLButtonElement>(null);
  // Ends the work of NewOptionCard. Without a field nothing was made, and the focus goes to the
  // manage key, since the card with the pressed button disappears. With one, managing has to be on
  // first, because the name fields are drawn only then; the frame gives them time to appear.
  const nameOption = (fieldId?: string) => {
    if (!fieldId) return manageKey.current?.focus();
    onManage(true);
    requestAnimationFrame(() => {
      const field = document.getElementById(fieldId);
      // A field that isn't there gives null, which this check turns away as well.
      if (field instanceof HTMLInputElement) field.select();
    });
  };
  const suggest = () => {
    const found = suggestQuickSettings(builder.draft.elements, options);
    // Changes the hint under the key: after a search without result it says so, and a later search
    // that finds something resets it.
    setNothing(found.length === 0);
    // An empty result is not written, so a fruitless search makes no change to the graphic.
    if (found.length > 0) builder.change(setControls(() => found));
  };
  return (
    <section className="ui-section" aria-label={t('control.studio.quick.aria')}>
      <p className="ui-section-hint">{t('control.studio.quick.intro')}</p>
      {controls.length === 0 && (
        <Empty
          icon="adjustments-horizontal"
          fact={t('control.studio.quick.empty')}
          action={
            <Button icon="sparkles" onClick={suggest}>
              {t('control.studio.quick.suggest')}
            </Button>
          }
        >
          <span role="status">
            {t(isNothing ? 'control.studio.quick.suggestNone' : 'control.studio.quick.suggestHint')}
          </span>
        </Empty>
      )}
      <NewOptionCard onEnd={nameOption} />
      <div className="opt-settings">
        {controls.map((control, index) => (
          <div key={control.id} className={isManaging ? 'opt-managed' : undefined}>
            {isManaging && <ManageRow control={control} index={index} count={controls.length} />}
            <QuickSetting control={control} hidesLabel={isManaging} />
            {isManaging && control.kind === 'choice' && <ManageOptions control={control} />}
            {isManaging && control.kind === 'text' && <MostLetters control={control} />}
          </div>
        ))}
      </div>
      <div className="opt-keys">
        <Button
          size="s"
          icon="stack-2"
          disabled={last === undefined}
          onClick={() => last !== undefined && builder.select([last])}
        >
          {t('control.studio.quick.editLayers')}
        </Button>
        <Button ref={manageKey} size="s" icon="pencil" on={isManaging} onClick={() => onManage(!isManaging)}>
          {t(isManaging ? 'control.studio.quick.done' : 'control.studio.quick.manage')}
        </Button>
      </div>
      {controls.length === 0 && !isManaging && (
        <p className="ui-section-hint">{t('control.studio.quick.emptyHint')}</p>
      )}
      {isManaging && <AddSettings />}
    </section>
  );
}
