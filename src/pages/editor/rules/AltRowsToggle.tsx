/*
 * Switches the alternate row shade for the selected elements and explains when that can't be done.
 * The last selected element decides what the toggle shows, while a change goes through
 * `changeElements` with the whole selection. Outside a list row nothing is rendered.
 */
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Line } from '../../core/ui/Line.tsx';
import { Toggle } from '../../core/ui/Toggle.tsx';
import { changeElements } from '../doc/elements.ts';
import { useBuilder } from '../graphic/builder.ts';
import { useSelected } from '../graphic/useSelected.ts';
import { useBrandKit } from '../look/brandKit.ts';
import { alternates, withAltShade } from './altRows.ts';
import './rules.css';

/** For an element in the row of a list: another shade in every second row. */
export function AltRowsToggle() {
  const t = useTranslate();
  const builder = useBuilder();
  const { colours } = useBrandKit();
  const { elements, inRow } = useSelected();
  const element = elements.at(-1);
  if (!element || !inRow) return null;
  const isOn = alternates(element);
  // Tries the change without storing it: getting the same object back means that no shade can be
  // added. An element that already alternates stays enabled, so that it can be switched off.
  const isPossible = isOn || withAltShade(element, true, colours) !== element;
  return (
    <>
      <Line label={t('control.studio.toolbar.altRows')} size="s">
        <Toggle
          on={isOn}
          disabled={!isPossible}
          onChange={(next) =>
            void builder.change((doc, selection) =>
              changeElements(doc, selection, (one) => withAltShade(one, next, colours)),
            )
          }
        />
      </Line>
      <p className="rul-note">
        {t(isPossible ? 'control.studio.toolbar.altRowsHint' : 'control.studio.toolbar.altRowsCannot')}
      </p>
    </>
  );
}
