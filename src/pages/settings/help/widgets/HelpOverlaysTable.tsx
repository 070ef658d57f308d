/*
 * Builds two help tables about the overlays: one tells, group by group, what each overlay shows,
 * the other gives the pixel size of each source. The first joins the help entries with the
 * overlays found under the same keys. The second takes its sizes from the scene config and the
 * catalogue, so it changes when the operator changes the config or adds graphics.
 */
import { findOverlay } from '#common/domain/overlays/lookup.ts';
import { overlayRegistry } from '#common/domain/overlays/registry.ts';
import { outputScale } from '../../../control/obs/obsSourceRows.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { overlayDisplayName } from '../../../core/texts/overlayName.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { overlayDesignSize } from '../../../overlays/overlayDesignSize.ts';
import { useGraphicEntries } from '../../../overlays/useOverlayCatalogue.ts';
import '../helpTexts.ts';
import { HelpTable } from './HelpTable.tsx';
import { overlayHelp, overlayHelpGroups } from './overlayHelp.ts';

/** What each graphic shows. */
export function HelpOverlaysTable() {
  const t = useTranslate();
  return overlayHelpGroups.map((group) => {
    // Rows keep the order of overlayHelp. An entry of another group, or one whose key findOverlay
    // has no overlay for, becomes an empty array, which flatMap drops.
    const rows = Object.entries(overlayHelp).flatMap(([key, [ofGroup, settings]]) => {
      const overlay = ofGroup === group ? findOverlay(key) : undefined;
      return overlay ? [{ ...overlay, settings }] : [];
    });
    // A group without rows gets no heading either.
    if (rows.length === 0) return null;
    return (
      <div key={group} className="help-ovr-group" data-group={group}>
        <h3 className="help-h3">{t(`control.help.ovr.group.${group}`)}</h3>
        <HelpTable
          heads={[
            'control.help.ovr.col.overlay',
            'control.help.ovr.col.route',
            'control.help.ovr.col.shows',
            'control.help.ovr.col.settings',
          ]}
        >
          {rows.map(({ key, label, route, settings }) => (
            <tr key={key} data-overlay={key}>
              <td>
                <b>{overlayDisplayName(key, label, t)}</b>
              </td>
              <td>
                <code>{route}</code>
              </td>
              <td>{t(`control.help.ovr.shows.${key}`)}</td>
              <td>{t(`control.help.ovr.set.${settings}`)}</td>
            </tr>
          ))}
        </HelpTable>
      </div>
    );
  });
}

/** The size of each source in OBS. */
export function HelpObsScenesTable() {
  const t = useTranslate();
  const own = useGraphicEntries();
  const config = useSceneValue((all) => all);
  // Applied only to the printed size. With a scale of 2, a source of 1920 by 1080 reads 3840×2160,
  // yet it still counts as full, because the type column compares the unscaled numbers.
  const scale = outputScale(config.outputResolution);
  // The program comes first with a fixed size, then the registry, then the operator's own
  // graphics. A size from overlayDesignSize wins over the entry's own w and h, which serve only
  // where it gives none.
  const rows = [
    { key: 'program', name: t('control.help.obs.programRow'), w: 1920, h: 1080 },
    ...[...overlayRegistry, ...own].map((entry) => ({
      key: entry.key,
      name: overlayDisplayName(entry.key, entry.label, t) ?? entry.label,
      ...(overlayDesignSize(entry.key, null, config) ?? { w: entry.w, h: entry.h }),
    })),
  ];
  return (
    <HelpTable
      heads={['control.help.obs.col.scene', 'control.help.obs.col.size', 'control.help.obs.col.type']}
    >
      {rows.map(({ key, name, w, h }) => (
        <tr key={key}>
          <td>{name}</td>
          <td>
            <code>{`${Math.round(w * scale)}×${Math.round(h * scale)}`}</code>
          </td>
          <td>
            {t(w === 1920 && h === 1080 ? 'control.help.obs.type.full' : 'control.help.obs.type.single')}
          </td>
        </tr>
      ))}
    </HelpTable>
  );
}
