// What ties the tour to the Jask studio: the studio marks these places, and shows the section that a step speaks of.

export const JASK_VIEW = 'jask-studio';
export const JASK_CHAPTER = 'jask';

/** Values of `data-tour`. */
export const jaskTourAnchors = {
  league: 'jask-league-bar',
  overview: 'jask-recommended',
  obs: 'jask-obs',
  stages: 'jask-stages',
  sponsors: 'jask-sponsors',
  numberArt: 'jask-number-art',
  rehearse: 'jask-rehearse',
  drivers: 'jask-drivers',
} as const;

const sections: Readonly<Record<string, string | undefined>> = {
  'jask-league': 'league',
  'jask-overview': 'league',
  'jask-preshow': 'preshow',
  'jask-number-art': 'brand',
  'jask-tower': 'format',
  'jask-sponsors': 'sponsors',
  'jask-rehearse': 'sponsors',
  'jask-drivers': 'drivers',
};

/** The section of the studio that the step speaks of. */
export const jaskSectionOf = (stepId: string): string | undefined => sections[stepId];
