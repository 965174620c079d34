/**
 * Browsers give microphone, camera and clipboard only to pages of their own computer or that came over https. So the
 * server answers the rest of the house over https too, with a certificate that it made itself.
 */
import { randomBytes, webcrypto } from 'node:crypto';
import { once } from 'node:events';
import { existsSync, readFileSync } from 'node:fs';
import type { Server } from 'node:http';
import { createServer } from 'node:https';
import { networkInterfaces } from 'node:os';
import path from 'node:path';
import { keepSecret } from './secrets.ts';

interface SecondEntrance {
  port: number;
  close: () => void;
}

export const openHttps = async (
  plain: Server,
  port: number,
  host: string,
  folder?: string,
): Promise<SecondEntrance> =>
  answerAlso(
    plain,
    createServer(await readCertificate(folder && path.join(folder, 'https.pem'))),
    port,
    host,
  );

/** Lets another server answer as the plain one does. */
export async function answerAlso(
  plain: Server,
  server: Server,
  port: number,
  host: string,
): Promise<SecondEntrance> {
  for (const event of ['request', 'upgrade']) {
    server.on(event, (...parts: unknown[]) => void plain.emit(event, ...parts));
  }
  server.timeout = plain.timeout;
  const isListening = once(server, 'listening');
  server.listen(port, host);
  await isListening;
  return {
    port: (server.address() as { port: number }).port,
    close() {
      server.close();
      server.closeAllConnections();
    },
  };
}

/** Where others in the house reach a server that listens at this host; their own network comes before those of programs. */
export const houseAddresses = (host: string): string[] =>
  Object.values(networkInterfaces())
    .flatMap((one) => one ?? [])
    .filter(({ family, internal }) => family === 'IPv4' && !internal)
    .map(({ address }) => address)
    .filter((address) => ['0.0.0.0', '::', address].includes(host))
    .toSorted((a, b) => Number(b.startsWith('192.168.')) - Number(a.startsWith('192.168.')));

/** One certificate for good: browsers warn of one that they don't know, and remember what the user chose. */
async function readCertificate(file: string | undefined): Promise<{ cert: string; key: string }> {
  if (!file || !existsSync(file)) {
    const made = await makeCertificate();
    if (!file) return { cert: made, key: made };
    keepSecret(file, made);
  }
  const both = readFileSync(file, 'utf8');
  return { cert: both, key: both };
}

async function makeCertificate(): Promise<string> {
  const { PemConverter, X509CertificateGenerator } = await import('@peculiar/x509');
  const algorithm = { name: 'ECDSA', namedCurve: 'P-256', hash: 'SHA-256' };
  const keys = await webcrypto.subtle.generateKey(algorithm, true, ['sign', 'verify']);
  const certificate = await X509CertificateGenerator.createSelfSigned({
    serialNumber: randomBytes(8).toString('hex'),
    name: 'CN=Korva',
    notAfter: new Date(Date.now() + 10 * 365 * 86_400_000),
    signingAlgorithm: algorithm,
    keys,
  });
  const key = await webcrypto.subtle.exportKey('pkcs8', keys.privateKey);
  return `${certificate.toString('pem')}\n${PemConverter.encode(key, 'PRIVATE KEY')}\n`;
}
