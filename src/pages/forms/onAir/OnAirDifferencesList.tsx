/*
 * Polls the bridge for values on which the rosters disagree and offers a button per driver that
 * puts the former values back on air. The hook at the bottom keeps the latest answer; the
 * component drops rows whose field is overridden already, groups the rest by driver and lists them
 * above the number clashes. A click stores an override, and the changed overrides both filter out
 * the rows they cover and make the hook ask again.
 */
import { useEffect, useState } from 'react';
import type { NumberClash, OnAirDifference } from '#common/domain/bridge/roster.ts';
import { keepSame } from '#common/lib/keepSame.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Disclosure } from '../../core/ui/Disclosure.tsx';
import { DifferenceRows } from './DifferenceRows.tsx';
import './onAir.css';
import { byEntrant, rowsToOverride } from './onAirFields.ts';
import { sourceLabel } from './sourceLabel.ts';

const POLL_MS = 5000;

interface Differences {
  readonly rows: readonly OnAirDifference[];
  readonly clashes: readonly NumberClash[];
}
/**
 * Held until the first answer arrives; as it is empty, the list stays hidden meanwhile.
 */
const none: Differences = { rows: [], clashes: [] };

/** Where the sources of driver names disagree, and which numbers two cars want. */
export function OnAirDifferencesList() {
  const t = useTranslate();
  const { setters } = useSceneControls();
  const overrides = useSceneValue((config) => config.onAirOverrides);
  const { rows, clashes } = useDifferences(overrides);
  const [isOpen, setOpen] = useState(false);
  // The filter works per field: if driver 7 differs in team and number and his team is overridden,
  // only the number row is left.
  const entrants = byEntrant(rows.filter(({ custId, field }) => !overrides[custId]?.[field]));
  // Counts drivers, not rows: differences for 7 and 8 plus a clash for 8 make 2.
  const count = new Set([...entrants, ...clashes].map(({ custId }) => custId)).size;
  if (count === 0) return null;
  return (
    <Disclosure
      title={t('control.onAir.diff.title', { n: count })}
      hint={t('control.onAir.diff.hint')}
      open={isOpen}
      onToggle={setOpen}
    >
      {entrants.map((entrant) => (
        <div key={entrant.custId} className="onair-entrant">
          <b>{entrant.driver}</b>
          <Button
            size="s"
            aria-label={`${t('control.onAir.diff.override')}: ${entrant.driver}`}
            onClick={() =>
              setters.setOnAirOverride(
                entrant.custId,
                rowsToOverride(entrant.rows, overrides[entrant.custId], new Date()),
              )
            }
          >
            {t('control.onAir.diff.override')}
          </Button>
          <DifferenceRows rows={entrant.rows} />
        </div>
      ))}
      {clashes.map(({ custId, wanted, from, driver, shown }) => (
        <p key={custId}>
          {t('control.onAir.diff.clash', { wanted, from: sourceLabel(t, from), driver, shown })}
        </p>
      ))}
    </Disclosure>
  );
}

/** Asks anew when the overrides have changed. Without an answer the last one stays. */
function useDifferences(overrides: object): Differences {
  const [differences, setDifferences] = useState(none);
  useEffect(() => {
    const { getOnAirDifferences } = getBridge();
    // A bridge may come without this method; then no timer starts and nothing is shown.
    if (!getOnAirDifferences) return;
    // Clearing the timer does not stop a request under way, so this flag drops an answer that
    // comes after the overrides changed or the list was unmounted.
    let isGone = false;
    const ask = () =>
      getOnAirDifferences().then(
        (next) => !isGone && setDifferences((known) => keepSame(known, next)),
        () => {},
      );
    // The interval fires only after its first 5000 ms, so the first question is asked by hand.
    void ask();
    const timer = setInterval(ask, POLL_MS);
    return () => {
      isGone = true;
      clearInterval(timer);
    };
  }, [overrides]);
  return differences;
}
