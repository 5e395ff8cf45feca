/**
 * What an element shows, as a PNG: laid out anew, `width` wide, and with its letters drawn `scale` times as large, so that
 * they stay sharp.
 */
export async function pictureOf(element: HTMLElement, width: number, scale: number): Promise<Blob> {
  const copy = element.cloneNode(true) as HTMLElement;
  copy.style.cssText = `position: fixed; left: 200vw; width: ${width}px`;
  document.body.append(copy);
  const { height } = copy.getBoundingClientRect();
  copy.remove();
  copy.removeAttribute('style');
  // A picture in SVG reads nothing of the page around it, so the styles go along, and the size that text is measured by.
  const inside = document.createElement('div');
  inside.style.font = getComputedStyle(element).font;
  const styles = document.createElement('style');
  styles.textContent = Array.from(document.styleSheets, ({ cssRules }) =>
    Array.from(cssRules, ({ cssText }) => cssText).join(''),
  ).join('');
  inside.append(styles, copy);
  const image = new Image();
  image.src = `data:image/svg+xml,${encodeURIComponent(
    `<svg xmlns="http://www.w3.org/2000/svg" style="font-size: ${getComputedStyle(document.documentElement).fontSize}" width="${width * scale}" height="${height * scale}" viewBox="0 0 ${width} ${height}">
      <foreignObject width="100%" height="100%">${new XMLSerializer().serializeToString(inside)}</foreignObject>
    </svg>`,
  )}`;
  await image.decode();
  const canvas = new OffscreenCanvas(image.width, image.height);
  canvas.getContext('2d')?.drawImage(image, 0, 0);
  return canvas.convertToBlob();
}
