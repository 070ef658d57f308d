import { useEffect, useMemo, useState } from 'react';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { ConfirmDialog } from '../../core/ui/Dialog.tsx';
import { editorApi } from '../api/editorApi.ts';
import { myTemplates, reloadTemplates, type SavedTemplate, templateKind } from '../graphic/myTemplates.ts';
import { GraphicThumbnail } from '../preview/GraphicThumbnail.tsx';
import { soleShowTrigger } from '../preview/race/graphicPurpose.ts';
import { useStore } from '../state/store.ts';
import { StartCard } from './TemplateCard.tsx';
import { templateNeeds } from './templateNeeds.ts';

/** Those of all kinds but parts, which go into graphics that are there already. */
export function useOwnTemplates(): readonly SavedTemplate[] {
  const own = useStore(myTemplates, (templates) => templates.own);
  useEffect(() => {
    if (myTemplates.get().state !== 'ready') void reloadTemplates();
  }, []);
  return useMemo(() => own.filter((template) => templateKind(template) !== 'component'), [own]);
}

/** It can be deleted here, after a question. */
export function OwnTemplateCard({ saved, onPick }: { saved: SavedTemplate; onPick: () => void }) {
  const t = useTranslate();
  const [isAsked, ask] = useState(false);
  const [failure, setFailure] = useState<string | null>(null);
  const { id, name, def } = saved;
  const remove = async () => {
    ask(false);
    const answer = await editorApi.deleteMyTemplate(id);
    setFailure(answer.ok ? null : answer.error);
    if (answer.ok) await reloadTemplates();
  };
  return (
    <StartCard
      name={name}
      picture={(label, plays) => <GraphicThumbnail graphic={def} label={label} plays={plays} />}
      needs={templateNeeds(def)}
      moment={soleShowTrigger(def)}
      onPick={onPick}
    >
      <Button
        kind="quiet"
        size="s"
        icon="trash"
        className="tp-delete"
        title={t('control.builder.myTemplates.delete')}
        aria-label={`${t('control.builder.myTemplates.delete')}: ${name}`}
        onClick={() => ask(true)}
      />
      {failure && (
        <p role="alert" className="tp-failure">
          {t('control.builder.myTemplates.deleteFailed')}: {failure}
        </p>
      )}
      {isAsked && (
        <ConfirmDialog
          title={t('control.builder.myTemplates.deleteConfirm', { name })}
          confirmWords={t('control.builder.myTemplates.delete')}
          onConfirm={() => void remove()}
          onCancel={() => ask(false)}
        />
      )}
    </StartCard>
  );
}
