/*
 * Draws the card that starts the layered look and reports how that goes. The work is done by
 * `useStarter`; the card only turns its `state` into a busy button or a failure message. The list
 * of overlays that stay whole can be unfolded, unless the card is compact.
 */
import { useState } from 'react';
import { overlayDisplayName } from '../../../core/texts/overlayName.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Badge } from '../../../core/ui/Badge.tsx';
import { Button } from '../../../core/ui/Button.tsx';
import { Icon } from '../../../core/ui/Icon.tsx';
import { Message } from '../../../core/ui/Message.tsx';
import { starterCount, starterStays } from '../start/layeredStarter.ts';
import { useStarter } from '../start/useStarter.ts';
import '../broadcastTexts.ts';

/** Offers a look whose graphics are made of layers. `compact`: without the list of those that stay whole. */
export function StarterCard({ compact = false }: { compact?: boolean }) {
  const t = useTranslate();
  // Kept even while `compact` hides the list, so a list that was open is open again if the card
  // becomes full size without being unmounted.
  const [isOpen, setOpen] = useState(false);
  // The promise of `start` is dropped at the button, so `state` is the only way a failure reaches
  // the operator.
  const { state, start } = useStarter();
  return (
    <section className="ov-starter" aria-label={t('control.studio.look.starter.title')}>
      <Icon name="wand" size={20} />
      <div>
        <b>
          {t('control.studio.look.starter.title')}
          <Badge>{t('control.studio.look.starter.count', { n: starterCount })}</Badge>
        </b>
        <p>
          {t('control.studio.look.starter.pitch', { n: starterCount })}{' '}
          {t('control.studio.look.starter.rebuildNote')}
        </p>
        {!compact && (
          <Button
            kind="quiet"
            size="s"
            icon={isOpen ? 'chevron-up' : 'chevron-down'}
            aria-expanded={isOpen}
            onClick={() => setOpen(!isOpen)}
          >
            {t('control.studio.look.starter.stays', { n: starterStays.length })}
          </Button>
        )}
        {!compact && isOpen && (
          <p>
            {t('control.studio.look.starter.staysHint')}{' '}
            {starterStays.map((key) => overlayDisplayName(key, undefined, t) ?? key).join(', ')}
          </p>
        )}
        {state === 'failed' && <Message>{t('control.studio.look.starter.failed')}</Message>}
      </div>
      <Button busy={state === 'busy'} onClick={() => void start()}>
        {t('control.studio.look.starter.start')}
      </Button>
    </section>
  );
}
