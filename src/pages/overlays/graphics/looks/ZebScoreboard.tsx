/*
 * Shows the race status as a strip: flag, clock or lap, a line about session and weather, and
 * sponsors in turn. The cells arrive ready-made as props; only the safety car, called by hand, can
 * override their flag. Sponsors are chosen from the scene by selectSponsors, and ZebSponsorBay
 * cycles through them. StatusPlace positions the whole and applies the operator's size.
 */
import './lookTexts.ts';
import './zebScoreboard.css';
import equal from 'fast-deep-equal';
import { useEffect } from 'react';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { themeSponsorImages } from '#common/domain/themes/lookup.ts';
import { probeSponsorBay, useSponsorBay } from '../../../core/logos/sponsorBay.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { resolveMediaPath } from '../../../core/server/serverAddress.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useManualFlagCues } from '../../kit/manualFlagCues.ts';
import { useCycledPage } from '../../timing/podium/podiumPages.ts';
import { metaOf, weatherLine } from '../flags/statusCells.ts';
import type { StatusLookProps } from '../flags/statusLooks.ts';
import { StatusPlace } from './StatusPlace.tsx';

/** Chrome chips: the flag, the clock, where and how it is raced, and who pays for it. */
export function ZebScoreboard({ cells, style }: StatusLookProps) {
  const t = useTranslate();
  // Both must hold before the safety car replaces the flag and its label.
  const { mirror, deployed } = useManualFlagCues();
  const { logos, intervalMs } = useSceneValue(selectSponsors, equal);
  // The operator calls the safety car by hand in this league; the simulator doesn't know of it.
  const isSafetyCar = mirror && deployed;
  // The flag is also the key of the label and of the sheen, so a change of flag mounts both anew
  // and any CSS animation on them starts over.
  const flag = isSafetyCar ? 'caution' : cells.flag;
  // "Lap 9/16", but "12:40 to go".
  const isLap = cells.timeSub === t('overlay.progress.lapShort');
  // Empty pieces are dropped before joining, so no dot is left without a neighbour; with none left
  // the whole chip is missing.
  const info = [weatherLine(cells), ...metaOf(cells)].filter(Boolean).join(' · ');
  return (
    <StatusPlace themeId="zeb" style={style}>
      <div className="air-card zeb-sb" data-flag={flag} data-slot="strip">
        <b key={flag} className="air-say zeb-sb-flag" data-slot="flagBar">
          {isSafetyCar ? t('overlay.flags.safetyCar') : cells.label}
        </b>
        {cells.timeMain && (
          <span className="air-head zeb-sb-time" data-slot="clock">
            {isLap && <small>{cells.timeSub}</small>}
            <b className="air-big">{cells.timeMain}</b>
            {!isLap && cells.timeSub && <small>{cells.timeSub}</small>}
          </span>
        )}
        {info && (
          <span className="air-head zeb-sb-info" data-slot="sessionName">
            {info}
          </span>
        )}
        {logos.length > 0 && <ZebSponsorBay logos={logos} intervalMs={intervalMs} />}
        <i key={`sheen ${flag}`} className="zeb-sb-sheen" />
      </div>
    </StatusPlace>
  );
}

/**
 * Returns a new object on each call, which is why the caller compares with equal. Images of the
 * scene come before those of the theme, and the two are never mixed. With showSponsor off the list
 * is empty and the bay isn't mounted.
 */
function selectSponsors({ statusStrip, sponsors }: SceneConfig) {
  const chosen = sponsors.images.length > 0 ? sponsors.images : themeSponsorImages('zeb');
  return { logos: statusStrip.showSponsor ? chosen : [], intervalMs: sponsors.intervalMs };
}

/**
 * Mounted only with at least one logo.
 */
function ZebSponsorBay({ logos, intervalMs }: { logos: readonly string[]; intervalMs: number }) {
  const t = useTranslate();
  const at = useCycledPage(logos.length, intervalMs);
  // The fallback covers an index past the end, as may happen when the list gets shorter.
  const logo = resolveMediaPath(logos[at] ?? '');
  // Dark until something is known about this logo.
  const bay = useSponsorBay(logo) ?? 'dark';
  // Probes every logo as soon as the list is there, not just the one on show, so that later ones
  // need not wait for their turn. The results aren't awaited here; useSponsorBay reads them.
  useEffect(() => {
    for (const url of logos) void probeSponsorBay(resolveMediaPath(url));
  }, [logos]);
  return (
    <span className="zeb-sb-bay" data-bay={bay}>
      <small>{t('overlay.takeover.presentedBy')}</small>
      <img key={logo} src={logo} alt="" draggable={false} />
    </span>
  );
}
