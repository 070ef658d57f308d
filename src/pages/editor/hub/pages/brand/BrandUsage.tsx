/*
 * Lists the operator's graphics with how many of their colours follow the brand, and lets a draft
 * with fixed ones be turned over to it. Drafts and published designs come from the shared designs
 * store, which is reloaded when the section mounts. BrandUsage builds the rows and holds their
 * order; each UsageRow converts and saves its own document and keeps the state of that save.
 */
import { useEffect, useState } from 'react';
import { useLanguage, useTranslate } from '../../../../core/texts/useTranslate.ts';
import { Button } from '../../../../core/ui/Button.tsx';
import { Loading } from '../../../../core/ui/Empty.tsx';
import { Icon } from '../../../../core/ui/Icon.tsx';
import { PanelSection } from '../../../../core/ui/PanelSection.tsx';
import { type DesignUsage, designUsageRows, withBrandColours } from '../../../brand/graphic/brandUsage.ts';
import { useLookColours } from '../../../brand/kit/readability/useLookColours.ts';
import { designs, reloadDesigns, saveDesigns } from '../../../graphic/designs.ts';
import { goTo } from '../../../state/intent.ts';
import { useStore } from '../../../state/store.ts';
import '../../../brand/graphic/graphicBrandTexts.ts';
import '../pagesTexts.ts';

/** Which graphics of the operator's own change with the brand, and the key that makes the others do so. */
export function BrandUsage() {
  const t = useTranslate();
  const language = useLanguage();
  const { ready, drafts, published } = useStore(designs, (now) => now);
  // In the order of the first look at them: a row that begins to follow stays where it was.
  const [order, setOrder] = useState<readonly string[] | null>(null);
  useEffect(() => void reloadDesigns(), []);
  const rows = designUsageRows(drafts, published, language);
  // Sets state while rendering, which React allows as long as it stops: once the order is there,
  // the condition no longer holds. Waiting for ready keeps an unfinished list from being fixed as
  // the order.
  if (ready && !order) setOrder(rows.map(({ id }) => id));
  // A row that came later is not in the order and gets -1, so it goes to the top: with the order
  // a, b and the rows b, c, a the list reads c, a, b.
  const place = (id: string) => order?.indexOf(id) ?? -1;
  const following = rows.filter(({ fixed }) => fixed === 0).length;
  return (
    <PanelSection title={t('control.studio.brand.usage')} hint={t('control.studio.brand.usage.hint')}>
      <p>
        {t('control.studio.brand.usage.broadcast')}{' '}
        {ready &&
          (rows.length > 0
            ? t('control.studio.brand.usage.summary', { n: following, total: rows.length })
            : t('control.studio.brand.usage.none'))}
      </p>
      {!ready && <Loading />}
      <ul className="bk-usage">
        {rows
          .toSorted((a, b) => place(a.id) - place(b.id))
          .map((row) => (
            <UsageRow key={row.id} row={row} />
          ))}
      </ul>
    </PanelSection>
  );
}

function UsageRow({ row }: { row: DesignUsage }) {
  const t = useTranslate();
  const colours = useLookColours();
  const [step, setStep] = useState<'busy' | 'done' | 'failed' | null>(null);
  const { id, name, source, brand, bound, fixed, isPublishedFixed } = row;
  const follows = fixed === 0;
  const follow = async () => {
    // The same object back means that there was nothing to change, so nothing is saved.
    const next = withBrandColours(colours)(row.doc);
    if (next === row.doc) return;
    setStep('busy');
    const answer = await saveDesigns([next]);
    setStep(answer.ok ? 'done' : 'failed');
  };
  // The first match wins. A failed save goes before everything, and the hint to publish again goes
  // before the plain word of success: after a good save of a draft whose published version is
  // still fixed, the operator reads what is left to do.
  let note: string | null = null;
  if (step === 'failed') note = 'control.studio.brand.usage.failed';
  else if (source === 'published') note = follows ? null : 'control.studio.brand.usage.publishedOnly';
  else if (follows && isPublishedFixed) note = 'control.studio.brand.usage.republish';
  else if (step === 'done') note = 'control.studio.brand.usage.used';
  return (
    <li>
      <Icon name={follows ? 'check' : 'alert-triangle'} className={follows ? '' : 'hard'} />
      <span>
        <button
          type="button"
          className="hub-link"
          title={t('control.studio.brand.usage.openLabel', { name })}
          onClick={() => void goTo({ editor: { kind: 'graphic', design: null, docId: id } })}
        >
          {name}
        </button>{' '}
        <small>
          {t(follows ? 'control.studio.brand.usage.follows' : 'control.studio.brand.usage.fixed')} ·{' '}
          {t('control.studio.brand.usage.counts', { brand: brand + bound, fixed })}
        </small>
        {note && <small role={step === 'failed' ? 'alert' : 'status'}>{t(note)}</small>}
      </span>
      {source === 'draft' && !follows && (
        <Button
          size="s"
          aria-label={t('control.studio.brand.usage.useBrandLabel', { name })}
          busy={step === 'busy'}
          onClick={() => void follow()}
        >
          {t('control.studio.brand.usage.useBrand')}
        </Button>
      )}
    </li>
  );
}
