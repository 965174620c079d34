/** Files that people add to messages: uploading, showing and forgetting them. */
import { randomBytes } from 'node:crypto';
import { chmodSync, mkdirSync, rmSync, statSync } from 'node:fs';
import { open, readdir } from 'node:fs/promises';
import path from 'node:path';
import type { Readable } from 'node:stream';
import { inCodes } from '../../domain/address.ts';
import { MOST_SHOWN_PIXELS } from '../../domain/limits.ts';
import type { Attachment, Id } from '../../domain/records.ts';
import { openRoute, rawRoute, type Area, type OpenCall, type RawCall } from '../area.ts';
import { deleteOld, everyPiece } from '../core/clock.ts';
import { invalid, notFound, tooLarge } from '../core/errors.ts';
import { newId } from '../core/ids.ts';
import { inSeconds, now } from '../core/times.ts';
import type { Korva } from '../core/korva.ts';
import { requireWriting } from '../messages/writing.ts';
import { sendFile } from './files.ts';
import { mediaInfo, type MediaInfo } from './media-type.ts';
import { sizeLine } from './picture-work.ts';
import { deservesThumbnail, fileOfThumbnail, isTooMuch, thumbnailOf } from './thumbnails.ts';

const MOST_BYTES = 100 * 1024 * 1024;
/** Enough to find a photo's size behind its other notes. */
const HEAD_BYTES = 256 * 1024;
const MOST_NAME = 200;
const HOUR = 3600;

export const attachments: Area = {
  name: 'attachments',
  migrations: [
    // Forwarded copies share one file.
    `CREATE TABLE attachments (
       id TEXT PRIMARY KEY,
       file TEXT NOT NULL,
       message_id TEXT REFERENCES messages ON DELETE CASCADE,
       position INTEGER NOT NULL DEFAULT 0,
       channel_id TEXT,
       uploader_id TEXT NOT NULL REFERENCES users,
       filename TEXT NOT NULL,
       content_type TEXT NOT NULL,
       size INTEGER NOT NULL,
       width INTEGER,
       height INTEGER,
       expired INTEGER NOT NULL DEFAULT 0,
       created_at TEXT NOT NULL
     );
     CREATE INDEX attachments_by_message ON attachments (message_id, position);
     CREATE INDEX attachments_by_file ON attachments (file);`,
    'ALTER TABLE attachments ADD COLUMN has_thumb INTEGER NOT NULL DEFAULT 0;',
    `UPDATE attachments SET content_type = 'application/octet-stream', has_thumb = 0
     WHERE content_type LIKE 'image/%' AND width * height > ${MOST_SHOWN_PIXELS.still};`,
  ],
  routes: [
    rawRoute('POST /api/attachments', upload),
    openRoute('GET /api/files/:file/:name', (call) => {
      const { file, size, content_type, filename } = shownFile(call);
      const content = path.join(call.korva.filesFolder, file);
      return sendFile(call, { content, size, type: content_type, name: filename });
    }),
    openRoute('GET /api/thumbs/:file', async (call) => {
      const { db, filesFolder } = call.korva;
      const { file, size, content_type, has_thumb, uploader_id } = shownFile(call);
      const original = path.join(filesFolder, file);
      const small = has_thumb ? await thumbnailOf(original, uploader_id) : undefined;
      if (small) return sendFile(call, { content: small, size: statSync(small).size, type: 'image/webp' });
      if (small === null) db.run('UPDATE attachments SET has_thumb = 0 WHERE file = ?', file);
      return sendFile(call, { content: original, size, type: content_type });
    }),
  ],
  start(korva) {
    mkdirSync(korva.filesFolder, { recursive: true });
    chmodSync(korva.filesFolder, 0o700);
    const findFiles = () => {
      // Some wait in a composer for days.
      deleteOld(korva, 'attachments', 'message_id IS NULL AND created_at < ?', inSeconds(-7 * 24 * HOUR));
      return readdir(korva.filesFolder);
    };
    return everyPiece(HOUR, 'files', korva, findFiles, (file) => removeUnused(korva, file));
  },
};

interface AttachmentRow extends Omit<Attachment, 'url' | 'thumb_url' | 'expired'> {
  file: string;
  expired: number;
  has_thumb: number;
  uploader_id: Id;
}

function shownFile({ korva, params }: OpenCall<'GET /api/thumbs/:file'>): AttachmentRow {
  const row = korva.db.get<AttachmentRow>(
    `SELECT * FROM attachments WHERE file = ? AND expired = 0 AND NOT EXISTS (
       SELECT 1 FROM messages JOIN channels ON channels.id = messages.channel_id
       WHERE messages.id = message_id AND channels.kind = 'deleted') LIMIT 1`,
    params.file,
  );
  if (!row) throw notFound('Dosya bulunamadı.');
  return row;
}

const toAttachment = (row: AttachmentRow): Attachment => ({
  id: row.id,
  filename: row.filename,
  content_type: row.content_type,
  size: row.size,
  url: `/api/files/${row.file}/${inCodes(row.filename)}`,
  thumb_url: row.has_thumb && !row.expired ? `/api/thumbs/${row.file}` : null,
  width: row.width,
  height: row.height,
  expired: row.expired === 1,
});

export const attachmentsOf = ({ db }: Korva, messageId: Id): Attachment[] =>
  db
    .all<AttachmentRow>('SELECT * FROM attachments WHERE message_id = ? ORDER BY position', messageId)
    .map(toAttachment);

/** Makes uploads part of a message: each once, and only the author's own for this channel. */
export function takeUploads(
  korva: Korva,
  messageId: Id,
  channelId: Id,
  authorId: Id,
  ids: readonly Id[],
): void {
  ids.forEach((id, position) => {
    const taken = korva.db.run(
      `UPDATE attachments SET message_id = ?, position = ? WHERE id = ? AND uploader_id = ?
         AND message_id IS NULL AND coalesce(channel_id, ?5) = ?5`,
      messageId,
      position,
      id,
      authorId,
      channelId,
    );
    if (!taken) throw invalid('Eklenen dosya artık yok. Yeniden ekle.');
  });
}

/** Shows a message's files in another message too. */
export function copyAttachments({ db }: Korva, fromMessageId: Id, toMessageId: Id): void {
  const rows = db.all<{ id: Id }>(
    'SELECT id FROM attachments WHERE message_id = ? AND expired = 0 ORDER BY position',
    fromMessageId,
  );
  for (const { id } of rows) {
    db.run(
      `INSERT INTO attachments (id, file, message_id, position, uploader_id, filename, content_type, size, width,
         height, has_thumb, created_at)
       SELECT ?, file, ?, position, uploader_id, filename, content_type, size, width, height, has_thumb, ?
       FROM attachments WHERE id = ?`,
      newId(),
      toMessageId,
      now(),
      id,
    );
  }
}

async function upload({
  korva,
  user,
  query,
  headers,
  stream,
}: RawCall<'POST /api/attachments'>): Promise<Attachment> {
  const channelId = query.has('channel_id') ? query.id('channel_id') : null;
  if (channelId) requireWriting(korva, channelId, user, { paced: false });
  const filename = cleanName(query.text('filename', { max: 1000 }));
  if (Number(headers['content-length']) > MOST_BYTES) throw fileTooLarge();

  // A name of our own: nothing of the uploader's reaches the disk's folders.
  const file = randomBytes(16).toString('hex');
  const { head, size } = await store(korva, file, stream);
  const info = await withSize(mediaInfo(head), path.join(korva.filesFolder, file), user.id);
  // What no page could show is a file like any other.
  const proven = info && !isTooMuch(info) ? info : undefined;
  const id = newId();
  korva.change(() =>
    korva.db.insert('attachments', {
      id,
      file,
      channel_id: channelId,
      uploader_id: user.id,
      filename,
      content_type: proven?.type ?? claimedType(headers['content-type']),
      size,
      width: pixels(query.raw('width')) ?? proven?.width ?? null,
      height: pixels(query.raw('height')) ?? proven?.height ?? null,
      has_thumb: Number(proven !== undefined && deservesThumbnail(proven)),
      created_at: now(),
    }),
  );
  return toAttachment(korva.db.get<AttachmentRow>('SELECT * FROM attachments WHERE id = ?', id)!);
}

/** A picture whose beginning doesn't tell its size is measured; what can't be measured is none. */
async function withSize(
  info: MediaInfo | undefined,
  place: string,
  uploaderId: Id,
): Promise<MediaInfo | undefined> {
  if (!info?.type.startsWith('image/') || info.width) return info;
  const size = await sizeLine.do(uploaderId, { kind: 'size', place });
  return size ? { ...info, ...size } : undefined;
}

async function store(korva: Korva, file: string, stream: Readable): Promise<{ head: Buffer; size: number }> {
  mkdirSync(korva.filesFolder, { recursive: true, mode: 0o700 });
  const place = path.join(korva.filesFolder, file);
  const target = await open(place, 'wx');
  const start: Buffer[] = [];
  let size = 0;
  let isWhole = false;
  try {
    for await (const chunk of stream.iterator({ destroyOnReturn: false }) as AsyncIterable<Buffer>) {
      if (size < HEAD_BYTES) start.push(chunk);
      size += chunk.length;
      if (size > MOST_BYTES) throw fileTooLarge();
      await target.writeFile(chunk);
    }
    isWhole = true;
  } catch (error) {
    // The rest still arrives, and must be out of the way before the connection's next request.
    stream.resume();
    const { code } = error as { code?: string };
    if (code === 'ERR_STREAM_PREMATURE_CLOSE' || code === 'ECONNRESET')
      throw invalid('Yükleme yarıda kaldı.');
    throw error;
  } finally {
    await target.close();
    if (!isWhole) rmSync(place, { force: true });
  }
  return { head: Buffer.concat(start), size };
}

const fileTooLarge = () => tooLarge('Dosya en çok 100 MB olabilir.');

/** The last part of a path, without characters that could make the name look like another. */
function cleanName(name: string): string {
  const last = name.split(/[/\\]/).at(-1)!;
  const clean = last
    .replace(/[\p{Cc}\p{Cs}\u061c\u200e\u200f\u202a-\u202e\u2066-\u2069]/gu, '')
    .replace(/[\p{Z}\p{Default_Ignorable_Code_Point}\u2800]{2,}/gu, ' ')
    .trim();
  // The name ends the file's address, where dots alone mean another folder.
  if (/^\.*$/.test(clean)) return 'dosya';
  const ending = Array.from(/\.[^.]{1,16}$/.exec(clean)?.[0] ?? '');
  const rest = Array.from(clean).slice(0, -ending.length || undefined);
  return [...rest.slice(0, MOST_NAME - ending.length), ...ending].join('');
}

/** What the uploader says is believed only as far as nothing is shown in place for it. */
function claimedType(header: string | undefined): string {
  const type = header?.split(';')[0]!.trim().toLowerCase() ?? '';
  const isHarmless = /^(?:text|application|font|model)\/[\w.+-]{1,100}$/.test(type);
  return isHarmless ? type : 'application/octet-stream';
}

function pixels(value: unknown): number | undefined {
  const count = Number(value);
  return Number.isInteger(count) && count > 0 && count <= 100_000 ? count : undefined;
}

/** Removes a file that no message shows any more. */
function removeUnused({ db, filesFolder }: Korva, file: string): void {
  if (db.get('SELECT 1 FROM attachments WHERE file = ? AND expired = 0', fileOfThumbnail(file))) return;
  const place = path.join(filesFolder, file);
  // It may just be being written.
  const written = statSync(place, { throwIfNoEntry: false })?.mtimeMs ?? 0;
  if (written < Date.now() - HOUR * 1000) rmSync(place, { force: true });
}
