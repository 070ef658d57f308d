// What the publish menu shows for the open graphic, and what comes after it.
import { useDeferredValue, useEffect, useMemo, useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import { canvasOffAir, docCanvas, isDefaultCanvas } from '#common/document/format/canvas.ts';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { graphicKey } from '#common/domain/overlays/lookup.ts';
import { isOverlayOn } from '#common/domain/scene/features.ts';
import { useSeenOverlays } from '../../control/monitor/obsSources.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { saveBundle } from '../../core/storage/saveBundle.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { sceneAndPageOverrides } from '../../core/theme/sceneAndPageOverrides.ts';
import { useThemeOnAir } from '../../core/theme/useThemeOnAir.ts';
import type { IconName } from '../../core/ui/icons.ts';
import { problemText } from '../doc/problem.ts';
import { problemsOf } from '../doc/problems.ts';
import { canBeSting } from '../doc/stingTiming.ts';
import { useBuilder, useGraphic } from '../graphic/builder.ts';
import { designs, versionOnAir } from '../graphic/designs.ts';
import { saveTemplate } from '../graphic/myTemplates.ts';
import { withStaged } from '../look/staged.ts';
import { packGraphic } from '../media/backupGraphic.ts';
import { useEarlyPost } from '../preview/race/lastFinish.ts';
import { place } from '../state/intent.ts';
import { useStore } from '../state/store.ts';
import { graphicChanges } from './changes/graphicChanges.ts';
import { CustomDataPublishNotice } from './customData/CustomDataPublishNotice.tsx';
import { LookCheckLine } from './LookCheckLine.tsx';
import type { ChangeLine, PublishModel, PublishTile } from './model.ts';
import { applyStingUse, isMomentOn, momentsOf, useStagedUse } from './stingUse/stingUse.ts';
import { useStingChanges } from './stingUse/useStingChanges.ts';
import { useReplacedOverlays } from './useReplacedOverlays.ts';
import '../editorTexts.ts';
import './publishTexts.ts';

/**
 * "board": whether viewers see it now, or who switches it on. "look": its look isn't on air yet. "sting": nobody has said when it
 * plays.
 */
export type NextStep = 'board' | 'look' | 'sting';

interface Checked {
  /** What else keeps it off the air, beside what the service would refuse. */
  readonly blockers: readonly string[];
  /** It shows values of the operator's own tables that viewers don't have. */
  readonly lacksData: boolean;
  readonly onCheck: () => void;
  /** Findings about the look to which it belongs. */
  readonly ofLook: number;
  readonly onLook: () => void;
  /** Saves it as a picture. */
  readonly onPicture: () => void;
}

/** `onFailed` hears the service's code. */
export function usePublishGraphic(
  onFailed: (error: string) => void,
  { blockers, lacksData, onCheck, ofLook, onLook, onPicture }: Checked,
): {
  readonly model: PublishModel;
  readonly next: NextStep | null;
  readonly publish: () => Promise<boolean>;
  readonly dismissNext: () => void;
} {
  const t = useTranslate();
  const builder = useBuilder();
  const draft = useGraphic((doc) => doc);
  const changes = useGraphicChanges();
  const isPublished = useStore(designs, (all) => versionOnAir(draft.id)(all) !== undefined);
  const { isShown: isSwitchedOn, isStandIn } = useOnAir(draft.id);
  const isShown = isSwitchedOn && isPublished;
  const bringsSting = useBringsSting(draft.id) && isPublished;
  const isOnAir = (isShown || bringsSting) && changes.length > 0;
  const waitsForLook = useWaitsForLook(draft.id);
  const isToPlay = useIsToPlay(draft.id);
  const [next, setNext] = useState<NextStep | null>(null);
  const [isMenuOpen, setMenuOpen] = useState(false);
  const { tiles, status, isBusy } = useTiles(draft, onPicture);

  // Once viewers see it nothing is left to do: the line goes with the next change.
  const isSeen = useSeenOverlays().has(graphicKey(draft.id));
  const seenAs = useRef<GraphicDoc>(undefined);
  useEffect(() => {
    if (!isSeen || next !== 'board') seenAs.current = undefined;
    else if (!seenAs.current) seenAs.current = draft;
    else if (seenAs.current !== draft) setNext(null);
  }, [isSeen, next, draft]);

  const nextStep = (): NextStep | null => {
    if (waitsForLook) return 'look';
    if (isToPlay && canBeSting(draft)) return 'sting';
    // It comes and goes with the built-in one whose place it takes.
    if (isStandIn) return null;
    // Once it is on, the strip says whether viewers see it; who has left it off isn't asked again.
    const isTold = !isPublished || next === 'board' || isShown;
    return isTold && !canvasOffAir(draft) ? 'board' : null;
  };
  /** False when the service refuses it. */
  const publish = async () => {
    const answer = await builder.publish();
    // The service shows what it could not write.
    const isPublic = answer.ok || answer.error === 'write_failed';
    if (isPublic) {
      applyStingUse(draft);
      // What the disk refuses is told above it.
      flushSync(() => setNext(nextStep()));
    }
    if (!answer.ok) onFailed(answer.error);
    return isPublic;
  };
  const onPublish = async () => void (await publish());
  const tellsOfLook = waitsForLook && ofLook > 0;
  const hasExtra = waitsForLook || lacksData || !isDefaultCanvas(draft);
  return {
    // Somebody may have chosen its moment elsewhere.
    next: next === 'sting' && !isToPlay ? null : next,
    publish,
    dismissNext: () => setNext(null),
    model: {
      subject: 'graphic',
      changes,
      isFirst: !isPublished,
      isOnAir,
      isBusy,
      tiles,
      status,
      onPublish,
      ...(bringsSting && !isShown && { airText: t('control.publish.air.sting') }),
      // Looking at the whole graphic takes too long for each letter that is typed.
      blockers: isMenuOpen
        ? [...problemsOf(draft).map((problem) => problemText(problem, t)), ...blockers]
        : [],
      onOpenChange: setMenuOpen,
      onCheck,
      isHeld: lacksData,
      ...(hasExtra && {
        extra: (close) => (
          <>
            {lacksData && <CustomDataPublishNotice documents={[draft]} />}
            {waitsForLook && <p>{t('control.publish.page.withLook')}</p>}
            {tellsOfLook && (
              <LookCheckLine
                count={ofLook}
                onOpen={() => {
                  close();
                  onLook();
                }}
              />
            )}
            {!isDefaultCanvas(draft) && <CanvasLine doc={draft} />}
          </>
        ),
      }),
    },
  };
}

/** Since it was published. Whoever types doesn't wait for them. */
export function useGraphicChanges(): readonly ChangeLine[] {
  const t = useTranslate();
  const draft = useDeferredValue(useGraphic((doc) => doc));
  const published = useStore(designs, versionOnAir(draft.id));
  const moments = useStingChanges(draft);
  return useMemo(() => [...graphicChanges(published, draft, t), ...moments], [published, draft, moments, t]);
}

/** By itself, or as a stand-in: in the place of built-in overlays in the look on air. */
function useOnAir(id: string): { readonly isShown: boolean; readonly isStandIn: boolean } {
  const replaced = useReplacedOverlays(id);
  const isOn = useSceneValue((config) => isOverlayOn(config, graphicKey(id)));
  const isSeenInPlace = useSceneValue((config) => replaced.some((key) => isOverlayOn(config, key)));
  return { isShown: isOn || isSeenInPlace, isStandIn: !isOn && replaced.length > 0 };
}

/** It was chosen for a moment at which it will play as soon as it is published. */
function useBringsSting(id: string): boolean {
  const staged = useStagedUse(id);
  return useSceneValue((config) => {
    const next = withStaged(config, staged);
    return staged.sting !== undefined && momentsOf(next, id).some((moment) => isMomentOn(next, moment));
  });
}

/** It was begun as a sting, and plays at no moment yet. */
function useIsToPlay(id: string): boolean {
  const isSting = useGraphic(({ begunAs }) => begunAs === 'sting');
  const staged = useStagedUse(id);
  const isUsed = useSceneValue((config) => momentsOf(withStaged(config, staged), id).length > 0);
  return isSting && !isUsed;
}

/** It was opened from a look that brings it along, or belongs to some, and no such look is on air. */
function useWaitsForLook(id: string): boolean {
  const overlayKey = useStore(place, (now) => {
    const back = 'editor' in now && now.editor.kind === 'graphic' ? now.editor.back : undefined;
    return back?.kind === 'broadcast' ? back.overlayKey : undefined;
  });
  const live = useThemeOnAir();
  const { isShown, isStandIn } = useOnAir(id);
  // Of all looks that there are.
  const isOfLook = useTopic('session', (session) => session.themeLinkedDocIds.includes(id)) ?? false;
  if (overlayKey !== undefined) return sceneAndPageOverrides(live)[overlayKey] !== id;
  return isOfLook && !isShown && !isStandIn;
}

function CanvasLine({ doc }: { doc: GraphicDoc }) {
  const t = useTranslate();
  const { w, h } = docCanvas(doc);
  const early = useEarlyPost(doc);
  return (
    <>
      {early && (
        <p role="status">
          <b>{t(`control.studio.export.early.${early}`)}</b>
        </p>
      )}
      <p>
        {t(canvasOffAir(doc) ? 'control.publish.canvas.exportOnly' : 'control.publish.canvas.onAirStudio', {
          w,
          h,
        })}
      </p>
    </>
  );
}

/** What else can be done with it. One thing at a time. */
function useTiles(
  draft: GraphicDoc,
  onPicture: () => void,
): Pick<PublishModel, 'tiles' | 'status' | 'isBusy'> {
  const t = useTranslate();
  const builder = useBuilder();
  const isRunning = useRef(false);
  const [said, setSaid] = useState<{ draft: GraphicDoc; text: string } | null>(null);
  const say = (key: string, code?: string) => {
    const text =
      code === undefined ? t(`control.publish.status.${key}`) : t(`control.publish.status.${key}`, { code });
    setSaid({ draft: builder.draft, text });
  };
  const run = (action: () => Promise<void>) => () => {
    if (isRunning.current) return;
    isRunning.current = true;
    void action().finally(() => {
      isRunning.current = false;
    });
  };
  const tile = (id: string, icon: IconName, action: () => Promise<void>): PublishTile => ({
    id,
    icon,
    onSelect: run(action),
    label: t(`control.publish.tile.${id}`),
    title: t(`control.publish.tile.${id}Hint`),
  });
  return {
    isBusy: false,
    // It speaks of the graphic as it was then.
    ...(said?.draft === draft && { status: said.text }),
    tiles: [
      ...(canvasOffAir(draft)
        ? [{ ...tile('picture', 'photo', async () => onPicture()), leads: true, isMain: true }]
        : []),
      tile('template', 'template', async () => {
        const answer = await saveTemplate(builder.draft.name, builder.draft);
        if (answer.ok) say('template');
        else say('templateFailed', answer.error);
      }),
      tile('export', 'file-export', async () => {
        const saved = await builder.save();
        if (!saved.ok) return say('exportFailed', saved.error);
        const { draft } = builder;
        const bundleName = draft.name.trim() || 'QOR graphic';
        const answer = await packGraphic(draft, bundleName);
        if (!answer.ok || !answer.bundle) return say('exportFailed', answer.ok ? 'error' : answer.error);
        saveBundle(answer.bundle, bundleName);
        if (answer.lacksFont) setSaid({ draft: builder.draft, text: t('control.te.exportedWithoutFont') });
        else say('export');
      }),
    ],
  };
}
