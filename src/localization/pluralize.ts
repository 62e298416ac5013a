/** The form that goes with the number in Russian. */
export function pluralize([one, few, many]: readonly [string, string, string], n: number): string {
  const count = Math.abs(n);
  if (!Number.isInteger(count)) return few;
  const isTeen = count % 100 >= 5 && count % 100 <= 19;
  if (isTeen) return many;
  if (count % 10 === 1) return one;
  return [2, 3, 4].includes(count % 10) ? few : many;
}
