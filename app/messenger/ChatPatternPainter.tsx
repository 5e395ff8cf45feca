import { Drawing } from '../ui/Drawing';

const violet = '#8b5cf612';
const gold = '#d4af370f';

/** The quiet pattern behind a conversation: dots, and here and there a star. */
export const ChatPatternPainter = () => (
  <Drawing
    paint={(canvas, width, height) => {
      for (let row = 0, y = 12; y < height; row++, y += 46)
        for (let x = row % 2 ? 35 : 12; x < width; x += 46) {
          const kind = Math.floor((7 * x + 13 * y) / 46) % 5;
          canvas.fillStyle = kind ? violet : gold;
          canvas.beginPath();
          if (kind) canvas.arc(x, y, kind === 1 ? 2.2 : 1.4, 0, 2 * Math.PI);
          else
            for (let point = 0; point < 8; point++) {
              const reach = point % 2 ? 1.2 * Math.SQRT2 : 4;
              const angle = (point * Math.PI) / 4;
              canvas.lineTo(x + reach * Math.sin(angle), y - reach * Math.cos(angle));
            }
          canvas.fill();
        }
    }}
  />
);
