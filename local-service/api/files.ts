import { randomUUID } from 'node:crypto';
import type { FastifyRequest } from 'fastify';
import { endpoints } from '../../contract/endpoints';
import type { UploadedFile } from '../../contract/records';
import { type Api, Refusal, routeOf } from './Api';

const LARGEST_BYTES = 100 * 1024 * 1024;

/** What people send to a room's chat. */
export function mountFiles(api: Api) {
  const { http, onReset } = api.service;
  const files = new Map<string, { type: string; bytes: Buffer }>();
  onReset(() => files.clear());

  http.addContentTypeParser<Buffer>(
    'multipart/form-data',
    { parseAs: 'buffer', bodyLimit: LARGEST_BYTES },
    ({ headers }: FastifyRequest, body: Buffer) =>
      new Response(new Uint8Array(body), {
        headers: { 'content-type': headers['content-type']! },
      }).formData(),
  );

  api.on(endpoints.files.uploadRoomFile, async call => {
    call.enteredRoom(call.path.roomName);
    const file = call.body.get('file');
    if (!(file instanceof File)) throw new Refusal(400, 'The form has no file');
    const stored: UploadedFile = {
      id: randomUUID(),
      fileName: file.name,
      contentType: file.type,
      size: file.size,
    };
    const bytes = Buffer.from(await file.arrayBuffer());
    files.set(stored.id, { type: file.type, bytes });
    return { files: [stored] };
  });

  // The id is all that it takes: an image is drawn from this address without any header.
  http.get<{ Params: { fileId: string } }>(
    routeOf(endpoints.files.file.path),
    async ({ params }, reply) => {
      const file = files.get(params.fileId);
      if (!file) return reply.code(404).send('There is no such file');
      return reply.type(file.type).send(file.bytes);
    },
  );
}
