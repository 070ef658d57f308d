/*
 * Draws one line about the automatic camera director. It gathers the scene settings, the session
 * kind, the replay state and the shared director state, then goes through a chain of early returns
 * that explain why no shots are listed: replay, off, some gap, at rest, or paused by hand. The
 * first reason that applies wins, so their order is part of the behaviour. Only when none applies
 * are the current shot, the next one and a left-out incident drawn. All hooks of the main
 * component stand above the first return, because React needs them to run in the same order at
 * each render.
 */
import { isPlaced } from '#common/domain/enums.ts';
import { clockText } from '#common/lib/timeText.ts';
import { carByIdx } from '#common/race/carTables.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { sendDirectorCommand } from '../../../core/server/sendDirectorCommand.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Badge } from '../../../core/ui/Badge.tsx';
import { Button } from '../../../core/ui/Button.tsx';
import { Icon } from '../../../core/ui/Icon.tsx';
import { PersonName } from '../../../core/ui/PersonName.tsx';
import { engineActiveFor } from '../../../logic/director/directorGates.ts';
import { useShownPlace } from '../../../logic/tower/shownPlaces.ts';
import { goLive } from '../../director/goLive.ts';
import { useReplay } from '../../director/panel/useReplay.ts';
import { useAutoDirectorGap } from '../../director/useAutoDirectorGap.ts';
import { type NarratedCar, resumeAutoDirector, useDirectorState } from '../directorPause.ts';
import { useSecondsTo } from './useSecondsTo.ts';
import './cockpitTexts.ts';

/** What the automatic director shows and what comes next, or how long it leaves the camera to the operator. */
export function AutoDirectorNarrator() {
  const t = useTranslate();
  const { enabled, armed, config } = useSceneValue(({ autoDirector }) => autoDirector);
  // Until the session topic has delivered something the kind is 'unknown', which makes the check
  // for a resting director below pass over it.
  const kind = useTopic('session', ({ sessionKind }) => sessionKind) ?? 'unknown';
  const { now, next, override, pausedUntil, nextCutAt } = useDirectorState();
  // Both times are on the service's clock with 0 for none. As 0 lies long in the past, it comes
  // out as 0 seconds, so an absent pause and an ended one look alike here.
  const pausedSec = useSecondsTo(pausedUntil);
  const dwellSec = useSecondsTo(nextCutAt);
  // Tested before the settings, so the button that leads back to live also shows while the
  // director is disabled.
  const replay = useReplay();
  const gap = useAutoDirectorGap();
  // The car that it follows isn't the one in the picture, and the way back must be in sight on every page.
  if (replay.state !== 'live') {
    return (
      <div className="ck-place ck-replay">
        <b>{t('control.cp.replay', { time: clockText(replay.behindSec) })}</b>
        <Button size="s" onClick={() => goLive(true)}>
          {t('control.cp.replay.live')}
        </Button>
      </div>
    );
  }
  // A disabled director takes no room at all, whereas one that is enabled but not armed is still
  // named below, with the word that it is off.
  if (!enabled) return null;
  if (!armed) {
    return (
      <div className="ck-place">
        <b>{t('control.dock.panel.autoDirector')}</b>
        <span className="ui-soft">{t('control.cp.auto.off')}</span>
      </div>
    );
  }
  if (gap) {
    return (
      <div className="ck-place">
        <b>{t('control.dock.panel.autoDirector')}</b>
        <span className="ui-soft ui-cut" title={gap}>
          {gap}
        </span>
      </div>
    );
  }
  // The text key is built from the session kind, so this branch is entered only with a known kind.
  // A pause that is still running is not mentioned while the director rests, since this return
  // comes first.
  if (kind !== 'unknown' && !engineActiveFor(kind, config)) {
    return (
      <div className="ck-place">
        <b>{t('control.dock.panel.autoDirector')}</b>
        <span className="ui-soft" title={t('control.cp.auto.rests.title')}>
          {t(`control.cp.auto.rests.${kind}`)}
        </span>
      </div>
    );
  }
  // Seconds are rounded up, so 400 ms left still reads 1 and this branch holds until the pause has
  // really run out. The button only asks the desk for a pause of 0; the line changes when the
  // shared state comes back with the new time.
  if (pausedSec > 0) {
    return (
      <div className="ck-place">
        <b>{t('control.cp.auto.manual')}</b>
        <span className="ui-cut">{t('control.cp.auto.resumesIn', { sec: pausedSec })}</span>
        <Button size="s" title={t('control.cp.auto.reengage.title')} onClick={resumeAutoDirector}>
          {t('control.cp.auto.reengage')}
        </Button>
      </div>
    );
  }
  // An override pushes aside everything about the next shot: the arrow, the seconds and the note
  // that the camera stays. That note needs a current shot with neither a next one nor an override.
  // The seconds also vanish at 0, so a cut that is due shows no "0 s".
  return (
    <div className="ck-place">
      <b className="ck-title">{t('control.dock.panel.autoDirector')}</b>
      {override && (
        <Button
          size="s"
          className="ck-override"
          title={t('control.cp.override.cutTitle', { num: override.num })}
          onClick={() =>
            sendDirectorCommand('cam-number', { n: override.num, ci: override.carIdx, group: 0 })
          }
        >
          <span className="ui-cut">
            {t(`control.ad.situation.${override.reason}`)} · #{override.num} {override.driver}
          </span>
        </Button>
      )}
      {now && (
        <span className="ck-shot">
          <span className="ck-word">{t('control.cp.auto.now')}</span>
          <Place carIdx={now.carIdx} />
          <Car car={now} />
          {now.reason !== 'default' && <Badge>{t(`control.ad.situation.${now.reason}`)}</Badge>}
        </span>
      )}
      {next && !override && (
        <span className="ck-shot next">
          <Icon name="arrow-narrow-right" size={14} />
          <span className="ck-word">{t('control.cp.auto.next')}</span>
          <Car car={next} />
          <Badge>{[t(`control.ad.situation.${next.reason}`), next.camera].filter(Boolean).join(' · ')}</Badge>
        </span>
      )}
      {now && !next && !override && (
        <span className="ck-shot ui-soft">
          <Icon name="arrow-narrow-right" size={14} />
          {t('control.cp.auto.stays')}
        </span>
      )}
      {next && !override && dwellSec > 0 && <span className="ck-sec">{dwellSec} s</span>}
    </div>
  );
}

/** As viewers read it. */
function Place({ carIdx }: { carIdx: number }) {
  // The place is worked out inside the topic selector, from the row of the car in the standings.
  // With no such row there is no place, and the component draws nothing rather than a bare "P".
  const placeOf = useShownPlace();
  const place = useTopic('standings', ({ cars }) => {
    const car = carByIdx(cars, carIdx);
    return car && placeOf(car);
  });
  return isPlaced(place) && <span className="ui-soft">P{place}</span>;
}

function Car({ car: { num, driver } }: { car: NarratedCar }) {
  return (
    <b className="ck-car" title={`#${num} ${driver}`}>
      #{num} <PersonName name={driver} />
    </b>
  );
}
