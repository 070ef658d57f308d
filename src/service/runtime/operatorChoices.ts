// What the operator changes is kept, and goes wherever else it counts.
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { HubOptions, OverlayHub } from '../hub/contracts.ts';
import { findPublishedGraphic, listPublishedGraphics } from '../settings/publishedGraphics.ts';
import { themeLinkedDocIds } from '../settings/themeLinkedDocs.ts';
import type { AppRuntime } from './contracts.ts';
import type { RuntimeParts } from './parts.ts';

/**
 * The operator's side of the runtime: what he changes is stored through settings, and the
 * callbacks in hubOptions then carry it on to the simulator's source, the published graphics and
 * the machine linked as sender.
 */
export interface OperatorChoices
  extends Pick<AppRuntime, 'refreshDesigns' | 'refreshChampionship' | 'setLeagueId'> {
  /** For the hub, which tells of every change. */
  hubOptions: Partial<HubOptions>;
  /** Publishes what was kept from earlier runs. */
  publish(): void;
}

/**
 * Nothing here calls hub() while this function itself runs, only from the functions it returns. So
 * it can be called before the hub exists, and hubOptions can be handed to the hub's creation.
 */
export function createOperatorChoices(parts: RuntimeParts, hub: () => OverlayHub): OperatorChoices {
  const { options, league, link, sender } = parts;
  const { settings, usage, simulator, linkReceiver } = options;
  const { telemetry } = simulator;
  // Asks for the sender at each push, as it is null while no other machine may show this one's
  // race; then nothing is pushed.
  const pushMeta = () => sender()?.pushMeta(hub().meta);

  /** The simulator's source builds its states by some of the settings. */
  function apply({ liveOrder, grid, autoDirector }: SceneConfig) {
    // A source without the optional method is skipped, so a setting it doesn't know does no harm.
    telemetry.setLiveOrder?.(liveOrder);
    telemetry.setGridInvert?.(grid.invert);
    if (!link) usage?.noteDirectorArmed(autoDirector.enabled && autoDirector.armed);
  }

  function refreshDesigns() {
    const { theme, themeLinkedDocIds: known } = hub().meta;
    // With a link, the ids already in the meta are joined with those found here, and the Set drops
    // duplicates; without one, the list is replaced, so ids no longer linked go away.
    const linked = themeLinkedDocIds(theme, settings);
    // The other machine has told those of its themes.
    hub().setRuntimeMeta({ themeLinkedDocIds: link ? [...new Set([...known, ...linked])] : linked });
    hub().publisher.setGraphics(listPublishedGraphics(settings));
  }

  function refreshChampionship() {
    const { meta, setChampionship } = hub();
    // A championship computed by the league's scoring goes before the one kept in settings, and
    // the third argument of setChampionship tells which of the two it is.
    const scored = league.scoring?.championship() ?? null;
    const championship = scored ?? settings.getChampionship();
    const all = settings.getAllChampionships();
    const id = settings.getActiveChampionshipId();
    // Compares by identity, so an equal but newly built object counts as a change.
    const isSame =
      championship === meta.championship && all === meta.championshipsAll && id === meta.championshipId;
    // The other machine's championships are shown with its race.
    if (!link && !isSame) setChampionship(championship, all, scored !== null, id);
  }

  const stored = settings.get();
  // On a receiver, theme and scene configuration come from startMeta where it has them; what is
  // undefined there falls back to the stored value.
  const { theme = stored.theme, sceneConfig = stored.sceneConfig } = linkReceiver?.startMeta ?? {};
  return {
    refreshDesigns,
    refreshChampionship,
    setLeagueId(asked) {
      settings.setLeagueId(asked);
      // Read back after storing, so the hub and the roster get the id that the settings hold, not
      // the one asked for.
      const { leagueId } = settings.get();
      hub().setRuntimeMeta({ leagueId });
      league.refreshLeagueRoster?.(leagueId);
    },
    publish() {
      refreshDesigns();
      refreshChampionship();
      // Last, and from the hub's meta rather than from stored, since startMeta may have replaced
      // the stored configuration.
      apply(hub().meta.sceneConfig);
    },
    hubOptions: {
      meta: {
        rosterLoaded: (league.rosters?.().csv.size ?? 0) > 0,
        theme,
        sceneConfig,
        seriesNames: stored.seriesNames,
        classNames: stored.classNames,
        classColors: stored.classColors,
        trackCorners: stored.trackCorners,
        showNotes: stored.showNotes,
        subsessionFinishes: options.subsessionFinishes ?? [],
        telemetrySource: simulator.label,
        leagueId: stored.leagueId,
      },
      // refreshDesigns reads the theme from the hub's meta, not from next, so the meta has to hold
      // the new theme when this is called. The push comes last, to carry the newly linked ids
      // along.
      onThemeChange(next) {
        settings.setTheme(next);
        refreshDesigns();
        pushMeta();
      },
      onSceneConfigChange(config) {
        settings.replaceSceneConfig(config);
        apply(config);
        options.onSceneConfigChange(config);
        pushMeta();
        league.refreshHistory?.();
      },
      onSeriesNamesChange: settings.setSeriesNames,
      onClassNamesChange: settings.setClassNames,
      onClassColorsChange: settings.setClassColors,
      onTrackCornersChange: settings.setTrackCorners,
      onShowNotesChange(showNotes) {
        settings.update({ showNotes });
        pushMeta();
      },
      onPitLaneChange: pushMeta,
      resolveGraphicDoc: (id) => findPublishedGraphic(settings, id),
      // Null for an id that is among the received graphics, even if one of this machine's own
      // would match it.
      resolveOwnGraphic: (id) =>
        settings.received.graphics.get(id) ? null : findPublishedGraphic(settings, id),
    },
  };
}
