interface Folder {
  /** An emoji. */
  icon: string;
  color: string;
}

/** A folder's colour; gold when its text is not six hexadecimal digits. */
export function colorFromHex({ color }: Pick<Folder, 'color'>): string {
  const digits = color.replaceAll('#', '');
  return /^[0-9a-f]{6}$/i.test(digits) ? `#${digits}` : '#d4af37';
}

/** The round emblem of a folder. */
export const ColorCircleBadge = ({ folder, size }: { folder: Folder; size: number }) => (
  <span
    style={{
      flex: 'none',
      display: 'grid',
      placeItems: 'center',
      width: size,
      height: size,
      borderRadius: '50%',
      fontSize: size / 2,
      background: colorFromHex(folder),
    }}
  >
    {folder.icon}
  </span>
);
