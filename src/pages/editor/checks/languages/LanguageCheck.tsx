/*
 * Lists the texts of a graphic that lack a version in a further language, that still carry the
 * template's words there, or that were measured as too long. The first two lists are worked out
 * anew on each render from the current draft. Lengths are measured only when the button is
 * pressed, and that result stays in state until the next run. Each entry can select its element in
 * the builder, as long as the element is still there.
 */
import { use, useId, useState } from 'react';
import type { DocLanguage } from '#common/document/format/document.ts';
import type { TextElement } from '#common/document/format/elements.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { languageName } from '../../../core/texts/translate.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { ThemeStateContext } from '../../../core/theme/ThemeStateContext.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { furtherLanguages, lacksVersion, writtenLanguage } from '../../doc/languages.ts';
import { type ElementVisit, walkElements } from '../../doc/walk.ts';
import { useBuilder, useGraphic } from '../../graphic/builder.ts';
import { type TemplateElements, templateWords, useTemplateElements } from '../../graphic/templateElements.ts';
import { useTextRuler } from '../../graphic/textRuler.ts';
import { PreviewLanguageChoice } from '../../preview/menu/PreviewLanguageChoice.tsx';
import { usePreviewRace } from '../../preview/race/usePreviewRace.ts';
import { type LongText, measureLanguages } from './measureLanguages.ts';

/**
 * `listId` comes along from the walk, because selecting an element needs it as well as the id.
 */
type TextVisit = ElementVisit & { readonly element: TextElement };

/** Words that come in every language by themselves need nobody. */
const isWritten = (visit: ElementVisit): visit is TextVisit =>
  visit.element.type === 'text' && visit.element.i18nKey === undefined;

/** A race is only needed when the texts are measured. */
const PERIOD_MS = 2000;

/** Which texts of the graphic are missing or too long in a language in which it may be shown. */
export function LanguageCheck() {
  const t = useTranslate();
  const id = useId();
  const builder = useBuilder();
  const graphic = useGraphic((draft) => draft);
  const config = useSceneValue((scene) => scene);
  const { race } = usePreviewRace(true, PERIOD_MS);
  const ruler = useTextRuler();
  const look = use(ThemeStateContext);
  const [isRunning, setRunning] = useState(false);
  // Null before the first run, an empty list when nothing was too long, and `failed` when
  // measuring broke off. The three are told apart in the status line below.
  const [found, setFound] = useState<readonly LongText[] | 'failed' | null>(null);
  const visits = walkElements(graphic);
  // Texts with an `i18nKey` drop out here, so they are never reported as missing or as template
  // words. `visits` keeps them for looking up measured texts.
  const texts = visits.filter(isWritten);
  const written = writtenLanguage(graphic);
  const onAir = config.language ?? 'en';
  const further = furtherLanguages(graphic, onAir);
  // Languages in which no text lacks a version are dropped, so an empty list means that nothing is
  // missing.
  const missing = further.flatMap((language) => {
    const without = texts.filter(({ element }) => lacksVersion(element, language));
    return without.length > 0 ? [{ language, without }] : [];
  });
  const templates = useTemplateElements();
  // Stays empty while `templates` is null, since there is nothing to compare with yet.
  const old = further.flatMap((language) => {
    const kept = texts.filter(({ element }) => keepsTemplateWords(element, { written, language }, templates));
    return kept.length > 0 ? [{ language, kept }] : [];
  });
  const longTexts = found === null || found === 'failed' ? [] : found;
  // Has to come after all the hooks above: leaving earlier would change their number between
  // renders once the first text is written or the last one removed.
  if (texts.length === 0) return null;

  // A name of nothing but spaces counts as none, and the text itself is shown instead.
  const nameOfText = ({ name, text }: TextElement) =>
    t('control.studio.lang.textName', { text: name?.trim() || text });
  const show = ({ element, listId }: ElementVisit) => builder.select([element.id], listId);
  // The written language is measured too, ahead of the further ones. The graphic, race and
  // settings are those of the render in which the button was pressed; edits made during the run
  // don't enter it.
  const measure = async () => {
    setRunning(true);
    const languages = [written, ...further];
    setFound(
      await measureLanguages(graphic, race, config, languages, { look, texts: ruler }).catch(
        (error: unknown) => {
          // Turning the rejection into a value lets the code go on to `setRunning(false)`;
          // otherwise the button would stay busy.
          console.warn('[QOR] the texts could not be measured in all languages:', error);
          return 'failed';
        },
      ),
    );
    setRunning(false);
  };
  return (
    <section className="chk-stress" aria-labelledby={id}>
      <h3 id={id}>{t('control.studio.toolbar.languages')}</h3>
      <p className="chk-who">
        {t('control.studio.lang.checkHint', { first: languageName(written), onAir: languageName(onAir) })}
      </p>
      <PreviewLanguageChoice />
      {further.length === 0 && (
        <p className="chk-who">{t('control.studio.lang.oneLanguage', { lang: languageName(written) })}</p>
      )}
      {further.length > 0 && missing.length + old.length === 0 && (
        <p className="chk-who">
          {t('control.studio.lang.complete', { langs: further.map(languageName).join(', ') })}
        </p>
      )}
      {missing.map(({ language, without }) => (
        <Finding
          key={language}
          words={t(
            without.length === 1 ? 'control.studio.lang.missingInOne' : 'control.studio.lang.missingIn',
            {
              n: without.length,
              lang: languageName(language),
              first: languageName(written),
              names: without.map(({ element }) => nameOfText(element)).join(', '),
            },
          )}
          onShow={() => without[0] && show(without[0])}
        />
      ))}
      {old.map(({ language, kept }) => (
        <Finding
          key={`old ${language}`}
          words={t('control.studio.lang.templateWords', {
            lang: languageName(language),
            names: kept.map(({ element }) => nameOfText(element)).join(', '),
          })}
          onShow={() => kept[0] && show(kept[0])}
        />
      ))}
      {further.length > 0 && (
        <div>
          <Button size="s" busy={isRunning} onClick={() => void measure()}>
            {t(isRunning ? 'control.te.stress.running' : 'control.studio.lang.lengthRun')}
          </Button>
          <span className="chk-who" role="status">
            {!isRunning && found === 'failed' && t('control.te.check.undrawn')}
            {!isRunning && found?.length === 0 && t('control.studio.lang.lengthClean')}
          </span>
        </div>
      )}
      {longTexts.map(({ language, elementId, text }) => {
        // The result may be older than the draft. When the element has been removed since, the
        // measured text serves as its name and the button is left out.
        const visit = visits.find(({ element }) => element.id === elementId);
        const name =
          visit && isWritten(visit) ? nameOfText(visit.element) : t('control.studio.lang.textName', { text });
        return (
          <Finding
            key={`${language} ${elementId}`}
            words={t('control.studio.lang.tooLong', { name, lang: languageName(language) })}
            onShow={visit && (() => show(visit))}
          />
        );
      })}
    </section>
  );
}

/** The text was changed, and viewers in that language still read what it said before. */
function keepsTemplateWords(
  element: TextElement,
  { written, language }: { readonly written: DocLanguage; readonly language: DocLanguage },
  templates: TemplateElements | null,
): boolean {
  // Three things must hold: the template has words in the written language, the text now differs
  // from them, and the version still equals the template's. With "Lap" and "Runde" in the
  // template, a text changed to "Round" is reported while its version is "Runde", but not once
  // that is rewritten. A text without a version is left to the list of missing ones.
  const before = templates && templateWords(element, templates);
  const first = before?.[written];
  const version = element.versions?.[language];
  return (
    first !== undefined && element.text !== first && version !== undefined && version === before?.[language]
  );
}

/**
 * `onShow` must be passed even when it is undefined, so a caller has to decide whether there is an
 * element to show. Without it, only the words appear.
 */
function Finding({ words, onShow }: { words: string; onShow: (() => void) | undefined }) {
  const t = useTranslate();
  return (
    <div className="chk-language">
      <p>{words}</p>
      {onShow && (
        <Button size="s" onClick={onShow}>
          {t('control.te.check.showMe')}
        </Button>
      )}
    </div>
  );
}
