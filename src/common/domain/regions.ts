// Screen regions: areas of the picture that graphics claim, so that two never lie over each other.

/** Areas of the 1920 × 1080 picture. */
export const regions = {
  fullScreen: { x: 0, y: 0, w: 1920, h: 1080 },
  lowerThird: { x: 0, y: 760, w: 1920, h: 320 },
  topBar: { x: 0, y: 0, w: 1920, h: 160 },
  bottomBar: { x: 0, y: 920, w: 1920, h: 160 },
  leftSide: { x: 0, y: 160, w: 560, h: 760 },
  rightSide: { x: 1360, y: 160, w: 560, h: 760 },
  topLeft: { x: 0, y: 0, w: 640, h: 360 },
  topRight: { x: 1280, y: 0, w: 640, h: 360 },
  bottomLeft: { x: 0, y: 720, w: 640, h: 360 },
  bottomRight: { x: 1280, y: 720, w: 640, h: 360 },
} as const;
export type RegionId = keyof typeof regions;
