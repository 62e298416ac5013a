/*
 * Runs the host page with a small module that playModule serves, which prints its props into a
 * paragraph and counts its unmounts on the window. One test takes it through start, a changed
 * language, a renewed script and closing. The steps share one page and depend on their order,
 * because the unmount count carries over.
 */
import { expect, test } from './harness';
import { playModule } from './harness/playScript';

/** In the module's place: writes down what it is handed. */
const module = `{
  const said = document.createElement('p');
  window.host.start({
    render(props) {
      document.getElementById('root').append(said);
      said.textContent = props.userInfo.displayName + ' ' + props.url.room + ' ' + props.language;
    },
    unmount() {
      window.unmounted = (window.unmounted ?? 0) + 1;
    },
  });
}`;

test('the host page starts the module, keeps it informed and closes it', async ({ openModule }) => {
  const page = await openModule({ language: 'de', prepare: opened => playModule(opened, module) });
  await expect(page.getByText('Anna Berg demo de')).toBeVisible();

  await page.evaluate(() => window.host.change({ language: 'es' }));
  await expect(page.getByText('Anna Berg demo es')).toBeVisible();

  // Exactly one paragraph means that the old copy's output went away when the script was taken
  // anew; two would mean that both copies stand side by side.
  await page.evaluate(() => window.host.takeScriptAnew());
  await expect(page.getByText('Anna Berg demo es')).toHaveCount(1);
  expect(await page.evaluate('window.unmounted')).toBe(1);

  await page.evaluate(() =>
    window.host.modules.ExternalApiModule.sendReadyToClose('https://example.com/thanks'),
  );
  await expect(page.getByText('Ready to close')).toBeVisible();
  await expect(page.getByRole('link')).toHaveAttribute('href', 'https://example.com/thanks');
  // One unmount comes from the renewed script, the second from closing.
  expect(await page.evaluate('window.unmounted')).toBe(2);
});
