import { letCrowdIn } from './crowd';
import { median } from './median';

/** A presence among the last hundred of five hundred people, to one among the first hundred. */
export const goal = 1.5;

export async function measure() {
  const { library } = await letCrowdIn();
  return median(library.slice(-100)) / median(library.slice(0, 100));
}
