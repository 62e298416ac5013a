/** Calls the function once a burst of calls has been over for `waitMs`, with the last arguments. */
export function debounce<Args extends unknown[]>(call: (...args: Args) => void, waitMs: number) {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const debounced = (...args: Args) => {
    clearTimeout(timer);
    timer = setTimeout(() => call(...args), waitMs);
  };
  debounced.cancel = () => clearTimeout(timer);
  return debounced;
}

/** Calls the function at once, then ignores further calls until `windowMs` have passed. */
export function throttle<Args extends unknown[]>(call: (...args: Args) => void, windowMs: number) {
  let lastCallAt = -Infinity;
  return (...args: Args) => {
    const now = performance.now();
    if (now - lastCallAt < windowMs) return;
    lastCallAt = now;
    call(...args);
  };
}
