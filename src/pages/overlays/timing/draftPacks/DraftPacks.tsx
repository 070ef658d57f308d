import './draftPacks.css';
import equal from 'fast-deep-equal';
import type { CSSProperties } from 'react';
import { isCautionFlag } from '#common/domain/enums.ts';
import { ordinalText } from '#common/lib/ordinals.ts';
import { isRacing } from '#common/race/raceStates.ts';
import { useDriverCardEdge } from '../../../core/frame/covers.tsx';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { addTexts } from '../../../core/texts/translate.ts';
import { useLanguage, useTranslate } from '../../../core/texts/useTranslate.ts';
import { computeDraftPacks, isSuperSpeedway } from '../../../logic/race/draftPacks.ts';
import texts from './texts.en.json' with { type: 'json' };

addTexts(texts);

/** More of them are written smaller: in wide letters they would take three rows. */
const ROOMY_PACKS = 4;

/** The packs of a superspeedway race, from the front: how many cars, and how far behind the pack ahead. */
export function DraftPacks() {
  const t = useTranslate();
  const language = useLanguage();
  const { packs, stragglers } = usePacks();
  const kept = useKeptPx();
  if (packs.length === 0) return null;
  return (
    <div className="draft-home" style={{ '--kept': `${kept}px` } as CSSProperties}>
      <div className="air-card air-solid draft-packs" data-many={packs.length > ROOMY_PACKS ? '' : undefined}>
        {packs.map(({ leaderPos, gapSec, size }, index) => (
          <div key={leaderPos} className="draft-pack" data-lead={index === 0 ? '' : undefined}>
            {gapSec !== null && <b className="air-num">+{gapSec.toFixed(1)}s</b>}
            <div>
              <span className="air-say">
                {index === 0
                  ? t('overlay.packs.lead')
                  : t('overlay.packs.nth', { ord: ordinalText(index + 1, language) })}
              </span>
              <b>{t(size === 1 ? 'overlay.packs.car' : 'overlay.packs.cars', { n: size })}</b>
            </div>
          </div>
        ))}
        {stragglers > 0 && (
          <div className="draft-pack is-rest">
            <b>
              {t(stragglers === 1 ? 'overlay.packs.straggler' : 'overlay.packs.stragglers', {
                n: stragglers,
              })}
            </b>
          </div>
        )}
      </div>
    </div>
  );
}

const PICTURE_PX = 1920;
/** Where their place begins. */
const FROM_PX = 720;
/** With less room they would stand below each other. */
const MOST_KEPT_PX = 240;
const GAP_PX = 12;

/** What the driver's card takes of their place where it is long. Packs that somebody has put elsewhere have all of it. */
function useKeptPx(): number {
  const edge = useDriverCardEdge() * PICTURE_PX;
  const isMoved = useSceneValue(({ layout }) =>
    Boolean(layout['draft-packs']?.x || layout['draft-packs']?.y),
  );
  return isMoved ? 0 : Math.min(MOST_KEPT_PX, Math.max(0, Math.ceil(edge) + GAP_PX - FROM_PX));
}

interface ShownPack {
  leaderPos: number;
  gapSec: number | null;
  size: number;
}

const none: { packs: ShownPack[]; stragglers: number } = { packs: [], stragglers: 0 };

/** None where the draft isn't what the race is about, nor outside a race, in the line behind the pace car and on the way in after the flag. */
function usePacks(): typeof none {
  const { showOnAllTracks, closenessSec, minPackSize } = useSceneValue((config) => config.draftPacks, equal);
  const isOval = useTopic('session', ({ trackType }) => isSuperSpeedway(trackType)) ?? false;
  const isOpen =
    useTopic('session', ({ sessionKind, racePhase }) => isRacing(sessionKind, racePhase)) ?? false;
  const isPaced = useTopic('liveData', ({ flag }) => isCautionFlag(flag)) ?? false;
  const isDrafting = (isOval || showOnAllTracks) && isOpen && !isPaced;
  const found = useTopic(
    'standings',
    ({ cars }) => {
      const { packs, stragglers } = computeDraftPacks(cars, closenessSec, minPackSize);
      return {
        packs: packs.map(({ leaderPos, gapToPrevSec, size }) => ({ leaderPos, gapSec: gapToPrevSec, size })),
        stragglers,
      };
    },
    equal,
    isDrafting,
  );
  return (isDrafting && found) || none;
}
