/*
 * Shows a button that opens the `myData` dialog by writing its kind to the `windowDialog` store.
 * Where that dialog isn't among the offered ones, the section is left out.
 */
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { PanelSection } from '../../core/ui/PanelSection.tsx';
import { useStore } from '../state/store.ts';
import { offeredDialogs, windowDialog } from '../state/windowDialog.ts';
import './elementTexts.ts';

/** The way to the operator's own tables. */
export function LeagueTablesLink() {
  const t = useTranslate();
  const isOffered = useStore(offeredDialogs, (kinds) => kinds.includes('myData'));
  // Otherwise the button would ask for a dialog that isn't on offer.
  if (!isOffered) return null;
  return (
    <PanelSection
      title={t('control.studio.frame.data.league')}
      hint={t('control.studio.frame.data.leagueHint')}
    >
      <Button icon="table" onClick={() => windowDialog.set({ kind: 'myData' })}>
        {t('control.studio.data.group.league')}
      </Button>
    </PanelSection>
  );
}
