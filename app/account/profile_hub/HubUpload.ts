import { FileUpload } from '../../core/FileUpload';
import type { Page } from '../../core/page';

type Picture = 'cover' | 'photo' | 'image';

/** Brings files into the hub. */
export const hubUpload = (page: Page<any, any>): FileUpload => new FileUpload(page, '/v1/profile/hub.php');

export const uploadHubMedia = (
  upload: FileUpload,
  file: File,
  kind: Picture | 'video' | 'audio',
  fields: Record<string, string> = {},
): Promise<string | undefined> => upload.send(file, { ...fields, action: 'upload', kind });

export const chooseHubPicture = (upload: FileUpload, kind: Picture, width: number): Promise<string | undefined> =>
  upload.choosePicture(width, { action: 'upload', kind });
