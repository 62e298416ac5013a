import { shareAsync } from 'expo-sharing';
import { files } from './files';

jest.mock('expo-file-system', () => ({}));
jest.mock('expo-sharing', () => ({ shareAsync: jest.fn() }));

test.each([
  ['/sdcard/Download/plan.pdf', 'file:///sdcard/Download/plan.pdf'],
  ['/sdcard/Download/50% of plan #2.pdf', 'file:///sdcard/Download/50%25%20of%20plan%20%232.pdf'],
])('shares %s', async (path, address) => {
  await files.share(path);
  expect(shareAsync).toHaveBeenLastCalledWith(address);
});
