/** How large what members send each other and keep may be, in megabytes. Phones ask first, and the server refuses more. */
export const mostMegabytes = { image: 20, video: 100, voice: 50, file: 50, lesson: 1024, document: 300 };

/** A large file travels in pieces of so many bytes; how far it got is counted in them. */
export const pieceSize = 2 * 1024 * 1024;
