/*
 * Renders StreamView and calls the surface's `onDimensionsChange` by hand, as if a picture had
 * arrived, to follow when the placeholder goes and comes back.
 */
import { act, render, screen } from '@testing-library/react-native';
import { Text } from 'react-native';
import { StreamView } from '.';
import { VideoSurface } from './VideoSurface';

test('a face covers the video until there is a picture, and again for the next stream', () => {
  const view = (streamURL?: string) => (
    <StreamView streamURL={streamURL} placeholder={<Text>Anna</Text>} />
  );
  const drawPicture = () =>
    act(() => screen.UNSAFE_getByType(VideoSurface).props.onDimensionsChange());
  const isCovered = () => screen.queryByText('Anna') !== null;

  const { rerender } = render(view());
  expect(isCovered()).toBe(true);
  // When "screen" replaces "camera", the cover must return although the component stays mounted
  // and has already seen a picture.
  for (const streamURL of ['camera', 'screen']) {
    rerender(view(streamURL));
    expect(isCovered()).toBe(true);
    // The second time it has only changed its size.
    for (let time = 1; time <= 2; time++) {
      drawPicture();
      expect(isCovered()).toBe(false);
    }
  }
});
