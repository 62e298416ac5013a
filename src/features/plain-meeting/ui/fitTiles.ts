const SMALLEST_HEIGHT = 120;
const MOST_COLUMNS = 6;

interface Size {
  width: number;
  height: number;
}

/** As large as they can be side by side, at about the shape of a picture. Many have to be scrolled. */
export function fitTiles(count: number, area: Size): Size {
  const sizes = Array.from({ length: Math.min(count, MOST_COLUMNS) }, (_, index) => {
    const columns = index + 1;
    const rows = Math.ceil(count / columns);
    return {
      width: Math.floor(area.width / columns),
      height: Math.max(Math.floor(area.height / rows), SMALLEST_HEIGHT),
    };
  });
  const pictureWidth = ({ width, height }: Size) => Math.min(width, (height * 4) / 3);
  return sizes.reduce((best, size) => (pictureWidth(size) > pictureWidth(best) ? size : best));
}
