/*
 * Renders a dialog with one toggle button for each entry of STING_KINDS. The scene config alone
 * tells which moments are live already; the same config with the graphic's staged changes laid
 * over it tells which are chosen. A click goes to toggleMoment, which keeps a new staged value,
 * and useStagedUse brings that back here to redraw the buttons. The scene itself is not written
 * from here.
 */
import equal from 'fast-deep-equal';
import { STING_KINDS } from '#common/domain/stings.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Dialog } from '../../../core/ui/Dialog.tsx';
import { useGraphic } from '../../graphic/builder.ts';
import { designs, versionOnAir } from '../../graphic/designs.ts';
import { withStaged } from '../../look/staged.ts';
import { useStore } from '../../state/store.ts';
import { momentsOf, toggleMoment, useStagedUse } from './stingUse.ts';
import './stingUseTexts.ts';
import './stingUse.css';

/** Chooses the moments at which the open graphic plays as a sting, from its next publishing on. */
export function UseAsSting({ onClose }: { onClose: () => void }) {
  const t = useTranslate();
  const id = useGraphic((draft) => draft.id);
  const name = useGraphic((draft) => draft.name);
  const doc = useStore(designs, versionOnAir(id));
  const staged = useStagedUse(id);
  const config = useSceneValue((scene) => scene);
  // momentsOf builds a new array on each call, so the deep comparison keeps equal lists from
  // counting as a change.
  const live = useSceneValue((scene) => momentsOf(scene, id), equal);
  const chosen = momentsOf(withStaged(config, staged), id);
  // This return stands below the hooks because they must run in the same order on each render.
  // Without a published version there is no document to hand to toggleMoment.
  if (!doc) return null;
  return (
    <Dialog
      title={t('control.studio.useAsSting.title')}
      onClose={onClose}
      actions={<Button onClick={onClose}>{t('control.studio.useAsSting.close')}</Button>}
    >
      <p>
        {t('control.studio.useAsSting.body', { name })} {t('control.studio.useAsSting.stagedNote')}
      </p>
      <div className="su-moments">
        {STING_KINDS.map((moment) => {
          // A live moment has nothing to give back: toggleMoment would restore what the config
          // plays there, which is this same graphic.
          const isLive = live.includes(moment);
          const isChosen = chosen.includes(moment);
          return (
            <Button
              key={moment}
              on={isChosen}
              disabled={isLive}
              onClick={() => toggleMoment(config, doc, moment)}
            >
              <span>{t(`control.studio.useAsSting.moment.${moment}`)}</span>
              {isLive ? (
                <small>{t('control.studio.useAsSting.live')}</small>
              ) : (
                isChosen && <small>{t('control.studio.useAsSting.staged')}</small>
              )}
            </Button>
          );
        })}
      </div>
    </Dialog>
  );
}
