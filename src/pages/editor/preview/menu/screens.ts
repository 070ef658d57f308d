export interface PreviewScreen {
  readonly id: string;
  readonly labelKey: string;
  readonly w: number;
  readonly h: number;
  /** So many times larger a line has to be to look as sharp as in full HD. */
  readonly softer: number;
}

/** What viewers watch on. The first is the usual one. */
// biome-ignore format: one screen a line
export const previewScreens: readonly PreviewScreen[] = [
  { id: '1080p', labelKey: 'control.te.output.1080p', w: 1920, h: 1080, softer: 1 },
  { id: '720p', labelKey: 'control.te.output.720p', w: 1280, h: 720, softer: 1.5 },
  { id: '1440p', labelKey: 'control.te.output.1440p', w: 2560, h: 1440, softer: 1 },
  { id: 'vertical', labelKey: 'control.te.output.vertical', w: 1080, h: 1920, softer: 1 },
];
