/** Where most members have their e-mail. */
const providers = ['gmail.com', 'yahoo.com', 'hotmail.com', 'outlook.com', 'icloud.com', 'ymail.com', 'ethionet.et'];

/** Whether it is the same but for one slip: a letter too many, too few or another one, or two in the wrong order. */
function isNear(typed: string, right: string): boolean {
  let same = 0;
  while (same < right.length && typed[same] === right[same]) same++;
  const [one, other] = [typed.slice(same), right.slice(same)];
  const isSwapped = one[0] === other[1] && one[1] === other[0];
  return (
    one.slice(1) === other ||
    one === other.slice(1) ||
    one.slice(1) === other.slice(1) ||
    (isSwapped && one.slice(2) === other.slice(2))
  );
}

/** The address that was probably meant, where this one looks mistyped. */
export function meantEmail(address: string): string | undefined {
  const [name = '', typed = ''] = address.trim().toLowerCase().split('@');
  if (providers.includes(typed)) return undefined;
  const [host = '', end = ''] = typed.split(/\.(.*)/);
  const meant = providers.find((provider) => {
    const [rightHost = '', rightEnd = ''] = provider.split('.');
    return isNear(host, rightHost) && isNear(end, rightEnd);
  });
  return meant && `${name}@${meant}`;
}
