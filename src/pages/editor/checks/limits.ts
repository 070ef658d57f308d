// From where on the checks say something. Pixels are those of a picture 1080 px high.

/** Smaller letters can't be read in a stream on a phone. No fix makes them smaller either. */
export const SMALLEST_TEXT_PX = 14;
/** Letters paler than that, of 1, are there for the looks of it: nobody has to read them. */
export const PALE_INK = 0.35;
/** The longest names may get a little smaller: few drivers have one. */
export const SMALLEST_SHRUNK_PX = 12;
/** Whoever looks up at a graphic has looked away again after that long. */
export const LONG_ENTRANCE_MS = 4000;
/** Of what a graphic may hold: from there on there is hardly room for another idea. */
export const NEARLY_FULL = 0.8;
/** A light that runs over more rows than that never comes to an end. */
export const SWEPT_ROWS = 12;
