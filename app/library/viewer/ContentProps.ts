/** What each view of a file that is read as a whole is given. */
export interface ContentProps {
  content: Blob;
  extension: string;
  fail: (error: unknown) => void;
}
