/*
 * Compares, car by car, the points estimated from predicted incidents with those really counted,
 * and shows a share of hits, the sums and a list. It computes everything anew from the log's
 * accuracy rows and keeps no state.
 */
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { PanelBlock } from '../../core/ui/PanelBlock.tsx';
import { useIncidentLog } from '../incidents/incidentTimeline.ts';

/** How the incidents that were seen compare with the points that the simulator has counted. */
export function PredictionAccuracy() {
  const t = useTranslate();
  const { accuracy: rows } = useIncidentLog();
  // Leaving early also keeps the share below from dividing by zero.
  if (rows.length === 0) return null;
  const count = (status: string) => rows.filter((row) => row.status === status).length;
  // The sums can agree though no car does: 4 estimated for one car and 4 counted for another give
  // 4 against 4.
  const est = rows.reduce((sum, row) => sum + row.estPoints, 0);
  const real = rows.reduce((sum, row) => sum + row.realTotal, 0);
  const tally = { ok: count('ok'), over: count('over'), under: count('under') };
  // Only 'ok' counts as a hit, while all rows, missed and false ones too, are in the divisor: 5 of
  // 8 is 62.5, shown as 63 %.
  const percent = Math.round((tally.ok / rows.length) * 100);
  return (
    <PanelBlock
      id="incident-log.accuracy"
      title={`${t('control.incident.recon.title')} ${percent} %`}
      summary={t('control.incident.recon.tally', {
        ...tally,
        missed: count('missed'),
        false: count('false'),
      })}
    >
      <p title={t('control.incident.recon.sumTitle')}>
        {t('control.incident.recon.sumPre', { est })} <b>{real}x</b>{' '}
        {t('control.incident.recon.sumPost', { n: rows.length })}
      </p>
      <ul className="inl-accuracy">
        {rows.map(({ carIdx, carNumber, driverName, predictedCount, estPoints, realTotal, status }) => (
          <li key={carIdx}>
            <b>#{carNumber}</b>
            <span className="ui-cut">{driverName}</span>
            <span title={t('control.incident.recon.numsTitle')}>
              {t('control.incident.recon.numsPre', { count: predictedCount, est: estPoints })}{' '}
              <b>{realTotal}x</b>
            </span>
            <span>{t(`control.incident.recon.status.${status}`)}</span>
          </li>
        ))}
      </ul>
    </PanelBlock>
  );
}
