interface Size {
  width: number;
  height: number;
}

const SMALLEST: Size = { width: 160, height: 120 };

/** As large as they can be side by side, at about the shape of a picture. Many have to be scrolled. */
export function fitTiles(count: number, area: Size): Size {
  const mostColumns = Math.max(1, Math.floor(area.width / SMALLEST.width));
  const sizes = Array.from({ length: mostColumns }, (_, index) => ({
    width: Math.floor(area.width / (index + 1)),
    height: Math.floor(area.height / Math.ceil(count / (index + 1))),
  }));
  const pictureWidth = ({ width, height }: Size) => Math.min(width, (height * 4) / 3);
  const { width, height } = sizes.reduce((best, size) =>
    pictureWidth(size) > pictureWidth(best) ? size : best,
  );
  return { width, height: Math.max(height, SMALLEST.height) };
}
