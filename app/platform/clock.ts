const PhoneDate = Date;
/** What the phone's own clock says. By this one go all moments that page and service worker tell each other. */
export const phoneNow = (): number => PhoneDate.now();

/** A difference that matters to nobody: clocks go a little wrong, and slow answers make it hard to tell. */
const little = 300_000;
/** By how much the app's time is ahead of the phone's, in milliseconds. */
let ahead = 0;

/**
 * On a phone whose clock is hours or days off, reports would land on the wrong day and reminders ring at the wrong hour.
 * There the whole app goes by the server's clock, which it finds on each answer: that was written between the moment of
 * the request and now.
 */
export function followServerClock(written: string | null, askedAt: number): void {
  const server = PhoneDate.parse(written ?? '');
  if (!server) return;
  const [least, most] = [server - phoneNow(), server - askedAt];
  const fits = (difference: number) => difference > least - little && difference < most + little;
  if (fits(ahead)) return;
  ahead = fits(0) ? 0 : Math.round((least + most) / 2);
  const now = () => phoneNow() + ahead;
  globalThis.Date = !ahead
    ? PhoneDate
    : new Proxy(PhoneDate, {
        construct: (_, values: [], asked) => Reflect.construct(PhoneDate, values.length ? values : [now()], asked),
        get: (_, name) => (name === 'now' ? now : Reflect.get(PhoneDate, name)),
      });
}
