// Small drawings in the colour of the text.

export function NvStopwatchIcon({ className }: { className?: string }) {
  // `1em` and `currentColor` let the drawing follow the size and colour of the text around it.
  return (
    <svg aria-hidden="true" className={className} viewBox="0 0 24 24" width="1em" height="1em">
      <g fill="none" stroke="currentColor" strokeWidth="2.4" strokeLinecap="round">
        <circle cx="12" cy="14" r="7.8" />
        <path d="M12 14V9.6M9.4 2.6h5.2M18.4 7.2l1.4-1.4" />
      </g>
    </svg>
  );
}

/** Places won or lost. */
export function NvTriangle({ up, large = false }: { up: boolean; large?: boolean }) {
  // Fixed px, unlike the other drawings here: the triangle doesn't grow with the type.
  const size = large ? 14 : 10;
  return (
    <svg aria-hidden="true" viewBox="0 0 10 10" width={size} height={size}>
      <path fill="currentColor" d={up ? 'M5 1.2 9.4 8.8H.6z' : 'M5 8.8.6 1.2h8.8z'} />
    </svg>
  );
}

/**
 * By the even-odd rule the stroke and dot of the exclamation mark are holes in the triangle,
 * through which the background shows.
 */
export function NvWarningIcon() {
  return (
    <svg aria-hidden="true" viewBox="0 0 24 24" width="1em" height="1em">
      <path
        fill="currentColor"
        fillRule="evenodd"
        d="M12 2.2 23 21.4H1zM10.9 9h2.2l-.3 6.4h-1.6zM12 16.7a1.3 1.3 0 1 1 0 2.6 1.3 1.3 0 0 1 0-2.6z"
      />
    </svg>
  );
}

/**
 * The pole ends at x = 6 and the cloth starts at 7, which leaves a narrow gap between them.
 */
export function NvFlagIcon() {
  return (
    <svg aria-hidden="true" viewBox="0 0 24 24" width="1em" height="1em">
      <path fill="currentColor" d="M4 2h2v20H4zM7 3c4-2 7 2 13 0v11c-6 2-9-2-13 0z" />
    </svg>
  );
}
