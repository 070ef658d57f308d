/*
 * Puts together the panel for everything that comes from files. UploadsPanel adds the drawing
 * import and a hint about a waiting picture on top of AssetsPanel, which also works alone with its
 * own default help text. AssetsPanel holds the state that links its parts: sharing a picture from
 * a row opens the shared pictures with that one handed over. The lists themselves are read from
 * the draft, so edits made in a row come back through the store.
 */
import { useState } from 'react';
import { docLimits } from '#common/document/format/limits.ts';
import { lazyPage } from '../../../core/page/lazyPage.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Empty } from '../../../core/ui/Empty.tsx';
import { FileButton } from '../../../core/ui/FileButton.tsx';
import { Icon } from '../../../core/ui/Icon.tsx';
import { PanelSection } from '../../../core/ui/PanelSection.tsx';
import { controlWords } from '../../../forms/raceDay/controlWords.ts';
import { capacityOf } from '../../doc/capacity.ts';
import { pictureUses } from '../../doc/pictures.ts';
import { waitingPicture } from '../../doc/quickSettings.ts';
import { useGraphic } from '../../graphic/builder.ts';
import { pictureTypes } from '../checkImageFile.ts';
import { type SharedFirst, SharedPictures } from '../library/SharedPictures.tsx';
import { SvgImport } from '../svg/SvgImport.tsx';
import { useAddPictureFile } from '../useAddPictureFile.ts';
import { OtherPictures } from './OtherPictures.tsx';
import { PictureRow } from './PictureRow.tsx';
import '../mediaTexts.ts';
import '../media.css';

/**
 * The dynamic import lets the clips panel load separately, and `then` picks the named export out
 * of the module. Defined outside the component, it is the same function on every render.
 */
const loadClips = () => import('../clips/ClipsPanel.tsx').then((m) => m.ClipsPanel);

/** All that comes into the graphic from files: drawings, pictures and clips. */
export function UploadsPanel() {
  const t = useTranslate();
  // Undefined when no picture is waited for, and then the hint is left out. Otherwise it is the
  // label of the control, which controlWords turns into readable words.
  const waiting = useGraphic((draft) => waitingPicture(draft)?.control.label);
  return (
    <>
      <PanelSection>
        <SvgImport />
      </PanelSection>
      {waiting !== undefined && (
        <p className="md-slot" role="note">
          <Icon name="photo-plus" />
          {t('control.studio.uploads.slotHint', { name: controlWords(waiting, t) })}
        </p>
      )}
      <AssetsPanel help="control.studio.uploads.help" />
    </>
  );
}

/** The pictures of the graphic, those that all graphics share, and its clip. */
export function AssetsPanel({ help = 'control.builder.assets.uploadHelp' }: { help?: string }) {
  const t = useTranslate();
  const addFile = useAddPictureFile();
  // Three states: null is closed, an empty object is opened by the button, and one with `first` is
  // opened by sharing a picture. The picture's data is also the key of the section, so sharing a
  // different one mounts it afresh instead of keeping the state of the last.
  const [shared, setShared] = useState<{ readonly first?: SharedFirst } | null>(null);
  const [hasClips, showClips] = useState(false);
  // Stays false until the fold is first opened, so lazyPage isn't called, and the clips aren't
  // asked for, before someone wants them. Folding it again unmounts the panel.
  const Clips = hasClips && lazyPage(loadClips);
  return (
    <>
      <PanelSection>
        <div className="md-keys">
          <FileButton icon="photo-up" accept={pictureTypes} onPick={([file]) => void addFile(file)}>
            {t('control.builder.assets.upload')}
          </FileButton>
          <Button
            icon="library"
            aria-expanded={shared !== null}
            onClick={() => setShared(shared ? null : {})}
          >
            {t(shared ? 'control.builder.assets.closeShared' : 'control.builder.assets.openShared')}
          </Button>
        </div>
        <p className="ui-section-hint">{t(help)}</p>
        <button
          type="button"
          className="md-fold"
          aria-expanded={hasClips}
          onClick={() => showClips(!hasClips)}
        >
          <Icon name={hasClips ? 'chevron-down' : 'chevron-right'} size={14} />
          {t('control.builder.assets.animated')}
        </button>
        {Clips && <Clips />}
      </PanelSection>
      {shared && <SharedPictures key={shared.first?.dataUrl} {...shared} />}
      <Pictures onShare={(first) => setShared({ first })} />
      <OtherPictures />
    </>
  );
}

/**
 * Lists the graphic's own pictures under a line with their number and storage against the limits.
 * Each row reports only a name when it shares; the picture's data is added here, so the parent
 * receives both.
 */
function Pictures({ onShare }: { onShare: (first: SharedFirst) => void }) {
  const t = useTranslate();
  // A draft may have no assets at all; the empty list then gives a count of 0 and the empty
  // notice.
  const assets = useGraphic((draft) => draft.assets) ?? [];
  // Worked out once for the whole graphic and then filtered by asset id for each row. A picture
  // without a match gets an empty list, which its row shows as unused.
  const uses = useGraphic(pictureUses);
  const used = useGraphic((draft) => capacityOf(draft).storage.used);
  return (
    <PanelSection>
      <p className="ui-section-hint">
        {t('control.builder.assets.totals', {
          count: assets.length,
          max: docLimits.assets,
          used: { bytes: used },
          max_bytes: { bytes: docLimits.assetBytes },
        })}
      </p>
      {assets.length === 0 && <Empty icon="photo" fact={t('control.builder.assets.empty')} />}
      <ul className="md-list">
        {assets.map((asset, index) => (
          <PictureRow
            key={asset.id}
            asset={asset}
            index={index}
            uses={uses.filter(({ assetId }) => assetId === asset.id)}
            onShare={(name) => onShare({ name, dataUrl: asset.dataUrl })}
          />
        ))}
      </ul>
    </PanelSection>
  );
}
