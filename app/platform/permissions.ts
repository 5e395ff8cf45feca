/** What reminders and calls need: to notify, to ring at exact times, to run on a low battery, camera and microphone. */
export const permissionKeys = ['notification', 'alarm', 'battery', 'camera', 'mic'] as const;
export type Permission = (typeof permissionKeys)[number];
/** Undefined where the phone does not tell: browsers know nothing of exact alarms and battery savers. */
export type PermissionStatuses = Record<Permission, boolean | undefined>;

export async function permissionStatusMap(): Promise<PermissionStatuses> {
  const devices = await navigator.mediaDevices?.enumerateDevices().catch(() => undefined);
  const media = async (name: string, kind: MediaDeviceKind) => {
    if (!devices?.some((device) => device.kind === kind)) return undefined;
    const status = await navigator.permissions?.query({ name: name as PermissionName }).catch(() => undefined);
    return status && status.state === 'granted';
  };
  return {
    notification: 'Notification' in globalThis ? Notification.permission === 'granted' : undefined,
    alarm: undefined,
    battery: undefined,
    camera: await media('camera', 'videoinput'),
    mic: await media('microphone', 'audioinput'),
  };
}

/** False when the member doesn't let the app notify, after they were asked. */
export async function mayNotify(): Promise<boolean> {
  const { notification } = await permissionStatusMap();
  return notification !== false || (await Notification.requestPermission().catch(() => 'denied')) === 'granted';
}

/** Asks for everything that is missing; a refusal is no failure. */
export async function requestPermissions(): Promise<void> {
  await mayNotify();
  const { camera, mic } = await permissionStatusMap();
  if (camera === false || mic === false) {
    const asked = { video: camera === false, audio: mic === false };
    const stream = await navigator.mediaDevices.getUserMedia(asked).catch(() => undefined);
    for (const track of stream?.getTracks() ?? []) track.stop();
  }
}
