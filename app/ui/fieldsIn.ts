type NamesOf<Fields, Value> = { [Name in keyof Fields]: Fields[Name] extends Value ? Name : never }[keyof Fields];

/** For a `Field`: it shows this text of what is edited, and writes there what is typed. */
export const typedIn = <Fields extends object, Name extends NamesOf<Fields, string>>(fields: Fields, name: Name) => ({
  value: fields[name] as string,
  onText: (text: string) => void (fields[name] = text as Fields[Name]),
});

/** The same for what is chosen there, */
export const chosenIn = <Fields extends object, Name extends keyof Fields>(fields: Fields, name: Name) => ({
  value: fields[name],
  onValue: (value: Fields[Name]) => void (fields[name] = value),
});

/** and for what is on or off. */
export const switchedIn = <Fields extends object, Name extends NamesOf<Fields, boolean>>(
  fields: Fields,
  name: Name,
) => ({
  on: fields[name] as boolean,
  onSwitch: (on: boolean) => void (fields[name] = on as Fields[Name]),
});
