/*
 * Checks the container by itself and through React: services are made lazily and once, binding
 * mistakes are named, and hooks see the container of their provider. Small local classes serve as
 * keys, and counting factories show when something is made.
 */
import { renderHook } from '@testing-library/react-native';
import { Container, ContainerProvider, useDependency } from '.';

class Network {
  readonly id = {};
}
/**
 * An abstract class works as a key because the container compares keys by identity and never
 * constructs them.
 */
abstract class Api {
  abstract readonly network: Network;
}

test('a service is made on first use, once a container, with the services that it needs', () => {
  const makeContainer = () => {
    const { bind, get } = new Container();
    const makeNetwork = jest.fn(() => new Network());
    // Api is bound before the Network it needs. That works because a factory runs at the first
    // get, not at bind.
    bind(Api, getOther => ({ network: getOther(Network) }));
    bind(Network, makeNetwork);
    return { get, makeNetwork };
  };
  const first = makeContainer();
  expect(first.makeNetwork).not.toHaveBeenCalled();
  expect(first.get(Api)).toBe(first.get(Api));
  expect(first.get(Api).network).toBe(first.get(Network));
  expect(first.makeNetwork).toHaveBeenCalledTimes(1);
  // A second container makes its own Network, so nothing is shared between runs.
  expect(makeContainer().get(Network)).not.toBe(first.get(Network));
});

test('wrong bindings are named, and a service that could not be made is tried again', () => {
  const container = new Container();
  expect(() => container.get(Network)).toThrow('Dependency Network is not bound');
  let isOnline = false;
  // While the factory throws, no instance is stored, so the next get calls it again and succeeds
  // once isOnline is true.
  container.bind(Network, () => {
    if (!isOnline) throw new Error('offline');
    return new Network();
  });
  expect(() => container.bind(Network, () => new Network())).toThrow(
    'Dependency Network is already bound',
  );
  expect(() => container.get(Network)).toThrow('offline');
  isOnline = true;
  expect(container.get(Network)).toBeInstanceOf(Network);
});

test('screens reach the services of their provider only', () => {
  const container = new Container();
  container.bind(Network, () => new Network());
  const { result } = renderHook(() => useDependency(Network), {
    wrapper: ({ children }) => (
      <ContainerProvider container={container}>{children}</ContainerProvider>
    ),
  });
  expect(result.current).toBe(container.get(Network));
  // React logs errors thrown while rendering; this keeps the expected one out of the test's
  // output.
  jest.spyOn(console, 'error').mockImplementation();
  expect(() => renderHook(() => useDependency(Network))).toThrow(
    'ContainerContext is not found. Wrap application with <ContainerProvider>',
  );
});
