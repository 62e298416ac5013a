import { type ChildProcess, execFileSync, spawn } from 'node:child_process';
import { once } from 'node:events';
import { writeFile } from 'node:fs/promises';

/** Network namespaces. */
const places = { phone: `phone-${process.pid}`, outside: `outside-${process.pid}` };
const { phone, outside } = places;

/**
 * A phone between two networks, with the service outside. The service is at 127.0.0.1 as everywhere,
 * but on the phone this address leads out.
 */
export class PhoneNetworks {
  private service?: ChildProcess;

  private constructor() {
    // Linux keeps the news of a link for a second unless its two ends have different numbers.
    run(`
      ip netns add ${phone}
      ip netns add ${outside}
      for place in ${phone} ${outside}; do
        ip netns exec $place sh -c '
          echo 1 > /proc/sys/net/ipv4/conf/all/route_localnet
          for filter in /proc/sys/net/ipv4/conf/*/rp_filter; do echo 0 > $filter; done
        '
      done
      ip -n ${outside} link set lo up
      for network in 1 2; do
        ip -n ${outside} link add net$network index 1$network \\
          type veth peer name net$network netns ${phone}
        ip -n ${outside} address add 10.85.$network.1/24 dev net$network
        ip -n ${phone} address add 10.85.$network.2/24 dev net$network
        ip -n ${outside} link set net$network up
      done
    `);
    this.enter(1);
  }

  /** Says so, and gives nothing, where it can't be done. */
  static create(): PhoneNetworks | undefined {
    try {
      return new PhoneNetworks();
    } catch (error) {
      const { stderr = '' } = error as { stderr?: Buffer | string };
      process.stdout.write(`No phone with two networks, which takes Linux and root: ${stderr}\n`);
      removePlaces();
      return undefined;
    }
  }

  /** The first network is gone; in the second the phone has another address. */
  change(): void {
    run(`ip -n ${phone} link set net1 down`);
    this.enter(2);
  }

  /** Gives its address. */
  async startService(): Promise<string> {
    const command = ['node', '--import', 'tsx', 'local-service/main.ts'];
    this.service = spawn('ip', ['netns', 'exec', outside, ...command], {
      stdio: ['ignore', 'pipe', 'inherit'],
    });
    const [greeting] = await once(this.service.stdout!, 'data');
    return /https:\/\/[^/]+/.exec(String(greeting))![0];
  }

  /** Writes a command that runs the browser there. */
  async writeCommand(browser: string, place: keyof typeof places, file: string): Promise<void> {
    const script = `#!/bin/sh\nexec ip netns exec ${places[place]} "${browser}" "$@"\n`;
    await writeFile(file, script, { mode: 0o755 });
  }

  close(): void {
    this.service?.kill();
    removePlaces();
  }

  private enter(network: number): void {
    run(`
      ip -n ${phone} link set net${network} up
      ip -n ${phone} route add default via 10.85.${network}.1
    `);
  }
}

function removePlaces(): void {
  run(`for place in ${phone} ${outside}; do ip netns delete $place || true; done`);
}

function run(script: string): void {
  execFileSync('sh', ['-ec', script], { stdio: ['ignore', 'ignore', 'pipe'] });
}
