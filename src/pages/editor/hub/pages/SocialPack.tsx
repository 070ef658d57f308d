/*
 * Gathers the graphics of the type 'social', shows them with the posted race and saves them all as
 * pictures with one press. Each save that yields at least one picture stores a key of the results
 * it was made from; once the race is over, that key is compared with the present one to warn of
 * outdated pictures. The outcome of a save sits in a store outside the component, so it can be
 * told even when the page was left meanwhile. InPostedRace feeds the cards a race that is renewed
 * at a fixed pace.
 */
import { type ReactNode, useEffect, useRef, useState } from 'react';
import { ResultToCount } from '../../../control/report/ResultToCount.tsx';
import { LiveDataOverrideContext } from '../../../core/live/LiveDataOverrideContext.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useStoredState } from '../../../core/storage/useStoredState.ts';
import { pluralText } from '../../../core/texts/translate.ts';
import { useLanguage, useTranslate } from '../../../core/texts/useTranslate.ts';
import { Banner } from '../../../core/ui/Banner.tsx';
import { Button } from '../../../core/ui/Button.tsx';
import { Empty } from '../../../core/ui/Empty.tsx';
import { useReadOnly } from '../../graphic/ReadOnly.tsx';
import { useImageExport } from '../../pictures/useImageExport.tsx';
import { tellsResult } from '../../preview/race/graphicPurpose.ts';
import { isRaceRunning } from '../../preview/race/lastFinish.ts';
import { usePostedRace } from '../../preview/race/usePostedRace.ts';
import { createStore, useStore } from '../../state/store.ts';
import { DesignCards } from '../cards/DesignCards.tsx';
import { PageNote } from '../cards/NoteView.tsx';
import type { HubNote } from '../cards/useDesignCardActions.ts';
import { useOpenType } from '../create/useOpenType.tsx';
import { typeOfGraphic } from '../designs/typeOfGraphic.ts';
import { useHubDesigns } from '../designs/useHubDesigns.ts';
import { PageHeading } from '../PageHeading.tsx';
import { RaceGoesOn } from './pack/RaceGoesOn.tsx';
import { raceResultsKey } from './pack/raceResultsKey.ts';
import './pagesTexts.ts';
import './pack/pack.css';

/**
 * The key is stored as plain text, so reading needs no parsing.
 */
const readKey = (stored: string | null) => stored;
/** Of pictures that show no result yet: the result makes them old. */
const BEFORE_THE_END = 'before the end';
const writeKey = (key: string | null) => key ?? '';

/** Whoever turned to another page while the pictures were saved reads it when he comes back. */
const outcome = createStore<HubNote | null>(null);

/**
 * The two text keys that pluralText chooses from by number; words('exported') gives the pair
 * ending in exported.one and exported.other.
 */
const words = (key: string) => ({
  one: `control.studio.pack.${key}.one`,
  other: `control.studio.pack.${key}.other`,
});

/** Posts of the race, all saved with one press. */
export function SocialPack() {
  const t = useTranslate();
  const language = useLanguage();
  const isReadOnly = useReadOnly();
  const loaded = useHubDesigns();
  // flatMap with a one-element or empty list, unlike a plain filter, also narrows the type to
  // graphics, which is what makes def available below.
  const posts = loaded.designs.flatMap((design) =>
    design.kind === 'graphic' && typeOfGraphic(design.def) === 'social' ? [design] : [],
  );
  const isOfficial = useTopic('session', ({ resultsOfficial }) => resultsOfficial) ?? false;
  const results = useTopic('results', ({ sessionResults }) => sessionResults) ?? [];
  const isRacing = useTopic('session', isRaceRunning) ?? false;
  const result = posts.find(({ def }) => tellsResult(def));
  // Null during the race, which also keeps the warning about old pictures away until there is a
  // result to compare with.
  const now = isRacing ? null : raceResultsKey(results, isOfficial);
  // Kept in storage, so the warning still works after the page is loaded again.
  const [saved, setSaved] = useStoredState('qor.studio.postedResults', readKey, writeKey);
  const { exportImages, busy } = useImageExport();
  const { openType, choice } = useOpenType();
  const note = useStore(outcome, (told) => told);
  // Clears the note on leaving. A save that ends after that writes its note later, and so it is
  // still there on the next visit.
  useEffect(() => () => outcome.set(null), []);

  // Uses the posts and the key as they stood at the press. If the results change during the
  // export, the older key is stored and the warning appears, as it should for pictures begun
  // before the change.
  const saveAll = async () => {
    outcome.set(null);
    const { exported, failed } = await exportImages(posts.map(({ def }) => def));
    // One saved picture is enough: with 4 exported and 1 failed the key is stored, while the note
    // speaks of the 1 that failed.
    if (exported > 0) setSaved(now ?? BEFORE_THE_END);
    outcome.set(
      failed > 0
        ? { text: pluralText(language, failed, words('exportFailed')), isFailure: true }
        : { text: pluralText(language, exported, words('exported')) },
    );
  };
  return (
    <>
      <PageHeading title={t('control.studio.nav.pack')} hint={t('control.studio.pack.sub')} />
      <div className="hub-body">
        {posts.length > 0 && saved && now && saved !== now && (
          <Banner level="warn" fact={t('control.studio.pack.stale')}>
            {t('control.studio.pack.staleBody')}
          </Banner>
        )}
        {isRacing && result && <RaceGoesOn post={result.def} />}
        {/* Until then the standings are those of before the race. */}
        {!isRacing && posts.length > 0 && <ResultToCount />}
        {posts.length > 0 && (
          <section className="pk-head">
            <div className="hub-keys">
              <Button kind="primary" icon="photo" busy={busy} onClick={() => void saveAll()}>
                {busy
                  ? t('control.studio.pack.exporting')
                  : pluralText(language, posts.length, words('exportAll'))}
              </Button>
              {!isReadOnly && (
                <Button icon="plus" onClick={({ currentTarget }) => openType('social', currentTarget)}>
                  {t('control.studio.pack.add')}
                </Button>
              )}
            </div>
            <p className="ui-section-hint">{t('control.studio.pack.howToPost')}</p>
            <PageNote note={note} />
          </section>
        )}
        <section>
          <InPostedRace>
            <DesignCards
              loaded={loaded}
              designs={posts}
              empty={
                <Empty
                  icon="photo"
                  fact={t('control.studio.pack.empty')}
                  action={
                    !isReadOnly && (
                      <Button
                        kind="primary"
                        onClick={({ currentTarget }) => openType('social', currentTarget)}
                      >
                        {t('control.studio.pack.start')}
                      </Button>
                    )
                  }
                >
                  {t('control.studio.pack.emptyHint')}
                </Empty>
              }
            />
          </InPostedRace>
        </section>
      </div>
      {choice}
    </>
  );
}

/** Each post is drawn whole: they follow the race slowly. */
const PERIOD_MS = 2000;

/** The posts tell what will be saved. */
function InPostedRace({ children }: { children: ReactNode }) {
  const race = usePostedRace();
  // Holds the newest race for the timer without drawing anything: writing to a ref causes no
  // render.
  const latest = useRef(race);
  const [shown, setShown] = useState(race);
  useEffect(() => {
    latest.current = race;
  }, [race]);
  // Has no dependency on the race, as each update would otherwise start the timer anew, and with
  // updates faster than the period it would never fire. Updates at 0.5 and 1.5 seconds are shown
  // once, at 2 seconds, with the later one.
  useEffect(() => {
    const timer = setInterval(() => setShown(latest.current), PERIOD_MS);
    return () => clearInterval(timer);
  }, []);
  return <LiveDataOverrideContext value={shown}>{children}</LiveDataOverrideContext>;
}
