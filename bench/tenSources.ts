/*
 * Compares the work that ten playing cameras cause on the page's main thread, with the library and
 * with a bare connection. Only the playing is watched, not the joining.
 */
import { compareWithBareConnection } from './conferencePages';

/** How long the page's own thread works while ten cameras play. */
export const goal = 1.2;

const WATCHED_MS = 20_000;

export async function measure() {
  const others = { count: 10, media: ['camera'] };
  const { library, bare } = await compareWithBareConnection(
    3,
    others,
    async (page, token, isBare) => {
      await page.evaluate(
        async ([sessionToken, plain]) => {
          const person = plain ? window.bare : window.participant;
          await person.join('demo-main', sessionToken);
          await person.firstPicture;
        },
        [token, isBare] as const,
      );
      const client = await page.context().newCDPSession(page);
      await client.send('Performance.enable');
      // TaskDuration is a running total in seconds, so two readings are subtracted: 3.0 and then
      // 5.5 make 2.5 busy seconds.
      const busySeconds = async () => {
        const { metrics } = await client.send('Performance.getMetrics');
        return metrics.find(({ name }) => name === 'TaskDuration')!.value;
      };
      // Lets the work of joining die down first.
      await page.waitForTimeout(5000);
      const before = await busySeconds();
      await page.waitForTimeout(WATCHED_MS);
      return (await busySeconds()) - before;
    },
  );
  return library / bare;
}
