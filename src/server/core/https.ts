/**
 * Browsers give microphone, camera and clipboard only to pages of their own computer or that came over https. So the
 * server answers the rest of the house over https too, with a certificate that it made itself.
 */
import { randomBytes, webcrypto, X509Certificate } from 'node:crypto';
import { once } from 'node:events';
import { existsSync, readFileSync } from 'node:fs';
import type { Server } from 'node:http';
import { createServer } from 'node:https';
import { hostname } from 'node:os';
import path from 'node:path';
import { domainToASCII } from 'node:url';
import { houseAddresses } from './addresses.ts';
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
  // An upload may take long.
  server.requestTimeout = plain.requestTimeout;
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

/** One certificate for good: browsers warn of one that they don't know, and remember what the user chose. */
async function readCertificate(file: string | undefined): Promise<{ cert: string; key: string }> {
  // Browsers let nobody past one that names no place.
  if (!file || !existsSync(file) || !new X509Certificate(readFileSync(file)).subjectAltName) {
    const made = await makeCertificate();
    if (!file) return { cert: made, key: made };
    keepSecret(file, made);
  }
  const both = readFileSync(file, 'utf8');
  return { cert: both, key: both };
}

async function makeCertificate(): Promise<string> {
  const { PemConverter, SubjectAlternativeNameExtension, X509CertificateGenerator } =
    await import('@peculiar/x509');
  const algorithm = { name: 'ECDSA', namedCurve: 'P-256', hash: 'SHA-256' };
  const keys = await webcrypto.subtle.generateKey(algorithm, true, ['sign', 'verify']);
  const computer = domainToASCII(hostname());
  const names = ['localhost', ...(computer ? [computer, `${computer}.local`] : [])];
  const certificate = await X509CertificateGenerator.createSelfSigned({
    serialNumber: randomBytes(8).toString('hex'),
    name: 'CN=Korva',
    notAfter: new Date(Date.now() + 10 * 365 * 86_400_000),
    signingAlgorithm: algorithm,
    keys,
    extensions: [
      new SubjectAlternativeNameExtension([
        ...names.map((value) => ({ type: 'dns' as const, value })),
        ...houseAddresses('0.0.0.0').map((value) => ({ type: 'ip' as const, value })),
      ]),
    ],
  });
  const key = await webcrypto.subtle.exportKey('pkcs8', keys.privateKey);
  return `${certificate.toString('pem')}\n${PemConverter.encode(key, 'PRIVATE KEY')}\n`;
}
