interface RaisedHand {
  raisedHandTimestamp?: number | null;
  raisedHandOrder?: number | null;
}

/**
 * Whose turn comes first. The service's time tells; where it is missing or the same, the number
 * that the person's own device counted.
 */
export function compareRaisedHands(a: RaisedHand, b: RaisedHand): number {
  return (
    compareNumbers(a.raisedHandTimestamp, b.raisedHandTimestamp) ||
    compareNumbers(a.raisedHandOrder, b.raisedHandOrder)
  );
}

/** A hand with a number goes before one without. */
function compareNumbers(a: number | null | undefined, b: number | null | undefined): number {
  if (a == null || b == null) return Number(a == null) - Number(b == null);
  return a - b;
}
