// What the publish menu shows for the open graphic, and what comes after it.
import { useDeferredValue, useMemo, useRef, useState } from 'react';
import { canvasOffAir, docCanvas, isDefaultCanvas } from '#common/document/format/canvas.ts';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { graphicKey } from '#common/domain/overlays/lookup.ts';
import { isOverlayOn } from '#common/domain/scene/features.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { saveBundle } from '../../core/storage/saveBundle.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { sceneAndPageOverrides } from '../../core/theme/sceneAndPageOverrides.ts';
import type { IconName } from '../../core/ui/icons.ts';
import { postJson } from '../api/requests.ts';
import { problemText } from '../doc/problem.ts';
import { problemsOf } from '../doc/problems.ts';
import { useBuilder, useGraphic } from '../graphic/builder.ts';
import { designs } from '../graphic/designs.ts';
import { saveTemplate } from '../graphic/myTemplates.ts';
import { place } from '../state/intent.ts';
import { useStore } from '../state/store.ts';
import { graphicChanges } from './changes/graphicChanges.ts';
import { CustomDataPublishNotice } from './customData/CustomDataPublishNotice.tsx';
import { LookCheckLine } from './LookCheckLine.tsx';
import { stagedChanges } from './look/stagedChanges.ts';
import type { ChangeLine, PublishModel, PublishTile } from './model.ts';
import { applyStingUse, useStagedUse } from './stingUse/stingUse.ts';
import './publishTexts.ts';

/** "board": it is published, but nobody has switched it on. "look": its look isn't on air yet. */
export type NextStep = 'board' | 'look';

interface Checked {
  /** What else keeps it off the air, beside what the service would refuse. */
  readonly blockers: readonly string[];
  /** It shows values of the operator's own tables that viewers don't have. */
  readonly lacksData: boolean;
  readonly onCheck: () => void;
  /** Findings about the look to which it belongs. */
  readonly ofLook: number;
  readonly onLook: () => void;
}

/** `onFailed` hears the service's code. */
export function usePublishGraphic(
  onFailed: (error: string) => void,
  { blockers, lacksData, onCheck, ofLook, onLook }: Checked,
): {
  readonly model: PublishModel;
  readonly next: NextStep | null;
  readonly dismissNext: () => void;
} {
  const t = useTranslate();
  const builder = useBuilder();
  const draft = useGraphic((doc) => doc);
  const changes = useGraphicChanges();
  const isPublished = useStore(designs, (all) => all.published.some(({ id }) => id === draft.id));
  const isOnAir = useIsOnAir(draft.id) && isPublished;
  const waitsForLook = useWaitsForLook(draft.id);
  const [next, setNext] = useState<NextStep | null>(null);
  const { tiles, status, isBusy } = useTiles(draft);

  const onPublish = async () => {
    const answer = await builder.publish();
    if (!answer.ok) return onFailed(answer.error);
    applyStingUse(draft);
    const isToSwitchOn = !isPublished || (next === 'board' && !isOnAir);
    setNext(waitsForLook ? 'look' : isToSwitchOn && !canvasOffAir(draft) ? 'board' : null);
  };
  const tellsOfLook = waitsForLook && ofLook > 0;
  const hasExtra = waitsForLook || lacksData || !isDefaultCanvas(draft);
  return {
    next,
    dismissNext: () => setNext(null),
    model: {
      ...{ subject: 'graphic', changes, isFirst: !isPublished, isOnAir, isBusy, tiles, status, onPublish },
      blockers: [...problemsOf(draft).errors.map((problem) => problemText(problem, t)), ...blockers],
      ...{ onCheck, isHeld: lacksData },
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
  const published = useStore(designs, (all) => all.published.find(({ id }) => id === draft.id));
  const staged = useStagedUse(draft.id);
  return useMemo(
    () => [...graphicChanges(published, draft, t), ...stagedChanges(staged, t)],
    [published, draft, staged, t],
  );
}

/** By itself, or in the place of a built-in overlay. */
function useIsOnAir(id: string): boolean {
  const isOn = useSceneValue((config) => isOverlayOn(config, graphicKey(id)));
  const isLinked = useTopic('session', (session) => session.themeLinkedDocIds.includes(id)) ?? false;
  return isOn || isLinked;
}

/** It was opened from a look that brings it along, and that look isn't on air. */
function useWaitsForLook(id: string): boolean {
  const scene = useStore(place, (now) => {
    const back = 'editor' in now && now.editor.kind === 'graphic' ? now.editor.back : undefined;
    return back?.kind === 'broadcast' ? back.scene : undefined;
  });
  const onAir = useTopic('session', ({ theme }) => (scene ? sceneAndPageOverrides(theme)[scene] : undefined));
  return scene !== undefined && onAir !== id;
}

function CanvasLine({ doc }: { doc: GraphicDoc }) {
  const t = useTranslate();
  const { w, h } = docCanvas(doc);
  return (
    <p>
      {t(canvasOffAir(doc) ? 'control.publish.canvas.exportOnly' : 'control.publish.canvas.onAirStudio', {
        w,
        h,
      })}
    </p>
  );
}

/** What else can be done with it. One thing at a time. */
function useTiles(draft: GraphicDoc): Pick<PublishModel, 'tiles' | 'status' | 'isBusy'> {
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
    ...{ id, icon, onSelect: run(action) },
    label: t(`control.publish.tile.${id}`),
    title: t(`control.publish.tile.${id}Hint`),
  });
  return {
    isBusy: false,
    // It speaks of the graphic as it was then.
    ...(said?.draft === draft && { status: said.text }),
    tiles: [
      tile('template', 'template', async () => {
        const answer = await saveTemplate(builder.draft.name, builder.draft);
        if (answer.ok) say('template');
        else say('templateFailed', answer.error);
      }),
      tile('export', 'file-export', async () => {
        const saved = await builder.save();
        if (!saved.ok) return say('exportFailed', saved.error);
        const { id, name } = builder.draft;
        const bundleName = name.trim() || 'QOR graphic';
        const answer = await postJson<{ bundle?: object }>('/bundle/export', {
          ...{ bundleName, themeIds: [], overlayIds: [id] },
        });
        if (!answer.ok || !answer.bundle) return say('exportFailed', answer.ok ? 'error' : answer.error);
        saveBundle(answer.bundle, bundleName);
        say('export');
      }),
    ],
  };
}
