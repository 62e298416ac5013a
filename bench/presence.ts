import { letCrowdIn } from './crowd';
import { median } from './median';

/** What the client does with the presence of somebody who enters, to only parsing it. */
export const goal = 3;

export async function measure() {
  const { library, parsing } = await letCrowdIn();
  return median(library) / median(parsing);
}
