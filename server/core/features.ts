/** Loads every feature of the server, so that each can register its calls, jobs and demo data. The media server comes with the first call. */
import.meta.glob(['../*/*.ts', '../*/*/*.ts', '!../core/**', '!../calls/mediaServer.ts', '!../**/*.test.ts'], {
  eager: true,
});
