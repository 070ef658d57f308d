/*
 * Warns when designs refer to custom fields that the live collections lack. The references in the
 * documents are held against the live collections to find what is missing, and against the draft
 * to find the names to show. The draft is the working copy, or the stored one where there is none,
 * and it also decides whether the update key or a plain line stands below the warning.
 */
import { customFieldRefs, missingCustomFields } from '#common/document/data/customFieldRefs.ts';
import { findCustomField } from '#common/document/data/readCustomField.ts';
import { customFieldKey } from '#common/domain/data/customFields.ts';
import { addTexts } from '../../../core/texts/translate.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Message } from '../../../core/ui/Message.tsx';
import { useCustomData } from '../../data/customData.ts';
import { UpdateLiveDataButton } from '../../data/live/UpdateLiveDataButton.tsx';
import texts from './texts.en.json' with { type: 'json' };

addTexts(texts);

interface Props {
  /** What is to go on air. */
  documents: readonly object[];
}

/** Tells that viewers don't have the operator's own values yet which these designs show. Nothing while they have. */
export function CustomDataPublishNotice({ documents }: Props) {
  const t = useTranslate();
  const live = useCustomData(({ stored }) => stored?.live.collections);
  const draft = useCustomData(({ working, stored }) => working ?? stored?.draft ?? []);
  // Without stored data `live` is undefined and nothing can be compared, so no warning appears
  // rather than a wrong one.
  if (!live || customFieldRefs(documents).length === 0) return null;
  const missing = missingCustomFields(documents, live);
  if (missing.length === 0) return null;
  // A field that the draft lacks has no name to show and is dropped here. If that empties the
  // list, the sentence without names is used.
  const names = missing.flatMap((ref) => {
    const found = findCustomField({ scope: ref.scope, field: customFieldKey(ref) }, draft);
    return found ? [found.field.name] : [];
  });
  // One referenced field that the draft lacks is enough to withhold the key.
  const isFixable = missingCustomFields(documents, draft).length === 0;
  return (
    <div>
      <Message>
        {names.length > 0
          ? t('control.myData.publish.notLive', { fields: [...new Set(names)].join(', ') })
          : t('control.myData.publish.notLiveUnnamed')}
      </Message>
      {isFixable ? (
        <UpdateLiveDataButton size="s" label={t('control.myData.publish.fix')} />
      ) : (
        <p>{t('control.myData.publish.notInDraft')}</p>
      )}
    </div>
  );
}
