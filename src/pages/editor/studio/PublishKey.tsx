/*
 * Gathers what the checks found about the open graphic and hands it to usePublishGraphic, which
 * gives back the model of the button and the next step, if there is one. Findings that block
 * saving go in; the failure of a publish comes out as a notice. The strip for the next step also
 * gets ways to deal with an overlap, taken from the same checks.
 */
import { docCanvas } from '#common/document/format/canvas.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { graphicChecks } from '../checks/graphic/graphicChecks.ts';
import { lookReport } from '../checks/look/lookReport.ts';
import { showConditionsOf } from '../checks/onScreen/together.ts';
import { findingText } from '../checks/sheet/findingText.ts';
import { isCheckOpen } from '../checks/sheet/isCheckOpen.ts';
import { useGraphic } from '../graphic/builder.ts';
import { useReadOnly } from '../graphic/ReadOnly.tsx';
import { openLookCheck } from '../publish/look/openLookCheck.ts';
import { NextStepStrip, type SwitchOnContext } from '../publish/NextStepStrip.tsx';
import { PublishButton } from '../publish/PublishButton.tsx';
import { usePublishGraphic } from '../publish/usePublishGraphic.tsx';
import { notify } from '../state/notice.ts';
import { useStore } from '../state/store.ts';
import { openFileEntry } from './fileEntries.ts';
import { saveFailureKey } from './saveStateView.ts';

/** Publishes the open graphic as it is now, and says what is still to do until viewers see it. */
export function PublishKey() {
  const t = useTranslate();
  const docId = useGraphic(({ id }) => id);
  const isEmpty = useGraphic(({ elements }) => elements.length === 0);
  const waits = useGraphic((doc) => showConditionsOf(doc) !== null);
  // Strictly higher than wide: 1080 by 1920 is upright, a square is not.
  const isUpright = useGraphic((doc) => docCanvas(doc).h > docCanvas(doc).w);
  const isReadOnly = useReadOnly();
  const checks = useStore(graphicChecks, (now) => now);
  // Without a report this is 0, the same as a report without findings.
  const ofLook = useStore(lookReport, (now) => now?.findings.length ?? 0);
  // While the checks have no report this is empty, so neither a blocker nor missing data is
  // claimed.
  const found = checks?.report?.findings ?? [];
  // What the service would refuse the menu knows by itself.
  const others = found.filter(({ severity, category }) => severity === 'blocking' && category === 'save');
  // Blocking findings are split by their check: those of 'data' only set lacksData, the rest are
  // listed as text. One finding of 'data' and one of another check give a single blocker and
  // lacksData true.
  const { model, next, publish, dismissNext } = usePublishGraphic(
    (error) =>
      // The service shows what it could not write.
      error === 'write_failed'
        ? notify('control.studio.publishedUnsaved')
        : notify('control.studio.publishFailed', { reason: t(saveFailureKey(error)) }),
    {
      blockers: others.filter(({ check }) => check !== 'data').map(({ text }) => findingText(text, t)),
      lacksData: others.some(({ check }) => check === 'data'),
      onCheck: () => isCheckOpen.set(true),
      ofLook,
      onLook: () => void openLookCheck(),
      onPicture: () => openFileEntry.set('exportImage'),
    },
  );
  const overlap = checks?.overlap;
  // Only the first mend is offered, even if the overlap has several.
  const wayOut = overlap?.mends?.[0];
  // Null until there are checks, and then the strip gets no switchOn at all. An overlap with a
  // mend gives move, one without gives show, and no overlap gives neither; move and show never
  // come together.
  const switchOn: SwitchOnContext | null = checks && {
    covers: checks.covers,
    hiddenBy: checks.hiddenBy,
    coversNow: checks.coversAt({ x: 0, y: 0 }),
    publish,
    ...(wayOut
      ? { move: () => void checks.host.onFix?.(overlap, wayOut) }
      : overlap && { show: () => checks.host.onShow?.(overlap) }),
  };
  return (
    <>
      <PublishButton
        disabled={isReadOnly || isEmpty}
        {...(isEmpty && { title: t('control.builder.validate.empty') })}
        model={model}
      />
      {next && (
        <NextStepStrip
          docId={docId}
          step={next}
          waits={waits}
          isUpright={isUpright}
          onUseAsSting={() => openFileEntry.set('useAsSting')}
          onDismiss={dismissNext}
          {...(switchOn && { switchOn })}
        />
      )}
    </>
  );
}
