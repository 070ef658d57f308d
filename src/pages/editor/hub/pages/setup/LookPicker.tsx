/*
 * Offers the themes as radio buttons, each with a live preview of the open look on that theme. A
 * choice edits only the look's `base` through the editor; the changed look comes back through
 * `useLook` and moves the check mark. A short selection is shown first, the rest on request.
 */
import { useId, useState } from 'react';
import { recommendedTheme } from '#common/domain/themes/lookup.ts';
import { type ThemeId, themeList } from '#common/domain/themes/registry.ts';
import { useTranslate } from '../../../../core/texts/useTranslate.ts';
import { Button } from '../../../../core/ui/Button.tsx';
import { useLook, useLookEditor } from '../../../look/lookEditor.ts';
import { BroadcastPreview } from '../../../preview/BroadcastPreview.tsx';
import '../pagesTexts.ts';

/** As different as looks can be: these are offered first, with a line about each. */
const first: readonly ThemeId[] = [
  ...(['qor-broadcast', 'qor-broadcast-v2', 'qor-endurance', 'road'] as const),
  ...(['qor-minimal', 'qor-daylight', 'supercars', 'qor-esports'] as const),
];
/**
 * Goes through `first` and not through the list of themes, so the order above is the order on the
 * page. An id without a theme simply falls out.
 */
const firstThemes = first.flatMap((id) => themeList.filter((theme) => theme.id === id));
const others = themeList.filter(({ id }) => !first.includes(id));

/** The shapes that the look begins from, each with the operator's own name, logo and colours. */
export function LookPicker() {
  const t = useTranslate();
  // Radio buttons with the same name exclude each other; a generated name keeps two pickers on one
  // page apart.
  const group = useId();
  const editor = useLookEditor();
  const look = useLook((now) => now);
  // A look without a base shows the recommended theme as chosen, but nothing is written until
  // somebody picks one.
  const base = look.base ?? recommendedTheme;
  // Starts open if the present base is among the others, as the checked button would otherwise be
  // hidden.
  const [showsAll, setShowsAll] = useState(others.some(({ id }) => id === base));
  const label = t('control.studio.setup.step.look');
  return (
    <>
      <fieldset aria-label={label} className="su-looks">
        {[...firstThemes, ...(showsAll ? others : [])].map(({ id, name }) => (
          <label key={id} title={name}>
            <input
              type="radio"
              name={group}
              aria-label={name}
              checked={id === base}
              onChange={() => editor.edit({ base: id }, 'base')}
            />
            <span className="hub-picture">
              <BroadcastPreview look={{ ...look, base: id }} label="" framing="card" />
            </span>
            <b className="ui-cut">{name}</b>
            {first.includes(id) && <small>{t(`control.studio.setup.lookNote.${id}`)}</small>}
          </label>
        ))}
      </fieldset>
      {!showsAll && (
        <Button className="su-more" onClick={() => setShowsAll(true)}>
          {t('control.studio.setup.moreLooks', { n: others.length })}
        </Button>
      )}
    </>
  );
}
