// At which moments a graphic is to play as a sting, once it is published again. The browser keeps that until then.

import type { GraphicDoc } from '#common/document/format/document.ts';
import { migrateGraphicDoc } from '#common/document/migrateGraphicDoc.ts';
import type { SceneConfig, ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { isFlagMomentArmed, stingForMoment } from '#common/domain/stingChoice.ts';
import { designStingId, isFlagMoment, STING_KINDS, type StingKind } from '#common/domain/stings.ts';
import { getSceneStore } from '../../../core/scene/sceneStore.ts';
import { stingOverlayOf, stingsOpen } from '../../../logic/stings/stingPlay.ts';
import { designStingOf } from '../../doc/stingTiming.ts';
import { stagedPatch, stagePatch, withStaged } from '../../look/staged.ts';
import { keepStaged, readStaged } from '../../look/stagedStore.ts';
import { chooseDesign, chooseSting } from '../../look/stingEdits.ts';
import type { StagedChanges } from '../../state/look.ts';
import { createStore, type Store, useStore } from '../../state/store.ts';

/** By the id of the graphic; those that nobody has asked for yet are only in the browser's store. */
const known: Store<Readonly<Record<string, StagedChanges>>> = createStore({});
const keyOf = (docId: string) => `graphic:${docId}`;
const none: StagedChanges = {};

function stagedUse(docId: string): StagedChanges {
  const all = known.get();
  return all[docId] ?? readStaged(keyOf(docId));
}

export function useStagedUse(docId: string): StagedChanges {
  return useStore(known, () => stagedUse(docId));
}

function keep(docId: string, staged: StagedChanges): void {
  keepStaged(keyOf(docId), staged);
  known.set({ ...known.get(), [docId]: staged });
}

/** The moments at which the graphic plays. */
export function momentsOf(config: SceneConfig, docId: string): readonly StingKind[] {
  return STING_KINDS.filter((moment) => stingForMoment(config, moment) === designStingId(docId));
}

/** Those for which it waits to be published. */
export function momentsToCome(
  config: SceneConfig,
  docId: string,
  staged: StagedChanges,
): readonly StingKind[] {
  const live = momentsOf(config, docId);
  return momentsOf(withStaged(config, staged), docId).filter((moment) => !live.includes(moment));
}

/** Whether viewers would see anything at the moment. */
export function isMomentOn(config: SceneConfig, moment: StingKind): boolean {
  return (
    stingsOpen(config, stingOverlayOf(moment)) && (!isFlagMoment(moment) || isFlagMomentArmed(config, moment))
  );
}

/** What the moments wait for besides their overlay. */
export function armingOf(moments: readonly StingKind[]): ScenePatch {
  const flags = moments.filter(isFlagMoment);
  const ofReplay = moments.length > flags.length;
  return {
    popups: { ...(ofReplay && { stings: true }), ...(flags.length > 0 && { flagStings: true }) },
    ...(ofReplay && { stings: { enabled: true } }),
    ...(flags.length > 0 && {
      flagStings: {
        enabled: true,
        moments: Object.fromEntries(flags.map((moment) => [moment, { enabled: true }])),
      },
    }),
  };
}

/** Takes the moment for the graphic, or gives it back what it plays now. */
export function toggleMoment(config: SceneConfig, doc: GraphicDoc, moment: StingKind): void {
  const staged = stagedUse(doc.id);
  const next = withStaged(config, staged);
  const isTaken = momentsOf(next, doc.id).includes(moment);
  const patch: ScenePatch = isTaken
    ? chooseSting(moment, stingForMoment(config, moment))
    : chooseDesign(next, moment, designStingOf(doc));
  const changed = stagePatch(config, staged, 'sting', patch);
  const isUsed = momentsOf(withStaged(config, changed), doc.id).some(
    (one) => !momentsOf(config, doc.id).includes(one),
  );
  // With the last moment its entry among the stings goes, too.
  keep(doc.id, isUsed ? changed : none);
}

/** Once the graphic is published: what waited for that goes on air, with its times as they are now. */
export function applyStingUse(published: GraphicDoc): void {
  const staged = stagedUse(published.id);
  const scene = getSceneStore();
  const config = scene.read();
  const next = withStaged(config, staged);
  const [moment] = momentsOf(next, published.id);
  if (!staged.sting || !moment) return;
  const timed = designStingOf(migrateGraphicDoc(published) as GraphicDoc);
  const fresh = stagePatch(config, staged, 'sting', chooseDesign(next, moment, timed));
  if (scene.change(stagedPatch(config, fresh)) !== false) keep(published.id, none);
}
