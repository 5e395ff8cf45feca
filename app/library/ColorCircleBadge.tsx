import { observer } from '../core/observer';
import { parseHexColor } from '../ui/parseHexColor';

interface Folder {
  /** An emoji. */
  icon: string;
  color: string;
}

/** The round emblem of a folder, also while that is being edited. */
export const ColorCircleBadge = observer(({ folder, size }: { folder: Folder; size: number }) => (
  <span
    style={{
      flex: 'none',
      display: 'grid',
      placeItems: 'center',
      width: `${size}px`,
      height: `${size}px`,
      borderRadius: '50%',
      fontSize: `${size / 2}px`,
      background: parseHexColor(folder.color),
    }}
  >
    {folder.icon}
  </span>
));
