// The guided tour, the list of its chapters, and the questions of a first start: of the three one is open at most.
import { listeners } from '#common/lib/listeners.ts';
import { openControlPage } from '../../core/windows/controlNavigation.ts';
import { openHelpGuide } from '../../core/windows/openHelpGuide.ts';
import { trackOnboarding } from '../../core/windows/trackUsage.ts';
import { chapterOfStep, shownChapters, type TourAction, type TourStep } from './chapters.ts';
import { JASK_CHAPTER, jaskSectionOf } from './jaskTour.ts';
import { isBlocking, markWelcomeShown, type Onboarding, type OnboardingStep } from './onboarding.ts';
import { pendingEditorTour } from './studioTour.ts';
import {
  markChaptersCompleted,
  readTourProgress,
  saveTourProgress,
  type TourProgress,
} from './tourProgress.ts';

export interface TourState {
  /** A tour runs. */
  readonly active: boolean;
  readonly hubOpen: boolean;
  readonly onboarding: Onboarding | null;
  /** The chapter that runs, or "full". */
  readonly run: string | null;
  readonly steps: readonly TourStep[];
  readonly index: number;
  /** What is stored. */
  readonly state: TourProgress;
}

type FocusPanel = (panel: string | undefined) => void;

export type Tour = ReturnType<typeof createTour>;

export function createTour() {
  const changes = listeners<void>();
  let now: TourState = {
    active: false,
    hubOpen: false,
    onboarding: null,
    run: null,
    steps: [],
    index: 0,
    state: readTourProgress(),
  };
  let focusPanel: FocusPanel | null = null;
  /** The chapter that the usage data knows as begun, and those that it knows as done. */
  let told: { shown: string | null; readonly done: Set<string> } = { shown: null, done: new Set() };

  function set(patch: Partial<TourState>): void {
    now = { ...now, ...patch };
    if (now.onboarding?.steps[now.onboarding.index] === 'start') markWelcomeShown();
    changes.emit();
  }

  function tellDone(chapter: string): void {
    if (told.done.has(chapter)) return;
    told.done.add(chapter);
    trackOnboarding('tour', chapter, 'done');
  }

  /** A question that must be answered stays. */
  const onboardingLeft = () => (isBlocking(now.onboarding) ? now.onboarding : null);

  function goTo(index: number): void {
    const step = now.steps[index];
    if (!step) return;
    const chapter = chapterOfStep(step);
    if (told.shown !== chapter) {
      if (told.shown !== null) tellDone(told.shown);
      trackOnboarding('tour', chapter, 'shown');
      told.shown = chapter;
    }
    set({ index });
    const { page = 'live', section, panel } = step;
    if (section) openControlPage('settings', section);
    else openControlPage(page, jaskSectionOf(step.id));
    if (page === 'live' && !section) focusPanel?.(panel);
  }

  /** `chapter`: its id, or "full" for all. */
  function start(chapter: string): void {
    // One league's studio is no part of what everybody needs to see.
    const chapters = shownChapters().filter(({ id }) =>
      chapter === 'full' ? id !== JASK_CHAPTER : id === chapter,
    );
    const steps = chapters.flatMap((one) => one.steps);
    if (steps.length === 0) return;
    told = { shown: null, done: new Set() };
    set({
      active: true,
      hubOpen: false,
      onboarding: onboardingLeft(),
      run: chapter,
      steps,
      state: saveTourProgress({ lastChapter: chapter, lastStep: 0 }),
    });
    goTo(0);
  }

  function exit({ completed = false, handedOff = false } = {}): void {
    const { active, run, steps, index } = now;
    const step = steps[index];
    if (active && step && !completed && !handedOff) trackOnboarding('tour', chapterOfStep(step), 'skipped');
    if (completed && run !== null) {
      const chapters = [...new Set(steps.map(chapterOfStep))];
      for (const chapter of chapters) tellDone(chapter);
      markChaptersCompleted(chapters);
    }
    set({
      active: false,
      hubOpen: false,
      onboarding: onboardingLeft(),
      run: null,
      steps: [],
      index: 0,
      state: readTourProgress(),
    });
  }

  function next(): void {
    if (!now.active) return;
    const index = now.index + 1;
    if (index < now.steps.length) {
      saveTourProgress({ lastStep: index });
      goTo(index);
    } else exit({ completed: true });
  }

  return {
    get: () => now,
    subscribe: changes.subscribe,
    start,
    exit,
    next,
    back: () => goTo(Math.max(0, now.index - 1)),
    /** The operator has done what the step asks for; nothing happens while another one is shown. */
    completeStep(id: string): void {
      if (now.active && now.steps[now.index]?.id === id) next();
    },
    runAction(action: TourAction): void {
      const step = now.steps[now.index];
      if (step) {
        tellDone(chapterOfStep(step));
        markChaptersCompleted([chapterOfStep(step)]);
      }
      exit({ handedOff: true });
      if (action.kind === 'help') {
        openHelpGuide(action.section);
        return;
      }
      pendingEditorTour.request();
      openControlPage('theme-editor');
    },
    openHub: () => set({ active: false, hubOpen: true, onboarding: onboardingLeft() }),
    closeHub: () => set({ hubOpen: false }),
    openWelcome: () =>
      set({
        active: false,
        hubOpen: false,
        onboarding: onboardingLeft() ?? { steps: ['start'], index: 0 },
      }),
    closeWelcome: () => set({ onboarding: onboardingLeft() }),
    /** What a start asks; nothing while something is open already. */
    ask(steps: readonly OnboardingStep[]): void {
      if (steps.length > 0 && !now.onboarding) set({ onboarding: { steps, index: 0 } });
    },
    /** The question in view is answered. */
    moveOn(): void {
      const { onboarding } = now;
      if (!onboarding) return;
      const index = onboarding.index + 1;
      set({ onboarding: index < onboarding.steps.length ? { ...onboarding, index } : null });
    },
    /** For the live desk: what brings a panel into view. */
    registerFocusPanel(focus: FocusPanel | null): void {
      focusPanel = focus;
    },
  };
}
