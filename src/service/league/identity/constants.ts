/** Drivers that are remembered for a car: more than any endurance race allows. */
export const DRIVERS_SEEN_PER_CAR = 16;

/** The league's own classes count up from here: simulators stay far below. */
export const FIRST_ROSTER_CLASS = 1_000_000;
/** How many ids there are for them. Far more than a roster has drivers. */
export const ROSTER_CLASS_IDS = 1_000_000;

/** Told apart at a glance on a dark tower, also by most people who see colours otherwise. */
export const ROSTER_CLASS_COLOURS = [
  ...['#e5484d', '#3e8ef7', '#f5b301', '#30a46c', '#a35bdb', '#f76b15'],
  ...['#12a5b8', '#e54593', '#9bb53c', '#8d9aab'],
] as const;

/** What cars without a class show in the simulator, and what they show beside a league's classes. */
export const SIM_DEFAULT_CLASS_COLOUR = '#ffffff';
export const OTHER_CARS_COLOUR = '#8b949e';
