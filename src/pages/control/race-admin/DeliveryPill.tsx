/*
 * Shows the fate of one chat line as a small badge, or nothing at all while there is no delivery
 * to report.
 */
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Badge } from '../../core/ui/Badge.tsx';
import type { ChatDelivery } from './useChatLine.ts';

/** What became of a line in the simulator's chat. */
export function DeliveryPill({ delivery }: { delivery: ChatDelivery | null }) {
  const t = useTranslate();
  if (!delivery) return null;
  const { status, refusal } = delivery;
  // These four statuses get the warning tone. A refusal's own words take the place of the
  // translated title.
  const isBad = ['refused', 'lost', 'failed', 'unconfirmed'].includes(status);
  return (
    <span title={refusal ?? t(`control.raceadmin.delivery.${status}.title`)} role="status">
      <Badge tone={isBad ? 'warn' : 'plain'}>{t(`control.raceadmin.delivery.${status}`)}</Badge>
    </span>
  );
}
