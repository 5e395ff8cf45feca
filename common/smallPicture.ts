const uploads = '/uploads/';
export const pictureWidths = [160, 320, 640, 960] as const;

/**
 * The address of an uploaded picture at most this wide: phones send them ten times as large as a page shows them. Other
 * addresses stay as they are.
 */
export const smallPicture = (path: string, width: (typeof pictureWidths)[number]): string =>
  path.startsWith(uploads) ? path.replace(uploads, `${uploads}small/${width}/`) : path;
