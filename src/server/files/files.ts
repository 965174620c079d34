/** Answers with the content of a file, whole or in part. */
import { createReadStream } from 'node:fs';
import type { FastifyReply } from 'fastify';
import type { OpenCall } from '../area.ts';

interface ServedFile {
  /** The bytes, or the path of a file of ours. */
  content: Uint8Array | string;
  size: number;
  type: string;
  name?: string;
}

/** Pictures, videos and sounds are shown in place; everything else is only ever downloaded. */
export function sendFile(
  { reply, headers }: OpenCall,
  { content, size, type, name }: ServedFile,
): FastifyReply {
  const isShown = /^(?:image|video|audio)\/(?!svg)/.test(type);
  reply.headers({
    'cache-control': 'public, max-age=31536000, immutable',
    'accept-ranges': 'bytes',
    'content-type': isShown ? type : 'application/octet-stream',
    'content-disposition': disposition(isShown ? 'inline' : 'attachment', name),
  });
  const range = askedRange(headers.range, size);
  if (range === 'unsatisfiable') {
    return reply.status(416).header('content-range', `bytes */${size}`).send();
  }
  const { start, end } = range ?? { start: 0, end: size - 1 };
  if (range) reply.status(206).header('content-range', `bytes ${start}-${end}/${size}`);
  reply.header('content-length', end - start + 1);
  if (typeof content !== 'string') return reply.send(Buffer.from(content.subarray(start, end + 1)));
  return reply.send(size ? createReadStream(content, { start, end }) : '');
}

function disposition(kind: 'inline' | 'attachment', name: string | undefined): string {
  if (!name) return kind;
  const encoded = encodeURIComponent(name).replace(/['()*]/g, (c) => `%${c.charCodeAt(0).toString(16)}`);
  return `${kind}; filename*=UTF-8''${encoded}`;
}

/** One range of bytes; what asks for several, or isn't understood, gets the whole file. */
function askedRange(
  header: string | undefined,
  size: number,
): { start: number; end: number } | 'unsatisfiable' | undefined {
  const match = /^bytes=(\d*)-(\d*)$/.exec(header ?? '');
  if (!match || !(match[1] || match[2])) return undefined;
  const start = match[1] ? Number(match[1]) : Math.max(size - Number(match[2]), 0);
  const end = match[1] && match[2] ? Math.min(Number(match[2]), size - 1) : size - 1;
  return start > end ? 'unsatisfiable' : { start, end };
}
