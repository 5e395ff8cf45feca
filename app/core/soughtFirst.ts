/** Puts what a notice was about, and its reader looks for, before all others. */
export const soughtFirst = <Item>(items: Item[], isSought: (item: Item) => boolean): Item[] => [
  ...items.filter(isSought),
  ...items.filter((item) => !isSought(item)),
];
