/*
 * Draws the page of one shared look, first from the summary that the list already had and then
 * from the full package once it arrives. Facts turns the package's figures into a definition list,
 * while UseActions runs onUse, asks before a repeated use and opens the report dialog. What came
 * of a use is returned as an outcome, and a failed one is put into words by outcomeFault. Earlier
 * use is told by the owner through usedBefore; use during this visit is also remembered here.
 */
import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import type { CommunityPackageSummary } from '#common/domain/bridge/community.ts';
import { isSupportAddress } from '#common/domain/community.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { languageName } from '../../../core/texts/translate.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Badge } from '../../../core/ui/Badge.tsx';
import { Button } from '../../../core/ui/Button.tsx';
import { Check } from '../../../core/ui/Check.tsx';
import { ConfirmDialog } from '../../../core/ui/Dialog.tsx';
import { Icon } from '../../../core/ui/Icon.tsx';
import { Message } from '../../../core/ui/Message.tsx';
import { scrollerOf } from '../../../core/ui/scrollerOf.ts';
import { importRefusal } from '../../../settings/themes/importBundle.ts';
import type { PackageOutcome } from '../../bundles/applyCommunityPackage.ts';
import { useReadOnly } from '../../graphic/ReadOnly.tsx';
import { askCommunity, communityFault } from './askCommunity.ts';
import { tagLabel } from './CommunityCard.tsx';
import { CommunityPreview } from './CommunityPreview.tsx';
import { ReportDialog } from './ReportDialog.tsx';

interface Props {
  summary: CommunityPackageSummary;
  inMyColours: boolean;
  onToggleColours: (inMyColours: boolean) => void;
  onBack: () => void;
  onUse: (packageId: string) => Promise<PackageOutcome>;
  usedBefore?: boolean;
  onOpenProjects?: () => void;
}

/** One shared look: what it is, who has made it, and the key that begins a look of one's own from it. */
export function CommunityDetail(props: Props) {
  const { summary, inMyColours, onToggleColours, onBack } = props;
  const t = useTranslate();
  const page = useRef<HTMLElement>(null);
  const heading = useRef<HTMLHeadingElement>(null);
  // Gives the page content at once. If the request for the details fails, the summary simply
  // stays.
  const [shared, setShared] = useState(summary);
  const { id, name, preview, creator, description, creatorBio, tags, changelog } = shared;
  useEffect(() => {
    // The cleanup turns this off when the page closes or the id changes, so a late answer can't
    // put another package's details on the page.
    let isHere = true;
    void askCommunity('communityDetail', id).then((answer) => {
      if (isHere && answer.ok) setShared(answer.package);
    });
    return () => {
      isHere = false;
    };
  }, [id]);
  // Runs at mount only, so the arrival of the full package doesn't move a reader who has scrolled
  // on. The scroller may still stand where the list was left, and the card that had the focus is
  // now hidden, so the heading takes it; its tabIndex of -1 allows that without adding a tab stop.
  useLayoutEffect(() => {
    if (page.current) scrollerOf(page.current).scrollTop = 0;
    heading.current?.focus({ preventScroll: true });
  }, []);

  // The support link needs both an address and the consent of isSupportAddress. Biography,
  // description and changelog are left out when they are empty, and are drawn as plain text, not
  // as markup.
  return (
    <article ref={page} className="cm-detail">
      <button type="button" className="cm-back" onClick={onBack}>
        <Icon name="chevron-left" />
        {t('control.studio.community.detail.back')}
      </button>
      <div className="cm-screen">
        <div className="pv-tile-picture">
          <CommunityPreview
            name={name}
            preview={preview}
            inMyColours={inMyColours}
            label={t('control.studio.community.detail.preview', { name })}
            framing="screen"
          />
        </div>
        <Check checked={inMyColours} onChange={onToggleColours}>
          {t('control.studio.community.inMyColours')}
        </Check>
      </div>
      <div className="cm-about">
        <h2 ref={heading} tabIndex={-1}>
          {name}
        </h2>
        <p className="cm-hint">
          {t('control.studio.community.card.by', { name: creator.displayName })}
          {creator.supportUrl !== null && isSupportAddress(creator.supportUrl) && (
            <>
              {' · '}
              <a className="hub-link" href={creator.supportUrl} target="_blank" rel="noreferrer">
                {t('control.studio.community.detail.support')}
              </a>
            </>
          )}
        </p>
        {creatorBio && <p className="cm-hint cm-lines">{creatorBio}</p>}
        {description && <p className="cm-lines">{description}</p>}
        <Facts shared={shared} />
        {tags.length > 0 && (
          <p className="cm-tags">
            {tags.map((tag) => (
              <Badge key={tag}>{tagLabel(t, tag)}</Badge>
            ))}
          </p>
        )}
        {changelog && (
          <section>
            <h3>{t('control.studio.community.detail.changes')}</h3>
            <p className="cm-hint cm-lines">{changelog}</p>
          </section>
        )}
        <UseActions {...props} name={name} />
      </div>
    </article>
  );
}

function Facts({
  shared: { version, preview, languages, installCount },
}: {
  shared: CommunityPackageSummary;
}) {
  const t = useTranslate();
  // Each property name is also the end of a text key, so `usedBy` is labelled by
  // control.studio.community.detail.usedBy, and renaming one needs a text to match. Their order is
  // the order on the page. Without a preview the graphics count as 0.
  const facts = {
    version: t('control.studio.community.detail.versionN', { n: version }),
    graphics: preview?.graphics ?? 0,
    languages: languages.map(languageName).join(', '),
    usedBy: installCount,
  };
  return (
    <dl className="cm-facts">
      {Object.entries(facts).map(([fact, value]) => (
        <div key={fact}>
          <dt>{t(`control.studio.community.detail.${fact}`)}</dt>
          <dd>{value}</dd>
        </div>
      ))}
    </dl>
  );
}

/**
 * The name comes separately because it is that of the loaded package, while the id for use and
 * report is taken from the summary.
 */
function UseActions({ summary, name, usedBefore = false, onUse, onOpenProjects }: Props & { name: string }) {
  const t = useTranslate();
  const isReadOnly = useReadOnly();
  // One value for all four, so a running use, the question and the report dialog exclude each
  // other.
  const [state, setState] = useState<'idle' | 'busy' | 'asked' | 'reported'>('idle');
  // Lets the button change right after a use, without relying on the owner to update usedBefore.
  const [isUsedNow, setUsedNow] = useState(false);
  const [note, setNote] = useState<{ readonly text: string; readonly isFault: boolean } | null>(null);
  const isUsed = usedBefore || isUsedNow;
  const isBusy = state === 'busy';

  async function use() {
    // Leaving 'asked' also closes the question, so this works the same from the button and from
    // the dialog.
    setState('busy');
    setNote(null);
    // onUse has to resolve for failures too, since the way back from 'busy' comes after it.
    const outcome = await onUse(summary.id);
    setState('idle');
    // Returns before the use is marked, so a first attempt that failed can be repeated without the
    // question.
    if (outcome.kind === 'failed') return setNote({ text: outcomeFault(t, outcome), isFault: true });
    setUsedNow(true);
    // Other successful outcomes set no note, and the status line then falls back to the words for
    // a finished use.
    if (outcome.kind === 'imported') {
      setNote({ text: t('control.studio.community.use.imported'), isFault: false });
    }
  }

  // The first use starts on the click, a further one goes through the question. Faults are shown
  // by Message; the status paragraph stays mounted even when empty, so that screen readers notice
  // when its text changes.
  return (
    <div className="cm-use">
      <div className="hub-keys">
        <Button
          kind={isUsed ? 'key' : 'primary'}
          busy={isBusy}
          disabled={isReadOnly}
          onClick={() => (isUsed ? setState('asked') : void use())}
        >
          {t(`control.studio.community.use.${isBusy ? 'working' : isUsed ? 'again' : 'button'}`)}
        </Button>
        {isUsed && onOpenProjects && (
          <Button onClick={onOpenProjects}>{t('control.studio.community.use.openProjects')}</Button>
        )}
        <button type="button" className="hub-link" disabled={isBusy} onClick={() => setState('reported')}>
          {t('control.studio.community.report.button')}
        </button>
      </div>
      {note?.isFault && <Message>{note.text}</Message>}
      <p role="status">
        {note ? !note.isFault && note.text : isUsed && t('control.studio.community.use.done', { name })}
      </p>
      <p className="cm-hint">{t(`control.studio.community.use.${isReadOnly ? 'readOnly' : 'hint'}`)}</p>
      <p className="cm-hint">{t('control.studio.community.licence.use')}</p>
      {state === 'asked' && (
        <ConfirmDialog
          title={t('control.studio.community.use.again')}
          text={t('control.studio.community.use.againConfirm')}
          confirmWords={t('control.studio.community.use.againYes')}
          cancelWords={t('control.studio.community.cancel')}
          onConfirm={() => void use()}
          onCancel={() => setState('idle')}
        />
      )}
      {state === 'reported' && (
        <ReportDialog packageId={summary.id} name={name} onClose={() => setState('idle')} />
      )}
    </div>
  );
}

/**
 * Takes only the failed kind of outcome, so a caller has to check `kind` first.
 */
export function outcomeFault(
  t: Translate,
  { code, refusal }: Extract<PackageOutcome, { kind: 'failed' }>,
): string {
  // A refusal is explained by importRefusal, with its limit. Without a refusal, or when it yields
  // no words, the general text for the code is used, which is still given the detail if there is
  // one.
  const reason = refusal && importRefusal(refusal.detail, refusal.limit, t);
  return reason ?? communityFault(t, code, refusal?.detail);
}
