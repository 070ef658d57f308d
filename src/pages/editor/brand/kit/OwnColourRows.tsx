/*
 * Shows one row for each main colour of the look, with a code field and a way back. The field's
 * value is what the look sets itself, while the colour in effect serves as its placeholder. Trying
 * and committing both go through setLookColour, so a preview matches what is stored afterwards.
 */
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { ResetKey } from '../../../core/ui/ResetKey.tsx';
import { useLook, useLookEditor } from '../../look/lookEditor.ts';
import { setLookColour } from '../setLookColour.ts';
import { ColourCodeField } from './ColourCodeField.tsx';
import { useLookColours } from './readability/useLookColours.ts';
import './kitTexts.ts';
import './kit.css';

/** The four that make a look; all others can follow them. */
const slots = ['accent', 'accent2', 'panel', 'text'] as const;

/** The colours of the brand, each with what it is for. */
export function OwnColourRows() {
  const t = useTranslate();
  const editor = useLookEditor();
  // A look without colours of its own gives an empty object, so the fields stay empty and no reset
  // key is shown.
  const own = useLook((look) => look.colors) ?? {};
  const all = useLookColours();
  return (
    <div>
      {slots.map((slot) => {
        const name = t(`control.themes.colour.${slot}`);
        // Undefined stands for taking the look's own colour away, which is what the reset key
        // passes.
        const set = (colour: string | undefined) => editor.edit(setLookColour(slot, colour), slot);
        return (
          <div key={slot} className="kit-colour">
            <span>
              <b>{name}</b>
              <small>{t(`control.studio.kit.role.${slot}`)}</small>
            </span>
            <ColourCodeField
              label={name}
              value={own[slot] ?? ''}
              placeholder={all[slot]}
              onCommit={set}
              onTry={(colour) =>
                editor.tryOut(
                  colour === null
                    ? null
                    : (draft) => ({ ...draft, look: setLookColour(slot, colour)(draft.look) }),
                )
              }
            />
            {own[slot] && <ResetKey label={name} onReset={() => set(undefined)} />}
          </div>
        );
      })}
    </div>
  );
}
