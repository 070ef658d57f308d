/*
 * Asks the community once, on mount, which shared looks are in use, and keeps those with a newer
 * version as rows. Taking an update goes through `takePackage`; success removes the row locally,
 * while a failure leaves it and shows one message below the list. `busy` ties the rows together,
 * so that a single update runs at a time.
 */
import { useEffect, useState } from 'react';
import type { CommunityBridge } from '#common/domain/bridge/community.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Badge } from '../../../core/ui/Badge.tsx';
import { Button } from '../../../core/ui/Button.tsx';
import { Message } from '../../../core/ui/Message.tsx';
import { useReadOnly } from '../../graphic/ReadOnly.tsx';
import { askCommunity } from './askCommunity.ts';
import { outcomeFault } from './CommunityDetail.tsx';
import { useTakePackage } from './useTakePackage.ts';
import './community.css';

/**
 * Taken from the successful branch of the bridge's answer, so the row type follows the bridge.
 */
type Used = Extract<Awaited<ReturnType<CommunityBridge['communityUsed']>>, { ok: true }>['used'];

/** Shared looks that the operator uses, and of which there is a newer version. Nothing without any. */
export function CommunityUpdates() {
  const t = useTranslate();
  const isReadOnly = useReadOnly();
  const takePackage = useTakePackage();
  const [newer, setNewer] = useState<Used>([]);
  // Id of the package being taken, or null. Its own button shows progress while those of the other
  // rows are disabled.
  const [busy, setBusy] = useState<string | null>(null);
  const [fault, setFault] = useState<string | null>(null);
  useEffect(() => {
    // A refused answer is dropped here: the list stays empty and nothing is drawn.
    void askCommunity('communityUsed').then((answer) => {
      if (answer.ok) setNewer(answer.used.filter(({ latest }) => latest !== null));
    });
  }, []);
  // Must stay below the hooks, since React needs them to run in the same order on each render.
  if (newer.length === 0 || isReadOnly) return null;
  const get = async (id: string) => {
    setBusy(id);
    setFault(null);
    const outcome = await takePackage(id);
    setBusy(null);
    // The row stays after a failure, so its button can be pressed again. Otherwise it goes without
    // a new request, and the section disappears with the last one.
    if (outcome.kind === 'failed') setFault(outcomeFault(t, outcome));
    else setNewer((known) => known.filter(({ packageId }) => packageId !== id));
  };
  return (
    <section className="cm-updates">
      <h2>{t('control.studio.community.updates.title')}</h2>
      <ul>
        {newer.map(({ packageId, name, version, latest }) => (
          <li key={packageId}>
            <b className="ui-cut">{name}</b>
            <Badge>{t('control.studio.community.updates.badge')}</Badge>
            <span>
              {t('control.studio.community.updates.versions', { from: version, to: latest ?? version })}
            </span>
            <Button
              size="s"
              busy={busy === packageId}
              disabled={busy !== null && busy !== packageId}
              aria-label={`${t('control.studio.community.updates.get')}: ${name}`}
              onClick={() => void get(packageId)}
            >
              {t(`control.studio.community.${busy === packageId ? 'working' : 'updates.get'}`)}
            </Button>
          </li>
        ))}
      </ul>
      <p className="cm-hint">{t('control.studio.community.updates.hint')}</p>
      {fault !== null && <Message>{fault}</Message>}
    </section>
  );
}
