export const pictureWidths = [160, 320, 640, 960] as const;
export type PictureWidth = (typeof pictureWidths)[number];

/**
 * The address of an uploaded picture at most this wide: phones send them ten times as large as a page shows them. Other
 * addresses stay as they are.
 */
export const smallPicture = (path: string, width: PictureWidth): string =>
  path.replace(/^\/uploads\/(small\/\d+\/)?/, `/uploads/small/${width}/`);
