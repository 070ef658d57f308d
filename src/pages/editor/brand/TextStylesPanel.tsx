/*
 * Lists samples of text styles that match the query, and gives the pressed one to the selected
 * texts or, if none is selected, adds a new text with it. A sample is either a style of the look's
 * own, which a text refers to by id, or a role, whose style is worked out on the spot. Pressing
 * and trying share one function, press; dragging a sample out always adds a text. Selected texts
 * that refer to a style can also be detached from it.
 */
import type { Point } from '#common/document/format/style.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { useTheme } from '../../core/theme/useTheme.ts';
import { Button } from '../../core/ui/Button.tsx';
import { PanelSection } from '../../core/ui/PanelSection.tsx';
import { useTriedChoices } from '../../core/ui/rehearsal.ts';
import { newElement } from '../doc/newElement.ts';
import { textStyleForRole } from '../doc/place/textRoles.ts';
import { applyTextRole, applyTextStyle, detachTextStyle, selectedTexts } from '../doc/textStyles.ts';
import { useBuilder, useGraphic } from '../graphic/builder.ts';
import { carries } from '../graphic/carried.ts';
import { textStyleCss } from '../graphic/textRuler.ts';
import { useAddElements } from '../graphic/useAddElements.ts';
import { useBrandKit } from '../look/brandKit.ts';
import { type TextSample, useTextSamples } from './useTextSamples.ts';
import './brandTexts.ts';
import './brand.css';

/** No sample is larger, px. */
const LARGEST = 30;

interface Props {
  /**
   * Narrows the samples. If none match, the whole panel is gone, detach button included.
   */
  query: string;
  /** The selected texts have been given a style, or have lost it. */
  onDone?: (what: 'applied' | 'detached') => void;
}

/** The text styles of the look: for the selected texts, or for a new one. */
export function TextStylesPanel({ query, onDone }: Props) {
  const t = useTranslate();
  const builder = useBuilder();
  const add = useAddElements();
  const { textStyles, numberFontId } = useBrandKit();
  const { theme } = useTheme();
  // One entry for each selected text, with an empty string for a text without a style. The length
  // therefore tells whether texts are selected, and the entries which styles they have.
  const styleIds = useGraphic((draft, { selection }) =>
    selectedTexts(draft, selection).map(({ style }) => style?.textStyleId ?? ''),
  );
  const hasTargets = styleIds.length > 0;
  const found = useTextSamples(query);
  // A style of the look's own is linked through textStyleId, while a role has its style copied in,
  // without a link. The sample's name becomes the text's words. The place is passed on only when
  // there is one, as after a drag.
  const addText = ({ id, name, role, isOwn }: TextSample, at?: Point) => {
    const style = isOwn ? { color: 'text', textStyleId: id } : textStyleForRole(role, [], numberFontId);
    // The colour comes last so that it also replaces one from textStyleForRole: a new text starts
    // in the text colour in either case.
    const text = { ...newElement('text'), text: name, style: { ...style, color: 'text' } };
    return add([text as ReturnType<typeof newElement>], {
      keepsStyle: true,
      ...(at && { at }),
    });
  };
  // Returns what the add or the change returns, so that useTriedChoices gets the result in both
  // cases.
  const press = (sample: TextSample) => {
    const { id, role, isOwn } = sample;
    if (!hasTargets) return addText(sample);
    return builder.change(isOwn ? applyTextStyle(id) : applyTextRole(role, numberFontId));
  };
  // The callback checks for targets because press also adds texts: without the check, a newly
  // added text would be reported as a style applied to the selection.
  const { bind } = useTriedChoices(press, true, () => hasTargets && onDone?.('applied'));
  const detach = () => {
    // Reported only if the change returned something truthy, so a detach that did nothing stays
    // silent.
    if (builder.change(detachTextStyle(textStyles))) onDone?.('detached');
  };
  // Stands below all hooks on purpose: returning before one of them would change their number
  // between renders, which React doesn't allow.
  if (found.length === 0) return null;

  // Selected texts come first, even if the look has no styles of its own. Further down, a style
  // counts as pressed only if all selected texts have it: with the ids a and an empty string, a
  // isn't pressed, yet the detach button shows because one text has a style.
  const hint = hasTargets ? 'applyHint' : textStyles.length === 0 ? 'fromLook' : 'addHint';
  return (
    <PanelSection title={t('control.studio.textStyles.title')} hint={t(`control.studio.textStyles.${hint}`)}>
      <div className="br-texts">
        {found.map((sample) => (
          <button
            key={sample.id}
            type="button"
            className="br-text"
            aria-pressed={sample.isOwn && hasTargets ? styleIds.every((id) => id === sample.id) : undefined}
            title={t(`control.studio.textStyles.role.${sample.role}`)}
            {...bind(sample, sample.name, sample.id)}
            {...carries(sample.id, (at) => void addText(sample, at))}
          >
            <span style={textStyleCss(theme, sample, LARGEST)}>{sample.name}</span>
          </button>
        ))}
      </div>
      {styleIds.some((id) => id !== '') && (
        <Button kind="quiet" size="s" onClick={detach}>
          {t('control.studio.textStyles.detach')}
        </Button>
      )}
      {textStyles.length === 0 && <p className="ui-section-hint">{t('control.studio.textStyles.none')}</p>}
    </PanelSection>
  );
}
