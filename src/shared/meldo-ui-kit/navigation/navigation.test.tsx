/*
 * Checks the order and freshness of useBackHandler's handlers against a mocked back key that keeps
 * them in an array.
 */
import { render } from '@testing-library/react-native';
import { backKey } from '../../platform';
import { useBackHandler } from '.';

test('the component that came last is asked first for the back key, also after a redraw', () => {
  const handlers: (() => boolean)[] = [];
  jest.spyOn(backKey, 'addHandler').mockImplementation(handler => {
    handlers.push(handler);
    return () => void handlers.splice(handlers.indexOf(handler), 1);
  });
  const answers: string[] = [];
  const Sheet = ({ name, takes }: { name: string; takes: boolean }) => {
    useBackHandler(() => {
      answers.push(name);
      return takes;
    });
    return null;
  };
  // Asks from the last added to the first and stops at the first true; it works on a copy, since
  // reverse would turn the array itself.
  const pressBack = () => [...handlers].reverse().some(handler => handler());

  const { rerender, unmount } = render(
    <>
      <Sheet name="below" takes />
      <Sheet name="above" takes={false} />
    </>,
  );
  // The upper sheet now answers true; a stale handler would still say false and let the one below
  // be asked as well.
  rerender(
    <>
      <Sheet name="below" takes />
      <Sheet name="above" takes />
    </>,
  );
  expect(pressBack()).toBe(true);
  expect(answers).toEqual(['above']);
  unmount();
  expect(handlers).toEqual([]);
});
