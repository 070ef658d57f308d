/*
 * Supplies the board with its graphics and with the live facts about them. The first hook turns
 * the overlay catalogue into rows with translated names and offers them by key, in catalogue order
 * and through a label lookup. The second joins the cue facts of the given keys with the session
 * and the operator's pins.
 */
import { useMemo } from 'react';
import { useTopic, useTopicPayload } from '../../core/live/topicHooks.ts';
import { overlayDisplayName } from '../../core/texts/overlayName.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { useOverlayCatalogue } from '../../overlays/useOverlayCatalogue.ts';
import { useCueFacts } from '../shell/quickCues/useCueFacts.ts';
import type { BoardFacts } from './boardCell.ts';
import type { BoardRow } from './boardRows.ts';

/** Every graphic that can be switched, with the name that the operator reads. */
export function useBoardGraphics() {
  const t = useTranslate();
  const { overlays, ready } = useOverlayCatalogue();
  return useMemo(() => {
    const rows = overlays.map(({ key, label, custom }): BoardRow => {
      const shown = overlayDisplayName(key, label, t) ?? label;
      return { key, label: shown, name: label, ...(custom?.isSting && { playsOnce: true }) };
    });
    const byKey = new Map(rows.map((row) => [row.key, row]));
    return {
      rows: byKey,
      keys: rows.map(({ key }) => key),
      ready,
      // A key that the catalogue doesn't hold, such as a pin of a graphic since removed, reads as
      // the key itself.
      labelOf: (key: string) => byKey.get(key)?.label ?? key,
    };
  }, [overlays, ready, t]);
}

export function useBoardFacts(keys: readonly string[], pinned: readonly string[]): BoardFacts {
  const t = useTranslate();
  const facts = useCueFacts(keys);
  // Until the topic tells a kind, the cells get 'unknown' rather than undefined.
  const kind = useTopic('session', (session) => session.sessionKind) ?? 'unknown';
  const regions = useTopicPayload('regions');
  return { ...facts, t, kind, regions, pinned };
}
