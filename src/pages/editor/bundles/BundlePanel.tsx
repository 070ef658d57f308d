/*
 * Lists the installed bundles and lets the operator export, import and remove them. Export gathers
 * looks, drafts and graphics, has the service pack them and saves the answer as a file; import
 * reads a picked file and hands it to installBundle. The outcome of these actions goes to one
 * status line, which each new export or import clears first. The list is fetched again after an
 * import or a removal that changed something.
 */
import { useCallback, useEffect, useState } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { bundleFileExtension } from '#common/domain/bundles.ts';
import { saveBundle } from '../../core/storage/saveBundle.ts';
import { addTexts } from '../../core/texts/translate.ts';
import { useLanguage, useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { ConfirmDialog } from '../../core/ui/Dialog.tsx';
import { Empty, Loading } from '../../core/ui/Empty.tsx';
import { FileButton } from '../../core/ui/FileButton.tsx';
import { PanelSection } from '../../core/ui/PanelSection.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { importRefusal } from '../../settings/themes/importBundle.ts';
import { type Answer, getJson, postJson, readList } from '../api/requests.ts';
import { reloadDesigns } from '../graphic/designs.ts';
import { reloadTemplates } from '../graphic/myTemplates.ts';
import type { CustomTheme } from '../state/look.ts';
import { contentsText, installBundle, readBundle } from './importBundleIntoStudio.ts';
import '../editorTexts.ts';
import texts from './texts.en.json' with { type: 'json' };
import './bundles.css';

addTexts(texts);

interface Manifest {
  readonly bundleId: string;
  readonly bundleName: string;
}
/**
 * One row of the list. Only a bundle of the tier "local" gets a remove button; others are marked
 * as official.
 */
interface InstalledBundle {
  readonly manifest: Manifest;
  /** "local": brought in here; others come from the maker. */
  readonly tier: string;
  /**
   * Numbers of looks and graphics, not the things themselves; contentsText turns them into words.
   */
  readonly themes: number;
  readonly overlays: number;
}
interface Bundle {
  readonly manifest: Manifest;
}

/** That stand in this look in the place of built-in ones. */
const graphicsOf = ({ sceneOverrides, pageOverrides }: CustomTheme) =>
  [sceneOverrides, pageOverrides].flatMap((overrides) => Object.values(overrides ?? {})).filter(Boolean);

/** Takes all looks and published graphics to another installation, and brings in those of others. */
export function BundlePanel() {
  const t = useTranslate();
  const language = useLanguage();
  // Null until the first answer, which shows the loading bars; "error" only while no list has ever
  // arrived.
  const [installed, setInstalled] = useState<readonly InstalledBundle[] | null | 'error'>(null);
  const [name, setName] = useState('');
  const [status, setStatus] = useState('');
  // The bundle whose removal waits for a yes; null keeps the dialog closed.
  const [asked, ask] = useState<Manifest | null>(null);

  const reload = useCallback(async () => {
    const answer = await getJson<{ bundles: readonly InstalledBundle[] }>('/bundles');
    // A failed reload keeps a list that is already known, since an old list serves better than an
    // error. From null or "error" a failure gives "error", and a later success replaces it.
    setInstalled((known) => (answer.ok ? answer.bundles : Array.isArray(known) ? known : 'error'));
  }, []);
  useEffect(() => void reload(), [reload]);

  // Adds the detail after a colon, so say('exportFailed', 'network') ends in ": network".
  const say = (key: string, detail?: string) =>
    setStatus(t(`control.builder.bundles.${key}`) + (detail === undefined ? '' : `: ${detail}`));

  // Loads the three lists together and stops if one of them fails. The ids sent to the service
  // come from the published themes, while the drafts only serve to find the graphics that those
  // looks use now.
  async function exportAll() {
    setStatus('');
    const [themes, drafts, onAir] = await Promise.all([
      readList<CustomTheme>('/themes', 'themes'),
      readList<CustomTheme>('/drafts', 'drafts'),
      getJson<{ overlays: readonly GraphicDoc[]; delivered?: readonly GraphicDoc[] }>('/overlays/published'),
    ]);
    // Nobody would see that a file lacks some of them.
    if (!themes || !drafts || !onAir.ok) return say('exportFailed', 'network');
    // The file takes what was changed last, published or not.
    const looks = themes.map((theme) => drafts.find(({ id }) => id === theme.id) ?? theme);
    // A set, because a graphic can be published and also stand in several looks; each id is sent
    // once. A draft can name a graphic that isn't among the published ones, which the service may
    // then refuse.
    const graphics = new Set([
      ...[...onAir.overlays, ...(onAir.delivered ?? [])].map(({ id }) => id),
      ...looks.flatMap(graphicsOf),
    ]);
    // No themes and no graphics give 0 + 0, and nothing is sent. A draft without a theme of the
    // same id doesn't count, as looks is built from themes.
    if (themes.length + graphics.size === 0) return say('exportEmpty');
    const answer: Answer<{ bundle: Bundle; lacksFont?: boolean }> = await postJson('/bundle/export', {
      bundleName: name.trim() || 'QOR bundle',
      themeIds: themes.map(({ id }) => id),
      overlayIds: [...graphics],
    });
    if (!answer.ok) {
      // "overlay_missing:abc" yields "abc", and the look that uses this graphic is named in the
      // message. Another error yields undefined, and the '' in its place matches no look because
      // graphicsOf drops empty entries; then the raw error is shown.
      const gone = /^overlay_missing:(.*)/.exec(answer.error)?.[1];
      const look = looks.find((one) => graphicsOf(one).includes(gone ?? ''));
      return look
        ? setStatus(t('control.builder.bundles.exportLacks', { name: look.name }))
        : say('exportFailed', answer.error);
    }
    // The name comes from the manifest in the answer, not from the text field, so the file is
    // called what the service called the bundle.
    saveBundle(answer.bundle, answer.bundle.manifest.bundleName);
    // The file is saved in this case too; the message only adds that a font is not in it.
    if (answer.lacksFont) setStatus(t('control.te.exportedWithoutFont'));
    else say('exported');
  }

  async function importFile(file: File) {
    setStatus('');
    // Three results: a string is the reason why the file wasn't read, null means that it holds no
    // bundle, and anything else can be installed.
    const bundle = await readBundle(file, t);
    if (typeof bundle === 'string') return say('importFailed', bundle);
    if (bundle === null) return say('importBadJson');
    const answer = await installBundle(bundle);
    if (!answer.ok) {
      // Falls back to the raw error code where importRefusal has no words for it.
      return say('importFailed', importRefusal(answer.error, answer.limit, t) ?? answer.error);
    }
    // Nothing was installed, so the list needs no reload.
    if (answer.isOwn) return setStatus(t('control.studio.create.import.already'));
    say('imported', answer.manifest?.bundleName);
    // Only the list of bundles is left to fetch: installBundle has reloaded templates and designs
    // already.
    await reload();
  }

  // Closes the dialog before the request goes out, so it can't be confirmed twice. On failure the
  // list stays as it was and the status tells why.
  async function remove({ bundleId }: Manifest) {
    ask(null);
    const answer = await postJson('/bundle/delete', { bundleId });
    if (!answer.ok) return say('removeFailed', answer.error);
    setStatus('');
    // Templates and designs may have come from the bundle, so they are fetched again along with
    // the list.
    await Promise.all([reload(), reloadTemplates(), reloadDesigns()]);
  }

  return (
    <PanelSection title={t('control.builder.bundles.title')} hint={t('control.builder.bundles.note')}>
      <TextField
        label={t('control.builder.bundles.name')}
        placeholder={t('control.builder.bundles.namePlaceholder')}
        value={name}
        onChange={setName}
        wide
      />
      <div className="bd-keys">
        <Button icon="file-export" onClick={() => void exportAll()}>
          {t('control.builder.bundles.export')}
        </Button>
        <FileButton
          icon="file-import"
          accept={`${bundleFileExtension},application/json`}
          onPick={([file]) => void importFile(file)}
        >
          {t('control.builder.bundles.import')}
        </FileButton>
      </div>
      <p role="status" className="ui-section-hint">
        {status}
      </p>
      {installed === null && <Loading bars={[62, 86]} />}
      {installed === 'error' && (
        <Empty
          isError
          fact={t('control.builder.bundles.loadFailed')}
          action={
            <Button size="s" onClick={() => void reload()}>
              {t('control.studio.save.retry')}
            </Button>
          }
        >
          {t('control.panelState.onAirUnchanged')}
        </Empty>
      )}
      {Array.isArray(installed) && installed.length === 0 && (
        <Empty icon="package" fact={t('control.builder.bundles.none')} />
      )}
      {Array.isArray(installed) && (
        <ul>
          {installed.map(({ manifest, tier, themes, overlays }: InstalledBundle) => (
            <li key={manifest.bundleId} className="bd-bundle">
              <b className="ui-cut">{manifest.bundleName}</b>
              <small>
                {tier !== 'local' && `${t('control.builder.bundles.official')} · `}
                {contentsText({ graphics: overlays, looks: themes }, language)}
              </small>
              {tier === 'local' && (
                <Button
                  kind="quiet"
                  size="s"
                  icon="trash"
                  title={t('control.builder.bundles.remove')}
                  aria-label={`${t('control.builder.bundles.remove')}: ${manifest.bundleName}`}
                  onClick={() => ask(manifest)}
                />
              )}
            </li>
          ))}
        </ul>
      )}
      {asked && (
        <ConfirmDialog
          title={t('control.builder.bundles.removeConfirm', { name: asked.bundleName })}
          text={t('control.builder.bundles.removeHint')}
          confirmWords={t('control.builder.bundles.remove')}
          onConfirm={() => void remove(asked)}
          onCancel={() => ask(null)}
        />
      )}
    </PanelSection>
  );
}
