/*
 * Offers the partner pieces of the board takeover in a list and plays the chosen one as a
 * rehearsal. The choice lives in this card alone; starting it writes a preview request to the
 * scene, which useRehearse does. Below the keys stands a way to the preview, which depends on
 * whether the studio has a dock.
 */
import { useState } from 'react';
import { jaskTourAnchors } from '../../../../control/tour/jaskTour.ts';
import { useSceneValue } from '../../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../../core/texts/useTranslate.ts';
import { Button } from '../../../../core/ui/Button.tsx';
import { nameOptions } from '../../../../core/ui/named.ts';
import { Select } from '../../../../core/ui/Select.tsx';
import { hasControlPage, openControlPage } from '../../../../core/windows/controlNavigation.ts';
import { StudioCard } from '../../StudioCard.tsx';
import { useStudio } from '../../StudioContext.ts';
import { useRehearse } from './rehearsal.ts';

/** Tries a partner's piece out where viewers don't see it. */
export function RehearseCard() {
  const t = useTranslate();
  // With a dock that is closed, the link opens it; with an open one no link is needed. Without a
  // dock the link leads to the preview's own page, if there is one.
  const { dock } = useStudio();
  const rehearse = useRehearse();
  const presets = useSceneValue((config) => config.boardTakeover.presets);
  const [pickedId, pick] = useState<string | null>(null);
  // Only the id is remembered, so a renamed piece shows its new name. Before the first pick, or
  // when the picked piece has been deleted, the first one counts: with A and B, deleting the
  // picked B leads back to A. An empty list gives undefined, which disables both the list and the
  // key.
  const picked = presets.find(({ id }) => id === pickedId) ?? presets[0];
  return (
    <StudioCard textKey="control.jask.rehearse" guide="pylon-extras" wide anchor={jaskTourAnchors.rehearse}>
      <div className="jask-keys start">
        <Select<string>
          label={t('control.jask.rehearse.preset')}
          value={picked?.id ?? ''}
          disabled={!picked}
          options={
            picked ? nameOptions(t, presets) : [{ value: '', label: t('control.jask.rehearse.noPreset') }]
          }
          onChange={pick}
        />
        <Button
          icon="player-play"
          disabled={!picked}
          onClick={() => picked && rehearse({ kind: 'preset', presetId: picked.id })}
        >
          {t('control.jask.wipes.rehearse')}
        </Button>
      </div>
      <p className="jask-small">
        {t('control.jask.rehearse.where')}{' '}
        {dock && !dock.isOpen && (
          <button type="button" className="jask-link" onClick={dock.show}>
            {t('control.jask.preview.showHere')}
          </button>
        )}
        {!dock && hasControlPage('preview') && (
          <button type="button" className="jask-link" onClick={() => openControlPage('preview')}>
            {t('control.jask.openPreview')}
          </button>
        )}
      </p>
    </StudioCard>
  );
}
