import type { Json } from '../../../common/json';

export const hubPath = '/v1/profile/hub.php';

/** A file for the hub, as `FileUpload` knows it. */
export const hubFile = (
  kind: 'cover' | 'photo' | 'image' | 'video' | 'audio',
  put: (address: string) => unknown,
  fields: Json = {},
) => ({ fields: { ...fields, action: 'upload', kind }, put });
