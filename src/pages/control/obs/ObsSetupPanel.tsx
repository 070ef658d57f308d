/*
 * Lists a row for each browser source with its address, and offers the scene collection as a
 * download. The catalogue, scene config, fit switches and address builder flow into
 * `obsSourceRows`, whose result is sorted and drawn row by row. A row reports its fit switch back
 * here, which rebuilds the rows with the new setting. The place picker acts through
 * `useObsAddresses`, so choosing another machine changes the addresses in the rows and in the
 * download alike.
 */
import { type ReactNode, useMemo, useState } from 'react';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { CopyButton } from '../../core/ui/CopyButton.tsx';
import { Segments } from '../../core/ui/Segments.tsx';
import { useOverlayCatalogue } from '../../overlays/useOverlayCatalogue.ts';
import { STAGE } from '../monitor/monitorLayout.ts';
import { getDockPanel } from '../registry.ts';
import { downloadSceneCollection } from './downloadSceneCollection.ts';
import { ObsPlacePicker } from './ObsPlacePicker.tsx';
import { ObsSourceRow } from './ObsSourceRow.tsx';
import {
  type FitSwitches,
  fitsItself,
  OBS_SORTS,
  type ObsSort,
  obsSourceRows,
  outputScale,
  sortSources,
} from './obsSourceRows.ts';
import { useObsAddresses } from './useObsAddresses.ts';
import './obsTexts.ts';
import './obs.css';

/**
 * Shared by the panel and its note, which passes the handler on to the link.
 */
interface Props {
  /** Opens the link to another machine's simulator. */
  onOpenDataLink?: () => void;
}

/** The addresses of all browser sources, and what OBS makes of them. */
export function ObsSetupPanel({ onOpenDataLink }: Props) {
  const t = useTranslate();
  // Takes the whole config because the rows are built from all of it, so any change to the scene
  // renders the panel again.
  const config = useSceneValue((whole) => whole);
  const { overlays } = useOverlayCatalogue();
  const { addressOf, commentator, place } = useObsAddresses();
  // Holds entries only for rows whose switch was used; `fitsItself` answers for the others. The
  // choices last while the panel is mounted and are not stored.
  const [fits, setFits] = useState<FitSwitches>({});
  const [sort, setSort] = useState<ObsSort>('az');
  // Sorting comes after building, and `sort` is among the dependencies, so a new order rebuilds
  // the rows too.
  const rows = useMemo(
    () => sortSources(obsSourceRows(overlays, config, fits, t, addressOf), sort),
    [overlays, config, fits, t, addressOf, sort],
  );
  const { width, height } = config.outputResolution;
  // Both sides must be positive, or the stage replaces the pair as a whole: 0×1080 becomes the
  // stage size, never a mix of the two. Rows, download and the high-resolution note all use this
  // one value.
  const outRes = width > 0 && height > 0 ? { width, height } : STAGE;
  return (
    <div className="obs-setup">
      <div className="obs-bar">
        <ObsPlacePicker place={place} />
        <span className="ui-soft">{t('control.obs.sort')}</span>
        <Segments
          size="s"
          label={t('control.obs.sort')}
          value={sort}
          choices={OBS_SORTS.map((value) => ({ value, label: t(`control.obs.sort.${value}`) }))}
          onChange={setSort}
        />
        <Button
          size="s"
          icon="download"
          title={t('control.firstRunSteps.obs.download.hint')}
          onClick={() => downloadSceneCollection({ url: addressOf('/program'), ...outRes })}
        >
          {t('control.obs.scene')}
        </Button>
      </div>
      {(onOpenDataLink || getDockPanel('data-link')) && <TwoPcNote onOpenDataLink={onOpenDataLink} />}
      <ul className="obs-rows" data-tour="set-obs-urls">
        {rows.map((row) => (
          <ObsSourceRow
            key={row.key}
            row={row}
            outRes={outRes}
            fits={fitsItself(fits, row.key)}
            onFit={(on) => setFits({ ...fits, [row.key]: on })}
          />
        ))}
      </ul>
      <p className="obs-note">
        {t('control.obs.note.add')} <b>{t('control.obs.note.browserSource')}</b>{' '}
        {t('control.obs.note.transparent')} <b>{t('control.obs.note.fps')}</b> {t('control.obs.note.sized')}{' '}
        <b>{t('control.obs.note.fitBold')}</b> {t('control.obs.note.fitBody')}{' '}
        <b>{t('control.obs.note.onAirBold')}</b> {t('control.obs.note.onThe')}{' '}
        <b>{t('control.obs.note.overlaysBold')}</b>
        {t('control.obs.note.pageTail')}
      </p>
      {outputScale(outRes) > 1 && (
        <p className="obs-note">
          <b>{t('control.obs.hires.head')}</b> {t('control.obs.hires.bodyA')}{' '}
          <b>{`${outRes.width}×${outRes.height}`}</b> {t('control.obs.hires.bodyB')}{' '}
          <b>{t('control.obs.hires.cheapBold')}</b> {t('control.obs.hires.bodyC')}
        </p>
      )}
      {commentator && (
        <>
          <p className="obs-note">{t('control.obs.commentator')}</p>
          <div className="obs-url">
            <code className="ui-code">{commentator}</code>
            <CopyButton size="s" text={commentator} />
          </div>
        </>
      )}
    </div>
  );
}

/** OBS and the simulator may run on different machines. */
function TwoPcNote({ onOpenDataLink }: Props) {
  const t = useTranslate();
  const name = t('control.dock.panel.dataLink');
  // Without a handler there is nothing to open from here, so the panel's name appears in bold
  // instead of as a button.
  const link = onOpenDataLink ? (
    <button type="button" className="obs-link" onClick={onOpenDataLink}>
      {name}
    </button>
  ) : (
    <b>{name}</b>
  );
  return (
    <p className="obs-note" data-testid="obs-two-pc-hint">
      {t('control.obs.twoPc.thisPc')} {filled(t('control.obs.twoPc.second'), '{dataLink}', link)}
    </p>
  );
}

/** The text with an element in place of its placeholder. */
function filled(text: string, placeholder: string, element: ReactNode): ReactNode {
  // "Use {dataLink} there" splits into "Use " and " there", with the element between them. If a
  // translation lacks the placeholder, the element lands at the end; text after a second
  // placeholder would be dropped, so it may occur only once.
  const [before, after = ''] = text.split(placeholder);
  return (
    <>
      {before}
      {element}
      {after}
    </>
  );
}
