/*
 * Lists the rows for how long stings stay, one time for replays and one for flags, below a button
 * that leads to the panel where stings are made. The two times belong to different sections of the
 * config, so each has its own row builder and setter.
 */
import { flagStings } from '#common/domain/scene/stings/flagStings.ts';
import { stings } from '#common/domain/scene/stings/section.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { hasControlPage, openControlPage } from '../../core/windows/controlNavigation.ts';
import type { FormRow } from '../kit/rows.ts';
import { sectionRows } from '../kit/sectionRows.ts';
import '../../core/texts/panels/panelTexts.ts';
import './sponsorFormTexts.ts';

const replays = sectionRows(
  stings,
  (config) => config.stings,
  (part, { setStings }) => setStings(part),
);
const flags = sectionRows(
  flagStings,
  (config) => config.flagStings,
  (part, { setFlagStings }) => setFlagStings(part),
);
/**
 * Both times are stored in milliseconds and shown in seconds: one step of 0.3 changes holdMs by
 * 300.
 */
const hold = { as: 'seconds', step: 0.3, decimals: 1 } as const;

/** All but the quick settings, which switch them; the stings themselves are made in a panel of their own. */
export const stingsRows: readonly FormRow[] = [
  { kind: 'own', Content: StudioKey },
  replays.stepper('holdMs', 'control.ovf.stings.bandHold', hold),
  { kind: 'note', textKey: 'control.ovf.stings.note' },
  flags.stepper('holdMs', 'control.ovf.stings.flagHold', hold),
  { kind: 'note', textKey: 'control.ovf.stings.flagNote' },
];

function StudioKey() {
  const t = useTranslate();
  // Where that page can't be opened the row stays empty. The hook has to run before this return,
  // since React needs the same hooks on each render.
  if (!hasControlPage('settings', 'scenes')) return null;
  return (
    <div>
      <Button
        icon="transition-right"
        onClick={() => openControlPage('settings', 'scenes', t('control.dock.panel.stings'))}
      >
        {t('control.ovf.stings.openStudio')}
      </Button>
    </div>
  );
}
