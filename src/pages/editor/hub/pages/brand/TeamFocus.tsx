/*
 * Edits three values of the look's brand: the team's name, its colour and the car in focus. Each
 * is read from the look on every render and written back with `setBrand` through the look editor,
 * so the panel keeps no copy. The car passes through a pair of converters, `carInFocus` for
 * showing and `focusOnCar` for storing.
 */
import { useTranslate } from '../../../../core/texts/useTranslate.ts';
import { Line } from '../../../../core/ui/Line.tsx';
import { PanelSection } from '../../../../core/ui/PanelSection.tsx';
import { ResetKey } from '../../../../core/ui/ResetKey.tsx';
import { TextField } from '../../../../core/ui/TextField.tsx';
import { carInFocus, focusOnCar } from '../../../brand/focusCar.ts';
import { ColourCodeField } from '../../../brand/kit/ColourCodeField.tsx';
import { setBrand } from '../../../look/edits.ts';
import { useLook, useLookEditor } from '../../../look/lookEditor.ts';
import '../pagesTexts.ts';

/** Shown where none is chosen, and where the stored one has no code of six digits. */
const USUAL = '#f0f000';

/** The team and the car that graphics pick out. */
export function TeamFocus() {
  const t = useTranslate();
  const editor = useLookEditor();
  // A look may have no brand at all, hence the `{}`. The default for `teamName` covers undefined
  // only; null is caught by the `?? ''` at the field.
  const { teamName = '', teamColor, focusTeam } = useLook((look) => look.brand) ?? {};
  // `#F0F000` passes, `#ff0` and `#ff000080` don't. A stored colour that fails leaves the field
  // empty with the usual one as placeholder, yet its reset key still shows, because that key asks
  // for `teamColor` itself.
  const isHex = /^#[\da-f]{6}$/i.test(teamColor ?? '');
  return (
    <PanelSection title={t('control.studio.kit.team')} hint={t('control.studio.kit.team.hint')}>
      <Line label={t('control.studio.kit.teamName')}>
        <TextField
          wide
          data-stored
          value={teamName ?? ''}
          onChange={(text) => editor.edit(setBrand({ teamName: text || undefined }), 'teamName')}
        />
      </Line>
      <Line label={t('control.studio.kit.teamColour')}>
        <ColourCodeField
          label={t('control.studio.kit.teamColour')}
          value={isHex ? (teamColor ?? '') : ''}
          placeholder={USUAL}
          onCommit={(colour) => editor.edit(setBrand({ teamColor: colour }), 'teamColor')}
        />
        {teamColor && (
          <ResetKey
            label={t('control.studio.kit.teamColour')}
            onReset={() => editor.edit(setBrand({ teamColor: undefined }))}
          />
        )}
      </Line>
      <Line label={t('control.studio.kit.teamCar')}>
        <TextField
          wide
          data-stored
          placeholder={t('control.studio.kit.teamCarPh')}
          value={carInFocus(focusTeam)}
          onChange={(text) => editor.edit(setBrand({ focusTeam: focusOnCar(text) }), 'focusTeam')}
        />
      </Line>
    </PanelSection>
  );
}
