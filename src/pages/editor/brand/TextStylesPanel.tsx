import type { TextStyle } from '#common/domain/themes/textStyles.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { useTheme } from '../../core/theme/useTheme.ts';
import { Button } from '../../core/ui/Button.tsx';
import { PanelSection } from '../../core/ui/PanelSection.tsx';
import { useTriedChoices } from '../../core/ui/rehearsal.ts';
import { newElement } from '../doc/newElement.ts';
import { type TextRole, textStyleForRole } from '../doc/place/textRoles.ts';
import { applyTextRole, applyTextStyle, detachTextStyle, selectedTexts } from '../doc/textStyles.ts';
import { useBuilder, useGraphic } from '../graphic/builder.ts';
import { textStyleCss } from '../graphic/textRuler.ts';
import { useAddElements } from '../graphic/useAddElements.ts';
import { useBrandKit } from '../look/brandKit.ts';
import './brandTexts.ts';
import './brand.css';

/** Those that looks without text styles of their own write, too. */
const roles = ['display', 'label', 'data'] as const;
/** No sample is larger, px. */
const LARGEST = 30;

/** The text styles of the look: for the selected texts, or for a new one. */
export function TextStylesPanel({ query }: { query: string }) {
  const t = useTranslate();
  const builder = useBuilder();
  const add = useAddElements();
  const { textStyles, numberFontId } = useBrandKit();
  const { theme } = useTheme();
  const styleIds = useGraphic((draft, { selection }) =>
    selectedTexts(draft, selection).map(({ style }) => style?.textStyleId ?? ''),
  );
  const hasTargets = styleIds.length > 0;
  const roleName = (role: TextRole) => t(`control.studio.textStyles.role.${role}`);
  const samples: readonly (TextStyle & { readonly isOwn?: true })[] =
    textStyles.length > 0
      ? textStyles.map((style) => ({ ...style, isOwn: true }))
      : roles.map((role) => ({
          ...textStyleForRole(role, [], numberFontId),
          id: role,
          name: roleName(role),
          role,
        }));
  const found = samples.filter(({ name }) => name.toLowerCase().includes(query.trim().toLowerCase()));
  const press = ({ id, name, role, isOwn }: (typeof samples)[number]) => {
    if (hasTargets) return builder.change(isOwn ? applyTextStyle(id) : applyTextRole(role, numberFontId));
    const style = isOwn ? { color: 'text', textStyleId: id } : textStyleForRole(role, [], numberFontId);
    const text = { ...newElement('text'), text: name, style: { ...style, color: 'text' } };
    return add([text as ReturnType<typeof newElement>], { keepsStyle: true });
  };
  const { bind } = useTriedChoices(press, true);
  if (found.length === 0) return null;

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
            title={roleName(sample.role)}
            {...bind(sample, sample.name, sample.id)}
          >
            <span style={textStyleCss(theme, sample, LARGEST)}>{sample.name}</span>
          </button>
        ))}
      </div>
      {styleIds.some((id) => id !== '') && (
        <Button kind="quiet" size="s" onClick={() => builder.change(detachTextStyle(textStyles))}>
          {t('control.studio.textStyles.detach')}
        </Button>
      )}
      {textStyles.length === 0 && <p className="ui-section-hint">{t('control.studio.textStyles.none')}</p>}
    </PanelSection>
  );
}
