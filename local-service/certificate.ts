/*
 * Provides a self-signed key and certificate for localhost. A pair kept in a file is used until a
 * day before it runs out, and otherwise a new one is made and stored. Where storing fails, the new
 * pair is returned all the same.
 */
import { X509Certificate } from 'node:crypto';
import { mkdir, readFile, rename, writeFile } from 'node:fs/promises';
import { homedir } from 'node:os';
import path from 'node:path';
import { generate } from 'selfsigned';

export interface Certificate {
  key: string;
  cert: string;
}

const DAY_MS = 24 * 60 * 60 * 1000;

/** Kept between runs, so that the browser's exception for it stays good. */
export async function localCertificate(
  directory = path.join(process.env.XDG_CACHE_HOME || path.join(homedir(), '.cache'), 'meldo'),
): Promise<Certificate> {
  const file = path.join(directory, 'localhost.json');
  const kept = await readKept(file);
  if (kept) return kept;

  const made = await makeCertificate();
  // Written under a name of this process and then renamed, so that another process never reads
  // half a file. The mode keeps the private key to its owner.
  const written = `${file}.${process.pid}`;
  try {
    await mkdir(directory, { recursive: true });
    await writeFile(written, JSON.stringify(made), { mode: 0o600 });
    await rename(written, file);
  } catch (error) {
    console.warn(`The certificate serves for this run only: ${String(error)}`);
  }
  return made;
}

async function readKept(file: string): Promise<Certificate | undefined> {
  try {
    const kept: Certificate = JSON.parse(await readFile(file, 'utf8'));
    // A file without a proper certificate makes the constructor throw, which also leads to a new
    // one.
    const lastDay = Date.parse(new X509Certificate(kept.cert).validTo) - DAY_MS;
    return Date.now() < lastDay ? kept : undefined;
  } catch {
    // Not there, or unreadable: a new one takes its place.
    return undefined;
  }
}

async function makeCertificate(): Promise<Certificate> {
  // Browsers check the alternative names, not the common name. Type 2 is a DNS name, type 7 an IP
  // address.
  const { private: key, cert } = await generate([{ name: 'commonName', value: 'localhost' }], {
    algorithm: 'sha256',
    keyType: 'ec',
    notAfterDate: new Date(Date.now() + 365 * DAY_MS),
    extensions: [
      { name: 'basicConstraints', cA: false },
      {
        name: 'subjectAltName',
        altNames: [
          { type: 2, value: 'localhost' },
          { type: 7, ip: '127.0.0.1' },
        ],
      },
    ],
  });
  return { key, cert };
}
