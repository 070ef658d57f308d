// What the publish menu of a look says below its changes.
import { useEffect } from 'react';
import { flushSync } from 'react-dom';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useFormatLocale, useTranslate } from '../../../core/texts/useTranslate.ts';
import { sceneAndPageOverrides } from '../../../core/theme/sceneAndPageOverrides.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Check } from '../../../core/ui/Check.tsx';
import type { FindingPlace, PreflightFinding } from '../../checks/findings.ts';
import { useLookHost } from '../../checks/look/useLookHost.ts';
import { FindingRow } from '../../checks/sheet/FindingRow.tsx';
import { designs, graphicsOnAir } from '../../graphic/designs.ts';
import { themeFingerprint } from '../../look/fingerprint.ts';
import { lastPublished, readLastPublished } from '../../look/lastPublished.ts';
import { useLook, useLookEditor } from '../../look/lookEditor.ts';
import type { PublishTarget } from '../../look/publishTarget.ts';
import { withStaged } from '../../look/staged.ts';
import { goTo } from '../../state/intent.ts';
import { notify } from '../../state/notice.ts';
import { useStore } from '../../state/store.ts';
import { graphicChanges } from '../changes/graphicChanges.ts';
import { CustomDataPublishNotice } from '../customData/CustomDataPublishNotice.tsx';
import { openLookCheck } from './openLookCheck.ts';
import '../publishTexts.ts';

interface Props {
  target: PublishTarget;
  /**
   * May come in any order: `Findings` sorts them by severity itself.
   */
  findings: readonly PreflightFinding[];
  /** The operator knows what viewers will see. */
  isConfirmed: boolean;
  onConfirm: (isConfirmed: boolean) => void;
  /**
   * Left out where a place can't be shown. The rows are then told that they can't show theirs, and
   * the key to the full check is missing too.
   */
  onShow?: ((place: FindingPlace) => void) | undefined;
  onClose: () => void;
}

/**
 * Everything but `target` and `onClose` passes through `checks` to `Findings`, so a new prop lands
 * there unless it is taken out here. For a league target the line on the last publishing is left
 * out.
 */
export function LookExtra({ target, onClose, ...checks }: Props) {
  return (
    <>
      <LeagueLine target={target} />
      <Findings {...checks} onClose={onClose} />
      <Graphics onClose={onClose} />
      {target.kind !== 'league' && <LastPublished />}
    </>
  );
}

/**
 * Every kind but `air` must carry an `entry`, since its league's name goes into the text.
 */
function LeagueLine({ target }: { target: PublishTarget }) {
  const t = useTranslate();
  if (target.kind === 'air') return null;
  const text = target.kind === 'league' ? 'offAirNote' : 'liveNote';
  return <p>{t(`control.leagues.publish.${text}`, { name: target.entry.league.name })}</p>;
}

/** So many of those that are only worth a look; the sheet has all. */
const LISTED = 3;

function Findings({ findings, isConfirmed, onConfirm, onShow, onClose }: Omit<Props, 'target'>) {
  const t = useTranslate();
  // Closing has to be rendered before the place is shown: `flushSync` applies the state changes of
  // `onClose` at once, and the timer puts `onShow` into a later task.
  const host = useLookHost((place) => {
    // The menu first gives the focus back to its key, and the page would scroll there from what is shown.
    flushSync(onClose);
    setTimeout(() => onShow?.(place));
  });
  if (findings.length === 0) return <p>{t('control.publish.look.checkClean')}</p>;
  const of = (wanted: PreflightFinding['severity']) => findings.filter(({ severity }) => severity === wanted);
  // This is also the order of the rows. Only the advisory ones are cut: 1 blocking, 2 disclosable
  // and 5 advisory findings give 6 rows, and the key to the full check stands for the other 2.
  // What has to be fixed or confirmed is listed in full.
  const [toFix, toConfirm, advisory] = [of('blocking'), of('disclosable'), of('advisory')];
  // A severity without findings leaves `false` here, which the filter below takes out before
  // joining.
  const counts = [
    toFix.length > 0 && t('control.publish.look.checkFix', { count: toFix.length }),
    toConfirm.length > 0 && t('control.publish.look.checkConfirm', { count: toConfirm.length }),
    advisory.length > 0 && t('control.publish.look.checkAdvisory', { count: advisory.length }),
  ];
  return (
    <>
      <b>{counts.filter(Boolean).join(', ')}</b>
      <ul>
        {[...toFix, ...toConfirm, ...advisory.slice(0, LISTED)].map((finding) => (
          <FindingRow key={finding.id} finding={finding} host={onShow ? host : { ...host, canShow: never }} />
        ))}
      </ul>
      {advisory.length > LISTED && onShow && (
        <Button
          size="s"
          onClick={() => {
            // The menu closes first, as `openLookCheck` may move to another place in the editor
            // before it opens the sheet.
            onClose();
            void openLookCheck();
          }}
        >
          {t('control.publish.graphic.openCheck')}
        </Button>
      )}
      {toConfirm.length > 0 && (
        <Check checked={isConfirmed} onChange={onConfirm}>
          {t('control.publish.look.ackDisclosed')}
        </Check>
      )}
    </>
  );
}

/**
 * Stands below its use, which works because `Findings` first reads it when rendering, after the
 * module has run.
 */
const never = () => false;

/** Own graphics that go with the look, and what stays as it is. */
function Graphics({ onClose }: { onClose: () => void }) {
  const t = useTranslate();
  // Overlay keys with the id of the graphic that takes their place. A look may have no
  // `sceneOverrides`, hence the default.
  const links = useLook(({ sceneOverrides = {}, pageOverrides }) =>
    sceneAndPageOverrides({ sceneOverrides, pageOverrides }),
  );
  const staged = useLook((_, { history }) => history.now.staged);
  // Counted with the staged changes applied, so an overlay whose own look still waits is included,
  // and one whose look is emptied by them is not.
  const ownLooks = useSceneValue(
    (config) => Object.values(withStaged(config, staged).overlayThemes).filter(Boolean).length,
  );
  const drafts = useStore(designs, (all) => all.drafts);
  const published = useStore(designs, graphicsOnAir);
  // An overlay can be listed without an id; such entries link to nothing and must not be counted.
  const own = Object.entries(links).filter(([, id]) => id);
  // A line needs both a draft and a version on air that differ. A graphic that was never published
  // has nothing older to show and gets none. One that stands in two overlays gets two lines, each
  // with its own overlay key to come back to.
  const older = own.flatMap(([overlayKey, id]) => {
    const draft = drafts.find((doc) => doc.id === id);
    const onAir = published.find((doc) => doc.id === id);
    return draft && onAir && graphicChanges(onAir, draft, t).length > 0 ? [{ overlayKey, draft }] : [];
  });
  // Filters the drafts instead of mapping the links, so a graphic linked from two overlays is
  // handed on once.
  const documents = drafts.filter(({ id }) => own.some(([, ownId]) => ownId === id));
  // `back` remembers the overlay that the graphic was opened from; `openLookCheck` uses the same
  // field to find the way to the look.
  const open = (overlayKey: string, docId: string) => {
    onClose();
    void goTo({ editor: { kind: 'graphic', design: null, docId, back: { kind: 'broadcast', overlayKey } } });
  };
  // One can stand in several places.
  const count = new Set(own.map(([, id]) => id)).size;
  // At most one sentence for graphics and one for looks. Two overlays that link to the same id
  // make `count` 1 and get the singular.
  const counts = [
    count === 1 && t('control.publish.look.graphicsOne'),
    count > 1 && t('control.publish.look.graphicsMany', { count }),
    ownLooks === 1 && t('control.publish.look.ownLookOne'),
    ownLooks > 1 && t('control.publish.look.ownLookMany', { count: ownLooks }),
  ].filter(Boolean);
  return (
    <>
      {counts.length > 0 && <p>{counts.join(' ')}</p>}
      <CustomDataPublishNotice documents={documents} />
      {older.map(({ overlayKey, draft }) => (
        <div key={overlayKey} className="pub-line">
          <span>{t('control.publish.look.graphicOlder', { name: draft.name })}</span>
          <Button
            kind="quiet"
            size="s"
            aria-label={`${t('control.publish.look.openGraphic')}: ${draft.name}`}
            onClick={() => open(overlayKey, draft.id)}
          >
            {t('control.publish.look.openGraphic')}
          </Button>
        </div>
      ))}
    </>
  );
}

function LastPublished() {
  const t = useTranslate();
  const locale = useFormatLocale();
  const editor = useLookEditor();
  const look = useLook((now) => now);
  const last = useStore(lastPublished, (record) => record);
  // The result arrives through the `lastPublished` store, and until then nothing is rendered.
  // `void` keeps the promise from being returned, since React takes what an effect returns for its
  // cleanup.
  useEffect(() => void readLastPublished(), []);
  if (!last) return null;
  // A time that can't be read gives an invalid `Date`, for which `format` would throw a
  // `RangeError`. The line then appears without a time.
  const time = new Date(last.updatedAt ?? '');
  const when = Number.isNaN(time.getTime())
    ? ''
    : new Intl.DateTimeFormat(locale, { dateStyle: 'medium', timeStyle: 'short' }).format(time);
  // Returning makes sense for the same look only, and only while its fingerprint differs from the
  // published one. Another look with the same colours doesn't qualify, as its id is different.
  const canReturn = last.id === look.id && themeFingerprint(last) !== themeFingerprint(look);
  return (
    <div className="pub-line">
      <span>{t('control.publish.look.last', { name: last.name, time: when })}</span>
      {canReturn && (
        <Button
          kind="quiet"
          size="s"
          icon="arrow-back-up"
          title={t('control.publish.look.revertTitle')}
          onClick={() => {
            // Replaces the whole look except for its name, so a renamed look keeps its new name.
            // It is an edit of the draft and publishes nothing.
            editor.edit(({ name }) => ({ ...last, name }));
            notify('control.publish.look.reverted');
          }}
        >
          {t('control.publish.look.revert')}
        </Button>
      )}
    </div>
  );
}
