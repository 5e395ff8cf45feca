/// <reference lib="webworker" />

/** The worker itself, by its right type: the rest of the project is typed for pages. */
export const worker = globalThis as unknown as ServiceWorkerGlobalScope;
