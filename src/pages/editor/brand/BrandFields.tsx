/*
 * Edits the brand part of the look: two names, the team colour and the car in focus, followed by
 * the logo fields. Values are read with useLook and written as a setBrand edit, with the field's
 * name as its mark. Text that is empty after trimming, or an empty colour, is written as
 * undefined, so the field is unset and not stored as empty. The colour can also be rehearsed
 * before it is committed.
 */
import './brandTexts.ts';
import './brand.css';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { ColourField } from '../../core/ui/ColourField.tsx';
import { PanelSection } from '../../core/ui/PanelSection.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { setBrand } from '../look/edits.ts';
import { useLook, useLookEditor } from '../look/lookEditor.ts';
import { carInFocus, focusOnCar } from './focusCar.ts';
import { LogoFields } from './LogoFields.tsx';

/**
 * The keys match the two names that are mapped over below, so a name added there needs its
 * placeholder here too.
 */
const placeholders = {
  leagueName: 'control.themes.leagueNamePh',
  teamName: 'control.themes.teamNamePh',
} as const;

/** Who broadcasts, and whom the graphics pick out. An empty field keeps what is on air. */
export function BrandFields() {
  const t = useTranslate();
  const editor = useLookEditor();
  // A look without a brand reads as an empty object, so the fields below can read from it without
  // a check and show up empty.
  const brand = useLook((look) => look.brand ?? {});
  // Serves both the commit and the trial: onTry runs this same edit inside editor.rehearse, so
  // what is shown while trying is what a commit would give. A null from the field means that
  // nothing is being tried, and rehearse gets null as well.
  const setColour = (colour: string) =>
    editor.edit(setBrand({ teamColor: colour || undefined }), 'teamColor');
  // Used twice for a line, as the visible caption and as the field's accessible label, so the two
  // can't drift apart. The team colour has a text key outside this scheme.
  const label = (field: string) => t(`control.te.brandField.${field}`);
  return (
    <>
      <PanelSection title={t('control.te.brandGroup')} hint={t('control.te.brandGroupHint')}>
        {(['leagueName', 'teamName'] as const).map((field) => (
          <div key={field} className="bd-line wide">
            <span className="ui-cut">{label(field)}</span>
            <TextField
              wide
              label={label(field)}
              placeholder={t(placeholders[field])}
              value={brand[field] ?? ''}
              onCommit={(text) => editor.edit(setBrand({ [field]: text.trim() || undefined }), field)}
            />
          </div>
        ))}
        <div className="bd-line wide">
          <span className="ui-cut">{t('control.themes.brandColour')}</span>
          <ColourField
            label={t('control.themes.brandColour')}
            placeholder={t('control.themes.colourPh')}
            value={brand.teamColor ?? ''}
            onCommit={setColour}
            onTry={(colour) => editor.rehearse(colour === null ? null : () => setColour(colour))}
          />
        </div>
        <div className="bd-line wide">
          <span className="ui-cut">{label('focusCar')}</span>
          <TextField
            wide
            label={label('focusCar')}
            placeholder={t('control.themes.focusCarPh')}
            value={carInFocus(brand.focusTeam)}
            onCommit={(text) => editor.edit(setBrand({ focusTeam: focusOnCar(text) }), 'focusTeam')}
          />
        </div>
      </PanelSection>
      <LogoFields />
    </>
  );
}
