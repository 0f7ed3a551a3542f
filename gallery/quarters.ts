/** Draws a picture with four colours, so that it is clear which part of it is visible. */
export function quarters(
  width: number,
  height: number,
  colors: readonly string[] = ['#c03030', '#30a030', '#3050c0', '#f0c040'],
): HTMLCanvasElement {
  const canvas = Object.assign(document.createElement('canvas'), { width, height });
  const context = canvas.getContext('2d')!;
  colors.forEach((color, index) => {
    context.fillStyle = color;
    context.fillRect(((index % 2) * width) / 2, index < 2 ? 0 : height / 2, width / 2, height / 2);
  });
  return canvas;
}
