/// <reference lib="webworker" />

/** The worker itself, by its right type: the rest of the project is typed for pages. */
export const worker = globalThis as unknown as ServiceWorkerGlobalScope;

/** Newer than TypeScript's types, and than some browsers. */
export interface InstallEvent extends ExtendableEvent {
  addRoutes?(rules: { condition: { urlPattern: string }; source: 'network' }[]): Promise<void>;
}
