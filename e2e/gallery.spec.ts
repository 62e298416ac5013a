/*
 * Checks the gallery page: it draws without errors in each of four combinations of look and text
 * size, and a button changes colour within a few frames of a press.
 */
import { expect, test } from './harness';

test.use({ viewport: { width: 1100, height: 900 } });

for (const look of ['dark', 'light']) {
  for (const texts of ['normal', 'large']) {
    test(`the kit draws everything, ${look}, with ${texts} texts`, async ({ page, serviceUrl }) => {
      // Listening starts before the page loads, so errors of the first drawing count too.
      const errors: Error[] = [];
      page.on('pageerror', error => errors.push(error));
      await page.goto(`${serviceUrl}/gallery/?look=${look}&texts=${texts}`);
      await expect(page.getByText('MeldoLogo')).toBeAttached();
      // Otherwise the screenshot could show fallback fonts.
      await page.evaluate(() => document.fonts.ready);
      await page.screenshot({ path: `test-results/gallery-${look}-${texts}.png` });
      expect(errors).toEqual([]);
    });
  }
}

test('a button answers in the next frame', async ({ page, serviceUrl }) => {
  const press = async () => {
    await page.goto(`${serviceUrl}/gallery/?section=Buttons`);
    const button = page.getByRole('button', { name: 'Join default' }).first();
    // Not awaited yet: the listener has to be in place before the press that settles the promise.
    const framesUntilChange = button.evaluate(
      element =>
        new Promise<number>(resolve => {
          const background = () => getComputedStyle(element).backgroundColor;
          element.addEventListener('pointerdown', () => {
            // The pointer already hovers here, so the hover colour is the state at rest and only
            // the press counts as a change.
            const atRest = background();
            let frames = 0;
            const look = () => {
              frames += 1;
              if (background() !== atRest) resolve(frames);
              else requestAnimationFrame(look);
            };
            requestAnimationFrame(look);
          });
        }),
    );
    await button.hover();
    await page.mouse.down();
    const frames = await framesUntilChange;
    await page.mouse.up();
    return frames;
  };
  // One frame to begin the animation, one in which the colour is another. A busy machine may hold
  // up one press, but not each.
  await expect.poll(press).toBeLessThanOrEqual(3);
});
