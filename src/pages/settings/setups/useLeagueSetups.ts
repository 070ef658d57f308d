/*
 * Keeps what the bridge has stored about set-ups, together with the captured league data, in one
 * React state and hands out the steps that change it. Reads end in one merging setter, and steps
 * that write through `thenRefresh` are followed by a full read, so a view needn't reload by
 * itself. Theme and scene config come from the live session instead; `liveStateOf` weighs them and
 * the league data against the loaded set-up to say how the show stands to it. Changes told by
 * other parts of the program start a read too.
 */
import { useEffect, useMemo, useState } from 'react';
import type { SetupFileAnswer } from '#common/domain/bridge/setups.ts';
import type { LoadedSetup } from '#common/domain/settings.ts';
import { keepSame } from '#common/lib/keepSame.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { announceChange, onLeagueChange } from '../../core/windows/leagueChanges.ts';
import { describeSetupLoad, type LoadSummary } from './describeSetupLoad.ts';
import { inTurn } from './inTurn.ts';
import { captureLeagueData, type LeagueData } from './leagueData.ts';
import { liveLook } from './liveLook.ts';
import { type LiveState, liveStateOf, losesLook } from './liveState.ts';
import { duplicateSetup, loadSetup, removeSetup, renameSetup, saveSetupAs } from './setups.ts';

interface Stored {
  readonly setups: readonly { readonly name: string; readonly savedAt: string }[];
  /** Series id → name of the set-up. */
  readonly seriesBindings: Readonly<Record<string, string>>;
  /** Simulator league id → name of the set-up. */
  readonly leagueBindings: Readonly<Record<string, string>>;
  readonly loaded: LoadedSetup | null;
  readonly data: LeagueData;
}

/**
 * Stands in until something has been read. `stored` itself stays null that long, which is how
 * `isReady` tells "not read yet" from "there are none".
 */
const nothing: Stored = { setups: [], seriesBindings: {}, leagueBindings: {}, loaded: null, data: {} };
const DATA_EVERY_MS = 5000;
const notOffered: SetupFileAnswer = { ok: false, error: 'not available' };

export type LeagueSetups = ReturnType<typeof useLeagueSetups>;

/** The saved set-ups, how the live show stands to the loaded one, and all that can be done with them. */
export function useLeagueSetups() {
  const [stored, setStored] = useState<Stored | null>(null);
  const theme = useTopic('session', (session) => session.theme);
  const sceneConfig = useTopic('session', (session) => session.sceneConfig);
  const currentSeriesId = useTopic('session', ({ seriesId }) => seriesId) ?? 0;
  const currentLeagueId = useTopic('session', ({ weekendLeagueId }) => weekendLeagueId) ?? 0;

  // Made once per mounted view. The steps take nothing from a render but `setStored`, which React
  // keeps the same, so the empty list is right and the effect below subscribes once instead of on
  // each render.
  const steps = useMemo(() => {
    let isGone = false;
    const show = (next: Partial<Stored>) => {
      // A part is laid over what was there: the timer brings only `data`, and set-ups and bindings
      // stay. A read that ends after the view has gone is dropped.
      if (!isGone) setStored((before) => keepSame(before, { ...(before ?? nothing), ...next }));
    };
    // What can't be read now stays as it was.
    const refresh = () => readStored().then(show, () => {});
    // `finally` reads again after a failed step as well, and passes on the step's own result or
    // rejection. It waits for the read, so whoever awaits a step finds the state already renewed.
    // `refresh` swallows its own failure and can't hide the step's result.
    const thenRefresh = <T>(step: Promise<T>) => step.finally(refresh);
    return {
      refresh,
      follow() {
        // React may run an effect, its cleanup and the effect again on the same steps, as Strict
        // Mode does. Without this reset, the second run would drop whatever it reads.
        isGone = false;
        void refresh();
        const readData = () =>
          captureLeagueData().then(
            (data) => show({ data }),
            () => {},
          );
        const timer = setInterval(readData, DATA_EVERY_MS);
        // A roster change needs only the league data again; any other change may concern names,
        // bindings or the loaded set-up, so everything is read.
        const stop = onLeagueChange((change) => void (change === 'roster' ? readData() : refresh()));
        return () => {
          isGone = true;
          clearInterval(timer);
          stop();
        };
      },
      saveAs: (name: string) => thenRefresh(saveSetupAs(name)),
      load: (name: string, options?: { includeArming?: boolean }) => thenRefresh(loadSetup(name, options)),
      rename: (from: string, to: string, options?: { replace?: boolean }) =>
        thenRefresh(renameSetup(from, to, options)),
      duplicate: (from: string, to: string) => thenRefresh(duplicateSetup(from, to)),
      async remove(name: string) {
        // The removal gives back a function that undoes it. The caller gets it wrapped, so that
        // bringing the set-up back renews the state like any other step.
        const bringBack = await thenRefresh(removeSetup(name));
        return () => thenRefresh(bringBack());
      },
      bindSeries: (id: number, name: string | null) =>
        thenRefresh(change(() => getBridge().setSeriesBinding?.(String(id), name))),
      bindLeague: (id: number, name: string | null) =>
        thenRefresh(change(() => getBridge().setLeagueBinding?.(String(id), name))),
      async importBundle(): Promise<SetupFileAnswer> {
        const answer = (await getBridge().importSeriesProfileBundle?.()) ?? notOffered;
        if (answer.ok) announceChange('setup');
        return answer;
      },
      async exportBundle(
        name: string,
        { includeCameraIds = false, savesFirst = false } = {},
      ): Promise<SetupFileAnswer> {
        // Stops when saving gives false: otherwise the export would go on without the changes the
        // caller wanted in it.
        if (savesFirst && !(await thenRefresh(saveSetupAs(name)))) return { ok: false, error: 'not saved' };
        return (await getBridge().exportSeriesProfileBundle?.(name, { includeCameraIds })) ?? notOffered;
      },
      async describeLoad(name: string): Promise<LoadSummary | null> {
        const [profile, data] = await Promise.all([
          getBridge().getSeriesProfile?.(name),
          captureLeagueData(),
        ]);
        // Taken after the wait, so that the comparison uses the look that is live by then. Without
        // a look or a stored profile the answer is null.
        const look = liveLook();
        return profile && look ? describeSetupLoad(profile, look, data) : null;
      },
    };
  }, []);
  useEffect(() => steps.follow(), [steps]);

  const { loaded, data, setups, seriesBindings, leagueBindings } = stored ?? nothing;
  const state = useMemo<LiveState>(
    () => liveStateOf(loaded, theme && sceneConfig ? { theme, sceneConfig } : null, data),
    [loaded, theme, sceneConfig, data],
  );
  return {
    ...steps,
    setups,
    seriesBindings,
    leagueBindings,
    loaded,
    state,
    currentSeriesId,
    currentLeagueId,
    isReady: stored !== null,
    /** The loaded set-up lacks something that is live. */
    dirty: loaded !== null && state !== 'saved',
    // Only the given name is trimmed, and case counts: " Sprint " finds "Sprint", "sprint"
    // doesn't.
    exists: (name: string) => setups.some((one) => one.name === name.trim()),
    // Where nobody can tell, saving says what is wrong.
    losesLook: () => losesLook(loaded).catch(() => false),
    // Gives false and writes nothing when no set-up is loaded or its state is `partial`; what is
    // live then mustn't replace the stored one.
    save: () => (loaded && state !== 'partial' ? steps.saveAs(loaded.name) : Promise.resolve(false)),
  };
}

/** True once it is stored. */
async function change(store: () => Promise<void> | undefined): Promise<boolean> {
  // If this rejects, nothing is announced and the caller gets the rejection.
  await inTurn(async () => store());
  announceChange('setup');
  return true;
}

/**
 * The five reads succeed or fail together: one rejection rejects the whole, and `refresh` then
 * leaves the old state standing. The defaults fill in for undefined, which is what a bridge
 * without the method gives.
 */
async function readStored(): Promise<Stored> {
  const bridge = getBridge();
  const [setups = [], seriesBindings = {}, leagueBindings = {}, loaded = null, data] = await Promise.all([
    bridge.listSeriesProfiles?.(),
    bridge.getSeriesBindings?.(),
    bridge.getLeagueBindings?.(),
    bridge.getLoadedSetup?.(),
    captureLeagueData(),
  ]);
  return { setups, seriesBindings, leagueBindings, loaded, data };
}
