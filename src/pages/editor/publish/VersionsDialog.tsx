/*
 * Loads what was published of one design and shows it as rows with a picture, a name and an age,
 * from which one can be renamed or made the draft again. The list comes from the server once per
 * design and is then kept in local state: a saved name is written into that copy, not fetched
 * anew. Both actions go through `run`, which holds the busy flag and the one error line they share
 * with loading. Saving a name leaves the dialog open, while a restore that succeeds notifies and
 * closes it.
 */
import { useEffect, useState } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { migrateGraphicDoc } from '#common/document/migrateGraphicDoc.ts';
import { type DesignKind, type DesignVersion, versionLimits } from '#common/domain/designVersions.ts';
import { recommendedTheme } from '#common/domain/themes/lookup.ts';
import { formatAgo } from '../../core/texts/units.ts';
import { useFormatLocale, useTranslate } from '../../core/texts/useTranslate.ts';
import { resolveThemeColours } from '../../core/theme/resolveThemeColours.ts';
import { Badge } from '../../core/ui/Badge.tsx';
import { Button } from '../../core/ui/Button.tsx';
import { Dialog } from '../../core/ui/Dialog.tsx';
import { Loading } from '../../core/ui/Empty.tsx';
import { editorApi } from '../api/editorApi.ts';
import type { Answer } from '../api/requests.ts';
import { GraphicThumbnail } from '../preview/GraphicThumbnail.tsx';
import type { CustomTheme } from '../state/look.ts';
import { notify } from '../state/notice.ts';
import './publishTexts.ts';
import './publish.css';

interface Props {
  kind: DesignKind;
  designId: string;
  /** Makes the version the draft. What is on air stays. */
  onRestore: (version: DesignVersion) => Promise<Answer>;
  onClose: () => void;
}

/** All that viewers have had of the design, the latest first. */
export function VersionsDialog({ kind, designId, onRestore, onClose }: Props) {
  const t = useTranslate();
  const when = useWhen();
  // Null until the first answer, which shows the loading sign. An empty list means that the answer
  // has come, with nothing in it or as a failure.
  const [versions, setVersions] = useState<readonly DesignVersion[] | null>(null);
  const [error, setError] = useState('');
  const [isBusy, setBusy] = useState(false);
  // The row being renamed and the text typed so far. As there is one such value, opening the name
  // line of another row would drop what was typed in the first.
  const [naming, setNaming] = useState<{ readonly id: string; readonly text: string } | null>(null);

  useEffect(() => {
    // Set by the clean-up when the dialog closes or the design changes. An answer that comes later
    // is dropped, so it can't put the versions of the former design in the list.
    let isGone = false;
    void editorApi.listVersions(kind, designId).then((answer) => {
      if (isGone) return;
      // A failure sets an empty list as well, or the loading sign would stay for good. The error
      // text then keeps the "empty" sentence from showing.
      setVersions(answer.ok ? answer.versions : []);
      if (!answer.ok) setError(t('control.studio.versions.error', { code: answer.error }));
    });
    return () => {
      isGone = true;
    };
  }, [kind, designId, t]);

  /** False when it failed: the reason is shown. */
  const run = async (action: () => Promise<Answer>): Promise<boolean> => {
    // While busy, the rename, restore and save keys are disabled, so a second request can't start
    // from them. An old error goes before the new try.
    setBusy(true);
    setError('');
    const answer = await action();
    setBusy(false);
    if (!answer.ok) setError(t('control.studio.versions.failed', { code: answer.error }));
    return answer.ok;
  };
  const saveName = async ({ id, text }: NonNullable<typeof naming>) => {
    // Spaces alone count as no name: "  " becomes "", which takes the label off the version.
    const label = text.trim();
    if (!(await run(() => editorApi.labelVersion(id, label)))) return;
    // The member is left out, not set to "". The row shows `label ?? name`, and an empty string
    // would pass `??` and leave the row without words.
    const named = ({ label: _, ...version }: DesignVersion) => (label ? { ...version, label } : version);
    // Runs only after the server has agreed, and on the state as it is by then. On a failure the
    // name line stays open with its text.
    setVersions((all) => all?.map((version) => (version.id === id ? named(version) : version)) ?? null);
    setNaming(null);
  };
  const restore = async (version: DesignVersion) => {
    // After a failure the dialog stays open, as the reason is shown inside it.
    if (!(await run(() => onRestore(version)))) return;
    const { label, createdAt } = version;
    const vars = { when: when.exactly(createdAt) };
    // A look gets its own sentence whether or not the version has a label. For other kinds the
    // label is told where there is one.
    if (kind === 'look') notify('control.studio.versions.restoredLook', vars);
    else if (label) notify('control.studio.versions.restoredNamed', { ...vars, name: label });
    else notify('control.studio.versions.restored', vars);
    onClose();
  };

  // Closing by the dialog's own means first ends a renaming and closes only at the next try. The
  // quiet key at the bottom closes at once.
  return (
    <Dialog
      wide
      title={t('control.studio.versions.title')}
      onClose={() => (naming ? setNaming(null) : onClose())}
      actions={
        <Button kind="quiet" onClick={onClose}>
          {t('control.studio.versions.close')}
        </Button>
      }
    >
      <p>{t('control.studio.versions.sub')}</p>
      {error && (
        <p className="pub-blocked" role="alert">
          {error}
        </p>
      )}
      {versions === null && <Loading />}
      {versions?.length === 0 && !error && <p>{t('control.studio.versions.empty')}</p>}
      <ul className="pub-versions">
        {versions?.map((version, index) => (
          <li key={version.id}>
            <Picture
              version={version}
              label={t('control.studio.versions.thumbAria', { when: when.ago(version) })}
            />
            {naming?.id === version.id ? (
              <NameLine
                text={naming.text}
                isBusy={isBusy}
                onChange={(text) => setNaming({ id: version.id, text })}
                onSave={() => void saveName(naming)}
                onCancel={() => setNaming(null)}
              />
            ) : (
              <>
                <div className="pub-version-words">
                  <b>
                    <span className="ui-cut">{version.label ?? version.name}</span>
                    {index === 0 && <Badge>{t('control.studio.versions.latest')}</Badge>}
                  </b>
                  <small>{t('control.studio.versions.published', { when: when.ago(version) })}</small>
                </div>
                <Button
                  kind="quiet"
                  size="s"
                  disabled={isBusy}
                  onClick={() => setNaming({ id: version.id, text: version.label ?? '' })}
                >
                  {t(version.label ? 'control.studio.versions.rename' : 'control.studio.versions.name')}
                </Button>
                <Button
                  size="s"
                  disabled={isBusy}
                  aria-label={t('control.studio.versions.restoreAria', { when: when.ago(version) })}
                  onClick={() => void restore(version)}
                >
                  {t('control.studio.versions.restore')}
                </Button>
              </>
            )}
          </li>
        ))}
      </ul>
    </Dialog>
  );
}

interface NameLineProps {
  text: string;
  isBusy: boolean;
  onChange: (text: string) => void;
  onSave: () => void;
  onCancel: () => void;
}

/**
 * Holds no text itself: each key press goes up to `naming` and comes back as `text`. Cancelling
 * therefore only has to clear that state.
 */
function NameLine({ text, isBusy, onChange, onSave, onCancel }: NameLineProps) {
  const t = useTranslate();
  return (
    <>
      <input
        // biome-ignore lint/a11y/noAutofocus: it takes the place of the key that was pressed.
        autoFocus
        className="ui-well pub-version-words"
        value={text}
        maxLength={versionLimits.label}
        placeholder={t('control.studio.versions.namePh')}
        aria-label={t('control.studio.versions.nameAria')}
        onChange={(event) => onChange(event.target.value)}
        onKeyDown={(event) => {
          // Enter doesn't pass through the save button, so its `disabled` has no effect here and
          // the busy state must be asked again.
          if (event.key === 'Enter' && !isBusy) onSave();
        }}
      />
      <Button size="s" disabled={isBusy} onClick={onSave}>
        {t('control.studio.versions.save')}
      </Button>
      <Button kind="quiet" size="s" onClick={onCancel}>
        {t('control.studio.versions.cancel')}
      </Button>
    </>
  );
}

/**
 * A graphic is brought to the present format before it is drawn, since a stored version may be
 * older. Anything else is taken for a look and shown as four stripes of its main colours.
 */
function Picture({ version: { kind, doc }, label }: { version: DesignVersion; label: string }) {
  if (kind === 'graphic') {
    return (
      <div className="pub-version-picture">
        <GraphicThumbnail graphic={migrateGraphicDoc(doc) as unknown as GraphicDoc} label={label} />
      </div>
    );
  }
  // A stored look may lack either member. It is then drawn from the recommended theme, or with
  // that theme's colours unchanged.
  const { base = recommendedTheme, colors = {} } = doc as unknown as CustomTheme;
  const { panel, accent, accent2, text } = resolveThemeColours(colors, base);
  return (
    <div className="pub-version-picture" role="img" aria-label={label}>
      {[panel, accent, accent2, text].map((background, index) => (
        <i key={index} style={{ background }} />
      ))}
    </div>
  );
}

/**
 * Both forms give back a time that can't be parsed as it stands, so the reader never sees "Invalid
 * Date". `ago` says "just now" where `formatAgo` gives an empty text.
 */
function useWhen() {
  const t = useTranslate();
  const locale = useFormatLocale();
  return {
    ago: ({ createdAt }: DesignVersion) =>
      Number.isNaN(Date.parse(createdAt))
        ? createdAt
        : formatAgo(locale, createdAt) || t('control.studio.ago.justNow'),
    exactly: (time: string) =>
      Number.isNaN(Date.parse(time))
        ? time
        : new Date(time).toLocaleString(locale, { dateStyle: 'medium', timeStyle: 'short' }),
  };
}
