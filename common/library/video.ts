/** A film of the library, in the reader's language where there is such a one. */
export interface ListedVideo {
  id: number;
  folder_id: number | null;
  title: string;
  category: string;
  /** A path on the server, or an address on the web; empty when there is no film. */
  url: string;
  /** As it is shown. */
  duration: string;
}

export interface ListedVideoFolder {
  id: number;
  folder_type: 'video';
  name: string;
  icon: string;
  color: string;
}
