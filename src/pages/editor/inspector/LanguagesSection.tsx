/*
 * Edits a text element in the language it is written in and in its further versions. The first
 * language lives in the element's text, the others in its versions, and one row per language hides
 * that difference behind a shared store function. The list of missing versions depends on the
 * document and on the language on air. The preview can be switched to a language from its row,
 * which changes the preview settings and not the document.
 */
import { useState } from 'react';
import { type DocLanguage, docLanguages } from '#common/document/format/document.ts';
import type { TextElement } from '#common/document/format/elements.ts';
import { docLimits } from '#common/document/format/limits.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { languageName } from '../../core/texts/translate.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Badge } from '../../core/ui/Badge.tsx';
import { Button } from '../../core/ui/Button.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { PanelSection } from '../../core/ui/PanelSection.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { changeElements } from '../doc/elements.ts';
import {
  furtherLanguages,
  lacksVersion,
  setTextVersion,
  writeIn,
  writtenLanguage,
} from '../doc/languages.ts';
import { useBuilder, useGraphic } from '../graphic/builder.ts';
import { useSelectedElement } from '../graphic/useSelected.ts';
import { changePreview, usePreviewSettings } from '../preview/settings.ts';
import { useSay } from '../preview/useShownWords.ts';
import { notify } from '../state/notice.ts';
import './inspectorTexts.ts';

/** The text in each language in which the broadcast may run. */
export function LanguagesSection() {
  const t = useTranslate();
  const element = useSelectedElement('text');
  // Texts with an i18nKey get a hint instead of fields. For the others, the key by element id
  // below gives each element a fresh TextLanguages, so a field opened for one text does not stay
  // open for the next.
  if (!element) return null;
  return (
    <PanelSection title={t('control.studio.toolbar.languages')}>
      {element.i18nKey === undefined ? (
        <TextLanguages key={element.id} element={element} />
      ) : (
        <p className="ui-section-hint">{t('control.studio.lang.builtIn')}</p>
      )}
    </PanelSection>
  );
}

function TextLanguages({ element }: { element: TextElement }) {
  const t = useTranslate();
  const builder = useBuilder();
  const written = useGraphic(writtenLanguage);
  const say = useSay(written);
  // A scene without a language counts as English.
  const onAir = useSceneValue(({ language = 'en' }) => language);
  const wanted = useGraphic((draft) => furtherLanguages(draft, onAir));
  // Just the languages wanted for this document and broadcast are reported as missing, though a
  // version can be added for each of docLanguages.
  const missing = wanted.filter((language) => lacksVersion(element, language));
  // The language whose empty field was just opened. Nothing is stored for it yet, so leaving the
  // field without words brings back the line that says there is no version.
  const [added, add] = useState<DocLanguage | null>(null);
  return (
    <>
      <Line label={t('control.studio.lang.writtenIn')} size="s">
        <Select
          value={written}
          options={docLanguages.map((value) => ({ value, label: languageName(value) }))}
          onChange={(language) => builder.change(writeIn(language))}
        />
      </Line>
      <p className="ui-section-hint">{t('control.studio.lang.hint', { lang: languageName(written) })}</p>
      {missing.length > 0 && (
        <p className="ui-section-hint">
          {t('control.studio.lang.missingList', { langs: missing.map(languageName).join(', ') })}
        </p>
      )}
      {[written, ...docLanguages.filter((language) => language !== written)].map((language) => {
        // The written language comes first in the rows and is filtered out of the rest, so it does
        // not appear twice.
        const isWritten = language === written;
        // Undefined means that there is no version, which is not the same as an empty text: it
        // decides between the field and the button to add one.
        const version = isWritten ? element.text : element.versions?.[language];
        const label = t('control.studio.lang.textIn', { lang: languageName(language) });
        const store = (text: string) => {
          // The opened field has served its purpose; from here on a stored version keeps the field
          // in place by itself.
          add(null);
          // Words in the first language are stored even when blank, under the mark "words". For
          // another language, a blank text does nothing if there was no version; if there was one,
          // it goes to setTextVersion just as an empty text from the bin does.
          if (isWritten)
            builder.change((doc, selection) => changeElements(doc, selection, say(text)), 'words');
          else if (text.trim() !== '' || version !== undefined)
            builder.change(setTextVersion(language, text));
        };
        // Each row shows its badges and buttons first, then either the text field or the offer to
        // add a version. The first language has no bin, since its text belongs to the element
        // itself.
        return (
          <div key={language} className="ins-language">
            <header>
              <b>{languageName(language)}</b>
              {isWritten && <Badge>{t('control.studio.lang.firstTag')}</Badge>}
              {language === onAir && <Badge>{t('control.studio.lang.onAirTag')}</Badge>}
              {!isWritten && version !== undefined && (
                <Button
                  kind="quiet"
                  size="s"
                  icon="trash"
                  label={t('control.studio.lang.remove', { lang: languageName(language) })}
                  onClick={() => builder.change(setTextVersion(language, ''))}
                />
              )}
              {/* Last, so that it doesn't move away while the words are taken over: the bin came in its place. */}
              <SeeInKey language={language} />
            </header>
            {version !== undefined || language === added ? (
              <TextField
                wide
                size="s"
                label={label}
                value={version ?? ''}
                maxLength={docLimits.textVersion}
                autoFocus={language === added}
                onCommit={store}
                onKeyDown={({ key, currentTarget: { value } }) => {
                  // As on the picture: whatever ends the typing keeps the words.
                  if (key !== 'Escape' || value === (version ?? '')) return;
                  // Reached only when Escape is pressed on changed words: they take the same way
                  // as a normal commit, and the notice tells that they were kept. Unchanged words
                  // return above, with neither a change nor a notice.
                  store(value);
                  notify('control.builder.inlineEdit.keptOnEscape');
                }}
                onBlur={() => add(null)}
              />
            ) : (
              <div className="ins-language-none">
                <span>{t('control.studio.lang.noVersion', { lang: languageName(written) })}</span>
                <Button size="s" onClick={() => add(language)}>
                  {t('control.studio.lang.add')}
                </Button>
              </div>
            )}
          </div>
        );
      })}
    </>
  );
}

/** Shows the previews in that language, and back in that of the broadcast. */
function SeeInKey({ language }: { language: DocLanguage }) {
  // Works as a switch: a second press sets the preview language to null. The setting is shared by
  // all rows, so choosing another language turns the former eye off.
  const t = useTranslate();
  const isSeen = usePreviewSettings((settings) => settings.language === language);
  return (
    <Button
      kind="quiet"
      size="s"
      icon="eye"
      on={isSeen}
      label={t('control.studio.lang.seeItIn', { lang: languageName(language) })}
      onClick={() => changePreview({ language: isSeen ? null : language })}
    />
  );
}
