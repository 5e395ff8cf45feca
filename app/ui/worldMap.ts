/*
 * Animates arcs between cities on a world map and paints one moment of it. `WorldArcsAnimation`
 * holds all that changes: its caller advances it by seconds, and `paintWorldMap` then only reads
 * it, so the same state can be painted again at another size or in another language. Arcs, glow
 * and queue refer to cities by their place in `cities`, and the painter's points keep that same
 * order. `worldProjection` turns degrees into pixels for everything that is drawn. Later layers
 * cover earlier ones: grid, arcs, cities, home, labels.
 */
import type { Language } from '../../common/words';

/** Latitude, longitude and country. The first is home: Addis Ababa. */
const cities: [number, number, string?][] = [
  [9.03, 38.74, 'et'],
  [31.77, 35.21, 'il'],
  [43.65, -79.38, 'ca'],
  [40.71, -74.0, 'us'],
  [52.52, 13.4, 'de'],
  [51.51, -0.13, 'gb'],
  [25.2, 55.27, 'ae'],
  [-1.29, 36.82, 'ke'],
  [24.71, 46.68, 'sa'],
  [48.86, 2.35, 'fr'],
  [41.9, 12.5, 'it'],
  [59.33, 18.07, 'se'],
  [52.37, 4.9, 'nl'],
  [34.05, -118.24, 'us'],
  [38.9, -77.04, 'us'],
  [49.28, -123.12, 'ca'],
  [45.5, -73.57, 'ca'],
  [19.43, -99.13, 'mx'],
  [-23.55, -46.63, 'br'],
  [-34.6, -58.38, 'ar'],
  [6.52, 3.38, 'ng'],
  [5.6, -0.19, 'gh'],
  [-26.2, 28.05, 'za'],
  [30.04, 31.24, 'eg'],
  [0.35, 32.58, 'ug'],
  [-6.79, 39.21, 'tz'],
  [15.32, 38.93, 'er'],
  [11.59, 43.15, 'dj'],
  [41.01, 28.98, 'tr'],
  [55.76, 37.62, 'ru'],
  [19.08, 72.88, 'in'],
  [39.9, 116.4, 'cn'],
  [35.68, 139.69, 'jp'],
  [37.57, 126.98, 'kr'],
  [1.35, 103.82, 'sg'],
  [3.14, 101.69, 'my'],
  [-33.87, 151.21, 'au'],
  [25.03, 121.57, 'tw'],
  [47.37, 8.54, 'ch'],
  [40.42, -3.7, 'es'],
  [-36.85, 174.76],
  [14.6, 120.98],
  [-6.21, 106.85],
  [33.89, 35.5],
  [60.17, 24.94],
  [64.15, -21.94],
  [-12.05, -77.04],
  [4.71, -74.07],
];

/** Country, then its name in Amharic, English, Afaan Oromo and Tigrinya. */
const names = `
et|ኢትዮጵያ|Ethiopia|Itoophiyaa|ኢትዮጵያ
il|እስራኤል|Israel|Israa'el|እስራኤል
ca|ካናዳ|Canada|Kanaadaa|ካናዳ
us|አሜሪካ|USA|Ameerikaa|ኣመሪካ
de|ጀርመን|Germany|Jarmanii|ጀርመን
gb|እንግሊዝ|UK|Ingilizii|እንግሊዝ
ae|ዱባይ|UAE|Dubaay|ዱባይ
ke|ኬንያ|Kenya|Keeniyaa|ኬንያ
sa|ሳዑዲ|Saudi Arabia|Saa'udii|ሳዑዲ
fr|ፈረንሳይ|France|Faransaay|ፈረንሳ
it|ጣሊያን|Italy|Xaaliyaanii|ጣልያን
se|ስዊድን|Sweden|Siwiidin|ሽወደን
nl|ኔዘርላንድ|Netherlands|Neezarlaandii|ሆላንድ
mx|ሜክሲኮ|Mexico|Meeksikoo|ሜክሲኮ
br|ብራዚል|Brazil|Biraazil|ብራዚል
ar|አርጀንቲና|Argentina|Arjentiinaa|ኣርጀንቲና
ng|ናይጄሪያ|Nigeria|Naayijeeriyaa|ናይጀርያ
gh|ጋና|Ghana|Gaanaa|ጋና
za|ደቡብ አፍሪካ|South Africa|Afrikaa Kibbaa|ደቡብ ኣፍሪቃ
eg|ግብፅ|Egypt|Gibxii|ግብጺ
ug|ዩጋንዳ|Uganda|Ugaandaa|ኡጋንዳ
tz|ታንዛኒያ|Tanzania|Taanzaaniyaa|ታንዛንያ
er|ኤርትራ|Eritrea|Eertiraa|ኤርትራ
dj|ጅቡቲ|Djibouti|Jabuutii|ጅቡቲ
tr|ቱርክ|Türkiye|Turkii|ቱርኪ
ru|ሩሲያ|Russia|Raashiyaa|ሩስያ
in|ህንድ|India|Hindii|ህንዲ
cn|ቻይና|China|Chaayinaa|ቻይና
jp|ጃፓን|Japan|Jaappaan|ጃፓን
kr|ኮሪያ|Korea|Kooriyaa|ኮርያ
sg|ሲንጋፖር|Singapore|Singaappoor|ሲንጋፖር
my|ማሌዢያ|Malaysia|Maaleeshiyaa|ማሌዥያ
au|አውስትራሊያ|Australia|Awustiraaliyaa|ኣውስትራልያ
tw|ታይዋን|Taiwan|Taayiwaan|ታይዋን
ch|ስዊዘርላንድ|Switzerland|Siwizerlaand|ስዊዘርላንድ
es|ስፔን|Spain|Ispeen|ስጳኛ`;
/**
 * In the order of the fields after the code in each line of `names`; a language moved here without
 * moving its field would show another language's names.
 */
const columns: Language[] = ['am', 'en', 'om', 'ti'];
const countryNames = new Map(
  names
    .trim()
    .split('\n')
    .map((line) => {
      const [code = '', ...words] = line.split('|');
      return [code, Object.fromEntries(words.map((word, column) => [columns[column], word]))];
    }),
);

/**
 * Its life has two parts: `progress` runs to 1 first, and only then do `life` and `flash` count
 * down.
 */
interface Arc {
  from: number;
  to: number;
  /** 0 to 1 on the way. */
  progress: number;
  duration: number;
  /** Seconds that are left after the arrival. */
  life: number;
  /** 1 at the arrival, then fading. */
  flash: number;
}

/** Arcs fly from city to city, mostly from home, and the cities that they reach light up. */
export class WorldArcsAnimation {
  time = 0;
  untilNextArc = 0;
  /**
   * Oldest first, which also decides whose label gets the room when two collide.
   */
  arcs: Arc[] = [];
  /** How bright each city is that has been reached, by its number. */
  readonly glow = new Map<number, number>();
  /**
   * Destinations from home that come before any random ones, as places in `cities`: a city
   * inserted there shifts them. 0 cannot stand here, since `nextPair` would take it for an empty
   * queue.
   */
  readonly queue = [1, 2, 3, 4, 5, 6, 7, 8, 13, 14, 9, 18, 22, 31, 32, 36];

  /**
   * The first six arcs have already landed, so that the first picture is not empty. They use up
   * the first six entries of the queue.
   */
  constructor(private readonly random: () => number = Math.random) {
    for (let count = 0; count < 6; count++) this.spawnWorldArc(true);
  }

  /**
   * Moves everything on by a step. An arc that lands in this step keeps its whole `life` until the
   * next one, and a travelling arc is never dropped, as its `life` is still untouched.
   */
  advanceWorldMapAnimation(seconds: number): void {
    this.time += seconds;
    this.untilNextArc -= seconds;
    // With 28 arcs the countdown simply runs on below zero, so the next arc starts in the first
    // step that finds room.
    if (this.untilNextArc <= 0 && this.arcs.length < 28) {
      this.spawnWorldArc();
      this.untilNextArc = 0.55 + 0.7 * this.random();
    }
    for (const arc of this.arcs) {
      if (arc.progress < 1) {
        arc.progress = Math.min(1, arc.progress + seconds / arc.duration);
        if (arc.progress === 1) {
          this.glow.set(arc.to, 1);
          arc.flash = 1;
        }
      } else {
        arc.life -= seconds;
        arc.flash = Math.max(0, arc.flash - 1.2 * seconds);
      }
    }
    this.arcs = this.arcs.filter((arc) => arc.life > 0);
    // Fades from 1 to 0.25 in 62.5 seconds and stays there: a city once reached remains lit.
    // Setting a key that the map already has does not disturb the loop.
    for (const [city, glow] of this.glow) this.glow.set(city, Math.max(0.25, glow - 0.012 * seconds));
  }

  /**
   * An instant arc starts as landed, without a flash, and lights its city here because
   * `advanceWorldMapAnimation` does so only at the moment of arrival.
   */
  spawnWorldArc(instant = false): void {
    const [from, to] = this.nextPair();
    if (from === to) return;
    const life = instant ? 6 + 6 * this.random() : 14 + 8 * this.random();
    this.arcs.push({ from, to, progress: instant ? 1 : 0, duration: 2.2 + 1.6 * this.random(), life, flash: 0 });
    if (instant) this.glow.set(to, 1);
  }

  /**
   * Takes the queue first, then picks at random: 45 in 100 arcs start from home, the others from a
   * city already reached to one of its six nearest. Home is never a destination, so it never
   * enters `glow`.
   */
  private nextPair(): [from: number, to: number] {
    const any = (count: number) => Math.floor(this.random() * count);
    const planned = this.queue.shift();
    if (planned) return [0, planned];
    if (this.random() < 0.45 || this.glow.size <= 5) return [0, 1 + any(cities.length - 1)];
    const from = [...this.glow.keys()][any(this.glow.size)] as number;
    const [latitude, longitude] = cities[from] as [number, number];
    // Distance in degrees, with longitude counting for less; it serves only to rank. From city 4
    // to city 12 it is hypot(0.15, 0.8 * 8.5), about 6.8, and to city 9 about 9.6, so 12 comes
    // first.
    const nearest = cities
      .map(([lat, long], city) => ({ city, distance: Math.hypot(lat - latitude, 0.8 * (long - longitude)) }))
      .filter(({ city }) => city !== 0 && city !== from)
      .sort((one, other) => one.distance - other.distance);
    return [from, nearest[any(6)]?.city ?? from];
  }
}

/** Where places lie in a box; the map's picture is laid out in the same way by WorldBackdrop.module.css. */
export function worldProjection(width: number, height: number) {
  // Pixels for one degree, the same in both directions. A portrait box shows only 360 / 2.3, about
  // 156 degrees of longitude, around 28; a wide one of 800 by 400 gets 1.02 * 800 / 360, about
  // 2.27 pixels, which just covers its width.
  const portrait = width < 0.9 * height;
  const scale = (portrait ? 2.3 * width : 1.02 * Math.max(width, 2 * height)) / 360;
  return {
    x: (longitude: number) => width / 2 + (longitude - (portrait ? 28 : 13.5)) * scale,
    // Latitude grows upwards but y grows downwards, hence the subtraction. Home's latitude falls
    // exactly on the chosen part of the height.
    y: (latitude: number) => height * (portrait ? 0.4 : 0.52) + (9.03 - latitude) * scale,
  };
}

type Canvas = OffscreenCanvasRenderingContext2D;

const gold = (opacity: number) => `rgb(212 175 55 / ${opacity})`;
const lightGold = (opacity: number) => `rgb(255 216 107 / ${opacity})`;
const cream = (opacity: number) => `rgb(255 248 220 / ${opacity})`;

export function paintWorldMap(
  canvas: Canvas,
  width: number,
  height: number,
  model: WorldArcsAnimation,
  language: Language,
): void {
  if (width <= 0 || height <= 0) return;
  const at = worldProjection(width, height);
  const points = cities.map(([latitude, longitude]) => ({ x: at.x(longitude), y: at.y(latitude) }));
  const home = points[0] as Point;

  canvas.beginPath();
  for (let latitude = -60; latitude <= 75; latitude += 15) {
    canvas.moveTo(0, at.y(latitude));
    canvas.lineTo(width, at.y(latitude));
  }
  for (let longitude = -180; longitude <= 180; longitude += 20) {
    canvas.moveTo(at.x(longitude), 0);
    canvas.lineTo(at.x(longitude), height);
  }
  canvas.lineWidth = 1;
  canvas.strokeStyle = gold(0.07);
  canvas.stroke();

  for (const arc of model.arcs)
    paintArc(canvas, arc, points[arc.from] as Point, points[arc.to] as Point, 0.28 * height);

  points.forEach(({ x, y }, city) => {
    // Home is painted apart below. The margin of 20 keeps discs that reach into the box from its
    // edge.
    if (city === 0 || x < -20 || x > width + 20 || y < -20 || y > height + 20) return;
    const glow = model.glow.get(city) ?? 0;
    // Stays 0 for a city not reached, which so keeps a steady radius of 1.6. A fresh one swings
    // between 2.7 and 3.7; adding the city's number keeps them from breathing in step.
    const breath = glow && 0.5 * Math.sin(2.4 * model.time + city);
    canvas.fillStyle = (glow ? lightGold : gold)(0.3 + 0.6 * glow);
    disc(canvas, x, y, Math.max(1, 1.6 + 1.6 * glow + breath));
  });

  // Runs from 0 to 1 every 2.4 seconds. Halfway, the ring around home has radius 21 and opacity
  // 0.4; it has faded out when it starts again.
  const pulse = (model.time % 2.4) / 2.4;
  shine(canvas, home, 26, [
    [0, cream(0.95)],
    [0.35, lightGold(0.55)],
    [1, lightGold(0)],
  ]);
  ring(canvas, home, 6 + 30 * pulse, 0.8 * (1 - pulse));

  paintLabels(canvas, width, height, model, language, points);
}

interface Point {
  x: number;
  y: number;
}

function disc(canvas: Canvas, x: number, y: number, radius: number) {
  canvas.beginPath();
  canvas.arc(x, y, radius, 0, 2 * Math.PI);
  canvas.fill();
}

function ring(canvas: Canvas, { x, y }: Point, radius: number, opacity: number) {
  canvas.beginPath();
  canvas.arc(x, y, radius, 0, 2 * Math.PI);
  canvas.lineWidth = 1.5;
  canvas.strokeStyle = lightGold(opacity);
  canvas.stroke();
}

/**
 * The gradient lies in canvas coordinates, so it needs the same centre and radius as the disc.
 * Places run from 0 to 1, and a last colour of opacity 0 leaves no visible rim.
 */
function shine(canvas: Canvas, { x, y }: Point, radius: number, colours: [number, string][]) {
  const light = canvas.createRadialGradient(x, y, 0, x, y, radius);
  for (const [place, colour] of colours) light.addColorStop(place, colour);
  canvas.fillStyle = light;
  disc(canvas, x, y, radius);
}

function paintArc(canvas: Canvas, arc: Arc, start: Point, end: Point, highest: number) {
  // Longer arcs bend higher, up to `highest`. Over 100 pixels the control point is lifted by 32,
  // and the curve itself by half of that, 16.
  const rise = Math.min(0.32 * Math.hypot(end.x - start.x, end.y - start.y), highest);
  const bend = { x: (start.x + end.x) / 2, y: (start.y + end.y) / 2 - rise };
  const travelling = arc.progress < 1;
  // The point at a part of the way on the same quadratic curve that `quadraticCurveTo` draws, so
  // that the line does not jump when the arc lands.
  const along = (part: number): Point => {
    const rest = 1 - part;
    return {
      x: rest * rest * start.x + 2 * rest * part * bend.x + part * part * end.x,
      y: rest * rest * start.y + 2 * rest * part * bend.y + part * part * end.y,
    };
  };
  canvas.beginPath();
  canvas.moveTo(start.x, start.y);
  if (travelling)
    for (let step = 1; step <= 24; step++) {
      // The 24 steps divide only the part already flown; the last one ends where the light is
      // painted.
      const { x, y } = along((arc.progress * step) / 24);
      canvas.lineTo(x, y);
    }
  else canvas.quadraticCurveTo(bend.x, bend.y, end.x, end.y);
  canvas.lineWidth = arc.from === 0 ? 1.4 : 1;
  // Fades over the last 3 seconds of `life`: with 1.5 left, the opacity is 0.19.
  canvas.strokeStyle = gold(0.38 * (travelling ? 1 : Math.min(1, arc.life / 3)));
  canvas.stroke();
  if (travelling)
    shine(canvas, along(arc.progress), 9, [
      [0, cream(1)],
      [0.4, lightGold(0.7)],
      [1, lightGold(0)],
    ]);
  // Widens as the flash fades: radius 4 at 1, 13 at 0.5, 22 near 0.
  if (arc.flash > 0) ring(canvas, end, (1 - arc.flash) * 18 + 4, arc.flash);
}

/** The names of home and of the countries that arcs have reached, each once and where there is room. */
function paintLabels(
  canvas: Canvas,
  width: number,
  height: number,
  model: WorldArcsAnimation,
  language: Language,
  points: Point[],
) {
  canvas.font = '800 9.5px Roboto, "Noto Sans", "Noto Sans Ethiopic", sans-serif';
  canvas.textAlign = 'center';
  canvas.textBaseline = 'middle';
  canvas.lineWidth = 1;
  const taken: { left: number; right: number; top: number; bottom: number }[] = [];

  // Draws a name in a pill 18 pixels high, or leaves it out altogether when it would touch the
  // edge or another label. `fill` holds the three colour channels, without opacity. `canvas.font`
  // must be set before, as the measured width depends on it.
  const label = (text: string, x: number, y: number, opacity: number, fill: string) => {
    const half = canvas.measureText(text).width / 2 + 7;
    const box = { left: x - half, right: x + half, top: y - 13, bottom: y + 5 };
    if (box.left < 2 || box.right > width - 2 || box.top < 2 || box.bottom > height - 2) return;
    // Boxes that are less than 3 pixels apart count as overlapping too.
    const near = (other: typeof box) =>
      box.left < other.right + 3 &&
      box.right > other.left - 3 &&
      box.top < other.bottom + 3 &&
      box.bottom > other.top - 3;
    if (taken.some(near)) return;
    taken.push(box);
    canvas.beginPath();
    canvas.roundRect(box.left, box.top, 2 * half, 18, 9);
    canvas.fillStyle = `rgb(${fill} / ${0.85 * opacity})`;
    canvas.fill();
    canvas.strokeStyle = lightGold(0.75 * opacity);
    canvas.stroke();
    canvas.fillStyle = cream(opacity);
    canvas.fillText(text, x, y - 3.5);
  };

  const nameOf = (city: number) => countryNames.get(cities[city]?.[2] ?? '')?.[language];
  const home = points[0] as Point;
  // First, so that no other label can take its room. It stands below its point, while the others
  // stand above theirs.
  label(nameOf(0) as string, home.x, home.y + 24, 0.95, '60 20 80');
  const tried = new Set<string>();
  for (const { to, progress, life } of model.arcs) {
    const name = nameOf(to);
    if (progress < 1 || !name || tried.has(name)) continue;
    // Noted before it is known whether the label fits: if there is no room at the first city
    // reached, the country is not tried at another in this picture.
    tried.add(name);
    const { x, y } = points[to] as Point;
    // Fades together with its arc in the last 3 seconds.
    label(name, x, y - 12, 0.9 * Math.min(1, life / 3), '40 12 55');
  }
}
