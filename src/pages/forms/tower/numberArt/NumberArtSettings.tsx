/*
 * Lets the operator choose, create and rename sets of number pictures, and opens the active set
 * for editing. The sets are a map from id to name in the scene, next to the id of the active one.
 * The bulk import and the car list get that id and appear only when it names an existing set;
 * otherwise a note stands in their place.
 */
import { useSceneControls } from '../../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Line } from '../../../core/ui/Line.tsx';
import { Select } from '../../../core/ui/Select.tsx';
import { TextField } from '../../../core/ui/TextField.tsx';
import { useKeptState } from '../../../core/ui/useKeptState.ts';
import { BulkNumberArtImport } from './BulkNumberArtImport.tsx';
import { NumberArtCars } from './NumberArtCars.tsx';
import '../towerFormTexts.ts';
import '../tower.css';

/** The sets of pictures, one for a league or event, and what is in the one on air. */
export function NumberArtSettings() {
  const t = useTranslate();
  const { setters } = useSceneControls();
  const art = useSceneValue((config) => config.ovalPylon.numberArt);
  const [newName, setNewName] = useKeptState('number-art.name', '');
  const { profiles, activeProfileId: activeId } = art;
  const name = profiles[activeId];
  // The active id may be empty or name a set that isn't in the map. The select then gets a dash as
  // an extra option, so its value still matches one.
  const isValid = activeId !== '' && name !== undefined;
  // Passes on what the setter returns, which create relies on.
  const set = (part: Partial<typeof art>) => setters.setOvalPylon({ numberArt: part });
  // Enter in the text field calls this too, past the disabled button, so a blank name has to be
  // turned away here as well.
  const create = () => {
    const trimmed = newName.trim();
    if (!trimmed) return;
    // The id comes from the clock and not from the name. Two sets may share a name, and a rename
    // leaves the id alone, under which the pictures' keys are built.
    const id = `art-${Date.now().toString(36)}`;
    // Set and active id go in one patch, so the new set is on air at once. The typed name is
    // cleared only if the setter reports success; otherwise it stays for another try.
    if (set({ profiles: { ...profiles, [id]: trimmed }, activeProfileId: id })) setNewName('');
  };
  return (
    <>
      {Object.keys(profiles).length > 0 && (
        <Line label={t('control.pylonArt.profile')}>
          <Select<string>
            value={isValid ? activeId : ''}
            options={[
              ...(isValid ? [] : [{ value: '', label: '—' }]),
              ...Object.entries(profiles).map(([value, label]) => ({ value, label })),
            ]}
            onChange={(id) => set({ activeProfileId: id })}
          />
        </Line>
      )}
      <div className="twf-new">
        <TextField
          label={t('control.pylonArt.profile.newPh')}
          placeholder={t('control.pylonArt.profile.newPh')}
          value={newName}
          maxLength={80}
          onChange={setNewName}
          onKeyDown={(event) => event.key === 'Enter' && create()}
        />
        <Button disabled={newName.trim() === ''} onClick={create}>
          {t('control.pylonArt.profile.create')}
        </Button>
      </div>
      {isValid ? (
        <>
          <Line label={t('control.pylonArt.profile.rename')}>
            <TextField
              value={name}
              maxLength={80}
              onCommit={(text) => text.trim() && set({ profiles: { ...profiles, [activeId]: text.trim() } })}
            />
          </Line>
          <BulkNumberArtImport profileId={activeId} />
          <NumberArtCars profileId={activeId} />
        </>
      ) : (
        <p className="form-note">{t('control.pylonArt.profile.none')}</p>
      )}
    </>
  );
}
