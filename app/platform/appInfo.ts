import { build, version } from '../../package.json';

/** The version name and build number of the app that runs. */
export const readAppInfo = async (): Promise<{ version: string; build: number }> => ({ version, build });
