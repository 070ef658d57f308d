// Pictures of cars and of events, as routes, the runtime and the link to other machines ask for them.

export interface Picture {
  buffer: Buffer;
  contentType: string;
  etag?: string;
}

export interface PicturedCar {
  paintUrl: string | null;
  carPath: string;
  carId: number;
}

/** Nothing here rejects: a picture that can't be had is null. */
export interface ImageCache {
  /** A car of this model, without its driver's paint. */
  get(carPath: string, carId: number, size?: string): Promise<Picture | null>;
  /** The car in its driver's paint. */
  getRendered(paintUrl: string, options?: { waitForComposite?: boolean }): Promise<Picture | null>;
  /** A picture from the internet; only https addresses. */
  getRemote(url: string): Promise<Picture | null>;
  /** Answers how many pictures are in memory afterwards. */
  prewarm(cars: readonly PicturedCar[], size?: string): Promise<number>;
  /** Changes whenever the picture of this paint would. */
  renderEtag(paintUrl: string): Promise<string>;
  /** Answers how many pictures were deleted. */
  clear(): Promise<number>;
  /** Resolves when nothing is being written. */
  whenSettled(): Promise<void>;
  /** Whether the simulator draws paints that lie outside its own folder. */
  compositeRenderVerdict(): 'unknown' | 'ok' | 'ignored';
  setPreparePaint(prepare: PreparePaint | null): void;
  setBannerOverlay(overlay: BannerOverlay): void;
}

/** Draws the league's banner into a picture of a car; `tag` changes with it. */
export interface BannerOverlay {
  apply(paintUrl: string, picture: Picture): Promise<Picture>;
  tag(paintUrl: string): Promise<string>;
}

/** Answers the address of the car with banners and decals on its paint. */
export type PreparePaint = (paintUrl: string, options: { wait: boolean }) => Promise<string>;

/** Tells which cars the pictures belong to. */
export interface CarPaints<Car> {
  observe(cars: readonly Car[]): void;
  /** `custId` 0: whoever drives the car. Null when no car of the field is meant. */
  resolve(cars: readonly Car[], carIdx: number, custId: number): PicturedCar | null;
}
