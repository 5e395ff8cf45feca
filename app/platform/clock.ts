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
  const zone = -new PhoneDate().getTimezoneOffset() * 60_000;
  // Set by hand to the time in Addis Ababa, on a phone that believes itself in another zone.
  const isHere = ahead !== 0 && fits(zone - addis);
  Object.defineProperties(PhoneDate.prototype, phoneFields);
  if (isHere) readAsInAddis();
  const meant = (values: unknown[]) => (values.length ? (isHere ? momentOf(values) : values) : [now()]);
  globalThis.Date = !ahead
    ? PhoneDate
    : new Proxy(PhoneDate, {
        construct: (_, values, asked) => Reflect.construct(PhoneDate, meant(values), asked),
        get: (_, name) => (name === 'now' ? now : Reflect.get(PhoneDate, name)),
      });
}

const addis = 3 * 3_600_000;
const phoneFields = Object.getOwnPropertyDescriptors(PhoneDate.prototype);

/** Hours and days are those that the phone's clock shows, and not those of the zone that it believes itself in. */
function readAsInAddis(): void {
  const { prototype } = PhoneDate;
  const inAddis = (date: Date) => new PhoneDate(date.getTime() + addis);
  prototype.getDay = function () {
    return inAddis(this).getUTCDay();
  };
  for (const field of ['FullYear', 'Month', 'Date', 'Hours', 'Minutes'] as const) {
    prototype[`get${field}`] = function () {
      return inAddis(this)[`getUTC${field}`]();
    };
    prototype[`set${field}`] = function (...values: [number]) {
      const date = inAddis(this);
      date[`setUTC${field}`](...values);
      return this.setTime(date.getTime() - addis);
    };
  }
}

/** What `new Date` is given there: fields, or a text without a zone, are meant by that clock. */
function momentOf(values: unknown[]): unknown[] {
  if (values.length > 1) return [PhoneDate.UTC(...(values as [number, number])) - addis];
  const [value] = values;
  return [typeof value === 'string' && /^[\d-]+T[\d:.]+$/.test(value) ? `${value}+03:00` : value];
}
