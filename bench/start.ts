/*
 * Compares how soon the module and an empty root first draw something, as a ratio.
 */
import { compareWithEmptyRoot } from './loadPages';

/** From the navigation to the first thing drawn. */
export const goal = 4;

export async function measure() {
  const { module, floor } = await compareWithEmptyRoot(7, page =>
    page.evaluate(
      () =>
        new Promise<number>(resolve => {
          // Buffered, because the paint may be over by now. Its startTime counts from the
          // navigation.
          new PerformanceObserver((list, observer) => {
            const paint = list.getEntriesByName('first-contentful-paint')[0];
            if (!paint) return;
            observer.disconnect();
            resolve(paint.startTime);
          }).observe({ type: 'paint', buffered: true });
        }),
    ),
  );
  return module / floor;
}
