import { Resumption } from './Resumption';

test('a lost socket is replaced as soon as it can be, or the session given up', () => {
  jest.useFakeTimers();
  jest.spyOn(Math, 'random').mockReturnValue(1);
  const startedAt = Date.now();
  const attempts: number[] = [];
  const giveUp = jest.fn();
  const resumption: Resumption<string> = new Resumption(() => {
    attempts.push(Date.now() - startedAt);
    // Without a network the first ones fail at once; the next gets no answer.
    if (attempts.length < 3) resumption.handleClosed();
  });
  resumption.begin(15, giveUp);
  // The engine tells the end of the old socket twice.
  resumption.handleClosed();
  jest.advanceTimersByTime(14_999);
  expect(attempts).toEqual([0, 500, 1500, 6500, 11500]);
  expect(giveUp).not.toHaveBeenCalled();
  jest.advanceTimersByTime(1);
  expect(giveUp).toHaveBeenCalled();

  resumption.end();
  jest.advanceTimersByTime(60_000);
  expect(attempts).toHaveLength(5);
});
