/*
 * Lists what was read from the metadata of a save file as pairs of label and value; RallyLab shows
 * it while state.save is set.
 */
import type { RallyWorkspaceState } from '#common/domain/bridge/rally.ts';
import { formatByteSize } from '../core/texts/units.ts';
import { useDecimalComma, useTranslate } from '../core/texts/useTranslate.ts';

/** What a save file says of itself. */
export function SaveFile({ fileName, metadata }: NonNullable<RallyWorkspaceState['save']>) {
  const t = useTranslate();
  // Both sizes, that of the whole file and that of the component's payload, go through the same
  // formatter with this setting, so their decimals look alike.
  const decimalComma = useDecimalComma();
  const { engineVersion, component } = metadata;
  // Shown as one string: 5, 3, 2 and changelist 1234 read "5.3.2 (1234)".
  const { major, minor, patch, changelist } = engineVersion;
  return (
    <section className="rally-card rally-results" aria-label={t('control.rally.save')}>
      <header>
        <h2 className="ui-cut">{fileName}</h2>
      </header>
      <p className="rally-note">{t('control.rally.saveNote')}</p>
      <dl className="rally-facts">
        <dt>{t('control.rally.saveSize')}</dt>
        <dd>{formatByteSize(metadata.fileBytes, decimalComma)}</dd>
        <dt>{t('control.rally.saveEngine')}</dt>
        <dd>{`${major}.${minor}.${patch} (${changelist})`}</dd>
        <dt>{t('control.rally.saveKind')}</dt>
        <dd>{metadata.saveGameClass}</dd>
        <dt>{t('control.rally.savePart')}</dt>
        <dd>{`${component.name}, ${formatByteSize(component.payloadLength, decimalComma)}`}</dd>
      </dl>
    </section>
  );
}
