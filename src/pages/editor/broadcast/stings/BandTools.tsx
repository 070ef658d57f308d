/*
 * Edits the look of the plain band for one moment: colour, words, how long it holds, and the logo.
 * Values are read from the scene through selectors and written back as partial patches, so a
 * control only touches its own key. Colour and words belong to the moment, while the logo is one
 * setting shared by the whole band. The hold has its own path, because a flag moment keeps it in a
 * second place.
 */
import equal from 'fast-deep-equal';
import type { BandMomentLook } from '#common/domain/scene/stings/band.ts';
import { isFlagMoment, type StingKind } from '#common/domain/stings.ts';
import type { Patch } from '#common/lib/patched.ts';
import { useSceneStore } from '../../../core/scene/sceneStore.ts';
import { useSceneControls } from '../../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Check } from '../../../core/ui/Check.tsx';
import { Line } from '../../../core/ui/Line.tsx';
import { NumberField } from '../../../core/ui/NumberField.tsx';
import { ResetKey } from '../../../core/ui/ResetKey.tsx';
import { TextField } from '../../../core/ui/TextField.tsx';
import { momentLook } from '../../../logic/stings/stingPlay.ts';
import { useLookEditor } from '../../look/lookEditor.ts';
import { KitColourField } from '../../style/KitColourField.tsx';
import { LogoLine } from './LogoLine.tsx';

/** As the settings of the show hold it. */
const holdSec = { min: 0.8, max: 5 } as const;
/**
 * Counts characters, not words: it becomes the maxLength of the text field.
 */
const MAX_WORDS = 24;

/** How the plain band of one moment looks. */
export function BandTools({ moment }: { moment: StingKind }) {
  const t = useTranslate();
  const editor = useLookEditor();
  const store = useSceneStore();
  const { setters } = useSceneControls();
  // Compared by content, so that a look with the same values does not count as a change.
  const look = useSceneValue((config) => momentLook(config, moment), equal);
  const logo = useSceneValue(({ stings }) => stings.band?.logo ?? 'auto');
  const hasOwnHold = useSceneValue(({ stings, flagStings }) => {
    // Looks in the same two places that changeHold writes to, so the reset key shows when either
    // of them holds a value, even one equal to the default.
    const own = isFlagMoment(moment) ? flagStings.moments[moment]?.holdMs : undefined;
    return (own ?? stings.band?.moments[moment]?.holdMs) !== undefined;
  });
  // A key that is present with undefined becomes null and is cleared, while a key left out of the
  // patch stays as it is. So { color: undefined } turns into { color: null } and leaves the label
  // alone.
  const change = (patch: Patch<BandMomentLook>) => {
    // Null takes a setting away.
    const changes = Object.fromEntries(Object.entries(patch).map(([key, value]) => [key, value ?? null]));
    setters.setStings({ band: { moments: { [moment]: changes } } });
  };
  // Takes milliseconds, or null to reset. The field works in seconds with one decimal: 2340 ms is
  // shown as 2.3, and a committed 2.5 arrives here as 2500. For a flag moment both places change
  // in one patch; if only the band's were written, an older flag value would still win.
  const changeHold = (holdMs: number | null) => {
    const moments = { [moment]: { holdMs } };
    // At flags their own counts before the band's.
    store.change({ stings: { band: { moments } }, ...(isFlagMoment(moment) && { flagStings: { moments } }) });
  };
  // An emptied field gives an empty string, which is turned into undefined so that the colour is
  // cleared instead of stored as blank.
  const setColour = (color: string) => change({ color: color || undefined });
  const colour = t('control.studio.stings.colour');
  const hold = t('control.studio.stings.hold');
  return (
    <>
      <Line
        size="s"
        label={colour}
        mark={look.color && <ResetKey label={colour} onReset={() => change({ color: undefined })} />}
      >
        <KitColourField
          value={look.color ?? ''}
          placeholder={t('control.studio.stings.momentColour')}
          onCommit={setColour}
          onTry={(color) => editor.rehearse(color === null ? null : () => setColour(color))}
        />
      </Line>
      <Line size="s" label={t('control.studio.stings.words')}>
        <TextField
          value={look.label ?? ''}
          placeholder={t('control.studio.stings.wordsDefault')}
          maxLength={MAX_WORDS}
          disabled={look.hideLabel}
          onCommit={(label) => change({ label: label.trim() || undefined })}
        />
      </Line>
      <Check
        tries
        checked={look.hideLabel ?? false}
        onChange={(isHidden) => change({ hideLabel: isHidden || undefined })}
      >
        {t('control.studio.stings.hideWords')}
      </Check>
      <Line
        size="s"
        label={hold}
        tip={t('control.studio.stings.holdRange', { ...holdSec })}
        mark={hasOwnHold && <ResetKey label={hold} onReset={() => changeHold(null)} />}
      >
        <NumberField
          value={Math.round(look.holdMs / 100) / 10}
          {...holdSec}
          step={0.1}
          decimals={1}
          unit="s"
          onCommit={(seconds) => changeHold(Math.round(seconds * 1000))}
        />
      </Line>
      <LogoLine
        value={logo}
        tip={t('control.studio.stings.bandLogoHint')}
        onChange={(next) => setters.setStings({ band: { logo: next === 'auto' ? null : next } })}
      />
    </>
  );
}
