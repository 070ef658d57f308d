/*
 * Lists the text styles of the look, each as a button that unfolds its settings. The list lives in
 * the look editor; this component keeps only the id of the unfolded style. Adding, removing and
 * changing build a new list and hand it to the editor as a whole, and the lines are drawn again
 * from what useLook then gives. Changes of a setting pass through updateTextStyle first, which
 * cleans the patch and tells by identity whether anything is different.
 */
import { useId, useState } from 'react';
import { type TextStyle, textStyleLimits } from '#common/domain/themes/textStyles.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useTheme } from '../../../core/theme/useTheme.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Icon } from '../../../core/ui/Icon.tsx';
import { PanelSection } from '../../../core/ui/PanelSection.tsx';
import { newId } from '../../doc/newId.ts';
import { textStyleForRole } from '../../doc/place/textRoles.ts';
import { textStyleCss } from '../../graphic/textRuler.ts';
import { useBrandKit } from '../../look/brandKit.ts';
import { useLook, useLookEditor } from '../../look/lookEditor.ts';
import { TextStyleSettings, textStyleRoles } from './TextStyleSettings.tsx';
import { updateTextStyle } from './updateTextStyle.ts';
import './textStylesTexts.ts';
import './textStyles.css';

/** Ways to set text that graphics refer to: a change of one changes every text that uses it. */
export function TextStylesSection() {
  const t = useTranslate();
  const id = useId();
  const editor = useLookEditor();
  const styles = useLook((look) => look.textStyles) ?? [];
  const { fontId } = useBrandKit();
  const { theme } = useTheme();
  // One id, so at most one style is unfolded. An id that is no longer in the list unfolds nothing.
  const [openId, setOpen] = useState<string | null>(null);
  const isFull = styles.length >= textStyleLimits.count;
  // Replaces the whole list. Adding and removing give no mark; a changed setting gives one made of
  // the style and the setting.
  const store = (textStyles: readonly TextStyle[], mark?: string) => editor.edit({ textStyles }, mark);
  const roleName = (role: TextStyle['role']) => t(`control.studio.brand.textStyle.role.${role}`);

  // Offered only while the list is empty, so replacing the list loses nothing.
  const addStarters = () =>
    store(
      textStyleRoles.map((role) => {
        // The colour is taken out, so a starter style doesn't bring one along.
        const { color: _, ...look } = textStyleForRole(role);
        return { ...look, id: newId('style'), name: roleName(role), role } as TextStyle;
      }),
    );
  // The number in the name is the new length of the list: after three styles comes 4. It is only a
  // suggestion, as styles are told apart by their ids. The new style is unfolded at once.
  const add = () => {
    const style = {
      id: newId('style'),
      name: t('control.studio.brand.textStyle.newName', { n: styles.length + 1 }),
      role: 'display',
    } as const;
    store([...styles, style]);
    setOpen(style.id);
  };
  return (
    <PanelSection
      title={t('control.studio.brand.textStyles')}
      hint={t('control.studio.brand.textStyles.hint')}
    >
      {styles.length === 0 && (
        <div className="ts-empty">
          <p>{t('control.studio.brand.textStyles.empty')}</p>
          <Button onClick={addStarters}>{t('control.studio.brand.textStyles.starters')}</Button>
        </div>
      )}
      {styles.map((style) => {
        const isOpen = style.id === openId;
        // The prefix from useId keeps the id apart from others on the page. The button refers to
        // it only while unfolded, since the section doesn't exist otherwise.
        const panel = `${id}-${style.id}`;
        return (
          <div key={style.id} className="ts-style">
            <button
              type="button"
              aria-expanded={isOpen}
              aria-controls={isOpen ? panel : undefined}
              onClick={() => setOpen(isOpen ? null : style.id)}
            >
              <span className="ui-cut" style={textStyleCss(theme, style)}>
                {style.name}
              </span>
              <small>{roleName(style.role)}</small>
              <Icon name={isOpen ? 'chevron-up' : 'chevron-down'} />
            </button>
            {isOpen && (
              <section id={panel} aria-label={style.name}>
                <TextStyleSettings
                  style={style}
                  mainFontId={fontId}
                  update={(patch, setting) => {
                    // Read from the editor at the moment of the change and not from the last
                    // render, so that a change stored since then isn't overwritten.
                    const now = editor.draft.textStyles ?? [];
                    const next = updateTextStyle(now, style.id, patch);
                    // updateTextStyle returns the same list when nothing is different, and then no
                    // edit is made. The mark for a new size of style "a" is "textStyle:a:size".
                    if (next !== now) store(next, `textStyle:${style.id}:${setting}`);
                  }}
                  remove={() => {
                    // Compares objects, which works because style comes from this very list.
                    store(styles.filter((other) => other !== style));
                    setOpen(null);
                  }}
                />
              </section>
            )}
          </div>
        );
      })}
      <div className="ts-end">
        <Button icon="plus" disabled={isFull} onClick={add}>
          {t('control.studio.brand.textStyles.add')}
        </Button>
        {isFull && (
          <p className="ui-section-hint">
            {t('control.studio.brand.textStyles.full', { max: textStyleLimits.count })}
          </p>
        )}
      </div>
    </PanelSection>
  );
}
