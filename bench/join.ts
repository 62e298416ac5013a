import { compareWithBareConnection } from './conferencePages';

/** From the request to join until the first picture of somebody else's camera is drawn. */
export const goal = 1.3;

export async function measure() {
  const others = { count: 1, media: ['camera', 'audio'] };
  const { library, bare } = await compareWithBareConnection(7, others, (page, token, isBare) =>
    page.evaluate(
      async ([sessionToken, plain]) => {
        const person = plain ? window.bare : window.participant;
        await person.open('audio');
        await person.open('video');
        const start = performance.now();
        await person.join('demo-main', sessionToken);
        return (await person.firstPicture) - start;
      },
      [token, isBare] as const,
    ),
  );
  return library / bare;
}
