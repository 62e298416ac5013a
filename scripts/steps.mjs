// Runs the commands of the scripts: one line a step with its time, and all that a failing step said.
import { spawn } from 'node:child_process';
import { fileURLToPath } from 'node:url';

export const root = fileURLToPath(new URL('..', import.meta.url));

const running = new Set();
for (const signal of ['SIGINT', 'SIGTERM']) {
  process.once(signal, () => {
    for (const child of running) child.kill(signal);
    process.exit(1);
  });
}

const settings = {
  // Expo asks no server for anything while it builds.
  EXPO_NO_TELEMETRY: '1',
  EXPO_OFFLINE: '1',
  // A third less script for the browser.
  EXPO_UNSTABLE_TREE_SHAKING: '1',
  EXPO_UNSTABLE_METRO_OPTIMIZE_GRAPH: '1',
};

/** Starts a command of the project's packages, or any other. */
export function start(command, args, { env, ...options } = {}) {
  const child = spawn(command, args, {
    cwd: root,
    stdio: ['ignore', 'pipe', 'pipe'],
    ...options,
    env: {
      ...process.env,
      PATH: `${root}node_modules/.bin:${process.env.PATH}`,
      ...settings,
      ...env,
    },
  });
  running.add(child);
  child.once('close', () => running.delete(child));
  return child;
}

/** Resolves to whether the command succeeded. */
export async function step(name, command, args, options) {
  const begun = Date.now();
  const output = [];
  const child = start(command, args, options);
  child.stdout.on('data', text => output.push(text));
  child.stderr.on('data', text => output.push(text));
  const passed = await new Promise(resolve => {
    child.once('error', error => {
      output.push(Buffer.from(`${error.message}\n`));
      resolve(false);
    });
    child.once('close', code => resolve(code === 0));
  });
  report(name, passed, begun, Buffer.concat(output).toString());
  return passed;
}

export function report(name, passed, begun, output = '') {
  const seconds = ((Date.now() - begun) / 1000).toFixed(1);
  console.log(`${passed ? '✓' : '✗'} ${name.padEnd(32)}${seconds.padStart(7)} s`);
  if (!passed) console.log(`\n${output.trimEnd()}\n`);
}
