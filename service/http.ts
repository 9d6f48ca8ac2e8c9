import type { IncomingMessage, ServerResponse } from 'node:http'

/** An error that ends the request with a status and a sentence. */
export class HttpError extends Error {
  constructor(
    readonly status: number,
    message: string,
  ) {
    super(message)
  }
}

export async function readBody(request: IncomingMessage, limit: number): Promise<Buffer<ArrayBuffer>> {
  const chunks: Buffer[] = []
  let size = 0
  for await (const chunk of request as AsyncIterable<Buffer>) {
    size += chunk.length
    if (size > limit) throw new HttpError(413, `Larger than ${limit} bytes`)
    chunks.push(chunk)
  }
  return Buffer.concat(chunks)
}

export function send(
  response: ServerResponse,
  status: number,
  type: string,
  body: string | Uint8Array = '',
  headers: Record<string, string> = {},
) {
  response.writeHead(status, {
    'content-type': type,
    'content-length': Buffer.byteLength(body),
    'x-content-type-options': 'nosniff',
    ...headers,
  })
  response.end(body)
}

/** Reads the form of a multipart body. Takes the boundary from the body where the header doesn't name it. */
export async function readForm(body: Buffer<ArrayBuffer>, contentType: string): Promise<FormData> {
  let type = contentType
  if (!/boundary=/i.test(type)) {
    const line = body.subarray(0, 200).toString('latin1').split('\r\n')[0] ?? ''
    type = `multipart/form-data; boundary=${line.slice(2)}`
  }
  try {
    return await new Response(body, { headers: { 'content-type': type } }).formData()
  } catch {
    throw new HttpError(400, 'Not a readable form')
  }
}

/** The scheme and host that the client has reached, with a "/" at the end. */
export function originOf(request: IncomingMessage): string {
  const host = request.headers.host ?? ''
  const scheme = request.headers['x-forwarded-proto'] === 'https' ? 'https' : 'http'
  return `${scheme}://${/^[\w.:[\]-]+$/.test(host) ? host : '127.0.0.1'}/`
}
