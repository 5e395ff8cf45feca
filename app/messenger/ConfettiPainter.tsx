import { Drawing } from '../ui/Drawing';

const colours = ['#ffd86b', '#a855f7', '#3b82f6', '#10b981', '#f472b6', '#fb923c'];

/** Start across (0 to 1), delay (0 to 0.4), speed, turn, number of the colour, drift. */
export type ConfettiPiece = [across: number, delay: number, speed: number, turn: number, colour: number, drift: number];

/** Pieces of paper that fall and turn; `progress` runs from 0 to 1. */
export const ConfettiPainter = ({ progress, particles }: { progress: number; particles: ConfettiPiece[] }) => (
  <Drawing
    paint={(canvas, width, height) => {
      for (const [across, delay, speed, turn, colour, drift] of particles) {
        const own = Math.min(1, (progress - delay) / (1 - delay));
        if (own <= 0) continue;
        canvas.save();
        canvas.translate(
          (across + drift * own + 0.02 * Math.sin(8 * own + turn)) * width,
          own * speed * height * 1.1 - 20,
        );
        canvas.rotate(turn + 10 * own);
        canvas.globalAlpha = 1 - 0.6 * own;
        canvas.fillStyle = colours[colour] as string;
        canvas.beginPath();
        canvas.roundRect(-4, -2.5, 8, 5, 1.5);
        canvas.fill();
        canvas.restore();
      }
    }}
  />
);
