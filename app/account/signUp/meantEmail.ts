/** Where most members have their e-mail; the first ones there alone, the others in many countries. */
const oneEnding = ['gmail.com', 'ymail.com', 'icloud.com', 'ethionet.et'];
const providers = [...oneEnding, 'yahoo.com', 'hotmail.com', 'outlook.com'];

/** How many letters one of them has that the other has not, whatever their order. */
function slips(typed: string, right: string): number {
  let missing = right;
  for (const letter of typed) missing = missing.replace(letter, '');
  return Math.max(missing.length, typed.length - right.length + missing.length);
}

/** The address that was probably meant, where this one looks mistyped. */
export function meantEmail(address: string): string | undefined {
  const [name = '', typed = ''] = address.trim().toLowerCase().split('@');
  const [host = '', end = ''] = typed.split(/\.(.*)/);
  const [nearest] = providers
    .map((provider) => {
      const [rightHost = '', rightEnd = ''] = provider.split('.');
      const [inHost, inEnd] = [slips(host, rightHost), slips(end, rightEnd)];
      const isNear = inHost < 2 && (inEnd < 2 || (host === rightHost && oneEnding.includes(provider)));
      return { provider, isNear, all: inHost + inEnd };
    })
    .filter(({ isNear }) => isNear)
    .sort((one, other) => one.all - other.all);
  return nearest && nearest.provider !== typed ? `${name}@${nearest.provider}` : undefined;
}
