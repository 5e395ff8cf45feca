declare module 'virtual:start-files' {
  /** Changes with every build that changes anything of the app. */
  export const build: string;
  /** The addresses of the built files that the app's first screens need. */
  export const startFiles: readonly string[];
  /** The same of what encodes voices on phones that can't. */
  export const encoderFiles: readonly string[];
}
